#include "social/HeartSimulator.h"
#include "server/client/api/Server.h"
#include "social/InfinityHeartChecker.h"
#include "standin/server/GameWithServer.h"

namespace {
constexpr int INTERVAL = 600, FULL = 5;

/// A player who has just spent some hearts, and a server whose clock can be put forward.
class Hearts : public GameWithServer {
protected:
    Hearts()
    {
        package.Write("tables/systems.json",
                      R"([{"key":"heart_max","value":"5"},{"key":"heart_time","value":"600"}])");
        StartServer();
        // Other tests may have taken the server's clock away.
        ServerModel::Instance().RemoveAllListeners();
        ServerModel::Instance().Init();
        Services.SystemValue = [](std::string_view inKey) {
            return std::optional(std::to_string(inKey == "heart_max" ? FULL : INTERVAL));
        };
        EXPECT_TRUE(Send(Server::init(std::nullopt, false)));
        clock.Start();
    }
    ~Hearts() override
    {
        clock.Stop();
        clock.SetFakeValue(0);
    }
    void Spend(int inCount) { EXPECT_TRUE(Send(Server::userAttr_heart_decr(inCount, true))); }
    /// The game hears of the time with the next answer.
    void Pass(int inSeconds)
    {
        host->Server().SkipTime(inSeconds);
        EXPECT_TRUE(Send(Server::stage_info()));
        FrameLoop::Steps(20);
    }
    int AtServer() const { return ServerModel::Instance().user_attr->heart; }

    HeartSimulator& clock = HeartSimulator::Instance();
};
} // namespace

TEST_F(Hearts, ComeBackOneByOneAndCountOnce)
{
    EXPECT_TRUE(clock.IsFull());
    EXPECT_EQ(clock.NextHeartRemainSeconds(), 0);
    Spend(4);
    EXPECT_EQ(clock.HeartCount(), 1);
    EXPECT_NEAR(clock.GetRemainTimeUntilMax(), 4 * INTERVAL, 2);

    Pass(INTERVAL + 100);
    EXPECT_EQ(clock.HeartCount(), 2);
    EXPECT_NEAR(clock.NextHeartRemainSeconds(), INTERVAL - 100, 2);
    // The server was told, and its answer changes nothing of what is seen.
    FrameLoop::Steps(200);
    EXPECT_EQ(AtServer(), 2);
    EXPECT_EQ(clock.HeartCount(), 2);
    EXPECT_NEAR(clock.NextHeartRemainSeconds(), INTERVAL - 100, 3);

    Pass(20 * INTERVAL);
    EXPECT_EQ(clock.HeartCount(), FULL);
    EXPECT_EQ(clock.NextHeartRemainSeconds(), 0);
    EXPECT_EQ(clock.GetRemainTimeUntilMax(), 0);
}

TEST_F(Hearts, StayAsTheyAreWhenTheServersClockGoesBack)
{
    const HeardLog log;
    Spend(2);
    FrameLoop::Steps(200);
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
    Pass(-2 * INTERVAL);
    FrameLoop::Steps(200);
    EXPECT_EQ(clock.HeartCount(), 3);
    ASSERT_FALSE(log.Troubles().empty());
    EXPECT_EQ(log.Troubles().back(), "[SERVER_HEART] invalid elpased time");
}

TEST_F(Hearts, ComeBackAfterTheNextLogInWhenTheServersClockWasSetBack)
{
    Spend(2);
    Pass(-100 * INTERVAL);
    EXPECT_TRUE(Send(Server::init(std::nullopt, false)));
    Pass(INTERVAL + 1);
    EXPECT_EQ(clock.HeartCount(), 4);
}

TEST_F(Hearts, StopComingBackWhenThePlayerIsForgotten)
{
    ServerModel& model = ServerModel::Instance();
    model.user_attr.Edit().heart = 2;
    EXPECT_EQ(model.user_attr->GetHeart(), clock.HeartCount());
    model.Clear();
    EXPECT_EQ(clock.GetRemainTimeUntilMax(), 0);
    const HeardLog log;
    EXPECT_TRUE(clock.Start());
}

TEST_F(Hearts, ThatStillFlyToTheCounterAreNotCountedYet)
{
    Spend(3);
    clock.SetFakeValue(1);
    EXPECT_EQ(clock.HeartCount(), 1);
    Pass(INTERVAL + 1);
    FrameLoop::Steps(200);
    EXPECT_EQ(clock.HeartCount(), 2);
    EXPECT_EQ(AtServer(), 3);

    // The counter isn't full before they have landed.
    ServerModel::Instance().user_attr.Edit().heart = FULL + 1;
    clock.SetFakeValue(2);
    EXPECT_EQ(clock.HeartCount(), FULL - 1);
    EXPECT_GT(clock.NextHeartRemainSeconds(), 0);
}

TEST_F(Hearts, WaitForTheServerWhenItCannotBeReached)
{
    Spend(2);
    int asked = 0;
    Services.AskToRetry = [&](auto&, Callback<bool> inOnAnswer) {
        ++asked;
        inOnAnswer(false);
    };
    host->Server().SkipTime(INTERVAL + 1);
    EXPECT_TRUE(Send(Server::stage_info()));
    host->Expect(GameServerHost::ETrouble::LOST);
    FrameLoop::Steps(400);
    // A heart is reported once, not at every tick of the clock.
    EXPECT_LE(asked, 1);
    EXPECT_EQ(clock.HeartCount(), 4);
}

// The last of several decides, and its very last moment still counts.
TEST_F(Hearts, AreNotNeededWhileInfiniteOnesLast)
{
    EXPECT_FALSE(InfinityHeartChecker::IsPlaying());
    auto& owned = ServerModel::Instance().item_set;
    const auto own = [&](int inId, double inEnd) {
        owned[std::to_string(inId)].item_id = inId;
        owned[std::to_string(inId)].expiredTime = inEnd;
    };
    own(20001, 5000);
    own(20002, 9000);
    own(3001, 99000);
    for (const auto& [now, isPlaying] : {std::pair(1000, true), {9000, true}, {9001, false}}) {
        Services.ServerNow = [now = now] { return now; };
        EXPECT_EQ(InfinityHeartChecker::IsPlaying(), isPlaying) << now;
    }
}
