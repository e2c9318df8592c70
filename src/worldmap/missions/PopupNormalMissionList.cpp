#include "worldmap/missions/PopupNormalMissionList.h"
#include "app/services/AnalyticsManager.h"
#include "engine/Clock.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "events/rewards/PopupSubtitleMissionAllClear.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "payment/PopupCashShop.h"
#include "server/data/statics/Statics.h"
#include "story/missions/MissionEventManager.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/PopupManager.h"
#include "ui/sound/SoundManager.h"
#include "worldmap/missions/MissionListScene.h"
#include "worldmap/missions/PopupNotEnoughNormalJuice.h"
#include "worldmap/missions/TableViewNormalMissionList.h"

POPUP(PopupNormalMissionList, .local_path = "Prefabs/UI/Popup/WorldMap/MissionList/PopupNormalMissionList",
      .sync = false);

void PopupNormalMissionList::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("_tableView", _tableView)("_scene", _scene)("OBJ_giftIcon", OBJ_giftIcon)("OBJ_noMission",
                                                                                OBJ_noMission);
    f("OBJ_collider", OBJ_collider)("IMG_appUpdate", IMG_appUpdate)("IMG_comingSoon", IMG_comingSoon);
    f("progress", OBJ_progress)("IMG_progress_gage", IMG_progress_gage)("RT_rewardAppearPos",
                                                                        RT_rewardAppearPos);
    f("IMG_missionBG", IMG_missionBG)("IMG_table", IMG_table)("m_spr_bg", m_spr_bg)("m_spr_table",
                                                                                    m_spr_table);
    f("BTN_spine_reward", BTN_spine_reward)("BTN_close", BTN_close)("TXT_mission_progress",
                                                                    TXT_mission_progress);
    f("TXT_title", TXT_title)("TXT_comingSoon", TXT_comingSoon);
}

// ---- Opening

void PopupNormalMissionList::PrevOpen()
{
    MrvPopup::PrevOpen();
    _areaId = GetParam<int>(EParam::I_AREA_ID);
    _isTutorial = GetParam<bool>(EParam::B_TUTORIAL);
    _scene->Prepare(_areaId);
    BTN_close->sceneObject().SetActive(!_isTutorial);
    SetInteraction({false});
    Publish(MessageDepth{RaisedCounters(), sortingLayerName(), sortingOrder() + 1, true});
    Messages<MessageNotEnoughStar>().Add(this, &PopupNormalMissionList::ExitWithNotEnoughStar);
    Messages<MessageNotEnoughCoin>().Add(this, &PopupNormalMissionList::ExitWithNotEnoughCoin);
    Messages<StartMission>().Add(this, &PopupNormalMissionList::ExitWithMission);
    Messages<MessageInteraction>().Add(this, &PopupNormalMissionList::SetInteraction);
    _tableView->Reset(_areaId, this, _isTutorial);
    _tableView->FixScroll();

    const auto [total, complete, recent] = CountMissions();
    const int shown = std::max(complete - recent, 0);
    ShowCount(shown, total);
    ShowBar(shown, total);
    TXT_title->SetText(ProjectExtensions::Locale(_tableView->GetSampleSubType()));
    if (total == 0 && shown == 0)
        return SetCommingSoon(recent);
    OBJ_noMission->SetActive(false);
    _scene->PlayProp("idle");
    const size_t picture = _areaId >= 1 && size_t(_areaId) <= m_spr_bg.size() ? _areaId - 1 : 0;
    IMG_missionBG->SetSprite(m_spr_bg.at(picture));
    IMG_table->SetSprite(m_spr_table.at(picture));
}

// The popup has let fingers in by now; here that is up to the table.
void PopupNormalMissionList::PostOpen()
{
    SetInteraction({false});
    _tableView->StartAnimation();
    _tableView->UnfixScroll();
    _scene->Begin();
}

void PopupNormalMissionList::SetAnimationDelay(bool isPush)
{
    animationDelay += isPush ? 1 : -1;
    OBJ_collider->SetActive(IsHeld());
}

void PopupNormalMissionList::SetInteraction(const MessageInteraction& inMessage)
{
    _canvasGroup->SetInteractable(inMessage.Interaction);
    isAnimationPlaying = !inMessage.Interaction;
}

void PopupNormalMissionList::SetCommingSoon(int prevClearMissionCount)
{
    const bool isOld =
        MRVCommon::CheckVersion(MRVCommon::CLIENT_VERSION(), MRVCommon::LatestMarketVersion()) == -1;
    OBJ_noMission->SetActive(prevClearMissionCount == 0);
    OBJ_progress->SetActive(false);
    TXT_title->sceneObject().Parent()->SetActive(false);
    IMG_appUpdate->SetActive(isOld);
    IMG_comingSoon->SetActive(!isOld);
    TXT_comingSoon->SetText(
        ProjectExtensions::Locale(isOld ? "POPUP_MISSION_UPDATE_NOW" : "POPUP_MISSION_COMING_SOON"));
    _scene->Rest();
}

