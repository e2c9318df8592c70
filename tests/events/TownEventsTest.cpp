#include "LongRun.h"
#include "base/Random.h"
#include "engine/interface/Label.h"
#include "events/rewards/PopupCommonReward.h"
#include "events/rewards/PopupSubtitleMissionAllClear.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "payment/CashTreeStatus.h"
#include "payment/StoreCounter.h"
#include "story/PlayedStory.h"
#include "ui/MRVBitmapFont.h"
#include "worldmap/banners/UIBanner.h"
#include "worldmap/counters/TopCounters.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/missions/PopupNormalMissionList.h"

namespace {
/// The live events as the player of a whole town meets them, day after day.
class TownEvents : public PlayedStory {
protected:
    /// Those that stand beside the town, by their ids: "1234" are all.
    static std::string Banners()
    {
        std::string ids;
        for (const int id : {1, 2, 3, 4})
            if (Town().uiBanner->Find(EWorldBannerId(id)))
                ids += std::to_string(id);
        return ids;
    }
    static std::string BannerName(EWorldBannerId inId)
    {
        return Text::Format("WorldMapBanner_{0}", int(inId));
    }
    static bool Shows(const SceneObject& inRoot, std::string_view inName)
    {
        const auto part = inRoot.FindAnywhere(inName);
        return part && part->IsActive();
    }
    static bool HasTreeCash()
    {
        return !Shows(Town().uiBanner->Find(BANNER_ID_CASH_TREE)->sceneObject(), "TXT_Used");
    }

    /// Forward to that time of the day. The game hears of it with the answer.
    void SetClock(TimeSpan inTime)
    {
        host.Server().SkipTime((inTime - model.localServerTime().TimeOfDay() + 24h) % 24h / 1.0s);
        const auto isAnswered = std::make_shared<bool>();
        Server::userflag().Send(Callback<bool>::Free([=](bool) { *isAnswered = true; }));
        GoOnUntil([=] { return *isAnswered; });
        FrameLoop::Steps(65);
    }
    void PlantTree()
    {
        StoreCounter::Buy(*ServerStatics::Payment::GetPaymentById(21), {});
        Tap("BTN_pay");
        RunUntil([] { return !Services.IsLoading(); });
        Publish(CashTreeStatus::MessageChanged{});
    }
    Json AtTheServer(const char* inKind)
    {
        Json record;
        host.Server().Administer(Services.UserId(),
                                 [&](const PlayerCall& inCall) { record = inCall.player.Read(inKind); });
        return record;
    }

    /// Taps the first thing that leads on; now and then he presses the back key in its place.
    static void Act(int inBackPercent)
    {
        const auto popup = PopupManager::Instance().topPopup();
        if ((popup || Services.IsStoryPlaying()) && Random::Int(0, 100) < inBackPercent) {
            Input::PressKey(EKey::BACK);
            FrameLoop::Step();
            return Input::ReleaseKey(EKey::BACK);
        }
        HurryThroughTitle();
        if (IsHome())
            GoOn();
        for (const char* name :
             {"BTN_yes", "BTN_confirm", "BTN_spin", "BTN_getReward", "TXT_touchInput", "BTN_missionStart",
              "BTN_clearNowBuyTime", "BTN_complete", "_btnExit", "BTN_close"}) {
            if (!popup)
                return;
            for (const auto& part : popup->sceneObject().GetComponentsBelow<Component>())
                if (SceneObject& target = part->sceneObject(); target.Name() == name && target.IsActive()) {
                    const Rect place = target.GetComponentAbove<Canvas>()->PixelsOf(target.rectTransform());
                    return Hold({place.x + place.width / 2, place.y + place.height / 2}, 2);
                }
        }
    }
    /// Until the town has been his for a while. Of the missions he plays one at most.
    static void ActUntilAtRest(int inBackPercent)
    {
        bool hasPlayed = false;
        for (int turn = 0, quiet = 0; quiet < 80; ++turn) {
            ASSERT_LT(turn, 3000) << "The town never comes back";
            PopupManager& popups = PopupManager::Instance();
            hasPlayed |= Services.IsStoryPlaying();
            Act(hasPlayed && popups.topPopup().As<PopupNormalMissionList>() ? 100 : inBackPercent);
            for (int frames = Random::Int(1, 20); frames > 0; --frames) {
                FrameLoop::Step();
                quiet = HasTheTown() && popups.hasNoPopup() ? quiet + 1 : 0;
            }
        }
    }
    static void Visit(EWorldBannerId inId, int inBackPercent = 0)
    {
        if (!Town().uiBanner->Find(inId))
            return;
        Town().uiBanner->Find(inId)->OnClickButton();
        // The tree takes its time to let its cash fall.
        FrameLoop::Steps(inBackPercent ? Random::Int(0, 120) : 120);
        ActUntilAtRest(inBackPercent);
    }
    template <class Counter> static int Counted(const char* inName = "number")
    {
        const auto number = Scenes::FindComponent<Counter>()->sceneObject().FindAnywhere(inName);
        return std::stoi(Text::Replace(number->template GetComponent<MRVBitmapFont>()->text(), "c", ""));
    }
};
} // namespace

