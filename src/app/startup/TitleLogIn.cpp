// The title's steps from a device that may be offline to a player whom the messenger and the server know.
#include "app/services/AnalyticsManager.h"
#include "app/startup/StartUp.h"
#include "app/startup/TitleSceneMain.h"
#include "app/startup/Waits.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/native/NetworkHelper.h"
#include "server/client/model/ServerModel.h"
#include "server/client/request/ServerRequestManager.h"
#include "server/client/session/SessionObserver.h"
#include "server/data/statics/Statics.h"
#include "social/HeartSimulator.h"
#include "social/messenger/KGResult.h"
#include "social/platform/SNS.h"
#include "ui/sound/SoundManager.h"

using namespace StartUp;

Routine TitleSceneMain::WAIT_FOR_ONLINE()
{
    constexpr float PATIENCE = 15;
    // The alert may be closed when this step is over.
    const Tracked waiting;
    float seconds = 0;
    bool isTold = false;
    while (!NetworkHelper::IsOnline()) {
        seconds += Clock::Delta();
        if (seconds > PATIENCE && !std::exchange(isTold, true))
            SimplePopup::Alert("E_OFFLINE", {&waiting, [&] { seconds = 0, isTold = false; }});
        co_await NextFrame{};
    }
}

Routine TitleSceneMain::PROC_LOGIN_SNS()
{
    SNS::SetPlatform(SNS::EPlatform::KAKAO);
    SNS::IData& platform = *SNS::Instance;
    // They listen as long as this step lasts.
    const Tracked listening;
    platform.OnLogin.Add(&listening, [] { Log::Info("Login~"); });
    platform.OnLogout.Add(&listening, [this] {
        Log::Info("Invalid SNS session!!");
        ShowSnsLoginButton(true);
    });
    platform.OnError.Add(&listening, [&](int inCode, const std::string&) {
        Log::Info("Error SNS Login!!");
        ShowSnsLoginButton(true);
        // Whoever gives up his log-in is told nothing.
        if (inCode == KGResult::NetworkFailure)
            SimplePopup::Alert("E_LOCAL_TIMEOUT", {&listening, [] { Services.GoToTitle(); }},
                               {.isLoadingLayer = true});
    });
    platform.Initialize();
    AnalyticsManager::Kakao_Login_Try();
    co_await Until([] { return SNS::Instance->isLogin(); });
    AnalyticsManager::Kakao_Login_Complete();
    SoundManager::Instance().RefreshKakakoSoundSetting();
}

void TitleSceneMain::OnLoginButton()
{
    ShowSnsLoginButton(false);
    SNS::Instance->Login();
}

void TitleSceneMain::OnLoginGuestButton()
{
    ShowSnsLoginButton(false);
    SimplePopup::Alert_YesNo(
        "ALERT_GUEST_LOGIN_CONTENT", {this, &TitleSceneMain::LoginAsGuest},
        {this, [this] { ShowSnsLoginButton(true); }},
        {.yesButtonText = "GUEST_LOGIN", .noButtonText = "BT_CLOSE", .isLoadingLayer = true});
}

void TitleSceneMain::LoginAsGuest()
{
    ShowSnsLoginButton(false);
    SNS::Instance->LoginAsGuest();
}

Routine TitleSceneMain::PROC_LOGIN_GAMESERVER()
{
    ServerModel& model = ServerModel::Instance();
    ServerRequestManager::Instance().Initialize(Statics::Instance(), model);
    co_await LoginToGameServiceServer(_cachedStaticsVersions, false);
    HeartSimulator::Instance().Stop();
    HeartSimulator::Instance().Start();
    co_await Co_UpdateLocale();
    SessionObserver::Init();
    _veltris->SetText(ProjectExtensions::Locale("TITLE_SCENE_SEE_VELTRIS"));
    ProcSaveLocalData();
    FrameLoop::SetRate(MRVCommon::fps());
    CollectStaticData();
    model.DeleteCacheFile();
    model.device_id_updated = false;
}

Routine TitleSceneMain::PROC_WATERMARK()
{
    _userId->SetText("Id: " + ServerModel::Instance().user_id());
    co_await NextFrame{};
}
