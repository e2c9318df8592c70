#include "app/services/TimeManager.h"
#include "server/client/model/ServerModel.h"

std::string TimeManager::GetTimeString(int inTotalSeconds)
{
    const int seconds = std::max(inTotalSeconds, 0);
    return Text::Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

DateTime TimeManager::GetUtcNow()
{
    return ServerModel::Instance().serverTime();
}

DateTime TimeManager::GetTimeFromUnixTimeStamp(double unixTimeStamp, bool isMilliSeconds)
{
    return DateTime::FromUnixMilliseconds(isMilliSeconds ? unixTimeStamp : unixTimeStamp * 1000);
}

double TimeManager::ConvertToUnixTime(DateTime inTime)
{
    return inTime.UnixMilliseconds();
}

double TimeManager::GetUnixTimeStamp(DateTime inTime)
{
    return std::floor(ConvertToUnixTime(inTime));
}

double TimeManager::GetUnixTimeStampNow()
{
    return GetUnixTimeStamp(DateTime::UtcNow());
}

double TimeManager::GetUnixTimeStampServerNow()
{
    return GetUnixTimeStamp(GetUtcNow());
}