// From a Saturday on: the second midnight begins a week, which the tables of the log-in must know of.
TEST_F(TownEvents, BannersComeAndGoWithAWeekOfMidnightsInTownAndStage)
{
    const TimeSpan sinceMonday = model.localServerTime().SinceYearOne() % (7 * 24h);
    host.Server().SkipTime((12 * 24h + 12h - sinceMonday) / 1.0s);
    Restart();
    Show(284, 160);
    PlantTree();
    for (int day = 0; day < Rounds(3, 8) && !HasFailure(); ++day) {
        SCOPED_TRACE(day);
        EXPECT_EQ(Banners(), "1234");
        EXPECT_EQ(HasTreeCash(), day > 0);
        const int cash = model.user_attr->cash;
        Visit(BANNER_ID_CASH_TREE);
        Visit(BANNER_ID_CASH_TREE);
        EXPECT_EQ(model.user_attr->cash, cash + (day > 0 ? 80 : 0));
        EXPECT_FALSE(HasTreeCash());

        // On every third day he lets the wheel wait.
        const bool spins = day % 3 != 1;
        if (spins) {
            Visit(BANNER_ID_ROULETTE);
            Send({Server::roulette(1)});
            EXPECT_EQ(model.roulette_reward->item_ids, "0:0:0");
        }
        SetClock(23h + 55min);
        EXPECT_EQ(Banners(), spins ? "124" : "1234");
        SetClock(24h - 8s);
        EXPECT_EQ(Banners().find('3'), std::string::npos);

        const bool isInStage = (day + day / 2) % 3 == 0;
        if (isInStage)
            Begin(model.currentStage());
        SetClock(10min);
        if (isInStage) {
            MissionManager::It().MoveToWorldMap(false);
            GoHome();
        }
        SettleIn();
    }
}

// The player's machine sleeps from Sunday's noon to Monday.
TEST_F(TownEvents, WhoWakesInTheNextWeekHasItsButterflies)
{
    const TimeSpan sinceMonday = model.localServerTime().SinceYearOne() % (7 * 24h);
    host.Server().SkipTime((13 * 24h + 11h - sinceMonday) / 1.0s);
    Restart();
    SetClock(13h);
    SetClock(11h);
    EXPECT_TRUE(Town().uiBanner->Find(BANNER_ID_COLLECT_WAFFLE));
}

