/*
 * Converts local dates to and from seconds since 1970, UTC, and lists the fields of a mission.
 */
#include "server/data/records/Progress.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/TimeUtil.h"

bool TextForm<ServerDatas::LocalSeconds>::Read(std::string_view inText, ServerDatas::LocalSeconds& outValue)
{
    const auto seconds = Text::ToDouble(inText);
    static_cast<DateTime&>(outValue) =
        DateTime::FromUnixMilliseconds(seconds.value_or(0) * 1000) + TimeUtil::TIME_ZONE_OFFSET;
    return seconds.has_value();
}

// Takes off the offset that Read adds, so the two must change together.
std::string TextForm<ServerDatas::LocalSeconds>::Write(const ServerDatas::LocalSeconds& inValue)
{
    return Text::FromNumber((inValue - TimeUtil::TIME_ZONE_OFFSET).UnixMilliseconds() / 1000);
}

void ServerDatas::MissionStat::Fields(FieldList& f)
{
    // complete_tm comes after OnlyRead(), so it is read but never sent back.
    f("id", id)("count", count)("tm", tm)("clear", clear).OnlyRead()("complete_tm", complete_tm);
}
