#include "social/InfinityHeartChecker.h"
#include "server/client/local/UserDataManager.h"
#include "server/client/model/ServerModel.h"

TimeSpan InfinityHeartChecker::GetLeftTime()
{
    const ServerModel& model = ServerModel::Instance();
    double end = 0;
    for (const auto& item :
         ItemExtension::GetArray(model.item_set, ItemExtension::EGROUP_KEY::INFINITY_HEART))
        end = std::max(end, item.expiredTime);
    return DateTime::FromUnixMilliseconds(end) - model.serverTime();
}

bool InfinityHeartChecker::IsPlaying()
{
    return GetLeftTime() >= TimeSpan::zero();
}
