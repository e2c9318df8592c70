/*
 * Finds the player's progress in the server model by campaign, and the event's table row by that
 * same campaign.
 */
#include "server/data/records/LiveEvents.h"
#include "server/client/model/ServerModel.h"
#include "server/data/rows/Events.h"

ServerDatas::EventProgress* ServerDatas::EventProgress::GetByCampaign(std::string_view inCampaign)
{
    return ServerModel::Instance().event_progress_set.Find(inCampaign);
}

const ServerStatics::Events* ServerDatas::EventProgress::targetEvent() const
{
    return ServerStatics::Events::GetByCampaign(campaign);
}
