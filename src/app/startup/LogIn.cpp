#include "app/scenes/AppManager.h"
#include "app/services/AppLogCollector.h"
#include "app/startup/StartUp.h"
#include "app/startup/Waits.h"
#include "engine/Device.h"
#include "engine/network/HttpRequest.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/client/api/Server.h"
#include "server/client/local/LocalDataManager.h"
#include "server/client/model/ServerModel.h"
#include "server/client/request/ServerRequestManager.h"
#include "server/data/statics/Statics.h"
#include "social/platform/SNS.h"

using namespace StartUp;
using ExtensionMethod::IsNullOrEmpty;

namespace {
Routine OnInitializedServer(bool isSuccess);

Routine Co_GoToTitle()
{
    AppManager::GoToTitle(false);
    co_await Co_Halt();
}

// A log-out that fails leads to the title as well.
Routine Co_LogOutAndGoToTitle()
{
    if (SNS::Instance->isLogin())
        SNS::Instance->Logout();
    co_await Until([] { return !SNS::Instance->isLoggingOut(); });
    co_await Co_GoToTitle();
}

Routine Co_TellAndQuit(std::string inText)
{
    co_await Co_Alert(inText);
    Services.Quit();
    co_await Co_Halt();
}

std::string FailureText()
{
    return ProjectExtensions::Locale("E_LOG_IN_FAILED", ServerModel::Instance().latestErrorCode());
}

/// Binds the account to this device.
Routine Co_Reinitialize()
{
    bool isSuccess = false;
    co_await Server::init_re().Co_Send(isSuccess);
    if (!isSuccess) {
        co_await Co_Alert(FailureText());
        co_await Co_GoToTitle();
    }
    co_await OnInitializedServer(true);
}

bool HasMoved(const ServerDatas::UserInfo& inAccount)
{
    const bool isOtherDevice =
        inAccount.device_id != ServerWire::GUEST_DEVICE_ID && inAccount.device_id != Device::UniqueId();
    const bool isOtherPlayer =
        !IsNullOrEmpty(inAccount.player_id) && inAccount.player_id != SNS::Instance->me()->playerId();
    return !SNS::Instance->isGuest() && (isOtherDevice || isOtherPlayer);
}

/// Ends when the account is this player's, at this device.
Routine OnInitializedServer(bool isSuccess)
{
    const ServerDatas::UserInfo account = *ServerModel::Instance().user_info;
    if (!isSuccess || !SNS::IsLogin() || IsNullOrEmpty(SNS::Instance->me()->playerId()) ||
        IsNullOrEmpty(account.device_id))
        co_await Co_TellAndQuit(FailureText());
    if (!HasMoved(account)) {
        ServerModel::Instance().timeSimulator.Start();
        co_return;
    }
    bool staysHere = false;
    co_await Co_Ask("E_CHANGED_DEVICE", "BT_YES", "BT_NO", staysHere);
    if (!staysHere)
        co_await Co_LogOutAndGoToTitle();
    co_await Co_Reinitialize();
}
} // namespace

std::string StartUp::LoadLocalTables()
{
    Statics& statics = Statics::Instance();
    const std::string versions = statics.GetLocalSavedVersions();
    LocaleUrl::LoadFromLocal(statics.locale.GetUrl());
    return versions;
}

Routine StartUp::LoginToGameServiceServer(std::string inStaticsVersions, bool reInit)
{
    Log::Info("[GSSERVER] Login GameService Server...");
    bool isSuccess = false;
    co_await Server::init(inStaticsVersions, reInit).Co_Send(isSuccess);
    co_await OnInitializedServer(isSuccess);

    const int status = ExtensionMethod::IntValue(ServerModel::Instance().user_info->status);
    if (status == EUserStatus::BLOCKED)
        co_await Co_TellAndQuit("E_USER_BANNED");
    if (status == EUserStatus::UNREGISTERED) {
        bool keepsAccount = false;
        co_await Co_Ask("ALERT_DELETE_PROGRESS_USER_DESC", "BT_CANCEL_DELETE_ACCOUNT", "BT_DELETE_ACCOUNT",
                        keepsAccount);
        if (!keepsAccount)
            co_await Co_LogOutAndGoToTitle();
        // The start waits for this second log-in: tables that came later would miss the filter of
        // `CollectStaticData`.
        co_await Co_Reinitialize();
        co_await LoginToGameServiceServer(inStaticsVersions, true);
    }
    AppLogCollector::Instance().EnableRemoteReport(Statics::Instance().IsEnabledRemoteReport());
}

Routine StartUp::Co_UpdateLocale()
{
    if (const LocaleUrl& locale = Statics::Instance().locale; !locale.IsLatestVersion())
        co_await LoadLocaleFromRemote(locale.GetUrl());
    else
        // The start has shown the texts of the last time, or those of the package.
        LocaleUrl::LoadFromLocal(locale.GetUrl());
}

Routine StartUp::LoadLocaleFromRemote(std::string inNewLocaleURL)
{
    Log::Info(Text::Format("[LOCALE] Downloading {0}", inNewLocaleURL));
    const auto download = HttpRequest::Get(inNewLocaleURL);
    co_await download;
    if (download.Error().empty())
        LocaleUrl::SetLocale(inNewLocaleURL, download.Body());
}

void StartUp::ProcSaveLocalData()
{
    LocalDataManager::Instance().Init(ServerModel::Instance().user_id());
}

void StartUp::CollectStaticData()
{
    Statics::Instance().KeepEnabled(LocalDataManager::Instance().GetLanguage());
}

Routine StartUp::Co_LogInUnasked()
{
    const std::string versions = LoadLocalTables();
    SNS::SetPlatform(SNS::EPlatform::KAKAO);
    const Tracked listening;
    SNS::Instance->OnLogout.Add(&listening, [] { SNS::Instance->Login(); });
    SNS::Instance->Initialize();
    co_await Until([] { return SNS::Instance->isLogin(); });
    ServerRequestManager::Instance().Initialize(Statics::Instance(), ServerModel::Instance());
    co_await LoginToGameServiceServer(versions, false);
    co_await Co_UpdateLocale();
    ProcSaveLocalData();
    CollectStaticData();
}
