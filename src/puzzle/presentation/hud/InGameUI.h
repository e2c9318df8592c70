#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class CleanerGaugeUI;
class Image;
class InGameDimmedLayer;
class InGameMissionUI;
class InGameSettingPanel;
class InGameStageInfo;
class InGameTopUI;
class ItemRemoveAtInfo;

/// The counters and buttons around the board. They stand outside of the screen until the stage opens.
class InGameUI : public MRVBehaviour {
public:
    /// Enters itself in the `LayerManager`.
    void Init();
    void SetVisible(bool isVisible);
    void SetUIButtonTouchable(bool isTouchable);

    /// What stands at the sides slides in. Calls back twice: for the card of the stage and for the cleaner's
    /// gauge.
    void ShowLeftUI(Callback<> onShown);
    void HideLeftUI();
    /// The goals alone: they make room for the setting panel.
    void SlideGoals(bool isShown);

    /// The whole screen gets dark, and light again. 0 does it at once.
    void ShowDimmedImage(float inFadeTime);
    void HideDimmedImage(float inFadeTime);

    Ref<InGameStageInfo> StageInfo() const { return _stageInfo; }
    Ref<InGameMissionUI> MissionUI() const { return _missionUI; }
    Ref<::CleanerGaugeUI> CleanerGaugeUI() const { return _cleanerGaugeUI; }
    Ref<::InGameDimmedLayer> InGameDimmedLayer() const { return _normalDimmedLayer; }
    Ref<::ItemRemoveAtInfo> ItemRemoveAtInfo() const { return _itemRemoveAtInfo; }
    Ref<InGameSettingPanel> SettingPanel() const { return _settingPanel; }
    Ref<InGameTopUI> TopUI() const { return _topUI; }

    void Fields(FieldList& f) override;

protected:
    void OnUpdate() override;

private:
    void SetUIInitialPosition();
    bool IsBackKeyFree() const;

    Ref<InGameStageInfo> _stageInfo;
    Ref<InGameMissionUI> _missionUI;
    Ref<::CleanerGaugeUI> _cleanerGaugeUI;
    Ref<::InGameDimmedLayer> _normalDimmedLayer;
    Ref<Image> _canvasDimmedImage;
    Ref<::ItemRemoveAtInfo> _itemRemoveAtInfo;
    Ref<InGameSettingPanel> _settingPanel;
    Ref<InGameTopUI> _topUI;
};
