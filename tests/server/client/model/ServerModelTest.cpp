#include "server/client/model/ServerModel.h"
#include "engine/Clock.h"
#include "engine/TestFrames.h"
#include "engine/files/Disk.h"
#include "engine/files/Worker.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/TimeUtil.h"
#include "foundation/settings/GameConfig.h"
#include "server/client/api/EServerMethod.h"
#include <filesystem>

namespace {
using EKey = ServerModel::EEventListenerKey;

class ModelTest : public TestFrames {
protected:
    ~ModelTest() override { Services = {}; }

    bool Parse(const std::string& inText) { return model.ParseServerResponse(EServerMethod::INIT, inText); }
    bool Answer(const std::string& inData) { return Parse(R"({"data":)" + inData + "}"); }
    void Listen(EKey inKey)
    {
        model.AddEventListener({&model, [this](EKey inHeard) { heard.push_back(inHeard); }}, inKey);
    }

    ServerModel model;
    std::vector<EKey> heard;
};
} // namespace

TEST_F(ModelTest, ASingleRecordIsReplacedWhole)
{
    Answer(R"({"user_attr":{"cash":100,"star":"3"}})");
    Answer(R"({"user_attr":{"cash":"70"}})");
    EXPECT_EQ(model.user_attr->cash, 70);
    EXPECT_EQ(model.user_attr->star, 0);

    Answer(R"({"stage_info":null, "user_info":[]})");
    EXPECT_FALSE(model.stage_info);
    EXPECT_EQ(model.currentStage(), 0);
    EXPECT_EQ(model.user_id(), "");
}

TEST_F(ModelTest, ASetKeepsWhatAnAnswerDoesNotName)
{
    Answer(R"({"item_set":{"3001":{"count":2,"item_id":3001},"3002":{"count":1}}})");
    Answer(R"({"item_set":{"3001":{"count":5},"3002":7,"3003":{"count":4}}})");
    EXPECT_EQ(model.item_set.Find("3001")->count, 5);
    EXPECT_EQ(model.item_set.Find("3001")->item_id, 0);
    EXPECT_EQ(model.item_set.Find("3002")->count, 1);
    EXPECT_EQ(model.item_set.Find("3003")->count, 4);

    Answer(R"({"friend_score_set_set":{"a":{"x":{"score":1},"y":{"score":2}}}})");
    Answer(R"({"friend_score_set_set":{"a":{"y":{"score":3}},"b":0}})");
    EXPECT_EQ(model.friend_score_set_set.Find("a")->Find("x")->score, "1");
    EXPECT_EQ(model.friend_score_set_set.Find("a")->Find("y")->score, "3");
    EXPECT_FALSE(model.friend_score_set_set.Has("b"));
}

TEST_F(ModelTest, AListIsThatOfTheLastAnswer)
{
    Answer(R"({"reward_list":[{"reason":"a"},3,{"reason":"b"}]})");
    ASSERT_EQ(model.reward_list.size(), 2u);
    EXPECT_EQ(model.reward_list[1].reason, "b");
    Answer(R"({"reward_list":{}})");
    EXPECT_TRUE(model.reward_list.empty());
}

TEST_F(ModelTest, FlagsAndTextsFollowTheirSpelling)
{
    const std::pair<const char*, bool> FLAGS[] = {
        {"0", true}, {"false", false}, {"\"\"", false}, {"\" False \"", false}, {"\"yes\"", true}};
    for (const auto& [text, value] : FLAGS) {
        Answer(std::string(R"({"attend_checkin":)") + text + "}");
        EXPECT_EQ(model.attend_checkin, value) << text;
    }
    Answer(R"({"payment_ticket":007})");
    EXPECT_EQ(model.payment_ticket, "007");
}

TEST_F(ModelTest, WhatIsNoAnswerChangesNothing)
{
    Answer(R"({"error":{"code":"5","msg":"NO"}, "user_attr":{"cash":3}})");
    EXPECT_EQ(model.latestErrorCode(), 5);
    EXPECT_EQ(model.user_attr->cash, 3);

    HeardLog log;
    for (const char* text : {"", "<html>", "[]", "{}", R"({"data":[]})", R"({"data":null})"})
        EXPECT_FALSE(Parse(text)) << text;
    EXPECT_EQ(model.latestErrorCode(), 5);
    EXPECT_EQ(model.user_attr->cash, 3);

    EXPECT_TRUE(Answer("{}"));
    EXPECT_EQ(model.latestErrorCode(), ServerModel::NOERROR);
}

TEST_F(ModelTest, ListenersHearOfTheWholeAnswerInItsOrder)
{
    int starsWhenHeard = -1;
    model.AddEventListener({&model, [&](EKey) { starsWhenHeard = model.user_attr->star; }}, EKey::stage_info);
    Listen(EKey::stage_info);
    Listen(EKey::user_attr);
    Answer(R"({"stage_info":null, "notice":"x", "user_attr":{"star":4}, "friend_set":{}})");
    EXPECT_EQ(heard, (std::vector{EKey::stage_info, EKey::user_attr}));
    EXPECT_EQ(starsWhenHeard, 4);
}

