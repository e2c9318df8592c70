#include "LongRun.h"
#include "engine/sound/SoundSource.h"
#include "events/EventController.h"
#include "events/SpecialOfferManager.h"
#include "events/popups/PopupEventCollect.h"
#include "events/popups/PopupHotTimeRoulette.h"
#include "events/popups/PopupSpecialOffer.h"
#include "events/popups/PopupWinEvent.h"
#include "events/rewards/PopupSubtitleMissionAllClear.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "payment/PlayedShops.h"
#include "payment/PopupPaymentSuccess.h"
#include "puzzle/items/popups/PopupInGameStart.h"
#include "server/data/statics/Statics.h"
#include "social/mailbox/MessageInfo.h"
#include "standin/server/Mailbox.h"
#include "ui/MRVBitmapFont.h"
#include "worldmap/counters/TopCounters.h"

namespace {
constexpr auto BUTTERFLIES = ServerStatics::EEventCondition::COLLECT_WAFFLES;

class LiveEventsTest : public PlayedShops {
protected:
    static EventController& Events() { return EventController::Current(); }
    /// What the world map does after a stage in which so many butterflies were made.
    static size_t RewardsOfAClear(int inButterflies = 0)
    {
        Services.CrossBlocksMade = [=] { return inButterflies; };
        Events().ClearRewards();
        Events().OnClearedGame();
        RunUntil([] {
            if (const auto dialog = Popup<PopupSimple>())
                dialog->OnAndroidBackbutton();
            return !Events().IsWaitingForRewards();
        });
        return Events().GetRewardsByConditionType(EventController::ALL).size();
    }
    static void ClearNext(int inButterflies)
    {
        SkipTo(Model().currentStage() + 1);
        RewardsOfAClear(inButterflies);
        SettleIn();
    }
    /// Trades what the player has caught.
    static void Collect()
    {
        SettleIn();
        TapBanner(BANNER_ID_COLLECT_WAFFLE);
        Await<PopupEventCollect>();
        TapOnTop("BTN_getReward");
    }
    int AtTheServer(const char* inKind, const char* inValue, const char* inCampaign = "butterflies")
    {
        int count = 0;
        host.Server().Administer(Model().user_id(), [&](const PlayerCall& inCall) {
            count = inCall.player.Of(inCall.player.Player()).Read(inKind, inCampaign)[inValue].Int();
        });
        return count;
    }
    static void AwaitSecondPopup()
    {
        RunUntil([] { return PopupManager::Instance().displayedPopupCount() == 2; });
        FrameLoop::Steps(120);
    }
    /// The lowest and the highest pitch of the wheel's ticking until its prize is shown; 1 is as recorded.
    static std::pair<float, float> PitchesOfTicks()
    {
        float slowest = 1, fastest = 1;
        RunUntil([&] {
            for (const auto& sound : Scenes::FindComponents<SoundSource>())
                if (sound->IsPlaying() && sound->Clip()->Path() == "Sounds/UI_Roulette_Roll") {
                    slowest = std::min(slowest, sound->Pitch());
                    fastest = std::max(fastest, sound->Pitch());
                }
            return PopupManager::Instance().displayedPopupCount() == 2;
        });
        return {slowest, fastest};
    }
};
} // namespace

TEST_F(LiveEventsTest, EachRewardComesOnceAndOnlyWhenTheServerAgrees)
{
    Start();
    const int target = Events().GetProgressDataAsInt(ServerStatics::EEventCondition::CLEAR_STAGES);
    EXPECT_GT(target, 15);
    SkipTo(11);
    host.Expect(ETrouble::LOST);
    EXPECT_EQ(RewardsOfAClear(), 0u);
    EXPECT_EQ(RewardsOfAClear(), 1u);
    EXPECT_EQ(RewardsOfAClear(), 0u);
    const int cash = Cash();
    Restart();
    EXPECT_EQ(Cash(), cash);
    SkipTo(target - 1);
    EXPECT_EQ(RewardsOfAClear(), 0u);
    SkipTo(target);
    EXPECT_EQ(RewardsOfAClear(), 2u);
}

