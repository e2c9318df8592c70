/*
 * Folds a column of buttons out from below a gear and turns taps on them into sound settings or a
 * question about leaving the stage. Taps come in through OnButtonEvent; whatever opens or closes
 * the panel ends in Move, which flips _panelOpened and starts the tweens. The sound settings live
 * in SoundManager, and the switches are redrawn from it at each opening. The gear and the exit
 * button answer only after SetTouchable(true), because _isTouchable starts as false.
 */
#include "puzzle/presentation/hud/InGameSettingPanel.h"
#include "engine/motion/Tween.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/popups/PopupInGameExit.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/StageSound.h"
#include "puzzle/testing/InGameTestModeUI.h"
#include "ui/PopupManager.h"

COMPONENT(InGameSettingPanel);

static void ShowTestPanel(bool isShown)
{
    // There may be no test panel: InGameUI leaves it null in the service build, and then nothing
    // happens.
    if (const auto panel = LayerManager::It().InGameUI->TestModeUI())
        panel->sceneObject().SetActive(isShown);
}

void InGameSettingPanel::Fields(FieldList& f)
{
    f("_bgImage", _bgImage)("_bgm", _bgm)("_effect", _effect)("_btnEnd", _btnEnd)("_btnFold", _btnFold);
    f("gear/icon", _settingImage);
    f("_bgm/on", _bgmSwitch.on)("_bgm/off", _bgmSwitch.off);
    f("_effect/on", _effectSwitch.on)("_effect/off", _effectSwitch.off);
}

void InGameSettingPanel::Init()
{
    // Counted from the panel's anchor. On a phone with a notch the inset is taken off as well, so
    // x becomes -53 minus the delta while y stays at -50.
    constexpr Vec2 PLACE = {-53, -50};
    const float inset = MRVCommon::IsIPhoneX() ? GameConfig::IPHONE_X_RESOLUTION_X_DELTA : 0;
    sceneObject().rectTransform().SetAnchoredPosition(PLACE - Vec2{inset, 0});
}

void InGameSettingPanel::SetTouchable(bool isTouchable)
{
    // ClosePanel doesn't look at _isTouchable, so the panel folds even while touch is being taken
    // away.
    if (!isTouchable && _panelOpened)
        ClosePanel();
    _isTouchable = isTouchable;
}

void InGameSettingPanel::OnButtonEvent(Ref<Button> inButton)
{
    // _btnEnd is held as a scene object while the event brings a Button, so the addresses of the
    // two scene objects are compared. A button that matches none of the cases toggles the panel,
    // as the gear does.
    const auto is = [&](const auto& inOther) { return &inButton->sceneObject() == &*inOther; };
    if (inButton == _bgmSwitch.on || inButton == _bgmSwitch.off)
        OnBGMBtnClicked();
    else if (inButton == _effectSwitch.on || inButton == _effectSwitch.off)
        OnEffectBtnClicked();
    else if (is(_btnEnd))
        OnEndBtnClicked();
    else
        OnSettingBtnClicked();
}

// ---- Folding

void InGameSettingPanel::OnSettingBtnClicked()
{
    // The gear stays dead while an item is active, so the panel can't unfold in the middle of
    // choosing a target.
    if (!_isTouchable || InGameItemManager::It().ActiveItem() != InGameItemManager::NO_ITEM)
        return;
    StageSound::Play("UI_Button_Setting");
    if (_panelOpened)
        ClosePanel();
    else
        OpenPanel();
}

void InGameSettingPanel::OpenPanel()
{
    // Must come before the player can tap a switch, because OnSwitchClicked takes the shown button
    // as the current state.
    SetSoundButtons();
    Move(true);
    if (MrvBuildSettings::IsDev())
        ShowTestPanel(true);
    StageSound::Play("UI_Button_Setting_Open");
}

void InGameSettingPanel::ClosePanel()
{
    Move(false);
    if (MrvBuildSettings::Deploy() == MrvBuildSettings::DEV)
        ShowTestPanel(false);
}

std::array<InGameSettingPanel::Slider, 4> InGameSettingPanel::Sliders() const
{
    // In the order object, open y, closed y, seconds. The music switch travels from 0 to -65 in
    // 0.26 s and the exit button from 0 to -195 in 0.28 s: those with a longer way arrive a little
    // later.
    return {{{_bgm, -65, 0, 0.26f},
             {_effect, -130, 0, 0.27f},
             {_btnEnd, -195, 0, 0.28f},
             {_btnFold, -248, -25, 0.3f}}};
}

