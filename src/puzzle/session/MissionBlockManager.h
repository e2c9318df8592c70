#pragma once
#include "puzzle/objects/goals/BushBunnyController.h"

class SceneObject;

/// Goals that live on the board beside its blocks: the bunnies in the bushes. In a stage without them nothing
/// happens here.
class MissionBlockManager {
public:
    static MissionBlockManager& It();
    void Init();
    /// A restart keeps the controller.
    void Clear(bool isRestart);

    /// None without bunnies.
    ::BushBunnyController* BushBunnyController() const { return _bushBunnyController.get(); }
    bool HasBunnyAt(int inIndex) const { return bool(GetBunnyAt(inIndex)); }
    /// The one in the bush there; none when there is none.
    Ref<SceneObject> GetBunnyAt(int inIndex) const;

    /// The cells that a move removes.
    void OnBlockMatched(const std::vector<int>& inIndice);
    /// A bush is down to its last level.
    void AttackBush(int inIndex);

private:
    std::unique_ptr<::BushBunnyController> _bushBunnyController;
};