TEST_F(LiveEventsTest, ButterfliesAreTradedAndAFailedTradeCostsNone)
{
    Start();
    SkipTo(3);
    // The report of the first butterflies gets lost: the server hears of them with the next.
    host.Expect(ETrouble::LOST);
    RewardsOfAClear(9);
    Save("banners");
    // The start popup of a stage leads to the event, too.
    PopupManager::Instance().Show<PopupInGameStart>(
        {}, {}, {{PopupInGameStart::EParam::STAGE_ID, ResourceName::GetStageID(3)}});
    Await<PopupInGameStart>();
    FrameLoop::Steps(120);
    TapOnTop("event");
    Await<PopupEventCollect>();
    FrameLoop::Steps(90);
    Save("collect");
    EXPECT_EQ(TextOnTop("TXT_progress_count"), "9/15");
    SettleIn();
    EXPECT_FALSE(Send(Server::eventgift_complete("butterflies")));

    SkipTo(4);
    RewardsOfAClear(8);
    for (const bool isLost : {true, false}) {
        SettleIn();
        TapBanner(BANNER_ID_COLLECT_WAFFLE);
        Await<PopupEventCollect>();
        if (isLost)
            host.Expect(ETrouble::LOST);
        TapOnTop("BTN_getReward");
        AwaitSecondPopup();
        if (isLost) {
            // "Try again?", and then why it failed. The event isn't over.
            for (int dialog = 0; dialog < 2; ++dialog) {
                PopupManager::Instance().OnAndroidBackButton();
                FrameLoop::Steps(120);
            }
            EXPECT_EQ(PopupManager::Instance().displayedPopupCount(), 1);
            EXPECT_TRUE(Popup<PopupEventCollect>());
        }
        SettleIn();
        EXPECT_EQ(Events().GetProgressDataAsInt(BUTTERFLIES), isLost ? 17 : 2);
    }
    EXPECT_FALSE(Send(Server::eventgift_complete("butterflies")));

    // The server first hears of these butterflies with their trade.
    SkipTo(5);
    host.Expect(ETrouble::LOST);
    RewardsOfAClear(14);
    SettleIn();
    TapBanner(BANNER_ID_COLLECT_WAFFLE);
    Await<PopupEventCollect>();
    TapOnTop("BTN_getReward");
    AwaitSecondPopup();
    SettleIn();
    EXPECT_EQ(Events().GetProgressDataAsInt(BUTTERFLIES), 1);
}

// "Try again?" is answered with no each time.
TEST_F(LiveEventsTest, ATradeCostsOnceAndShowsItsPrizeWhateverGetsLostAndComesBetween)
{
    Start();
    SkipTo(3);
    RewardsOfAClear(8);
    using enum ETrouble;
    const struct {
        /// What befalls the trade, and the requests that follow it.
        ETrouble trade, reads;
        bool isRestarted;
        /// Butterflies, before the server can be asked again.
        int caught;
    } cases[] = {{BROKEN_OFF, NONE, true, 3},
                 {BROKEN_OFF, DECLINED, true, 18},
                 {BROKEN_OFF, LOST, false, 3},
                 {LOST, LOST, false, 3}};
    int trades = 0, held = 8;
    for (const auto& [trade, reads, isRestarted, caught] : cases) {
        SCOPED_TRACE(trades);
        ClearNext(12);
        for (const ETrouble trouble : {trade, reads, reads})
            host.Expect(trouble);
        Collect();
        SettleIn();
        if (isRestarted) {
            const Tracked arrival;
            Scenes::Loaded.Add(&arrival, [&](const std::string& inScene) {
                // The town shows itself after the first answer.
                for (int request = 0; inScene == ResourceName::SCENE_WORLDMAP && request < 9; ++request)
                    host.Expect(request == 0 ? NONE : reads);
            });
            Restart();
            host.ForgetTroubles();
        }
        ClearNext(caught);
        held += 12 + caught - 15;
        EXPECT_EQ(Events().GetProgressDataAsInt(BUTTERFLIES), trade == LOST ? held + 15 : held);
        EXPECT_EQ(AtTheServer("event_progress_set", "data"), trade == LOST ? held + 15 : held);

        Collect();
        Await<PopupSubtitleMissionAllClear>();
        SettleIn();
        EXPECT_EQ(Events().GetProgressDataAsInt(BUTTERFLIES), held);
        EXPECT_EQ(AtTheServer("event_trades", "count"), ++trades);
    }

    // The server has heard neither of the price nor of the trade: its count looks as if both had come.
    Send(Server::userflag_update(WaffleTrade::TRADES_FLAG, "0"));
    SkipTo(Model().currentStage() + 1);
    host.Expect(LOST);
    RewardsOfAClear(15);
    SettleIn();
    host.Expect(LOST);
    Collect();
    SettleIn();
    ClearNext(3);
    Collect();
    Await<PopupSubtitleMissionAllClear>();
    SettleIn();
    EXPECT_EQ(AtTheServer("event_trades", "count"), trades + 1);
    EXPECT_EQ(AtTheServer("event_progress_set", "data"), held + 3);
}