// Whoever taps again while it moves sees it turn back from where it is.
void InGameSettingPanel::Move(bool isOpening)
{
    constexpr float SECONDS = 0.3f, TURNS = 720;
    constexpr Vec2 OPEN = {54, 245}, CLOSED = {54, 54};
    const EEase ease = isOpening ? EEase::OUT_BACK : EEase::IN_BACK;
    // Turns the object on at once, so that it is seen moving in both directions, and lets it stay
    // on at the end only if the panel was opening. The callback runs after Move has returned, so
    // it holds copies.
    const auto move = [=](const Ref<SceneObject>& inObject, const Tween& inTween) {
        inObject->SetActive(true);
        inTween.SetEase(ease).OnComplete(inObject.Get(), [=] { inObject->SetActive(isOpening); });
    };
    // Set at the start of the movement, not at its end: a tap halfway through then picks the
    // opposite direction.
    _panelOpened = isOpening;
    RectTransform& background = _bgImage->rectTransform();
    // An earlier tween that still ran would pull the same object towards the other end. The same
    // goes for the sliders and the gear below.
    Tween::KillAll(background);
    move(_bgImage, Tween::Size(background, isOpening ? OPEN : CLOSED, SECONDS));
    for (const Slider& slider : Sliders()) {
        Transform& place = slider.object->transform();
        Tween::KillAll(place);
        move(slider.object,
             Tween::LocalMove(place, {Tween::KEEP, isOpening ? slider.openY : slider.closedY, Tween::KEEP},
                              slider.seconds));
    }
    Transform& gear = _settingImage->transform();
    Tween::KillAll(gear);
    // Relative adds the turn to the angle the gear has now; the sign makes folding turn the other
    // way from unfolding.
    Tween::Spin(gear, isOpening ? TURNS : -TURNS, SECONDS).Relative();
}

// ---- Switches

void InGameSettingPanel::Switch::Show(bool isOn) const
{
    // Exactly one of the two is active afterwards. IsOn relies on that and asks only the `on`
    // button.
    on->sceneObject().SetActive(isOn);
    off->sceneObject().SetActive(!isOn);
}

bool InGameSettingPanel::Switch::IsOn() const
{
    return on->sceneObject().IsActiveSelf();
}

void InGameSettingPanel::SetSoundButtons()
{
    _bgmSwitch.Show(SoundManager::Instance().IsBGMOn());
    _effectSwitch.Show(SoundManager::Instance().IsSFXOn());
}

void InGameSettingPanel::OnSwitchClicked(const Switch& inSwitch)
{
    const bool isOn = !inSwitch.IsOn();
    if (isOn)
        StageSound::Play("UI_Button_SettingCheck");
    inSwitch.Show(isOn);
    // The switch is recognised by its address, so callers must pass the member itself. A copy of
    // _bgmSwitch would change the sound effects instead.
    if (&inSwitch == &_bgmSwitch)
        SoundManager::Instance().TurnBGMOn(isOn);
    else
        SoundManager::Instance().TurnSfxOn(isOn);
}

// ---- The way out

// The panel may still be folding when the stage is won.
void InGameSettingPanel::OnEndBtnClicked()
{
    // The exchange marks the popup as open and tells whether it was open before, so a second tap,
    // or the back key by way of InGameUI, can't stack another. While touch is off the flag isn't
    // changed at all.
    if (_isTouchable && !std::exchange(_popupOpened, true))
        PopupManager::Instance().Show<PopupInGameExit>({}, {this, &InGameSettingPanel::OnExitPopupClosed});
}

void InGameSettingPanel::OnExitPopupClosed(const Hashtable& inAnswer)
{
    // Cleared before the switch, as some answers return early; left set, it would keep the exit
    // button from ever asking again.
    _popupOpened = false;
    switch (inAnswer.Get<PopupInGameExit::EParam>(PopupInGameExit::RESULT_PARAM_KEY)) {
    case PopupInGameExit::EParam::EXIT:
        return InGameFlowManager::It().RestartGameScene(false);
    case PopupInGameExit::EParam::RESTART:
        // The stage may have been lost meanwhile: the popup that says so asks him.
        if (!MissionManager::It().PopupOpened)
            return RestartGame();
        // With the mission popup open, a wish to restart only folds the panel, just as continuing
        // does.
        [[fallthrough]];
    case PopupInGameExit::EParam::CONTINUE:
        if (_panelOpened)
            ClosePanel();
    }
}

void InGameSettingPanel::RestartGame()
{
    InGameFlowManager::It().AskForRestart(!GameConfig::INGAME_TESTER);
}