void PopupNormalMissionList::ZibzabMissionClearAnimation(bool bShow)
{
    _scene->Cheer(bShow);
}

// ---- Progress

PopupNormalMissionList::Progress PopupNormalMissionList::CountMissions() const
{
    MissionEventManager& missions = MissionEventManager::Instance();
    const std::string subType = _tableView->GetSampleSubType();
    return {missions.GetTotalMissionCount(_areaId, EMissionType::NORMAL, subType),
            missions.GetCompleteMissionCount(_areaId, EMissionType::NORMAL, subType),
            int(missions.PrevCompleteMissionIds().size())};
}

void PopupNormalMissionList::ShowCount(int inDone, int inTotal)
{
    TXT_mission_progress->SetText(Text::Format("{0}/{1}", inDone, inTotal));
}

void PopupNormalMissionList::ShowBar(float inDone, int inTotal)
{
    constexpr Vec2 FULL{250, 21};
    const float part = inTotal == 0 ? 0 : std::clamp(inDone / inTotal, 0.f, 1.f);
    IMG_progress_gage->rectTransform().SetSize({FULL.x * part, FULL.y});
}

Routine PopupNormalMissionList::Co_ProgressBarMove()
{
    if (std::exchange(progressMoveStart, true))
        co_return;
    if (const Progress missions = CountMissions(); missions.recent > 0) {
        ShowCount(missions.complete, missions.total);
        SoundManager::Instance().Play("UI_Small_Mission", "sfx_ui");
        for (float part = 0; part < 1;) {
            part += 2 * Clock::Delta();
            ShowBar(missions.complete - missions.recent * (1 - std::min(part, 1.f)), missions.total);
            co_await NextFrame{};
        }
    }
    progressMoveEnd = true;
}

// ---- The gift box

void PopupNormalMissionList::OnMissionClearShowGift(bool showNow)
{
    if (showNow)
        _scene->ShowGift();
    else
        StartRoutine(Co_ShowMissionClearGiftBox());
}

Routine PopupNormalMissionList::Co_ShowMissionClearGiftBox()
{
    _scene->isGetableReward = false;
    co_await Until([this] { return progressMoveEnd; });
    OBJ_giftIcon->Play("shake");
    co_await Seconds{0.5f};
    _scene->Congratulate("clear");
    co_await Seconds{0.5f};
    _scene->BringGift();
}

bool PopupNormalMissionList::isGetableMissionReward() const
{
    return _scene->isGetableReward;
}

void PopupNormalMissionList::GetMissionReward()
{
    _scene->OpenGift();
}

void PopupNormalMissionList::Collect(const std::string& inMissionId)
{
    using Reward = PopupSubtitleMissionAllClear;
    const auto* mission = Statics::Instance().mission.Find(inMissionId);
    if (!mission || !isGetableMissionReward())
        return;
    GetMissionReward();
    PopupManager::Instance().Show<Reward>(
        {}, {this, [id = mission->id](const Hashtable&) { Start(id); }},
        {{Reward::EParam::S_REWARD_ITEM_IDS, mission->item_ids},
         {Reward::EParam::V_ITEM_APPEAR_POS, RT_rewardAppearPos->transform().Position()}});
}

// ---- Leaving

void PopupNormalMissionList::OnButtonEvent(Ref<Button> inButton)
{
    if (IsHeld())
        return;
    if (inButton == BTN_close)
        Close();
    else if (inButton == BTN_spine_reward)
        Collect(_reward_mission_id);
}

void PopupNormalMissionList::OnAndroidBackbutton()
{
    if (!_isTutorial && !isAnimationPlaying)
        MrvPopup::OnAndroidBackbutton();
}

void PopupNormalMissionList::Start(const std::string& inMissionId)
{
    Publish(StartMission{inMissionId});
}

// The list takes no more taps: one on a counter would open a shop over the scene.
void PopupNormalMissionList::ExitWithMission(const StartMission& inMessage)
{
    SetAnimationDelay(true);
    SetParam(EParam::S_MISSION_ID, inMessage.MissionId);
    Exit();
}

void PopupNormalMissionList::ExitWithNotEnoughStar(const MessageNotEnoughStar&)
{
    ExitAndThen([] { PopupManager::Instance().Show<PopupNotEnoughNormalJuice>(); });
}

void PopupNormalMissionList::ExitWithNotEnoughCoin(const MessageNotEnoughCoin&)
{
    ExitAndThen([] {
        AnalyticsManager::GoodsShop(AnalyticsManager::Path::MISSION);
        PopupManager::Instance().Show<PopupCashShop>();
    });
}

void PopupNormalMissionList::ExitAndThen(void (*inNext)())
{
    _callback = Callback<const Hashtable&>::Free([opener = _callback, inNext](const Hashtable& inResult) {
        opener(inResult);
        inNext();
    });
    Exit();
}

void PopupNormalMissionList::PrevClose()
{
    MissionEventManager::Instance().ClearPrevCompleteMissionIds();
}

void PopupNormalMissionList::PostClose()
{
    Publish(MessagePop{RaisedCounters()});
}