// In the town, where he has left the list of missions open, and in a stage.
TEST_F(TownEvents, AfterDaysWithAnOpenWindowTheGameBeginsAnewButCutsOffNothing)
{
    const auto message = [] { return PopupManager::Instance().GetPopup<PopupSimple>(); };
    for (const bool isInStage : {false, true}) {
        SCOPED_TRACE(isInStage);
        SetTimeZone("West+13");
        Restart();
        if (isInStage)
            Begin(model.currentStage());
        else
            Town().worldMapUI().ShowNormalMissionList({}, false);
        RunUntil([&] { return isInStage || PopupManager::Instance().topPopup(); });
        SetTimeZone("East-13");
        host.Server().SkipTime(9 * 86'400);
        FrameLoop::Steps(300);
        EXPECT_FALSE(message());

        if (isInStage)
            MissionManager::It().MoveToWorldMap(false);
        else
            PopupManager::Instance().topPopup()->OnAndroidBackbutton();
        RunUntil(message);
        EXPECT_EQ(message()->GetParam<std::string>("text"), ProjectExtensions::Locale("POPUP_REBOOT"));
        FrameLoop::Steps(30);
        Tap("BTN_confirm");
        PassTitle();
        EXPECT_EQ(Banners(), "1234");
    }
}

// He came home at half past seven, and has stayed in the town since.
TEST_F(TownEvents, EachWindowOfADayBringsItsBanner)
{
    SetClock(7h + 30min);
    Json rows = Json::Array();
    const auto add = [&](int inEvent, const char* inStart, const char* inEnd) {
        rows.Add(Json::Parse(R"({"enabled":1, "subevent_id":1, "week_days":"0,1,2,3,4,5,6",
                                 "start_date":"2020-01-01 00:00:00", "end_date":"2099-12-31 23:59:59"})")
                     .Set("id", int(rows.Count()))
                     .Set("event_id", inEvent)
                     .Set("start", inStart)
                     .Set("end", inEnd)
                     .Set("ui_out", inEnd));
    };
    constexpr int WHEEL = 1, OFFER = 2;
    add(WHEEL, "08:00:00", "09:00:00");
    add(WHEEL, "10:00:00", "11:00:00");
    add(WHEEL, "13:00:00", "15:00:00");
    add(WHEEL, "14:00:00", "17:00:00");
    add(WHEEL, "22:00:00", "02:00:00");
    add(OFFER, "18:00:00", "20:00:00");
    Statics& tables = Statics::Instance();
    tables.permanent_event.Fill(rows);
    auto later = *tables.events.First([](auto& inRow) { return inRow.campaign == "butterflies"; });
    const std::string today = model.localServerTime().ToText("yyyy-MM-dd ");
    tables.events.Keep([](auto& inRow) { return inRow.campaign != "butterflies"; });
    later.start = "2020-01-01 00:00:00";
    later.ui_out = today + "10:20:00";
    tables.events[later.id] = later;
    later.id = 99;
    later.ui_out = today + "16:00:00";
    tables.events[later.id] = later;
    EventController::Current().UpdateManualy();
    Town().uiBanner->RemoveBannerAll();
    Town().ResetTimeEvent();

    // The offer goes on until its last day, also outside its hours.
    const struct {
        TimeSpan time;
        const char* banners;
    } CASES[] = {{7h + 40min, "4"},   {8h + 30min, "34"}, {9h + 30min, "4"},   {10h + 10min, "34"},
                 {10h + 30min, "34"}, {11h + 30min, "4"}, {14h + 30min, "34"}, {15h + 30min, "34"},
                 {17h + 30min, ""},   {18h + 30min, "2"}, {21h, "2"},          {22h + 30min, "23"},
                 {25h, "23"},         {26h + 30min, "2"}};
    for (const auto& [time, banners] : CASES) {
        SetClock(time % 24h);
        EXPECT_EQ(Banners(), banners) << time / 1min << " minutes after midnight";
    }
}

// Asking the server for the tree would stop the talk, and without a connection end it.
TEST_F(TownEvents, ANewDayWaitsForTheEndOfAScene)
{
    SetClock(24h - 1min);
    SettleIn();
    Choose(NextMission());
    host.Server().SkipTime(120);
    Server::userflag().Send();
    RunUntil([&] {
        EXPECT_FALSE(Services.IsStoryPlaying() && Services.IsLoading());
        GoOn();
        return HasFailure() || isOver;
    });
    EXPECT_EQ(model.localServerTime().Hour(), 0);
    RunUntil([] { return Services.IsLoading(); });
}

TEST_F(TownEvents, WithAServerInTroubleAndTheBackKeyCountersEndAtWhatItHolds)
{
    Show(284, 160);
    PlantTree();
    host.Server().Administer(model.user_id(), [](const PlayerCall& inCall) {
        inCall.player.Write(Json().Set("campaign", "butterflies").Set("data", 900), "event_progress_set",
                            "butterflies");
    });
    Send({Server::event_user_event(std::vector<std::string>{"butterflies"})});
    Random::Seed(11);
    host.Server().SeedChance(11);
    host.lateSeconds = 0.1f;
    constexpr ETrouble TROUBLES[] = {ETrouble::BROKEN_OFF, ETrouble::DECLINED, ETrouble::LATE,
                                     ETrouble::LOST};
    int troubles = 0;
    for (int tens = 0; tens < 300; ++tens)
        for (int request = 0, hit = Random::Int(0, 10); request < 10; ++request)
            host.Expect(request == hit ? TROUBLES[troubles++ % 4] : ETrouble::NONE);

    for (int day = 0; day < Rounds(1, 24) && !HasFailure(); ++day) {
        SetClock(model.localServerTime().TimeOfDay() - 1min);
        ActUntilAtRest(0);
        for (const int errand : {1, 3, 4, 0}) {
            SCOPED_TRACE(Text::Format("day {0}, errand {1}", day, errand));
            const int backPercent = Random::Int(0, 3) * 25 + 2;
            if (errand == 0) {
                Town().worldMapUI().ShowNormalMissionList({}, false);
                ActUntilAtRest(backPercent);
            } else
                Visit(EWorldBannerId(errand), backPercent);
            const Json held = AtTheServer("user_attr");
            EXPECT_EQ(Counted<TopCoinUI>(), held["cash"].Int());
            EXPECT_EQ(Counted<TopNormalJuiceUI>(), held["star"].Int());
            EXPECT_EQ(Counted<TopHeartUI>("count"), held["heart"].Int());
        }
    }
}

