// The title's steps after the log-in: what the store, the messenger and the server have for the player, and
// what the server has missed.
#include "app/controllers/AppControllers.h"
#include "app/notifications/PushNotificationController.h"
#include "app/startup/StartUp.h"
#include "app/startup/TitleSceneMain.h"
#include "app/startup/Waits.h"
#include "base/Log.h"
#include "engine/files/Preferences.h"
#include "events/EventController.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "foundation/native/MrvFcmInit.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "foundation/settings/ResourceName.h"
#include "payment/PaymentManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/StageClearReport.h"
#include "server/client/api/Server.h"
#include "server/client/session/MaintenanceController.h"
#include "server/client/session/SessionManager.h"
#include "server/data/rows/Shop.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"
#include "social/friends/KakaoFriendController.h"

using namespace StartUp;

Routine TitleSceneMain::PROC_UPDATE_INAPP_PRODUCTS()
{
    PaymentManager& store = PaymentManager::Instance();
    Answer answer;
    store.GetProductInfo(answer.YesOrNo(),
                         ServerStatics::Payment::GetProductIdListByMarket(PaymentManager::marketType()));
    const bool hasProducts = co_await answer;
    Log::Info(Text::Format("[PROC_UPDATE_INAPP_PRODUCTS] GetProductInfo : {0}", hasProducts));
    if (!hasProducts)
        co_return;
    bool isSettled = false;
    store.CheckUnfinishedPayment(answer.Yes<bool, int>([&](bool inIsSettled, int inCount) {
        Log::Info(Text::Format("[PROC_UPDATE_INAPP_PRODUCTS] CheckUnfinishedPayment : {0}, {1}", inIsSettled,
                               inCount));
        isSettled = inIsSettled;
    }));
    co_await answer;
    if (isSettled)
        co_await Co_Alert("E_PAYMENT_VALIDATION");
}

// While the server is closed, each pass ends here with the message that says so.
Routine TitleSceneMain::PROC_INIT_CONTROLLERS()
{
    AppControllers& controllers = AppControllers::Instance();
    controllers.Clear();
    controllers.Register({std::make_shared<PushNotificationController>(),
                          std::make_shared<MaintenanceController>(), std::make_shared<EventController>()});
    co_await NextFrame{};
    Answer read;
    if (controllers.Get<MaintenanceController>()->CheckMaintenance(read.Yes())) {
        co_await read;
        Services.GoToTitle();
        co_await Co_Halt();
    }
    MrvSingletonManager::Get<SessionManager>();
}

Routine TitleSceneMain::PROC_UPDATE_SNS()
{
    Answer done;
    KakaoFriendController::Instance().UpdateKakaoFriends(done.Yes());
    co_await done;
}

Routine TitleSceneMain::TryToPullDataFromGameServiceServer1()
{
    co_await Co_DownloadDataFiles();
    co_await Co_PullUserModel();
}

// Each kind of build has a server of its own, which is told once, but for a player who has switched
// notifications off. A token that the device has yet to fetch is sent at the next pass.
Routine TitleSceneMain::PROC_SEND_PUSH_TOKEN()
{
    ServerModel& model = ServerModel::Instance();
    const std::string hasAgreed = "PRF_KEY_PUSH_AGREE" + MrvBuildSettings::DEPLOY_LEVEL();
    const std::string hasSentToken = "PUSH_TOKEN_SEND" + MrvBuildSettings::DEPLOY_LEVEL();
    bool isSuccess = false;
    if (Preferences::GetInt(hasAgreed) == 0 && model.user_data->push_disabled != "1") {
        co_await Server::register_pushtoken_disable(false, true).Co_Send(isSuccess);
        if (isSuccess) {
            model.user_data.Edit().SetPushDisabledState("0");
            Preferences::Set(hasAgreed, 1);
        } else {
            co_await Co_Alert(model.latestErrorMessage());
        }
    }
    const auto token = MrvFcmInit::Regist();
    if (!token || Preferences::GetInt(hasSentToken) == 1)
        co_return;
    co_await Server::register_pushtoken(MRVCommon::serverOsKey, *token).Co_Send(isSuccess);
    if (isSuccess)
        Preferences::Set(hasSentToken, 1);
}

Routine TitleSceneMain::PROC_UPDATE_INGAME_CACHED_DATA()
{
    InGameDataManager& kept = InGameDataManager::It();
    const int cleared = ResourceName::GetReverseStageID(kept.GetCashedClearInfoStageId());
    if (kept.HasCachedClearInfo() && cleared < ServerModel::Instance().currentStage())
        kept.RemoveClearInfoCache();
    const bool hasClear = kept.HasCachedClearInfo();
    const bool hasHearts = InfinityHeartChecker::IsPlaying() || HeartSimulator::Instance().IsFull();
    Answer answer;
    StageClearReport::Send(hasHearts, "E_NETWORK_ERROR", answer.YesOrNo());
    const bool isKnown = co_await answer;
    // Stays set once it is: the player is told in the town, and a pass may end before it gets there.
    kept.StageClearInfoUpdated |= hasClear && isKnown;
}
