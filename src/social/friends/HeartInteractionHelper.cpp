#include "social/friends/HeartInteractionHelper.h"
#include "base/Log.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "social/friends/FriendManager.h"

std::string HeartInteractionHelper::GetKakaoServiceID(std::string_view inUserId)
{
    const ServerDatas::Friend* who = FriendManager::GetFriendDataBy(inUserId);
    return who ? who->platform_id : "";
}

void HeartInteractionHelper::Interact(std::string_view inUserId, EMessageType inType, bool inUpdateTime,
                                      Callback<> inOnSuccess, OnServerError inOnServerError)
{
    if (!SNS::Instance || !SNS::Instance->isLogin())
        return Log::Error("[HEART_INTEACTION_HELPER] sns instance is invalid");
    if (inType != EMessageType::HEART_SEND && inType != EMessageType::HEART_REQUEST)
        return Log::Error("[HEART_INTERACTION_HELPER] invalid heart interaciton type");
    const std::string id = GetKakaoServiceID(inUserId);
    if (id.empty() || id == "0")
        return Log::Error(Text::Format(
            "[HEART_INTERACTION_HELPER] friend_set_by_user_id - invalid user ID: {0}, service UserID: {1}",
            inUserId, id));

    Json batch = Json::Object();
    if (inUpdateTime) {
        const char* stamp = inType == EMessageType::HEART_SEND ? "heart_snd_tm" : "heart_rqt_tm";
        const Json change = Json().Set(id, Json().Set(stamp, int64_t(Services.ServerNow())));
        batch.Add(Server::friend_attr_update(change, "changed").PublishToJsonClass());
    }
    MRVServer::batch(batch).SendBehindSpinner(Callback<bool>::Free([=](bool inIsSuccess) {
        const ServerModel& model = ServerModel::Instance();
        if (inIsSuccess)
            inOnSuccess();
        else
            inOnServerError(model.latestErrorCode(), ProjectExtensions::Locale(model.latestErrorMessage()));
    }));
}

void HeartInteractionHelper::Wakeup(std::string_view inUserId, Callback<> inOnSuccess,
                                    OnServerError inOnServerError)
{
    Interact(inUserId, EMessageType::HEART_SEND, true, inOnSuccess, inOnServerError);
}
