#include "PlayedTitle.h"
#include "app/controllers/AppControllers.h"
#include "app/notifications/PushNotificationController.h"
#include "engine/TestFrames.h"
#include "events/SpecialOfferManager.h"
#include "server/data/statics/Statics.h"

namespace {
std::string HEARD;

template <char NAME> struct Watcher : BaseController, IDailyUpdatable, IUpdatablePerSecond, IGamePlay {
    static void Hear(const char* inWhat) { HEARD += std::string{NAME, ':'} + inWhat + " "; }
    void InitializeController() override { Hear("begin"); }
    void FinalizeController() override { Hear("end"); }
    void OnEnterLobby() override { Hear("enter"); }
    void OnLeaveLobby() override { Hear("leave"); }
    void OnStartGame() override { Hear("start"); }
    void OnFailedGame() override { Hear("failed"); }
    void OnClearedGame() override { Hear("cleared"); }
    void OnNewDay() override { Hear("day"); }
    void OnNewMonth() override { Hear("month"); }
    void OnNewSecond() override { Hear("second"); }
};

class Controllers : public TestFrames {
protected:
    Controllers() { HEARD.clear(); }
    static std::string Heard() { return std::exchange(HEARD, ""); }
    AppControllers& controllers = object.AddComponent<AppControllers>();
};
} // namespace

TEST_F(Controllers, HearInTheOrderInWhichTheyCameOneOfEachClass)
{
    controllers.Register({std::make_shared<Watcher<'b'>>(), std::make_shared<Watcher<'a'>>()});
    EXPECT_FALSE(controllers.Register(std::make_shared<Watcher<'b'>>()));
    const RoutineHandle cleared = controllers.StartRoutine(controllers.Co_ClearGame());
    EXPECT_EQ(Heard(), "b:begin a:begin b:cleared a:cleared ");
    FrameLoop::Step();
    EXPECT_TRUE(cleared.IsRunning());
    controllers.Unregister(*controllers.Get<Watcher<'b'>>());
    EXPECT_FALSE(controllers.Get<Watcher<'b'>>());
    controllers.DispatchSituation(AppControllers::ESituation::LEFT_LOBBY);
    controllers.Clear();
    EXPECT_EQ(Heard(), "b:end a:leave a:end ");
}

TEST_F(Controllers, ANewMonthIsNoNewDay)
{
    controllers.Tick(DateTime(2024, 1, 31, 23, 59, 59));
    controllers.Register(std::make_shared<Watcher<'a'>>());
    Heard();
    for (const auto& [now, heard] :
         {std::pair(DateTime(2024, 2, 1), "a:second a:month "),
          std::pair(DateTime(2024, 2, 2), "a:second a:day "), std::pair(DateTime(2024, 3, 2), "a:second ")}) {
        controllers.Tick(now);
        EXPECT_EQ(Heard(), heard);
    }
}

TEST_F(Controllers, WhatIsMoreThanASecondIsDropped)
{
    Clock::FixDelta(0.3f);
    FrameLoop::Steps(60);
    controllers.Register(std::make_shared<Watcher<'a'>>());
    FrameLoop::Steps(40);
    EXPECT_EQ(std::ranges::count(Heard(), ':'), 1 + 10);
}

// ---- Notifications

namespace {
class Notifications : public PlayedTitle {
protected:
    using Push = PushNotificationController;
    /// The seconds of each that is booked while the player is away.
    std::map<int, int> WhileAway()
    {
        FrameLoop::SetFocus(false);
        std::map<int, int> booked;
        for (const auto& [id, notification] : device.notifications)
            booked[id] = notification["time"].Int();
        FrameLoop::SetFocus(true);
        EXPECT_TRUE(device.notifications.empty());
        return booked;
    }
};
} // namespace

TEST_F(Notifications, AreBookedForWhoLeavesOnceHeWasInTheLobby)
{
    RestartUntil([] { return Step() == "PROC_PRELOAD"; });
    EXPECT_TRUE(WhileAway().empty());
    GoOnUntil(IsPastTitle);
    model.registered = false;
    EXPECT_EQ(WhileAway(), (std::map<int, int>{{1, 10}, {5, 2880 * 60}, {6, (2880 + 5760) * 60}}));

    Server::userAttr_heart_decr(2, true).Send();
    RunUntil([&] { return model.user_attr->heart == 3; });
    for (const int hours : {3, 2})
        static_cast<DateTime&>(model.mission_stat_set[std::to_string(hours)].complete_tm) =
            model.localServerTime() + hours * 1h;
    Statics::Instance().systems.Remove("comeback_push_interval_min");
    auto booked = WhileAway();
    EXPECT_EQ(booked.size(), 3u);
    EXPECT_NEAR(booked[Push::LOCAL_NOTI_HEART_FULL], 2 * 1800 + 10, 300);
    EXPECT_NEAR(booked[Push::LOCAL_NOTI_WORLDMAP_TIME_MISSION], 2 * 3600, 300);

    model.user_data.Edit().SetPushDisabledState("1");
    EXPECT_TRUE(WhileAway().empty());
}

// The next player may have bought the offer long ago.
TEST_F(Notifications, SayNothingOfTheOfferOfThePlayerBefore)
{
    Start();
    EXPECT_TRUE(SpecialOfferManager::It().HasRunningOffer());
    RestartUntil(IsPastTitle, true);
    EXPECT_FALSE(WhileAway().contains(Push::LOCAL_NOTI_SP_OFFER_END));
}

TEST_F(Notifications, KeepOutOfTheNight)
{
    Deploy(MrvBuildSettings::SERVICE);
    Services.SystemValue = [](std::string_view inKey) { return inKey.ends_with("start") ? "12" : "23"; };
    const DateTime now(2024, 5, 1, 10);
    const auto until = [&](TimeSpan inTime) { return int((now.Midnight() + inTime - now) / 1s); };
    for (const auto& [due, moved] : std::initializer_list<std::pair<TimeSpan, TimeSpan>>{
             {11h + 59min, 11h + 59min}, {12h, 23h}, {24h + 13h + 30min, 24h + 23h}, {23h, 23h}})
        EXPECT_EQ(Push::CheckTime(until(due), Push::LOCAL_NOTI_HEART_FULL, now), until(moved));

    EXPECT_TRUE(Push::CheckPolicy(until(22h), now));
    Services.SocialPlatform = [] { return "KAKAO"; };
    for (const auto& [due, isAllowed] : std::initializer_list<std::pair<TimeSpan, bool>>{
             {21h - 1s, true}, {21h, false}, {31h + 59s, false}, {31h + 1min, true}, {46h, true}})
        EXPECT_EQ(Push::CheckPolicy(until(due), now), isAllowed);
}
