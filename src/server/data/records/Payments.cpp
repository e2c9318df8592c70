/*
 * Decides whether a daily purchase can be collected now: it needs a day other than 0, readable
 * dates and a present time that fits them.
 */
#include "server/data/records/Payments.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/TimeUtil.h"
#include "server/data/records/ServerDate.h"

bool ServerDatas::CashTree::IsEnabled() const
{
    if (day == 0)
        return false;
    const auto start = ServerDate(start_date), end = ServerDate(end_date);
    if (!start || !end)
        return false;
    const DateTime now = TimeUtil::GetDateTimeNowTimeZone();
    const int days = ExtensionMethod::IntValue(Services.SystemValue("cash_tree_offer_days").value_or(""));
    if (day >= days) {
        // From the final day on, the last receipt must be readable and lie before today's
        // midnight.
        const auto received = ServerDate(last_recv_date);
        if (!received || *received >= now.Midnight())
            return false;
    }
    return MRVCommon::IsVaildTime(now, *start, *end);
}
