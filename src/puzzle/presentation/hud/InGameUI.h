#pragma once
#include "foundation/MRVBehaviour.h"

class InGameMissionUI;

/// The counters and buttons around the board. Not built yet, but for the count of the goals.
class InGameUI : public MRVBehaviour {
public:
    /// Enters itself in the `LayerManager`.
    void Init();

    /// Calls back twice: for the stage's panel and for the cleaner's gauge.
    void ShowLeftUI(Callback<> onShown);
    void SetUIButtonTouchable(bool /*isTouchable*/) {}
    void UnselectAxButton() {}

    Ref<InGameMissionUI> MissionUI() const { return _missionUI; }

    void Fields(FieldList& f) override;

private:
    Ref<InGameMissionUI> _missionUI;
};
