#include "worldmap/hud/WorldMapUI.h"
#include "base/Random.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "foundation/GameServices.h"
#include "foundation/iso/CameraUtil.h"
#include "server/client/model/ServerModel.h"
#include "story/missions/MissionScriptEventManager.h"
#include "story/panels/NextMissionUI.h"
#include "story/panels/PictureUI.h"
#include "ui/PopupManager.h"
#include "worldmap/banners/UIBanner.h"
#include "worldmap/hud/WorldMapTouchProgressBar.h"
#include "worldmap/hud/WorldMapWaitAMinute.h"
#include "worldmap/skins/SkinSelection.h"
#include "worldmap/town/WorldMapManager.h"

COMPONENT(WorldMapUI);

using namespace MessageWorldMapUI;

void WorldMapUI::Fields(FieldList& f)
{
    f("topUI_ani", _top.animator)("bottomUI_ani", _bottom.animator)("_fadeInOut", _fadeInOut);
    f("_fadeText", _fadeText)("_stageIdx", _stageIdx)("_bubbleUI", _bubbleUI)("_btnFastForward",
                                                                              _btnFastForward);
    f("newMessageIcon", newMessageIcon)("_nextMissionUI", _nextMissionUI)("_pictureUI", _pictureUI);
    f("_waitAMinute", _waitAMinute)("_progressBar", _progressBar)("_skinSelection", _skinSelection);
    f("m_spine", m_spine);
}

void WorldMapUI::OnCreate()
{
    _fadeInOut->sceneObject().SetActive(false);
    newMessageIcon->SetActive(false);
    ShowStage();
    ObserverManager::it().AddEventListener(this, EObserverEventKey::POST_STAT);
    ServerModel::Instance().AddEventListener({this, [this](auto) { ShowStage(); }},
                                             ServerModel::EEventListenerKey::stage_info);
}

void WorldMapUI::OnStart()
{
    Subscribe();
    m_spine->Completed.Add(this, &WorldMapUI::PlayMascot);
    m_spine->SetAnimation("idle1", false);
}

void WorldMapUI::Subscribe()
{
    const auto on = [this]<class Message>(Message, auto inReaction) {
        Messages<Message>().Add(this, inReaction);
    };
    on(MessageFadeInOut{},
       [this](auto& m) { FadeInOut(m.FadeIn, m.Color, m.Time, m.Text, m.Ease, m.Callback); });
    on(MessageBeginNextMissionPanel{}, [this](auto& m) { BeginNextMissionPanel(m.MissionId, m.Duration); });
    on(MessageEndNextMissionPanel{}, [this](auto& m) { EndNextMissionPanel(m.MissionId); });
    on(MessageShowPicture{}, &WorldMapUI::ShowPicture);
    on(MessageHidePicture{}, [this](auto&) { HidePicture(false); });
    on(MessageSetAllUIActive{}, [this](auto& m) { SetWorldMapUIEnable(m.Active); });
    on(MessageShowNormalMissionList{}, [this](auto& m) { ShowNormalMissionList(m.Callback, false); });
    on(MessageStartPuzzle{}, [this](auto&) { ShowPopupPuzzle(); });
    on(MessageSubtitleReward{}, [](auto& m) { m.Callback(Hashtable()); });
    on(MessagePlayToWaitAMinute{}, [this](auto& m) { PlayWaitAMinute(m.Callback); });
    on(MessageUpdateTouchProgressBarRatio{}, [this](auto& m) {
        _progressBar->SetRatio(m.Ratio);
        _progressBar->transform().SetPosition(m.Position);
    });
    on(MessagePlaySkinSelection{},
       [this](auto& m) { _skinSelection->Open(m.GroupId, m.Callback, m.IsMissionMode, m.TargetPosition); });
    on(MessageCancelSkinSelection{}, [this](auto& m) { m.Callback(_skinSelection->Cancel()); });
    on(MessageSetWorldMapUI{}, [this](auto& m) {
        const auto opinion = m.Popup.template As<I_WorldMapUI>();
        LeaveRoomForPopups(opinion && opinion->Force());
    });
    on(MessageBtnFastForwardEnable{}, [this](auto& m) { SetBtnFastForwardEnabled(m.Enable); });
}

void WorldMapUI::ShowStage()
{
    _stageIdx->SetText(std::to_string(ServerModel::Instance().currentStage()));
}

void WorldMapUI::ReceiveEvent(EObserverEventKey, const Hashtable& inParam)
{
    if (inParam.Has("newMessage"))
        newMessageIcon->SetActive(inParam.Get<int>("newMessage") > 0);
}

void WorldMapUI::PlayMascot(const std::string&)
{
    m_spine->SetAnimation(Random::Int(0, 100) < 21 ? "idle2" : "idle1", false);
}

// ---- The bars