TEST_F(TownEvents, APrizeWhoseAnswerBrokeOffIsCountedWithoutAnotherTry)
{
    PlantTree();
    SetClock(model.localServerTime().TimeOfDay() - 1min);
    SettleIn();
    const int cash = model.user_attr->cash;
    host.Expect(ETrouble::BROKEN_OFF);
    Tap(BannerName(BANNER_ID_CASH_TREE));
    SettleIn();
    EXPECT_EQ(Counted<TopCoinUI>(), cash + 80);

    // Whoever comes again sees what has fallen, and a day later also what falls then.
    SetClock(model.localServerTime().TimeOfDay() - 1min);
    SettleIn();
    Tap(BannerName(BANNER_ID_CASH_TREE));
    for (int reward = 0; reward < 2; ++reward) {
        RunUntil([] { return PopupManager::Instance().GetPopup<PopupCommonReward>(); });
        FrameLoop::Steps(60);
        Tap("BTN_confirm");
    }
    SettleIn();
    EXPECT_EQ(Counted<TopCoinUI>(), cash + 160);

    // The welcome gift, as if he had come to the town for the first time.
    host.Server().Administer(Services.UserId(), [](const PlayerCall& inCall) {
        inCall.player.Of(inCall.player.Player()).Remove("event_rewarded", EEventCampaign::LAUNCH);
    });
    Send({Server::event_campaign()});
    EventController& events = EventController::Current();
    events.InitializeController();
    host.Expect(ETrouble::BROKEN_OFF);
    events.OnEnterLobby();
    SettleIn();
    EXPECT_EQ(Counted<TopCoinUI>(), cash + 260);
}

TEST_F(TownEvents, TheWheelShowsItsPrizeWhateverComesBetween)
{
    const auto spin = [] {
        Tap(BannerName(BANNER_ID_ROULETTE));
        Tap("BTN_spin");
    };
    spin();
    Restart();
    const Json held = AtTheServer("user_attr");
    // An answer that can't be read isn't the end, and the dialog says what has happened.
    host.Expect(ETrouble::SPOILED);
    spin();
    Tap("BTN_no");
    RunUntil([] { return PopupManager::Instance().GetPopup<PopupSimple>(); });
    EXPECT_NE(PopupManager::Instance().GetPopup<PopupSimple>()->GetParam<std::string>("text"), "");
    SettleIn();

    spin();
    RunUntil([] { return PopupManager::Instance().GetPopup<PopupSubtitleMissionAllClear>(); });
    SettleIn();
    EXPECT_FALSE(Town().uiBanner->Find(BANNER_ID_ROULETTE));
    EXPECT_EQ(AtTheServer("user_attr"), held) << "it was one spin";
}

TEST_F(TownEvents, ARewardIsToldOnlyWhenListAndScenesAreOver)
{
    SkipTo(10);
    Statics::Instance().systems["auto_mission_popup_stage"].value = "11";
    Begin(10);
    Win();
    PopupManager& popups = PopupManager::Instance();
    RunUntil([&] {
        if (const auto popup = popups.topPopup(); popup && !popup.As<PopupNormalMissionList>())
            popup->OnAndroidBackbutton();
        return popups.GetPopup<PopupNormalMissionList>();
    });
    RunUntil([&] { return !popups.GetPopup<PopupNormalMissionList>()->IsHeld(); });
    Tap("BTN_missionStart");
    bool hasPlayed = false;
    for (int frame = 0; frame < 60 * 300 && !popups.GetPopup<PopupSimple>(); ++frame) {
        hasPlayed |= Services.IsStoryPlaying();
        if (const auto list = popups.GetPopup<PopupNormalMissionList>(); list && hasPlayed)
            list->OnAndroidBackbutton();
        GoOn();
        FrameLoop::Step();
    }
    EXPECT_TRUE(MissionEventManager::Instance().IsCompleteMission("AREA01_LETTER")) << "it follows by itself";
    FrameLoop::Steps(45);
    Save("event-reward");
    FrameLoop::Steps(400);
    EXPECT_EQ(popups.displayedPopupCount(), 1);
    EXPECT_TRUE(Scenes::FindObject("Prize"));
}

// He goes on to the next stage before the town has said a word.
TEST_F(TownEvents, ARewardWaitsUntilItIsRead)
{
    EventController& events = EventController::Current();
    SkipTo(11);
    events.OnClearedGame();
    RunUntil([&] { return !events.IsWaitingForRewards(); });
    Begin(11);
    MissionManager::It().MoveToWorldMap(false);
    RunUntil([] { return PopupManager::Instance().GetPopup<PopupSimple>(); });
    EXPECT_EQ(PopupManager::Instance().topPopup()->GetParam<std::string>("titleText"), "EVENT_TENTH_STAGE");
    SettleIn();
    EXPECT_TRUE(events.GetRewardsByConditionType(EventController::ALL).empty());
}
