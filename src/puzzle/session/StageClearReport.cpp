#include "puzzle/session/StageClearReport.h"
#include "app/popups/SimplePopup.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/session/InGameDataManager.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"

namespace {
Json GetClearJsonInfo()
{
    const int coins = InGameDataManager::It().GetCachedClearInfoCashCount();
    return Json().Set("cash", std::to_string(coins)).Set("star_cnt", "1");
}

std::vector<ServerCall> GetClearServerData(bool inNotOfferHeartReward)
{
    const int stage = ResourceName::GetReverseStageID(InGameDataManager::It().GetCashedClearInfoStageId());
    const int area = ServerModel::Instance().stage_info->current_episode;
    return {Server::stage_attr_set(stage, GetClearJsonInfo()), Server::stage_info_set(stage + 1, area, false),
            Server::stage_reward_clear(stage, "normal", inNotOfferHeartReward)};
}
} // namespace

void StageClearReport::Send(bool inNotOfferHeartReward, const std::string& inLostText,
                            Callback<bool> inOnDone)
{
    const auto tryAgain = [=] {
        SimplePopup::Alert(inLostText,
                           Callback<>::Free([=] { Send(inNotOfferHeartReward, inLostText, inOnDone); }),
                           {.isLoadingLayer = true});
    };
    const auto cleared = [=](bool inIsSuccess) {
        if (!inIsSuccess && !ServerModel::Instance().wasRefused())
            return tryAgain();
        InGameDataManager::It().RemoveClearInfoCache();
        inOnDone(inIsSuccess);
    };
    InGameDataManager::It().ReportUsedAxItems(Callback<bool>::Free([=](bool areAxesReported) {
        if (!areAxesReported)
            return tryAgain();
        if (!InGameDataManager::It().HasCachedClearInfo())
            return inOnDone(true);
        // Once cleared, a stage brings nothing more: it may be told anew.
        Server::batch(GetClearServerData(inNotOfferHeartReward))
            .SendBehindSpinner(Callback<bool>::Free(cleared));
    }));
}