// What is seen beside popups is worked out anew in each frame. If it were only switched when a popup opens or
// closes, it would stay wrong whenever that comes at a bad moment.
void WorldMapUI::OnUpdate()
{
    const auto leavesFriendsInSight = [](auto& inPopup) {
        return bool(inPopup.template As<I_IgnoreCharaterVisiblity>());
    };
    const bool isInTheWay = IsSkinSelectionActive() && !Services.IsStoryPlaying();
    const bool isSeen =
        !isInTheWay && std::ranges::all_of(PopupManager::Instance().Popups(), leavesFriendsInSight);
    if (std::exchange(_areFriendsSeen, isSeen) != isSeen)
        WorldMapManager::Instance->SetInhabitantsVisible(isSeen);
    LeaveRoomForPopups(false);
}

// A popup without an opinion leaves the bars as they are; the topmost with one has its way, also in a story.
void WorldMapUI::LeaveRoomForPopups(bool inIsForced)
{
    if (!isWorldMapUIEnable || Services.IsLoading())
        return;
    const auto popups = PopupManager::Instance().Popups();
    if (popups.empty() || Services.IsStoryPlaying())
        _top.isWanted = _bottom.isWanted = !Services.IsStoryPlaying();
    for (const auto& popup : popups)
        if (const auto opinion = popup.As<I_WorldMapUI>()) {
            _top.isWanted = opinion->TopUIEnable();
            _bottom.isWanted = opinion->BottomUIEnable();
        }
    const bool isFree = !IsSkinSelectionActive();
    SetWorldMapUI(_top.isWanted && isFree, _bottom.isWanted && isFree, inIsForced);
}

void WorldMapUI::SetWorldMapUI(bool topShow, bool bottomShow, bool bForce)
{
    if (!isWorldMapUIEnable || _nextMissionUI->CheckNextMissionShowing())
        return;
    _top.Show(topShow, bForce);
    _bottom.Show(bottomShow, bForce);
    UIBanner& banners = *WorldMapManager::Instance->uiBanner;
    if (topShow && bottomShow && PopupManager::Instance().hasNoPopup())
        banners.Show();
    else
        banners.Hide(false);
}

void WorldMapUI::Bar::Show(bool inIsShown, bool inIsForced)
{
    if (std::exchange(isShowing, inIsShown) != inIsShown || inIsForced)
        animator->Play(inIsShown ? "show" : "hide");
}

void WorldMapUI::SetWorldmapUIHideImmediately()
{
    for (Bar* bar : {&_top, &_bottom}) {
        bar->isShowing = false;
        bar->animator->Play("idle_hide");
    }
}

void WorldMapUI::SetWorldMapUIEnable(bool inIsEnabled)
{
    if (!inIsEnabled)
        SetWorldmapUIHideImmediately();
    isWorldMapUIEnable = inIsEnabled;
}

bool WorldMapUI::IsSkinSelectionActive() const
{
    return _skinSelection->sceneObject().IsActiveSelf();
}

// ---- For the story

void WorldMapUI::FadeInOut(bool isFadeIn, Color inColor, float inTime, std::string_view inText, EEase inEase,
                           Callback<> inCallBack)
{
    // Somebody may still wait for the fade before this one.
    _fade.Complete();
    if (!isFadeIn)
        _fadeText->SetText(inText);
    _fadeInOut->sceneObject().SetActive(true);
    _fadeInOut->GetComponent<Graphic>()->SetColor(inColor);
    _fadeInOut->SetAlpha(isFadeIn ? 1 : 0);
    _fade = Tween::Fade(*_fadeInOut, isFadeIn ? 0 : 1, inTime).SetEase(inEase).OnComplete(this, [=, this] {
        _fadeInOut->sceneObject().SetActive(!isFadeIn);
        inCallBack();
    });
    if (inTime == 0)
        _fade.Complete();
}

void WorldMapUI::ShowPicture(const MessageShowPicture& inMessage)
{
    _pictureUI->Show(inMessage.Callback, inMessage.PictureName, inMessage.BeginningAnimationName,
                     inMessage.EndAnimationName, inMessage.DelayTime, inMessage.TouchAlerts);
}

void WorldMapUI::HidePicture(bool inForce)
{
    _pictureUI->Hide(inForce);
}

void WorldMapUI::BeginNextMissionPanel(const std::string& inMissionId, float inDuration)
{
    _nextMissionUI->BeginMissionPanel(inMissionId, inDuration);
}

void WorldMapUI::EndNextMissionPanel(const std::string& inMissionId)
{
    _nextMissionUI->EndMissionPanel(inMissionId);
}

void WorldMapUI::PlayWaitAMinute(Callback<> inCallback)
{
    _waitAMinute->Play(std::move(inCallback));
}

void WorldMapUI::SetBtnFastForwardEnabled(bool inIsEnabled)
{
    _btnFastForward->SetActive(inIsEnabled);
    if (!inIsEnabled)
        MissionScriptEventManager::Instance().SetFastFoward(false);
}

Vec2 WorldMapUI::ConvertWorldToCanvasPosition(Vec3 inPosition) const
{
    const RectTransform& hud = sceneObject().rectTransform();
    return (CameraUtil::Camera->WorldToViewport(inPosition).XY() - hud.Pivot()) * hud.Size();
}
