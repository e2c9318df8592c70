#include "puzzle/session/InGameDataManager.h"
#include "server/client/local/LocalDataManager.h"

namespace {
constexpr const char *CLEARED_STAGE = "LOCAL_DATA_CACHED_CLEAR_INFO_STAGE_ID",
                     *CLEAR_CASH = "LOCAL_DATA_CACHED_CLEAR_INFO_CASH_CNT",
                     *USED_AXES = "LOCAL_DATA_USED_AX_ITEM_COUNT";

template <class T> T Read(const char* inKey)
{
    return LocalDataManager::Instance().GetUserData<T>(inKey);
}
template <class T> void Write(const char* inKey, const T& inValue)
{
    LocalDataManager::Instance().SetUserData(inKey, inValue, true);
}
} // namespace

InGameDataManager& InGameDataManager::It()
{
    static InGameDataManager manager;
    return manager;
}

void InGameDataManager::SaveClearInfoCache(const std::string& inStageId, int inCoinCount)
{
    LocalDataManager::Instance().SetUserData(CLEAR_CASH, inCoinCount, false);
    Write(CLEARED_STAGE, inStageId);
}
std::string InGameDataManager::GetCashedClearInfoStageId() const
{
    return Read<std::string>(CLEARED_STAGE);
}
int InGameDataManager::GetCachedClearInfoCashCount() const
{
    return Read<int>(CLEAR_CASH);
}

void InGameDataManager::AddUsedAxItemCount()
{
    Write(USED_AXES, GetUsedAxItemCount() + 1);
}
int InGameDataManager::GetUsedAxItemCount() const
{
    return Read<int>(USED_AXES);
}
void InGameDataManager::RemoveUsedAxItemData()
{
    Write(USED_AXES, 0);
}
