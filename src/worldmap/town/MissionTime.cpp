#include "worldmap/town/MissionTime.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ItemIdsData.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/data/rows/PriceOfTime.h"

int MissionTime::PriceNow(const ServerStatics::Mission& inMission, TimeSpan inLeft)
{
    const int steps = ExtensionMethod::IntValue(Services.SystemValue("mission_time_division").value_or(""));
    return ServerStatics::PriceOfTime(ItemIdsData(inMission.time_complete_price).item_count, steps,
                                      std::chrono::duration<double>(inLeft).count(), inMission.duration);
}

std::string MissionTime::DurationText(TimeSpan inSpan)
{
    const int hours = int(inSpan / 1h), minutes = int(inSpan / 1min % 60);
    std::vector<std::string> parts;
    if (hours >= 1)
        parts.push_back(Text::Format(ProjectExtensions::Locale("TIME_HOURS"), hours));
    if (hours >= 1 ? minutes >= 1 : inSpan > 0s)
        parts.push_back(Text::Format(ProjectExtensions::Locale("TIME_MINUTES"), std::max(minutes, 1)));
    return Text::Join(parts, " ");
}
