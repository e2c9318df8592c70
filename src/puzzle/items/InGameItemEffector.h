#pragma once
#include "base/Callback.h"

class AnimationObject;

/// Shows what the items do, for one run of a stage. The first time that an item is used it introduces itself
/// in a little scene.
class InGameItemEffector : public Tracked {
public:
    ~InGameItemEffector() override;

    /// The axe comes down on a cell; calls back when it hits.
    void DisplayClickBloop(int inIndex, Callback<> onHit);
    /// It is still to be seen.
    bool IsAxItemActive() const;
    /// An item that was chosen before the stage comes onto the board; calls back when all of it has landed.
    void DisplayPassiveItem(int inItemId, Callback<> onLanded);

private:
    void ShowCutScene(int inItemId, Callback<> onShown);
    void Strike(int inIndex, Callback<> onHit);
    void Land(int inItemId, Callback<> onLanded);

    std::vector<int> _introducedItems;
    Ref<AnimationObject> _axe;
    /// Blocks on their way to the board.
    int _comingCount = 0;
};
