#include "app/services/TimeManager.h"
#include "base/Text.h"

std::string TimeManager::GetTimeString(int inTotalSeconds)
{
    const int seconds = std::max(inTotalSeconds, 0);
    return Text::Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}
