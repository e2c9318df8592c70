#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/cells/EBoardObjectType.h"
#include "puzzle/level/HiddenObjData.h"
#include "puzzle/level/MissionData.h"

class AnimationObject;

/// An otter that sleeps under the ice until it is caught, and then leaps to the goal panel.
class HiddenVeskoObject : public MRVBehaviour {
public:
    static constexpr int MISSION_KEY = MissionData::TYPE_HIDDEN_OBJ_DELTA + EHiddenObjectType::VESKO;
    static constexpr float TIME_TO_FLY = 1;

    /// Asleep, on its cells.
    void SetData(const HiddenObjInfo& inInfo);
    int Type() const { return _info.Type; }
    std::vector<int> GetOccupiedIndice() const { return _info.GetOccupiedIndice(); }
    bool OccupyAt(int inIndex) const;

    /// Calls back when there is no more to see of it.
    void Catch(Callback<> inCallback);

    void Fields(FieldList& f) override;

private:
    void FlyToMissionUI();
    void OnMovedToUI();

    HiddenObjInfo _info;
    Ref<AnimationObject> _animator, _settleAnimator;
    bool _isRemoving = false;
    Callback<> _callback;
};

namespace HiddenObjectPainter {
/// Over a rectangle of cells. The picture is drawn upright, for two by four; a wide one lies on either side.
void SetPosition(Transform& outTransform, int inIndex, int inWidth, int inHeight);
} // namespace HiddenObjectPainter