TEST_F(LiveEventsTest, ATradeInDoubtConcernsNoOtherCampaign)
{
    Start();
    SkipTo(3);
    const DateTime now = Model().localServerTime(), monday = now - now.SinceYearOne() % (7 * 24h) + 7 * 24h;
    const struct {
        const char* campaign;
        int firstDay, lastDay;
    } campaigns[] = {{"butterflies", 1, 3}, {"bees", 1, 6}, {"moths", 7, 7}};
    Json rows = Json::Array();
    for (const auto& [campaign, firstDay, lastDay] : campaigns)
        rows.Add(Json::Parse(R"({"condition_type": 703, "condition_val": 15, "item_ids": "event_gifts",
                                 "limit_per_day": 3, "market": "all", "chk": 1, "enabled": 1})")
                     .Set("id", int(rows.Count()) + 1)
                     .Set("campaign", campaign)
                     .Set("start", (monday + (firstDay - 1) * 24h).ToText())
                     .Set("ui_out", (monday + lastDay * 24h - 1s).ToText()));
    host.Server().SetTable("events", rows.ToText());
    host.Server().SkipTime((monday + 12h - now) / 1.0s);
    Restart();
    const auto expect = [&](const std::vector<ETrouble>& inTroubles) {
        host.ForgetTroubles();
        for (const ETrouble trouble : inTroubles)
            host.Expect(trouble);
    };
    using enum ETrouble;
    ClearNext(20);
    expect({BROKEN_OFF, LOST, LOST});
    Collect();
    SettleIn();
    expect({NONE, LOST, LOST});
    ClearNext(4);
    EXPECT_EQ(AtTheServer("event_progress_set", "data", "bees"), 24);

    // Only the bees are left, of which nothing was traded.
    expect({});
    host.Server().SkipTime(3 * 86'400);
    Send(Server::event_campaign());
    ClearNext(3);
    EXPECT_EQ(Events().GetProgressDataAsInt(BUTTERFLIES), 27);
    EXPECT_EQ(AtTheServer("event_progress_set", "data", "bees"), 27);

    // The prize is there also before he has caught a moth.
    host.Server().SkipTime(3 * 86'400);
    Restart();
    Collect();
    Await<PopupSubtitleMissionAllClear>();
}

TEST_F(LiveEventsTest, TheServerTradesNoMoreThanTheGameWould)
{
    Start();
    SkipTo(3);
    const auto bring = [](int inCount) {
        return Server::event_update_event_progress("butterflies", 1, std::to_string(inCount));
    };
    // Two stages were cleared, with a hundred at most in each.
    EXPECT_FALSE(Send(bring(201)));
    EXPECT_TRUE(Send(bring(200)));
    EXPECT_FALSE(Send(bring(201)));
    EXPECT_FALSE(Send(Server::eventgift_msg("butterflies", 1)));
    // Four a day, and a midnight of the device may lie between.
    int left = 200;
    const auto trade = [&] {
        return Send(Server::batch({bring(left -= 15), Server::eventgift_complete("butterflies")}));
    };
    for (int trades = 1; trades <= 8; ++trades)
        EXPECT_TRUE(trade()) << trades;
    EXPECT_FALSE(trade());
    left += 15;
    SkipToTomorrow();
    EXPECT_TRUE(trade());
}

TEST_F(LiveEventsTest, TradesAreCountedByTheDaysOfTheDevice)
{
    Start();
    SkipTo(3);
    RewardsOfAClear(20);
    Send(Server::userflag_update(WaffleTrade::TRADES_FLAG, "4"));
    // Where it is another day than in Greenwich.
    SetTimeZone(DateTime::UtcNow().Hour() < 12 ? "West+13" : "East-13");
    TapBanner(BANNER_ID_COLLECT_WAFFLE);
    Await<PopupEventCollect>();
    TapOnTop("BTN_getReward");
    AwaitSecondPopup();
    EXPECT_EQ(Popup<PopupSimple>()->GetParam<std::string>("text"),
              Text::Replace(ProjectExtensions::Locale("POPUP_EVENT_COLLECT_WAFFLE_REWARD_LIMIT"),
                            "[limit_count]", "3"));
}

TEST_F(LiveEventsTest, TicketsAndARealPrizeComeByMail)
{
    Start();
    SkipTo(41);
    host.Server().SetTable("events", R"([{"campaign": "butterflies", "condition_type": 703,
        "condition_val": 5, "msg_type": 1501, "enabled": 1, "start": "{monday}", "ui_out": "{sunday}"}])");
    host.Server().SeedChance(1);
    ASSERT_TRUE(Send(Server::batch({Server::event_update_event_progress("butterflies", 1, "4000"),
                                    Server::event_update_event_progress("butterflies", 1, "0"),
                                    Server::eventgift_msg("butterflies", 600)})));
    host.Server().Administer(Model().user_id(), [](const PlayerCall& inCall) {
        FromJson(Mailbox(inCall).List(), Model().message_set);
    });
    for (const auto& [id, message] : Model().message_set)
        EXPECT_NE(MessageInfo(message).Content(), "NONE") << message.gift_code;
    const auto ticket = Model().GetMessagesByType(EMessageType::MSG_EVENT_GIFT_TICKET)->at(0);
    const auto prizes = *Model().GetMessagesByType(EMessageType::MSG_EVENT_GIFT_PRIZES);
    const auto& prize = prizes[0];
    const MessageInfo letter(prize);
    EXPECT_EQ(letter.Title(), ProjectExtensions::Locale("POPUP_EVENT_COLLECT_WAFFLE_TITLE"));
    EXPECT_EQ(letter.Content(), ProjectExtensions::Locale("GIFT_TEDDY_MESSAGE"));
    std::string drawn;
    Events().AcceptEventGift(EventController::RaffleCallback::Free([&](bool, auto* inResult) {
                                 drawn = inResult ? inResult->item_ids : "none";
                             }),
                             ticket);
    RunUntil([&] { return !drawn.empty(); });
    EXPECT_EQ(drawn, ticket.item_ids);
    EXPECT_FALSE(Send(Server::eventgift_raffle(ticket.id, "1")));

    SettleIn();
    PopupManager::Instance().Show<PopupWinEvent>({}, {}, {{"gift_code", prize.gift_code}});
    Await<PopupWinEvent>();
    EXPECT_FALSE(OnTop("BTN_confirm")->IsActive());
    TapOnTop("BTN_check_agree");
    Save("win-event");
    TapOnTop("BTN_confirm");
    AwaitSecondPopup();
    PopupManager::Instance().OnAndroidBackButton();
    FrameLoop::Steps(30);
    EXPECT_EQ(PopupManager::Instance().topPopup(), Popup<PopupWinEvent>().As<MrvPopup>());

    // Of several that are alike, each goes where its own letter says.
    for (const auto& each : {prize, prizes.back()}) {
        bool isTold = false;
        Events().UpdateShippingInfo(Callback<bool>::Free([&](bool) { isTold = true; }), each.gift_code,
                                    "Honey Lane " + each.id, each.id);
        RunUntil([&] { return isTold; });
    }
    host.Server().Administer(Model().user_id(), [&](const PlayerCall& inCall) {
        for (const auto& each : {prize, prizes.back()})
            EXPECT_EQ(inCall.player
                          .Read("user_event_gift_list", std::to_string(each.user_event_gift_id))["shipping"]
                          .Text(),
                      "Honey Lane " + each.id);
    });
}

