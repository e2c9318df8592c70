#include "events/popups/PopupEventCollect.h"
#include "app/popups/SimplePopup.h"
#include "engine/Clock.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "events/Countdown.h"
#include "events/EventController.h"
#include "events/rewards/PopupSubtitleMissionAllClear.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/settings/ResourceName.h"
#include "server/client/model/ServerModel.h"
#include "server/data/rows/Stage.h"
#include "social/hearts/PopupHeartBox.h"
#include "storage/UrlImageLoader.h"
#include "ui/PopupManager.h"

POPUP(PopupEventCollect, .local_path = "Prefabs/UI/Popup/Event/PopupEventCollect", .sync = false);

using ProjectExtensions::Locale;
using ServerStatics::EventGifts, ServerStatics::Events;

static constexpr auto COLLECT_WAFFLES = ServerStatics::EEventCondition::COLLECT_WAFFLES;

void PopupEventCollect::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("IMG_progress_gage", IMG_progress_gage)("RT_shutter", RT_shutter)("BTN_close", BTN_close)("m_spine",
                                                                                                m_spine);
    f("BTN_getReward", BTN_getReward)("BTN_goStage", BTN_goStage)("TXT_progress_count", TXT_progress_count);
    f("TXT_remainTime", TXT_remainTime)("m_rewardImg", m_rewardImg)("m_rewardName", m_rewardName);
    f("m_limitCount", m_limitCount)("m_main_rewards", m_main_rewards)("m_particles", m_particles);
}

void PopupEventCollect::PrevOpen()
{
    MrvPopup::PrevOpen();
    m_spine->SetTimeScale(0);
    BTN_close->sceneObject().SetActive(false);
    const Events* event = RunningEvent();
    if (!event)
        return;
    for (const EventGifts* gift : EventGifts::GetEventGiftsListByCampaign(event->campaign))
        ShowGift(*gift);
    SetShutter(1);
    for (const auto& particles : m_particles)
        particles->SetActive(false);
    SetMyWaffleCount();
    EventController::Current().ChangedHandler.Add(this, &PopupEventCollect::SetMyWaffleCount);
    StartRoutine(Co_Countdown(DateTime::Parse(GetParam<std::string>("endtime")).value_or(DateTime())));
}

const Events* PopupEventCollect::RunningEvent()
{
    const Events* event = EventController::Current().FirstEvent(COLLECT_WAFFLES);
    if (!event)
        CloseAfter("POPUP_COMMON_EVENT_DONE", "EVENT_DONE");
    return event;
}

void PopupEventCollect::CloseAfter(const std::string& inText, const std::string& inTitle)
{
    SimplePopup::Alert(inText, {this, [this] { Close(); }}, {.titleText = inTitle});
}

void PopupEventCollect::ShowGift(const EventGifts& inGift)
{
    const size_t slot = inGift.ui_order - 1;
    if (slot >= m_rewardImg.size() || (!inGift.hasReward() && inGift.extra_info.empty()))
        return;
    const Ref<Image> picture = m_rewardImg[slot];
    m_rewardName[slot]->SetText(Locale(inGift.name));
    picture->SetEnabled(inGift.hasReward());
    if (inGift.hasReward())
        return picture->SetSprite(ItemIdsData::ParseItemIDs(inGift.item_ids)[0].GetSpriteImage());

    const auto arrived = [picture](const std::string&, const Asset<Texture>& inTexture) {
        if (!inTexture)
            return;
        picture->SetSprite(Sprite::Of(inTexture, Vec2{0, 0}));
        picture->SetEnabled(true);
    };
    MRVFramework::UrlImageLoader::Instance().GetImage(inGift.extra_info, {this, arrived});
    if (slot < m_limitCount.size())
        m_limitCount[slot]->SetText(Text::Format("{0}{1}", inGift.budget, Locale("COMMON_PEOPLE")));
}

void PopupEventCollect::SetMyWaffleCount()
{
    const Events* event = RunningEvent();
    const int count = EventController::Current().GetProgressDataAsInt(COLLECT_WAFFLES);
    const int goal = event ? event->GetConditionValueAsInt() : 0;
    const bool canTrade = event && (count >= goal || WaffleTrade::HasUnseen());
    BTN_getReward->sceneObject().SetActive(canTrade);
    BTN_goStage->sceneObject().SetActive(!canTrade);
    if (!event)
        return;
    TXT_progress_count->SetText(Text::Format("{0}/{1}", count, goal));
    const float part = std::clamp(float(count) / float(std::max(goal, 1)), 0.f, 1.f);
    IMG_progress_gage->rectTransform().SetSizeDelta({210 * part, 29});
}

