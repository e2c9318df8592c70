#include "puzzle/session/InGameDataManager.h"
#include "base/DateTime.h"
#include "crosspromo/CrossPromoReceiver.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/rules/MissionManager.h"
#include "server/client/local/KeptCalls.h"
#include "server/client/local/LocalDataManager.h"
#include "server/client/model/ServerModel.h"

namespace {
constexpr const char *FAIL_COUNT = "LOCAL_DATA_STAGE_FAIL_COUNT",
                     *OFFERED_COUNT = "LOCAL_DATA_INDUCE_POPUP_OFFERED_COUNT",
                     *CLEARED_STAGE = "LOCAL_DATA_CACHED_CLEAR_INFO_STAGE_ID",
                     *CLEAR_CASH = "LOCAL_DATA_CACHED_CLEAR_INFO_CASH_CNT";
constexpr KeptCalls USED_AXES(EServerMethod::ITEM_USE, "LOCAL_DATA_USED_AX_ITEM_COUNT");

// A stage that is played by itself has no player: nothing is remembered of it.
bool IsAnybodyPlaying()
{
    return !LocalDataManager::Instance().GetUserId().empty();
}
template <class T> T Read(const char* inKey)
{
    return IsAnybodyPlaying() ? LocalDataManager::Instance().GetUserData<T>(inKey) : T();
}
template <class T> void Write(const char* inKey, const T& inValue, bool inForceSave = true)
{
    if (IsAnybodyPlaying())
        LocalDataManager::Instance().SetUserData(inKey, inValue, inForceSave);
}

const char* ConvertStageResult(InGameDataManager::EResult inResult)
{
    switch (inResult) {
    case InGameDataManager::FAIL:
        return "fail";
    case InGameDataManager::WIN:
        return "win";
    default:
        return "quit";
    }
}

void TellCrossPromotion()
{
    MrvSingletonManager::Get<CrossPromoReceiver>()->OnStageEnd(ServerModel::Instance().currentStage() - 1, 1);
}
} // namespace

InGameDataManager& InGameDataManager::It()
{
    static InGameDataManager manager;
    return manager;
}

void InGameDataManager::SetRemainTurnOnClear()
{
    const MissionManager& mission = MissionManager::It();
    _counts[REMAIN_TURN] =
        mission.StageMode() == EStageMode::TIME ? int(mission.RemainTime()) : mission.RemainTurn();
}

// ---- Its result

void InGameDataManager::OnStageCleared()
{
    LastGameResult = int(EMissionResult::CLEAR);
    _lastFailCount = GetStageFailCount();
    Write(FAIL_COUNT, 0);
    ClearInducePopupOfferedTime();
    TellCrossPromotion();
}

void InGameDataManager::OnStageFailed()
{
    LastGameResult = int(EMissionResult::FAIL);
    Write(FAIL_COUNT, GetStageFailCount() + 1);
    TellCrossPromotion();
}

void InGameDataManager::SendStageResult(EResult inResult) const
{
    if (UserId().empty())
        return;
    const std::string message =
        Text::Format("stage/{0}/{1}", ConvertStageResult(inResult), MissionManager::It().StageIdConverted());
    ServerCall(EServerMethod::LOGS_STATS)
        .AddParam("user_id", UserId())
        .AddParam("msg", message)
        .AddParam("vars", GetStageResultJsonData(inResult).ToText())
        .Send();
}

std::string InGameDataManager::UserId() const
{
    return GameConfig::INGAME_TESTER ? InGameTesterUserId : ServerModel::Instance().user_id();
}

Json InGameDataManager::GetStageResultJsonData(EResult inResult) const
{
    using namespace EBlockType;
    const MissionManager& mission = MissionManager::It();
    const auto made = [this](int inType) { return GetCreatedSpecialBlockType(inType); };
    const auto used = [](int inItem) {
        return std::to_string(InGameItemManager::It().GetItemUsedCount(inItem));
    };

    Json record = Json::Object();
    const auto set = [&](const char* inName, int inValue) { record.Set(inName, std::to_string(inValue)); };
    record.Set("LOGTYPE", "INGAME_RESULT").Set("CREATED", DateTime::Now().ToText());
    record.Set("USER_ID", UserId());
    set("STAGE", mission.StageIdConverted());
    record.Set("RESULT", ConvertStageResult(inResult));
    set("TR", Count(REMAIN_TURN));
    set("TA", GetUsedItemCount(GameEnums::EItemType::INGAME_PLUS_TURN));
    set("2*2C", made(SPECIAL_CROSS));
    set("4C", made(SPECIAL_MATCH_4_V) + made(SPECIAL_MATCH_4_H) - Count(BONUS_STRIPE));
    set("5C", made(SPECIAL_MATCH_LT));
    set("6C", made(SPECIAL_RAINBOW));
    set("RC", made(SPECIAL_CLEANER));
    if (inResult != QUIT)
        set("FC", inResult == WIN ? _lastFailCount : GetStageFailCount());
    if (inResult == FAIL) {
        Json remaining = Json::Object();
        for (const auto& [key, count] : mission.GetRemainMissionCount())
            remaining.Set(std::to_string(key), std::to_string(count));
        record.Set("RM", remaining);
    }
    record.Set("ITEMS", Json::Object()
                            .Set("AX", used(GameEnums::EItemType::INGAME_AX))
                            .Set("CR", used(GameEnums::EItemType::INGAME_CRABOO))
                            .Set("SK", used(GameEnums::EItemType::INGAME_SKUNK))
                            .Set("CL", used(GameEnums::EItemType::INGAME_RED_CLEANER)));
    return record;
}

// ---- What the device remembers

int InGameDataManager::GetStageFailCount() const
{
    return Read<int>(FAIL_COUNT);
}
int InGameDataManager::GetInducePopupOfferedTime() const
{
    return Read<int>(OFFERED_COUNT);
}
void InGameDataManager::UpdateInducePopupOfferedTime()
{
    Write(OFFERED_COUNT, GetInducePopupOfferedTime() + 1);
}

void InGameDataManager::ClearInducePopupOfferedTime()
{
    Write(OFFERED_COUNT, 0);
}

void InGameDataManager::SaveClearInfoCache(const std::string& inStageId, int inCoinCount)
{
    Write(CLEAR_CASH, inCoinCount, false);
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

void InGameDataManager::AddUsedAxItemCount(const ServerCall& inUse)
{
    USED_AXES.Keep(inUse);
}
int InGameDataManager::GetUsedAxItemCount() const
{
    return int(USED_AXES.All().size());
}
void InGameDataManager::RemoveUsedAxItemData()
{
    USED_AXES.ForgetAll();
}

void InGameDataManager::ReportUsedAxItems(Callback<bool> inOnReported) const
{
    const auto uses = USED_AXES.All();
    if (uses.empty())
        return inOnReported(true);
    uses[0].SendBehindSpinner(Callback<bool>::Free([=, this, use = uses[0]](bool) {
        if (use.IsOpen())
            return inOnReported(false);
        USED_AXES.Forget(use);
        ReportUsedAxItems(inOnReported);
    }));
}
