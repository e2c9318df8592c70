#include "base/HeardLog.h"
#include "engine/files/Preferences.h"
#include "server/data/ServerDataTest.h"
#include "server/data/rows/Spare.h"

using namespace ServerStatics;

using RowsTest = ServerDataTest;

// 2020-05-02 is a Saturday.
TEST_F(RowsTest, ARowWritesEveryField)
{
    EXPECT_EQ(
        Read<Task>(R"({"id":"t","stage_list":"1:2"})").EncodeAsJson(),
        Json::Parse(R"({"id":"t","name":"","stage_list":"1:2","next_quest_id":"0","bubble_type":"0"})"));
    EXPECT_TRUE(Mission().PrevMissionIds().empty());
}

TEST_F(RowsTest, AListOfRowsIsFoundByItsKeysOnceItIsComplete)
{
    AlbumItemDic album;
    album.data.resize(2);
    album.data[1].id = 5;
    album.data[1].value = 50;
    album.OnSyncEnd();
    EXPECT_TRUE(album.data.empty());
    EXPECT_EQ(album[5]->value, 50);
    const HeardLog log;
    EXPECT_FALSE(album[6]);
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(RowsTest, ARecurringEventKeepsItsDaysAndHours)
{
    const auto event = [](const char* inStart, const char* inEnd) {
        return Read<PermanentEvent>(Text::Format(R"({"week_days":"0, 06","start":"{0}","end":"{1}",
            "ui_out":"23:00:00","start_date":"2020-05-01 00:00:00","end_date":"2020-05-09 20:00:00"})",
                                                 inStart, inEnd));
    };
    const struct {
        const char *start, *end, *now;
        bool isOpen;
    } CASES[] = {
        {"10:00:00", "12:00:00", "2020-05-02 10:00:00", true},
        {"10:00:00", "12:00:00", "2020-05-02 12:00:00", true},
        {"10:00:00", "12:00:00", "2020-05-02 12:00:01", false},
        {"10:00:00", "12:00:00", "2020-05-04 11:00:00", false}, // a Monday
        {"10:00:00", "12:00:00", "2020-05-16 11:00:00", false}, // after its last day
        {"22:00:00", "02:00:00", "2020-05-02 23:00:00", true},
        {"22:00:00", "02:00:00", "2020-05-03 01:00:00", true},
        {"22:00:00", "02:00:00", "2020-05-03 10:00:00", false},
        {"22:00:00", "02:00:00", "2020-05-03 13:00:00", false},
        {"00:00:00", "00:00:00", "2020-05-03 13:00:00", true},
        {"", "", "2020-05-03 13:00:00", true},
    };
    for (const auto& [start, end, now, isOpen] : CASES)
        EXPECT_EQ(event(start, end).IsEnabled(SetTime(now)), isOpen)
            << start << " to " << end << " at " << now;
    EXPECT_TRUE(event("10:00:00", "12:00:00").IsUIEnabled(SetTime("2020-05-02 22:59:59")));

    HeardLog log;
    for (int i = 0; i < 3; ++i)
        EXPECT_FALSE(event("10:00:00", "late").IsEnabled(SetTime("2020-05-02 11:00:00")));
    EXPECT_EQ(log.Lines().size(), 1u);

    // The first day is missing, and then it is a word.
    const DateTime now = SetTime("2020-05-02 11:00:00");
    for (const char* start : {"", "soon"})
        EXPECT_FALSE(
            Read<PermanentEvent>(
                Text::Format(R"({"week_days":"6","start_date":"{0}","end_date":"2020-05-09 20:00:00"})",
                             start))
                .IsEnabled(now));
}

TEST_F(RowsTest, AnEventIsLiveUntilItIsNoLongerSeen)
{
    const Events event = Read<Events>(R"({"start":"2020-05-01 10:00:00","ui_out":"2020-05-02 10:00:00",
        "title":"Two\\nlines","item_ids":"0:0:100,1:0:5"})");
    SetTime("2020-05-01 09:59:59");
    EXPECT_TRUE(event.isExpired());
    SetTime("2020-05-02 09:00:00");
    EXPECT_FALSE(event.isExpired());
    EXPECT_EQ(event.GetLeftTime(), 1h);
    SetTime("2020-05-02 10:00:01");
    EXPECT_TRUE(event.isExpired());
    EXPECT_LT(event.GetLeftTime(), 0s);

    EXPECT_EQ(event.GetTitle(), "Two\nlines");
    ASSERT_EQ(event.GetItemRewards().size(), 2u);
    EXPECT_EQ(event.GetItemRewards()[1].rewardType, HEART);
    EXPECT_TRUE(Read<Events>(R"({"item_ids":"event_gifts"})").GetItemRewards().empty());
}

TEST_F(RowsTest, ANoticeCanBeHiddenForToday)
{
    Statics::Instance().notice.Fill(Json::Parse(R"([
        {"id":1,"enabled":1,"type":2,"country":"US","start":"2020-05-01 10:00:00","end":"2020-05-03 10:00:00"},
        {"id":2,"enabled":1,"type":0,"country":"KR","start":"2020-05-01 10:00:00","end":"2020-05-03 10:00:00"}])"));
    const DateTime now = SetTime("2020-05-02 10:00:00");
    EXPECT_TRUE(Notice::CheckEvent(now, 1, Notice::worldmap));
    Notice::RegistDontShowAgain(1);
    EXPECT_FALSE(Notice::CheckEvent(now, 1, Notice::worldmap));
    EXPECT_TRUE(Notice::CheckEvent(now, 1, Notice::setting));
    EXPECT_TRUE(Notice::CheckEvent(SetTime("2020-05-03 10:00:00"), 1, Notice::worldmap));
    EXPECT_FALSE(Notice::CheckEvent(SetTime("2020-05-03 10:00:01"), 1, Notice::worldmap));

    EXPECT_FALSE(Notice::CheckEvent(now, 2, Notice::setting));
    Services.CountryCode = [] { return "KR"; };
    EXPECT_TRUE(Notice::CheckEvent(now, 2, Notice::setting));
    EXPECT_FALSE(Notice::CheckEvent(now, 2, Notice::worldmap));
}

TEST_F(RowsTest, TheEpisodeIsTheFirstThatIsNotDone)
{
    Services.SystemValue = [](auto) { return "m1,m2,m3"; };
    auto& missions = ServerModel::Instance().mission_stat_set;
    EXPECT_EQ(Mission::GetCurrentEpisodeId(), 1);
    missions["m1"].clear = 1;
    EXPECT_EQ(Mission::GetCurrentEpisodeId(), 2);
    missions["m2"].clear = missions["m3"].clear = 1;
    EXPECT_EQ(Mission::GetCurrentEpisodeId(), 1);
    missions.clear();

    const Mission mission = Read<Mission>(R"({"prev":"A,B"})");
    EXPECT_TRUE(mission.CheckCompletedPrevMission({"B", "C", "A"}));
    EXPECT_FALSE(mission.CheckCompletedPrevMission({"A"}));
    EXPECT_TRUE(Read<Mission>(R"({"prev":"null"})").CheckCompletedPrevMission({}));
}
