#include "base/Kept.h"
#include "engine/TestFrames.h"
#include "events/Countdown.h"
#include "events/EventController.h"
#include "events/PermanentEventExtension.h"
#include "events/TimeEventManager.h"
#include "events/popups/PopupHotTimeRoulette.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/helpers/TimeUtil.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"

namespace {
class EventClock : public TestFrames {
protected:
    EventClock()
    {
        // The user model sets the clock when it is made, so it has to be there first.
        ServerModel::Instance();
        Services.ServerNow = [this] { return (now - TimeUtil::TIME_ZONE_OFFSET).UnixMilliseconds(); };
    }
    /// Of a Wednesday.
    static DateTime At(int inHour, int inMinute = 0) { return {2024, 5, 8, inHour, inMinute}; }

    DateTime now = At(10, 30);

private:
    const Kept<GameServices> _services{Services};
};
} // namespace

TEST_F(EventClock, EachEdgeIsToldOnceWhateverItsListenerRemoves)
{
    TimeEventManager& edges = *TimeEventManager::Instance();
    edges.Clear();
    const Tracked listener;
    std::string told;
    edges.Callback.Add(&listener, [&](const std::string& inType, int inId, TimeEventManager::EState inState) {
        const bool isEnd = inState == TimeEventManager::EState::END;
        told += Text::Format("{0}{1} ", isEnd ? "-" : "+", inId);
        if (isEnd)
            edges.RemoveEvent(inType, inId);
    });
    edges.AddEvent("events", 1, At(10), At(11));
    edges.AddEvent("events", 2, At(11), At(11));
    edges.AddEvent("events", 3, At(8), At(9));
    edges.AddEvent("events", 4, At(11), At(12));
    edges.AddEvent("permanent_event", 1, At(12), At(13));
    EXPECT_EQ(told, "+1 +3 -3 ");
    for (const auto& [hour, edgesOfIt] : {std::pair(11, "-1 +2 -2 +4 "), {12, "-4 +1 "}}) {
        told = "";
        now = At(hour);
        FrameLoop::Steps(3);
        EXPECT_EQ(told, edgesOfIt);
    }
    edges.Clear();
}

TEST_F(EventClock, ANightsWindowGoesByTheWeekdayOfNow)
{
    using namespace PermanentEventExtension;
    Table table;
    table.Fill(Json::Parse(
        R"([{"id":1, "event_id":1, "week_days":"3", "start":"22:00:00", "end":"02:00:00", "ui_out":"03:00:00",
                                "start_date":"2024-01-01", "end_date":"2025-01-01"}])"));
    const struct {
        int hour;
        size_t enabled, seen, toCome;
    } cases[] = {{1, 1, 1, 0}, {3, 0, 1, 0}, {15, 0, 0, 1}, {22, 1, 1, 0}, {25, 0, 0, 0}};
    for (const auto& each : cases) {
        now = At(each.hour);
        EXPECT_EQ(GetEnableList(table, EEventId(1)).size(), each.enabled) << each.hour;
        EXPECT_EQ(GetEnableListForUI(table, EEventId(1)).size(), each.seen) << each.hour;
        EXPECT_EQ(GetCandidateList(table, EEventId(1)).size(), each.toCome) << each.hour;
    }
}

// The window of this wheel ends before midnight, and its banner is seen until after it.
TEST_F(EventClock, ASpunWheelIsOutOfSightForTheRestOfItsNight)
{
    auto& table = Statics::Instance().permanent_event;
    const Kept keptTable{table};
    const Kept keptFlags{ServerModel::Instance().user_flag_set};
    table.Fill(Json::Parse(
        R"([{"id":5, "event_id":1, "week_days":"3,4", "start":"20:00:00", "end":"23:00:00", "ui_out":"01:00:00",
             "start_date":"2024-01-01", "end_date":"2025-01-01"}])"));
    ServerModel::Instance().user_flag_set["HOTTIME_ROULETTE_UPDATE_DATE"].value = At(21).ToText();
    for (const auto& [hour, usable] : {std::pair(22, -1), {24, -1}, {44, 5}}) {
        now = At(hour);
        EXPECT_EQ(PopupHotTimeRoulette::GetUsableEventId(), usable) << hour;
    }
}

// The title fills the tables anew while the last game's events are still asked for.
TEST_F(EventClock, LiveEventsGoOnWithTheNewRowsOfTheirTable)
{
    using enum ServerStatics::EEventCondition;
    auto& table = Statics::Instance().events;
    const Kept keptTable{table};
    const Kept keptCampaigns{ServerModel::Instance().event_campaign_list};
    ServerModel::Instance().event_campaign_list.emplace_back().campaign = "stars";
    const auto fill = [&](int inOthers) {
        Json rows = Json::Array();
        for (int id = 0; id < inOthers; ++id)
            rows.Add(Json().Set("id", id));
        rows.Add(Json::Parse(R"({"id":99, "campaign":"stars", "condition_type":701, "enabled":1, "chk":1,
                                 "market":"all", "start":"2024-01-01", "ui_out":"2025-01-01"})"));
        table.Fill(rows);
    };
    EventController events;
    fill(0);
    events.UpdateManualy();
    fill(20);
    ASSERT_TRUE(events.IsAvailable(CLEAR_N_STAGE));
    EXPECT_EQ(events.FirstEvent(CLEAR_N_STAGE)->campaign, "stars");
    table.clear();
    events.OnEnterFocus(60);
    EXPECT_FALSE(events.IsAvailable(CLEAR_N_STAGE));
}

TEST_F(EventClock, TheLastDayIsCountedByTheClock)
{
    EXPECT_EQ(Countdown::DaysOrClock(now + 24h - 1s), "23:59:59");
    using ProjectExtensions::Locale;
    EXPECT_EQ(Countdown::DaysOrClock(now + 26h), "1" + Locale("TIME_DAY") + " " + Locale("TIME_LEFT"));
    EXPECT_EQ(Countdown::SecondsUntil(DateTime()), INT32_MIN);
}
