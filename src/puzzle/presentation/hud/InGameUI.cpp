/*
 * Owns the widgets around the board and passes calls from the rest of the stage on to them. Init
 * enters this object in the LayerManager, sets the widgets up and, except in the first stage and
 * the level editor, parks the left column outside the screen; ShowLeftUI later slides it in and
 * HideLeftUI takes it back. OnUpdate watches the back key and turns it into the exit question or
 * hands it to the open popup.
 */
#include "puzzle/presentation/hud/InGameUI.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/ItemRemoveAtInfo.h"
#include "puzzle/items/cleaner/CleanerGaugeUI.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/presentation/combo/ComboCharacterEffect.h"
#include "puzzle/presentation/hud/InGameDimmedLayer.h"
#include "puzzle/presentation/hud/InGameMissionUI.h"
#include "puzzle/presentation/hud/InGameSettingPanel.h"
#include "puzzle/presentation/hud/InGameStageInfo.h"
#include "puzzle/presentation/hud/InGameTopUI.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/MainEngine.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/testing/InGameTestModeUI.h"
#include "ui/PopupManager.h"

COMPONENT(InGameUI);

namespace {
/// How far the middle of a column is from the side of the screen, and from there outwards while it is hidden.
constexpr float LEFT_UI_POS_X = 75;

bool IsWide()
{
    return Screen::Aspect() > GameConfig::RESOLUTION_4_3_RATIO;
}

/// Farther from the edge where the phone has a notch, and nearer where the board needs the room.
float Inset()
{
    constexpr float ROOM_FOR_BOARD = 10;
    // The notch is asked about first, so it wins over the shape of the screen. Without one, a wide
    // screen gives 0 and a narrow one -10, which puts the column at 75 - 10 = 65.
    return MRVCommon::IsIPhoneX() ? GameConfig::IPHONE_X_RESOLUTION_X_DELTA : IsWide() ? 0 : -ROOM_FOR_BOARD;
}

void PlaceAt(Component& outWidget, float inX)
{
    // Only x changes; the height stays as it was set.
    RectTransform& rect = outWidget.sceneObject().rectTransform();
    rect.SetAnchoredPosition({inX, rect.AnchoredPosition().y});
}

void SlideTo(Component& outWidget, float inX, float inDelay, float inSeconds, Callback<> onEnd = {})
{
    // The rect is captured by reference on purpose: [=] alone would copy it, and the tween would
    // move the copy. onEnd is copied, because it is needed long after this call has returned.
    RectTransform& rect = outWidget.sceneObject().rectTransform();
    StageRun::Later(inDelay, {&rect, [=, &rect] {
                                  Tween::AnchoredMove(rect, {inX, Tween::KEEP}, inSeconds)
                                      .SetEase(EEase::OUT_BACK)
                                      .OnComplete(onEnd);
                              }});
}
} // namespace

void InGameUI::Fields(FieldList& f)
{
    f("StageInfo", _stageInfo)("MissionUI", _missionUI)("CleanerGauge", _cleanerGaugeUI);
    f("DimmedLayer", _normalDimmedLayer)("DimmedImage", _canvasDimmedImage)("AxButton", _itemRemoveAtInfo);
    f("SettingPanel", _settingPanel)("TopUI", _topUI)("Coins", _coins);
    f("ComboBrum", _comboBrumEffect)("ComboTundo", _comboTundoEffect)("ComboPokkastic",
                                                                      _comboPokkasticEffect);
}

// The players' build has no test panel: they could clear their stages with it.
void InGameUI::OnCreate()
{
    // Stays null in the service build, so whoever uses TestModeUI() must check it, as Init does.
    if (!MrvBuildSettings::IsService())
        _testModeUI = Template::Instantiate(InGameTestModeUI::PATH, sceneObject().FindAnywhere("TestPlace"))
                          ->GetComponent<InGameTestModeUI>();
}