Routine PopupEventCollect::Co_Countdown(DateTime inEnd)
{
    for (int left = Countdown::SecondsUntil(inEnd); left > 0;) {
        left = Countdown::SecondsUntil(inEnd);
        TXT_remainTime->SetText(Countdown::DaysOrClock(inEnd));
        co_await Seconds{1};
    }
    TXT_remainTime->SetText(Locale("EVENT_DONE"));
    BTN_getReward->sceneObject().SetActive(false);
}

// ---- The prizes come into sight

void PopupEventCollect::PostOpen()
{
    BTN_close->sceneObject().SetActive(true);
    m_spine->SetTimeScale(1);
    m_spine->SetAnimation("start1", false);
    m_spine->AddAnimation("idle1", true);
    StartRoutine(Co_OpenShutter());
}

Routine PopupEventCollect::Co_OpenShutter()
{
    for (const auto& prize : m_main_rewards)
        prize->Play("hide");
    for (float open = 0; (open += 3 * Clock::Delta()) < 1;) {
        SetShutter(1 - open);
        co_await NextFrame{};
    }
    SetShutter(0);
    for (size_t i = 0; i < m_main_rewards.size(); ++i) {
        m_main_rewards[i]->Play("create");
        co_await Seconds{0.15f};
        if (i < m_particles.size())
            m_particles[i]->SetActive(true);
    }
}

void PopupEventCollect::SetShutter(float inClosed)
{
    RT_shutter->rectTransform().SetSizeDelta({678, 355 * inClosed});
}

// ---- What the player can do

void PopupEventCollect::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == BTN_close)
        Close();
    else if (inButton == BTN_goStage)
        GoToStage();
    else if (inButton == BTN_getReward)
        Trade();
}

void PopupEventCollect::GoToStage()
{
    const std::string id = ResourceName::GetStageID(ServerModel::Instance().currentStage());
    if (!ServerStatics::Stage::GetById(id))
        return CloseAfter("POPUP_COMMON_WAIT_FOR_UPDATE");
    Services.ReserveStageStart(id);
    Close();
}

void PopupEventCollect::Trade()
{
    const Events* event = RunningEvent();
    if (!event)
        return;
    if (!WaffleTrade::IsAllowedToday(*event) && !WaffleTrade::HasUnseen())
        return SimplePopup::Alert(Text::Replace(Locale("POPUP_EVENT_COLLECT_WAFFLE_REWARD_LIMIT"),
                                                "[limit_count]", std::to_string(event->limit_per_day)));
    Services.ShowLoading(true);
    EventController::Current().UseWaffles({this, &PopupEventCollect::OnTraded}, WaffleTrade::TradesOfToday());
}

void PopupEventCollect::OnTraded(bool inIsSuccess, const ServerDatas::UserEventRaffleResult* inResult)
{
    Services.ShowLoading(false);
    if (!inIsSuccess)
        EventController::Current().CheckExpire();
    SetMyWaffleCount();
    if (!inIsSuccess && EventController::Current().IsAvailable(COLLECT_WAFFLES))
        SimplePopup::Alert(ServerModel::Instance().latestErrorMessage());
    if (!inIsSuccess)
        return;
    if (!inResult)
        return TellOfMail("POPUP_EVENT_COLLECT_WAFFLE_REWARD_MAILBOX");
    const EventGifts* gift = EventGifts::GetByCode(inResult->code);
    if (!gift)
        return CloseAfter("event_gifts sheet error : " + inResult->code);

    const std::string name = Locale(gift->name);
    const auto closed = [this, name, isMailed = gift->msg_type != 0](const Hashtable&) {
        if (isMailed)
            TellOfMail(
                Text::Replace(Locale("POPUP_EVENT_COLLECT_WAFFLE_REWARD_MESSAGE"), "[item_name]", name));
    };
    using enum PopupSubtitleMissionAllClear::EParam;
    Hashtable prize = {{B_UPDATE_FROM_SERVER_DATA, true},
                       {B_COMES_BY_MAIL, gift->msg_type != 0},
                       {V_ITEM_APPEAR_POS, Vec3()}};
    if (gift->msg_type == 0 || gift->hasReward())
        prize.Set(S_REWARD_ITEM_IDS, gift->msg_type == 0 ? inResult->item_ids : gift->item_ids);
    else
        prize.Set(S_REWARD_CUSTOM_ITEM_IDS, Text::Format("{0},{1}", gift->name, gift->extra_info));
    PopupManager::Instance().Show<PopupSubtitleMissionAllClear>({}, {this, closed}, prize);
}

void PopupEventCollect::TellOfMail(const std::string& inText)
{
    const auto toMailbox = [this] {
        PopupManager::Instance().Reserve<PopupHeartBox>({}, {}, {{"type", PopupHeartBox::TabMenu::Message}});
        Close();
    };
    SimplePopup::Alert(inText, {this, toMailbox}, {.titleText = "POPUP_EVENT_COLLECT_WAFFLE_REWARD_TITLE"});
}
