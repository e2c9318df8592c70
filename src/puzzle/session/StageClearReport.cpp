#include "puzzle/session/StageClearReport.h"
#include "app/popups/SimplePopup.h"
#include "foundation/GameServices.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/session/InGameDataManager.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"

namespace {
constexpr const char* AXE = "3011";

Json GetClearJsonInfo()
{
    const int coins = InGameDataManager::It().GetCachedClearInfoCashCount();
    return Json().Set("cash", std::to_string(coins)).Set("star_cnt", "1");
}

std::vector<ServerCall> GetClearServerData(bool inNotOfferHeartReward)
{
    const InGameDataManager& kept = InGameDataManager::It();
    const auto& progress = *ServerModel::Instance().stage_info;
    int stage = progress.current_stage;
    std::vector<ServerCall> calls;
    if (kept.HasCachedClearInfo()) {
        stage = ResourceName::GetReverseStageID(kept.GetCashedClearInfoStageId());
        calls = {Server::stage_attr_set(stage, GetClearJsonInfo()),
                 Server::stage_info_set(stage + 1, progress.current_episode, false),
                 Server::stage_reward_clear(stage, "normal", inNotOfferHeartReward)};
    }
    if (const int axes = kept.GetUsedAxItemCount(); axes > 0)
        calls.push_back(Server::item_use(stage, Json().Set(AXE, std::to_string(axes))));
    return calls;
}
} // namespace

void StageClearReport::Send(bool inNotOfferHeartReward, const std::string& inLostText,
                            Callback<bool> inOnDone)
{
    const auto calls = GetClearServerData(inNotOfferHeartReward);
    if (calls.empty())
        return inOnDone(true);
    const auto again = Callback<>::Free([=] { Send(inNotOfferHeartReward, inLostText, inOnDone); });
    // Nobody may begin another report meanwhile: the axes would count twice.
    Server::batch(calls).SendBehindSpinner(Callback<bool>::Free([=](bool inIsSuccess) {
        InGameDataManager& kept = InGameDataManager::It();
        if (!inIsSuccess && !ServerModel::Instance().wasRefused())
            return SimplePopup::Alert(inLostText, again, {.isLoadingLayer = true});
        const bool hadAxes = kept.GetUsedAxItemCount() > 0;
        kept.RemoveUsedAxItemData();
        if (!inIsSuccess && hadAxes)
            return again();
        kept.RemoveClearInfoCache();
        inOnDone(inIsSuccess);
    }));
}