void InGameUI::Init()
{
    LayerManager::It().InGameUI = this;
    _stageInfo->Init();
    _missionUI->Init();
    _cleanerGaugeUI->Init();
    _itemRemoveAtInfo->Init();
    // The panel starts untouchable. Without this the gear, the exit button and the back key would
    // all stay dead.
    _settingPanel->SetTouchable(true);
    _coins->SetActive(false);
    if (_testModeUI)
        _testModeUI->Init();
    // The first stage hides the card, the goals, the axe and the settings, and so needs no
    // starting places for them either.
    const bool isFirstStage = MissionManager::It().IsFirstStage();
    SetVisible(!isFirstStage);
    _missionUI->SetVisible(!isFirstStage);
    // The level editor has a place for each of them, and no opening display.
    if (!isFirstStage && !GameConfig::INGAME_MAP_EDITOR)
        SetUIInitialPosition();
}

void InGameUI::SetVisible(bool isVisible)
{
    // The goals and the cleaner's gauge aren't covered here; Init switches the goals separately
    // through their own SetVisible.
    _stageInfo->sceneObject().SetActive(isVisible);
    _itemRemoveAtInfo->sceneObject().SetActive(isVisible);
    _settingPanel->sceneObject().SetActive(isVisible);
}

void InGameUI::SetUIButtonTouchable(bool isTouchable)
{
    _itemRemoveAtInfo->SetTouchable(isTouchable);
    _settingPanel->SetTouchable(isTouchable);
}

// ---- What stands at the sides

void InGameUI::SetUIInitialPosition()
{
    constexpr float LEFT_UI_POS_Y = -16.75f, LEFT_UI_POS_Y_4_3_RATIO = 285;
    // A wide screen hangs the card from the top left corner, a narrower one measures it from the
    // middle of the left side. The goals follow 172 lower: at -188.75 in the first case, at 113 in
    // the second.
    if (IsWide())
        SetStageInfoUI({0, 1}, -LEFT_UI_POS_X, LEFT_UI_POS_Y);
    else
        SetStageInfoUI({0, 0.5f}, -LEFT_UI_POS_X, LEFT_UI_POS_Y_4_3_RATIO);
    // The gauge keeps its own height. The settings panel is placed here too, since its Init does
    // nothing but that.
    PlaceAt(*_cleanerGaugeUI, -LEFT_UI_POS_X);
    _settingPanel->Init();
}

// The goals hang below the card.
void InGameUI::SetStageInfoUI(Vec2 inAnchor, float inX, float inY)
{
    constexpr float TO_GOALS = 172;
    const auto place = [=](Component& outWidget, float inHeight) {
        RectTransform& rect = outWidget.sceneObject().rectTransform();
        // The anchors come first, because the anchored position is measured from them.
        rect.SetAnchors(inAnchor, inAnchor);
        rect.SetAnchoredPosition({inX, inHeight});
    };
    place(*_stageInfo, inY);
    place(*_missionUI, inY - TO_GOALS);
}

void InGameUI::ShowLeftUI(float inDelayStageInfo, float inDelayCombo, float inTweenTime, Callback<> onShown)
{
    // The goals share the card's delay and time, so the two move as one piece, but they don't get
    // the callback. A caller that waits for everything must count two calls, which may come at
    // different moments if the delays differ.
    const float place = LEFT_UI_POS_X + Inset();
    SlideTo(*_stageInfo, place, inDelayStageInfo, inTweenTime, onShown);
    SlideTo(*_missionUI, place, inDelayStageInfo, inTweenTime);
    SlideTo(*_cleanerGaugeUI, place, inDelayCombo, inTweenTime, onShown);
}

void InGameUI::HideLeftUI(float inDelayStageInfo, float inDelayCombo, float inTweenTime)
{
    // The inset is left out here: the target is the same -75 that SetUIInitialPosition uses, so a
    // later ShowLeftUI starts from the same place.
    SlideTo(*_stageInfo, -LEFT_UI_POS_X, inDelayStageInfo, inTweenTime);
    SlideTo(*_missionUI, -LEFT_UI_POS_X, inDelayStageInfo, inTweenTime);
    SlideTo(*_cleanerGaugeUI, -LEFT_UI_POS_X, inDelayCombo, inTweenTime);
}

void InGameUI::ShowTopUI()
{
    _topUI->Show();
}

void InGameUI::HideTopUI()
{
    _topUI->Hide();
}

// ---- Moves and the axe

void InGameUI::UpdateTurn(int inCount)
{
    _stageInfo->UpdateTurn(inCount);
}

