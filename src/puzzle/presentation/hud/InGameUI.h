#pragma once
#include "puzzle/items/ItemRemoveAtInfo.h"

class InGameDimmedLayer;
class InGameMissionUI;

/// The counters and buttons around the board. Not built yet, but for the count of the goals and the axe
/// button.
class InGameUI : public MRVBehaviour {
public:
    /// Enters itself in the `LayerManager`.
    void Init();

    /// Calls back twice: for the stage's panel and for the cleaner's gauge.
    void ShowLeftUI(Callback<> onShown);
    void SetUIButtonTouchable(bool inIsTouchable) { _itemRemoveAtInfo->SetTouchable(inIsTouchable); }

    /// One axe less, or else what the player has.
    void UpdateAxButtonData(bool isForceDecrease);
    void UnselectAxButton() { _itemRemoveAtInfo->Unselect(); }

    /// A new cleaner flies from the gauge to a cell. There are none yet.
    void FlyCleaner(int /*inIndex*/, Callback<> onLanded) { onLanded(); }

    Ref<InGameMissionUI> MissionUI() const { return _missionUI; }
    Ref<::InGameDimmedLayer> InGameDimmedLayer() const { return _normalDimmedLayer; }

    void Fields(FieldList& f) override;

private:
    Ref<InGameMissionUI> _missionUI;
    Ref<::InGameDimmedLayer> _normalDimmedLayer;
    Ref<ItemRemoveAtInfo> _itemRemoveAtInfo;
};