TEST_F(ModelTest, ADisposedModelHasNeitherPlayerNorListeners)
{
    ServerModel& shared = ServerModel::Instance();
    const std::string answer = R"({"data":{"user_attr":{"star":4}}})";
    shared.AddEventListener({&model, [this](EKey inHeard) { heard.push_back(inHeard); }}, EKey::user_attr);
    shared.ParseServerResponse(EServerMethod::INIT, answer);
    ServerModel::Dispose();
    EXPECT_EQ(ServerModel::Instance().user_attr->star, 0);
    ServerModel::Instance().ParseServerResponse(EServerMethod::INIT, answer);
    EXPECT_EQ(heard.size(), 1u);
    ServerModel::Instance().Clear();
}

TEST_F(ModelTest, TheServersClockRunsOnFromItsLastAnswer)
{
    Parse(R"({"_stm":1500000000000,"data":{}})");
    EXPECT_NEAR(model.serverTime().UnixMilliseconds(), 1.5e12, 5000);
    EXPECT_EQ(model.localServerTime().ToText("yyyy-MM-dd HH:mm"), "2017-07-14 11:40");
    Parse(R"({"_stm":0,"data":{}})");
    EXPECT_EQ(model._stm, 1.5e12);

    EXPECT_TRUE(model.timeSimulator.Start());
    EXPECT_FALSE(model.timeSimulator.Start());
    for (const double end = Clock::Real() + 0.002; Clock::Real() < end;)
        FrameLoop::Step();
    EXPECT_GT(model.serverTime().UnixMilliseconds(), 1.5e12);
    Parse(R"({"_stm":1400000000000,"data":{}})");
    EXPECT_LT(model.serverTime().UnixMilliseconds(), 1.5e12);
}

TEST_F(ModelTest, APlayersCopySurvivesAndNobodyElseReadsIt)
{
    Answer(R"({"user_info":{"id":"42"}, "user_attr":{"cash":9,"heart_last_changed":"1715043600000"},
        "mission_stat_set":{"m1":{"id":"m1","complete_tm":1500000000}, "m2":{"id":"m2"}},
        "structure_skins_set":{"g":{"s1":{"use":0},"s2":{"use":1}}}, "album_set":{"1":{"item_ids":[3,5]}},
        "friend_set":{"p1":{"user_id":"7","user_data":{"msg_blocked":"1"}}}, "stage_info":null})");

    ServerModel other;
    other.user_info.Edit().id = "43";
    HeardLog log;
    EXPECT_FALSE(other.LoadFromFile());
    other.user_info.Edit().id = "42";
    ASSERT_TRUE(other.LoadFromFile());
    EXPECT_EQ(ToJson(other), ToJson(model));
    EXPECT_FALSE(other.stage_info);
    EXPECT_EQ(other.mission_stat_set.Find("m1")->complete_tm.ToText(), "2017-07-14 11:40:00");
    EXPECT_FALSE(other.mission_stat_set.Find("m2")->playingTimeMission());
    EXPECT_EQ(other.structure_skins_set.Find("g")->usingSkinId(), "s2");
    EXPECT_EQ(other.FriendByUserId("7")->platform_id, "p1");

    GameConfig::INGAME_MAP_EDITOR = true;
    EXPECT_FALSE(model.SaveAsFile());
    GameConfig::INGAME_MAP_EDITOR = false;
    EXPECT_TRUE(Disk::Read(model.FilePath()));
    model.DeleteCacheFile();
    Worker::Finish();
    EXPECT_FALSE(Disk::Read(model.FilePath()));
}

TEST_F(ModelTest, SavingSaysWhenItFailed)
{
    Answer(R"({"user_info":{"id":"full disk"}})");
    EXPECT_TRUE(model.SaveAsFile());
    const HeardLog log;
    std::filesystem::remove(model.FilePath());
    std::filesystem::create_directories(model.FilePath() + "/in the way");
    EXPECT_FALSE(model.SaveAsFile());
}

TEST_F(ModelTest, NoMailIsNotTheSameAsNoneOfAKind)
{
    EXPECT_FALSE(model.GetMessagesByCampaign("spring"));
    model.message_set["1"].campaign = "autumn";
    EXPECT_TRUE(model.GetMessagesByCampaign("spring").value().empty());
}

TEST_F(ModelTest, FriendsAreFoundByBothIds)
{
    Answer(R"({"friend_set":{"p1":{"user_id":"7"},"p2":{"user_id":"none"},"p3":{"user_id":"7"}}})");
    EXPECT_EQ(model.FriendByUserId("7")->platform_id, "p3");
    EXPECT_EQ(model.friend_set.Find("p2")->platform_id, "p2");
    EXPECT_EQ(model.friend_set_by_user_id().size(), 1u);
    model.Clear();
    EXPECT_EQ(model.FriendByUserId("7"), nullptr);
}

TEST_F(ModelTest, TheFriendsCacheCountsForAWhile)
{
    double now = 1.7e12;
    Services.ServerNow = [&] { return now; };
    Services.SystemValue = [](auto) { return "10"; };
    const auto load = [this] {
        Worker::Finish();
        model.friend_set.clear();
        return model.LoadFriendSetFromFile();
    };
    Answer(R"({"user_info":{"id":"42"}, "friend_set":{"p1":{"user_id":"7","heart_snd_tm":"5"}}})");
    EXPECT_FALSE(load());

    model.AllowUpdateTime();
    Answer(R"({"friend_set":{"p1":{"user_id":"7","heart_snd_tm":"5"}}})");
    now += 10 * 60'000;
    ASSERT_TRUE(load());
    EXPECT_EQ(*model.FriendByUserId("7")->heart_snd_tm, "5");
    EXPECT_FALSE(model.FriendByUserId("7")->heart_rqt_tm);
    now += 1;
    EXPECT_FALSE(load());
}