void InGameUI::UpdateTime(float inSeconds)
{
    _stageInfo->UpdateTime(inSeconds);
}

Transform& InGameUI::GetTurnCountTransform() const
{
    // This is the live transform of the label, the same one that UpdateTurn punches, so a tween
    // put on it may meet that punch.
    return _stageInfo->RemainTurnTransform();
}

void InGameUI::OnItemRemoveAtClicked()
{
    // As long as the InGameItemManager reports an active item, the gear of the settings panel
    // doesn't answer.
    InGameItemManager::It().ActivateItem(GameEnums::EItemType::INGAME_AX);
}

void InGameUI::UpdateAxButtonData(bool isForceDecrease)
{
    if (isForceDecrease)
        _itemRemoveAtInfo->DecreaseCount();
    else
        _itemRemoveAtInfo->SetContents(false);
}

void InGameUI::UnselectAxButton()
{
    _itemRemoveAtInfo->Unselect();
}

// ---- Leaving

void InGameUI::EndStage()
{
    // The engine is closed before the move to the world map begins.
    Scenes::FindComponent<MainEngine>()->CloseEngine();
    MissionManager::It().MoveToWorldMap(false);
}

void InGameUI::OnUpdate()
{
    if (!Input::IsPressed(EKey::BACK) || !IsBackKeyFree())
        return;
    PopupManager& popups = PopupManager::Instance();
    // Takes the same way as a tap on the exit button, including its guard against a second popup.
    if (popups.hasNoPopup())
        _settingPanel->OnEndBtnClicked();
    else
        popups.OnAndroidBackButton();
}

bool InGameUI::IsBackKeyFree() const
{
    const IngameTutoManager& tutorial = IngameTutoManager::It();
    // If one of these fails, the key is dropped altogether, and an open popup doesn't get it
    // either. So SetUIButtonTouchable(false) also silences the back key.
    return InGame::IsInitialized && _settingPanel->IsTouchable() && !Services.IsStoryPlaying() &&
           !Services.IsLoading() && !tutorial.IsWatingForIdle() && !tutorial.IsPlaying() &&
           !MissionManager::It().IsFirstStage();
}

// ---- The dark

void InGameUI::ShowDimmedImage(float inFadeTime)
{
    constexpr float DARKNESS = 0.8f;
    _canvasDimmedImage->sceneObject().SetActive(true);
    if (inFadeTime == 0)
        return;
    // Starts from clear whatever the alpha was before, so the fade always runs from 0 to 0.8.
    _canvasDimmedImage->SetAlpha(0);
    Tween::Fade(*_canvasDimmedImage, DARKNESS, inFadeTime);
}

void InGameUI::HideDimmedImage(float inFadeTime)
{
    if (inFadeTime == 0)
        _canvasDimmedImage->sceneObject().SetActive(false);
    else
        Tween::Fade(*_canvasDimmedImage, 0, inFadeTime);
}

Ref<Button> InGameUI::ClickBloopButton() const
{
    // The button belongs to the axe's widget; InGameUI keeps no reference of its own.
    return _itemRemoveAtInfo->Button();
}

// ---- The cleaner's gauge

void InGameUI::UpdateProgressUI(float inValue)
{
    _cleanerGaugeUI->UpdateProgressUI(inValue);
}

void InGameUI::CutProgressBar(float inCutValue, Callback<bool> onCut)
{
    // The gauge calls back by itself; nothing is kept here, so the callback is moved on.
    _cleanerGaugeUI->CutGauge(inCutValue, std::move(onCut));
}

void InGameUI::FlyCleaner(int inIndex, Callback<> onLanded)
{
    _cleanerGaugeUI->DisplayCreateNewCleanerAnimation(inIndex, std::move(onLanded));
}

void InGameUI::ShowComboGaugeAtFirst()
{
    _cleanerGaugeUI->ShowGaugeAtFirst();
}

Vec3 InGameUI::GetComboGaugePos() const
{
    // Follows the slide: while the left column is parked, this point lies outside the screen, so
    // effects that fly to the gauge should ask after it has arrived.
    return _cleanerGaugeUI->transform().Position();
}

bool InGameUI::IsUIGaugeFull() const
{
    return _cleanerGaugeUI->IsFull();
}
