#pragma once
#include "base/DateTime.h"
#include "server/data/rows/StaticRow.h"

namespace ServerStatics {
/// A live event that comes back on some days of the week, for some hours of the server's day: "22:00:00" to
/// "02:00:00" runs into the next one.
struct PermanentEvent : VersionedRow {
    enum EEventId { HOT_TIME_ROULETTE = 1, SPECIAL_OFFER = 2, CASH_TREE = 3 };

    int id = 0;
    std::string event_name;
    int enabled = 0;
    /// An `EEventId`, and which one of that kind.
    int event_id = 0, subevent_id = 0;
    /// "0,6": Sundays and Saturdays.
    std::string week_days;
    std::string country;

    /// Today's hours; the first moment of all for clock texts that can't be read.
    DateTime start() const { return Today(_start, _end).first; }
    DateTime end() const { return Today(_start, _end).second; }
    DateTime ui_out() const { return HoursInSight().second; }
    /// From `start` to `ui_out`. It may end before midnight, and go out of sight after it.
    std::pair<DateTime, DateTime> HoursInSight() const { return Today(_start, _ui_out); }
    /// The days between which it comes back, both included. It never does without both of them.
    DateTime start_date() const;
    DateTime end_date() const;

    /// The hours between two clock texts, on that day.
    static std::pair<DateTime, DateTime> ConvertToCurrentTime(DateTime inNow, const std::string& inStart,
                                                              const std::string& inEnd);
    /// Whether it lies in today's; always for equal texts.
    static bool CheckTime(DateTime inTime, const std::string& inStart, const std::string& inEnd);
    bool CheckWeek(DateTime inTime) const;
    bool CheckEnabledDate(DateTime inTime) const
    {
        return start_date() != DateTime() && start_date() <= inTime && inTime <= end_date();
    }
    /// Whether it runs on that day, between two clock texts.
    bool CheckEnabled(DateTime inTime, const std::string& inStart, const std::string& inEnd) const;
    /// Whether it can be played, and whether it is to be seen.
    bool IsEnabled(DateTime inTime) const { return CheckEnabled(inTime, _start, _end); }
    bool IsUIEnabled(DateTime inTime) const { return CheckEnabled(inTime, _start, _ui_out); }
    /// Whether the row is for this game at all.
    bool CheckEnabled() const { return enabled == 1 && VersionedRow::CheckEnabled(); }

    void Fields(FieldList& f) override
    {
        f("id", id)("event_name", event_name)("enabled", enabled)("event_id", event_id);
        f("subevent_id", subevent_id)("week_days", week_days)("start", _start)("end", _end)("ui_out",
                                                                                            _ui_out);
        f("start_date", _startDate)("end_date", _endDate)("country", country);
        ListVersion(f);
    }

private:
    static std::pair<DateTime, DateTime> Today(const std::string& inStart, const std::string& inEnd);

    std::string _start, _end, _ui_out, _startDate, _endDate;
};
} // namespace ServerStatics
