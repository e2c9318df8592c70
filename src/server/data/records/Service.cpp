/*
 * Works out from the texts of a maintenance record whether the server is closed now, about to
 * close, or neither. `GetStatus` turns the texts into values, and `CheckStatus` compares them with
 * the current time.
 */
#include "server/data/records/Service.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/TimeUtil.h"
#include "server/data/records/ServerDate.h"

using ServerDatas::Maintenance;

bool Maintenance::IsEnabled() const
{
    return ExtensionMethod::IntValue(enabled) != 0;
}

Maintenance::EStatus Maintenance::GetStatus() const
{
    // A window that is switched off gets no start, which makes the last line answer `NONE`.
    const auto from = IsEnabled() ? ServerDate(start) : std::nullopt;
    const auto minutes = Text::ToDouble(duration), alert = Text::ToDouble(pre_alert_time);
    return from && minutes && alert ? CheckStatus(*from, *minutes, *alert) : EStatus::NONE;
}

// Whole minutes count: a window of 60 that began at 10:00 ends at 11:01.
Maintenance::EStatus Maintenance::CheckStatus(DateTime inStart, double inDuration, double inPreAlertTime)
{
    const TimeSpan ahead = inStart - TimeUtil::GetDateTimeNowTimeZone();
    if (ahead <= 0s)
        return -ahead / 1min > std::trunc(inDuration) ? EStatus::NONE : EStatus::MAINTENANCE;
    // With an alert of 30, a start 1800 seconds ahead gives `PRE_ALERT`, and one 1801 seconds
    // ahead gives `NONE`.
    return ahead / std::chrono::duration<double>(1) <= inPreAlertTime * 60 ? EStatus::PRE_ALERT
                                                                           : EStatus::NONE;
}