// His 250 coins are no fewer while he is shown the 200 that wait in his mailbox.
TEST_F(LiveEventsTest, APrizeThatComesByMailIsntCountedYet)
{
    Start();
    host.Server().SetTable("event_gifts", R"([{"campaign": "butterflies", "code": "COINS", "enabled": 1,
        "weight": 1, "msg_type": 1003, "item_ids": "1:0:200"}])");
    host.Server().SetTable("events", R"([{"campaign": "butterflies", "condition_type": 703, "market": "all",
        "chk": 1, "condition_val": 5, "item_ids": "event_gifts", "enabled": 1, "start": "{monday}",
        "ui_out": "{sunday}"}])");
    Restart();
    ClearNext(5);
    Collect();
    Await<PopupSubtitleMissionAllClear>();
    const auto counter = Scenes::FindComponent<TopCoinUI>()->sceneObject().FindAnywhere("number");
    EXPECT_EQ(counter->GetComponent<MRVBitmapFont>()->text(), std::to_string(Cash()));
}

TEST_F(LiveEventsTest, TheWheelRestsOnTheServersPrizeOnceADayForAWeek)
{
    Start();
    for (int day = 0; day < Rounds(2, 8); ++day) {
        SkipToTomorrow();
        Restart();
        EXPECT_TRUE(HasBanner(BANNER_ID_COLLECT_WAFFLE) && HasBanner(BANNER_ID_SPECIAL_OFFER)) << day;
        TapBanner(BANNER_ID_ROULETTE);
        Await<PopupHotTimeRoulette>();
        if (day == 0)
            Save("roulette");
        const auto disc = OnTop("disc");
        TapOnTop("BTN_spin");
        PopupManager::Instance().OnAndroidBackButton();
        const auto [slowest, fastest] = PitchesOfTicks();
        EXPECT_LT(slowest, 0.1f) << "the ticks die away with the wheel";
        EXPECT_LT(fastest, 1.01f) << "it speeds up before it ends";
        AwaitSecondPopup();
        if (day == 0)
            Save("roulette-prize");
        const int slot = int(std::lround(disc->transform().LocalAngles().z / 45) + 9) % 8;
        EXPECT_EQ(Statics::Instance().roulette_reward.Find(slot + 1)->item_ids,
                  Model().roulette_reward->item_ids);
        SettleIn();
        EXPECT_FALSE(HasBanner(BANNER_ID_ROULETTE));
        Send(Server::roulette(1));
        EXPECT_EQ(Model().roulette_reward->item_ids, "0:0:0");
    }
}

