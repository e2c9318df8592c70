#include "base/HeardLog.h"
#include "server/data/ServerDataTest.h"
#include "server/data/records/Friends.h"

using namespace ServerDatas;

using RecordsTest = ServerDataTest;

TEST_F(RecordsTest, MissingMembersLeaveTheirFields)
{
    UserData data = Read<UserData>(R"({"msg_blocked":"1", "invite_count":"2"})");
    data.DecodeFromJson(Json::Parse(R"({"invite_count":3})"));
    EXPECT_EQ(data.msg_blocked, "1");
    EXPECT_EQ(data.invite_count, "3");
}

TEST_F(RecordsTest, OnlyWhatHasAValueIsSent)
{
    EXPECT_EQ(Read<UserAttr>(R"({"level":"None", "exp":null, "win":"", "lose":"4"})").EncodeAsJson(),
              Json::Parse(R"({"coin":"0","cash":"0","heart":"0","lose":"4","star":"0"})"));
    EXPECT_EQ(Read<Item>(R"({"count":1,"item_id":20001,"expire_at":5e12})").EncodeAsJson(),
              Json::Parse(R"({"count":"1","item_id":"20001"})"));
    EXPECT_EQ(
        Friend().EncodeAsJson(),
        Json::Parse(R"({"invite_snd_tm":"0","heart_snd_tm":"0","heart_rqt_tm":"0","closeness_pt":"0"})"));
}

// A mission without a time to be done at isn't a timed one.
TEST_F(RecordsTest, ATimedMissionRunsUntilItIsCleared)
{
    EXPECT_TRUE(Read<MissionStat>(R"({"complete_tm":1500000000})").playingTimeMission());
    EXPECT_FALSE(Read<MissionStat>(R"({"complete_tm":1500000000, "clear":1})").playingTimeMission());
    EXPECT_FALSE(Read<MissionStat>(R"({"id":"m"})").playingTimeMission());
}

TEST_F(RecordsTest, ACharacterStandsAtItsCell)
{
    const Character bear = Read<Character>(R"({"index":"3.5,7","fixed":"false","visible":true})");
    EXPECT_EQ(bear.Index(), (Vec2{3.5f, 7}));
    EXPECT_FALSE(bear.Fixed);
    EXPECT_TRUE(bear.Visible);
    EXPECT_EQ(Read<Character>(R"({"index":"12"})").Index(), (Vec2{12, 0}));
}

TEST_F(RecordsTest, AMessageBringsOneReward)
{
    const Message message = Read<Message>(R"({"item_ids":"0:0:100"})");
    EXPECT_EQ(message.GetReward().rewardType, COIN);
    EXPECT_EQ(message.GetReward().rewardQuantity, 100);
    EXPECT_EQ(Read<Message>(R"({"item_ids":"event_gifts"})").GetReward().rewardQuantity, 0);
}

TEST_F(RecordsTest, AMaintenanceEndsAfterItsLastWholeMinute)
{
    using enum Maintenance::EStatus;
    const Maintenance window =
        Read<Maintenance>(R"({"enabled":1,"start":"2020-05-01 10:00:00","duration":60,"pre_alert_time":30})");
    const std::pair<const char*, Maintenance::EStatus> TIMES[] = {
        {"09:29:59", NONE},        {"09:30:00", PRE_ALERT},   {"09:59:59", PRE_ALERT},
        {"10:00:00", MAINTENANCE}, {"11:00:59", MAINTENANCE}, {"11:01:00", NONE}};
    for (const auto& [time, status] : TIMES) {
        SetTime("2020-05-01 " + std::string(time));
        EXPECT_EQ(window.GetStatus(), status) << time;
    }

    SetTime("2020-05-01 10:00:00");
    for (const auto& [field, text] : {std::pair(&Maintenance::enabled, "none"),
                                      {&Maintenance::start, "soon"},
                                      {&Maintenance::duration, "long"}}) {
        Maintenance broken = window;
        broken.*field = text;
        EXPECT_EQ(broken.GetStatus(), NONE) << text;
    }
}

TEST_F(RecordsTest, ACashTreePaysOnceADayUntilItsEnd)
{
    Services.SystemValue = [](auto) { return "30"; };
    CashTree tree = Read<CashTree>(R"({"day":30, "last_recv_date":"2020-05-02 23:59:59",
        "start_date":"2020-04-03 00:00:00", "end_date":"2020-05-04 00:00:00"})");
    SetTime("2020-05-03 12:00:00");
    EXPECT_TRUE(tree.IsEnabled());
    tree.last_recv_date = "2020-05-03 00:00:00";
    EXPECT_FALSE(tree.IsEnabled());
    {
        const HeardLog log;
        tree.last_recv_date = "some day";
        EXPECT_FALSE(tree.IsEnabled());
    }
    tree.day = 29;
    EXPECT_TRUE(tree.IsEnabled());
    SetTime("2020-05-04 00:00:00");
    EXPECT_FALSE(tree.IsEnabled());

    HeardLog log;
    tree.end_date = "never";
    EXPECT_FALSE(tree.IsEnabled());
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(RecordsTest, AFriendGetsHeartsAfterTheInterval)
{
    Services.SystemValue = [](auto) { return "60"; };
    Friend who;
    who.platform_id = "p1";
    SetTime("2020-05-01 10:00:00");
    EXPECT_EQ(who.GetHeartStatus(), Friend::HeartStatus::Send);
    who.SetSendHeartTime();
    EXPECT_EQ(who.GetHeartStatus(), Friend::HeartStatus::Request);
    who.SetHeartRequestTime();
    EXPECT_EQ(who.GetHeartStatus(), Friend::HeartStatus::Waiting);
    EXPECT_EQ(who.closeness_pt, 2);

    SetTime("2020-05-01 11:00:00");
    EXPECT_FALSE(who.IsAvailableHeartSend());
    EXPECT_EQ(who.GetTimeSpan_AvailableHeartSend(), 0s);
    SetTime("2020-05-01 11:00:01");
    EXPECT_TRUE(who.IsAvailableHeartSend());

    GameServices::SocialUser user{.nickname = "Twelve chars\xF0\x9F\x90\xBB"};
    Services.SocialFriend = [&](auto) { return user; };
    EXPECT_EQ(who.GetHeartStatus(), Friend::HeartStatus::Deny);
    EXPECT_EQ(who.GetNickname(), "Twelve cha...");
    user.allowedMessage = true;
    EXPECT_EQ(who.GetHeartStatus(), Friend::HeartStatus::Send);
    who.SetMsgDisable(true);
    EXPECT_EQ(who.GetHeartStatus(), Friend::HeartStatus::Deny);
    EXPECT_EQ(who.EncodeAsJson()["user_data"], Json::Parse(R"({"msg_blocked":"1"})"));
}
