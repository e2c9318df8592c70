/*
 * Decides whether a notice shows at a place and time, and prepares message and maintenance rows
 * for use. `RegistDontShowAgain` stores the day under a key that `CheckEvent` reads again, so both
 * have to build it with `HiddenOn`.
 */
#include "server/data/rows/Notices.h"
#include "engine/files/Preferences.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/TimeUtil.h"
#include "server/client/model/ServerModel.h"
#include "server/data/records/ServerDate.h"
#include "server/data/statics/Statics.h"

using ServerStatics::Notice;

namespace {
/// The preference with the day of the year on which the player had enough of a notice.
std::string HiddenOn(int inId)
{
    // The user id keeps players on one device apart: user 5 and notice 12 give "notice_5_12".
    return Text::Format("notice_{0}_{1}", ServerModel::Instance().user_id(), inId);
}

int Today()
{
    return TimeUtil::GetDateTimeNowTimeZone().DayOfYear();
}
} // namespace

bool Notice::CheckEvent(DateTime inNow, int inId, E_NOTICE_TYPE inType)
{
    // Hiding counts for the world map only; a request for `setting` goes on to the other tests.
    if (inType == worldmap && Preferences::GetInt(HiddenOn(inId)) == Today())
        return false;
    const Notice* notice = Statics::Instance().notice.Find(inId);
    if (!notice || notice->enabled == 0 || (notice->type != both && notice->type != inType))
        return false;
    const char* country = MRVCommon::countryKey() == "KR" ? "KR" : "US";
    // With an `over_stage` of 20, stage 19 is refused and stage 20 passes; 0 sets no limit.
    if (notice->country.find(country) == std::string::npos ||
        (notice->over_stage >= 1 && ServerModel::Instance().currentStage() < notice->over_stage))
        return false;
    const auto start = ServerDate(notice->start), end = ServerDate(notice->end);
    return start && end && MRVCommon::CheckEnableDate(inNow, *start, *end);
}

void Notice::RegistDontShowAgain(int inId)
{
    Preferences::Set(HiddenOn(inId), Today());
}

void ServerStatics::Message::DecodeToCustomData(const Json&)
{
    if (!ExtensionMethod::IsNullOrEmpty(img_link))
        img_link = MRVCommon::AppendCDNUrl(img_link);
}

ServerDatas::Maintenance ServerStatics::Maintenance::AsRecord() const
{
    ServerDatas::Maintenance record;
    // Both types list the same field names, so JSON can carry the row over. A field renamed in
    // only one of them would stay empty in the record.
    record.DecodeFromJson(EncodeAsJson());
    return record;
}