TEST_F(LiveEventsTest, OneOfferFollowsTheOtherUntilBothAreBought)
{
    Start();
    for (const auto& [picture, cash] : {std::pair("offer-cash", 780), {"offer-package", 1050}}) {
        const int before = Cash();
        TapBanner(BANNER_ID_SPECIAL_OFFER);
        Await<PopupSpecialOffer>();
        Save(picture);
        TapOnTop("BTN_confirm");
        Tap("BTN_pay");
        Await<PopupPaymentSuccess>();
        TapOnTop("BTN_confirm");
        RunUntil([] { return PopupManager::Instance().hasNoPopup(); });
        EXPECT_EQ(Cash(), before + cash);
        EXPECT_FALSE(HasBanner(BANNER_ID_SPECIAL_OFFER));
        Restart();
    }
    EXPECT_FALSE(HasBanner(BANNER_ID_SPECIAL_OFFER));
    // A maker brings one back.
    Statics::Instance().special_offer_mrv[1].end_at = 3;
    EXPECT_TRUE(SpecialOfferManager::It().Init());
}

// A scene has begun, over which no popup may open.
TEST_F(LiveEventsTest, ABannerThatSlidesAwayTakesNoFinger)
{
    Start();
    Services.IsStoryPlaying = [] { return true; };
    FrameLoop::Step();
    TapBanner(BANNER_ID_ROULETTE);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}

TEST_F(LiveEventsTest, AnOfferThatWasSettledAtTheNextStartIsntOfferedAgain)
{
    Start();
    const int before = Cash(), bought = SpecialOfferManager::It().RunningOfferData()->id;
    TapBanner(BANNER_ID_SPECIAL_OFFER);
    Await<PopupSpecialOffer>();
    for (const ETrouble trouble : {ETrouble::NONE, ETrouble::LOST})
        host.Expect(trouble);
    TapOnTop("BTN_confirm");
    Tap("BTN_pay");
    RunUntil([&] { return OpenOrders() == 1 && Popup<PopupSimple>(); });
    Restart();
    EXPECT_GT(Cash(), before);
    EXPECT_NE(SpecialOfferManager::It().RunningOfferData()->id, bought);
}
