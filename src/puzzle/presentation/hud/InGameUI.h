#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Button;
class CleanerGaugeUI;
class ComboCharacterEffect;
class Image;
class InGameDimmedLayer;
class InGameMissionUI;
class InGameSettingPanel;
class InGameStageInfo;
class InGameTestModeUI;
class InGameTopUI;
class ItemRemoveAtInfo;

/// The counters and buttons around the board. They stand outside of the screen until the stage opens.
class InGameUI : public MRVBehaviour {
public:
    /// Enters itself in the `LayerManager`.
    void Init();
    void SetVisible(bool isVisible);
    void SetUIButtonTouchable(bool isTouchable);

    /// The left column stands beyond the edge of the screen, as high as its shape allows.
    void SetUIInitialPosition();
    void SetStageInfoUI(Vec2 inAnchor, float inX, float inY);
    /// What stands at the sides slides in, the card of the stage and the cleaner's gauge each after its
    /// delay. Calls back twice: once for each of the two.
    void ShowLeftUI(float inDelayStageInfo, float inDelayCombo, float inTweenTime, Callback<> onShown);
    void HideLeftUI(float inDelayStageInfo, float inDelayCombo, float inTweenTime);
    void ShowTopUI();
    void HideTopUI();

    void UpdateTurn(int inCount);
    void UpdateTime(float inSeconds);
    Transform& GetTurnCountTransform() const;
    Vec3 GetTurnCountPosition() const { return GetTurnCountTransform().Position(); }

    // The cleaner's gauge does these.
    void UpdateProgressUI(float inValue);
    void CutProgressBar(float inCutValue, Callback<bool> onCut);
    void FlyCleaner(int inIndex, Callback<> onLanded);
    void ShowComboGaugeAtFirst();
    Vec3 GetComboGaugePos() const;
    bool IsUIGaugeFull() const;

    /// Arms the axe.
    void OnItemRemoveAtClicked();
    /// One less than it shows, or what the player has.
    void UpdateAxButtonData(bool isForceDecrease);
    void UnselectAxButton();

    /// Leaves for the town, or the tester's picker, whatever is going on.
    void EndStage();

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
    /// None in the players' build.
    Ref<InGameTestModeUI> TestModeUI() const { return _testModeUI; }
    Ref<Button> ClickBloopButton() const;
    Ref<ComboCharacterEffect> ComboBrumEffect() const { return _comboBrumEffect; }
    Ref<ComboCharacterEffect> ComboTundoEffect() const { return _comboTundoEffect; }
    Ref<ComboCharacterEffect> ComboPokksticEffect() const { return _comboPokkasticEffect; }

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    bool IsBackKeyFree() const;

    Ref<InGameStageInfo> _stageInfo;
    Ref<InGameMissionUI> _missionUI;
    Ref<::CleanerGaugeUI> _cleanerGaugeUI;
    Ref<::InGameDimmedLayer> _normalDimmedLayer;
    Ref<Image> _canvasDimmedImage;
    Ref<::ItemRemoveAtInfo> _itemRemoveAtInfo;
    Ref<InGameSettingPanel> _settingPanel;
    Ref<InGameTopUI> _topUI;
    /// What the player has, above popups that ask for it. They lift it by its name, "Cash".
    Ref<SceneObject> _coins;
    Ref<ComboCharacterEffect> _comboBrumEffect, _comboTundoEffect, _comboPokkasticEffect;
    Ref<InGameTestModeUI> _testModeUI;
};
