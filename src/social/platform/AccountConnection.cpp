/*
 * Connects a guest to a messenger account or, if that account is already used, offers to switch to
 * it. Try starts the connection and OnKakaoConnect branches: success registers the new platform id
 * with the server and ends in OnMoved, while ALREADY_USED asks the player and may run
 * Co_SwitchAccount. That logs out, logs in with the account and falls back to a guest. Try raises
 * the spinner, and each way out has to take it down.
 */
#include "social/platform/AccountConnection.h"
#include "app/popups/SimplePopup.h"
#include "app/scenes/AppManager.h"
#include "base/Log.h"
#include "foundation/GameServices.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "social/platform/SNS.h"

namespace {
/// It outlives the popup that began it. Each step listens to the platform only until it is answered.
class Connection : public Component {
public:
    void Try();

private:
    void OnKakaoConnect(SNS::EConnectStatus inStatus);
    void OnMoved(bool inIsSuccess);
    Routine Co_SwitchAccount();
    Routine Co_Answer(void (SNS::IData::*inCall)());
    void OnLogin() { _isAnswered = true; }

    std::string old_platformId;
    bool _isAnswered = false;
};

void LeaveWith(const char* inText)
{
    // The spinner goes before the alert shows; the title follows only when the alert is answered.
    Services.ShowLoading(false);
    SimplePopup::Alert(inText, Callback<>::Free([] { AppManager::GoToTitle(false); }));
}

void Connection::Try()
{
    // Remembered before connecting, because the server is later given the old id together with the
    // new one.
    old_platformId = ServerModel::Instance().user_info->platform_id;
    if (!SNS::Instance)
        return;
    Services.ShowLoading(true);
    // Added before Connect(), so that an answer given within the call isn't missed.
    SNS::Instance->OnConnect.Add(this, &Connection::OnKakaoConnect);
    SNS::Instance->Connect();
}

void Connection::OnKakaoConnect(SNS::EConnectStatus inStatus)
{
    // Taken off at once, so that another Try doesn't leave two listeners.
    SNS::Instance->OnConnect.Remove(this, &Connection::OnKakaoConnect);
    if (inStatus == SNS::EConnectStatus::SUCCEESS) {
        const SNS::User& me = *SNS::Instance->me();
        return Server::register_updatePlatformId(old_platformId, me.id(), me.playerId())
            .Send({this, &Connection::OnMoved});
    }
    // Other statuses only take the spinner down, and the guest plays on.
    Services.ShowLoading(false);
    if (inStatus == SNS::EConnectStatus::ALREADY_USED)
        SimplePopup::Alert_YesNo("POPUP_KAKAO_CONNECT_ALREADY_USER",
                                 {this, [this] { StartRoutine(Co_SwitchAccount()); }});
}

void Connection::OnMoved(bool inIsSuccess)
{
    const SNS::User& me = *SNS::Instance->me();
    if (!inIsSuccess)
        Log::Error(Text::Format("[SERVER_ERROR] register_updatePlatformId fail : user_id [{0}], "
                                "old_platform_id [{1}], platform_id [{2}], player_id [{3}]",
                                ServerModel::Instance().user_id(), old_platformId, me.id(), me.playerId()));
    LeaveWith(inIsSuccess ? "POPUP_KAKAO_CONNECT_SUCCESS" : "POPUP_KAKAO_CONNECT_FAIL");
}

Routine Connection::Co_SwitchAccount()
{
    SNS::IData& platform = *SNS::Instance;
    Services.ShowLoading(true);
    platform.Logout();
    // The log-out may take several frames; its status means something only once it is over.
    co_await Until([&] { return !platform.isLoggingOut(); });
    if (platform.status() != SNS::EStatus::LOGOUT)
        co_return LeaveWith("E_KAKAO_LOGIN_ERROR");

    co_await Co_Answer(&SNS::IData::Login);
    // Three outcomes: an account goes on to the title, a log-in that is still a guest's gets an
    // alert, and no log-in at all leads to a new guest log-in, so that the player isn't left
    // without a session.
    if (platform.isLogin() && !platform.isGuest()) {
        Services.ShowLoading(false);
        co_return AppManager::GoToTitle(true);
    }
    if (platform.isLogin()) {
        SimplePopup::Alert("E_KAKAO_LOGIN_ERROR");
    } else {
        co_await Co_Answer(&SNS::IData::LoginAsGuest);
        if (!platform.isLogin())
            co_return LeaveWith("E_KAKAO_LOGIN_ERROR");
    }
    Services.ShowLoading(false);
}

// A log-in that has failed is answered as well.
Routine Connection::Co_Answer(void (SNS::IData::*inCall)())
{
    // Reset and listen before calling: an answer that came within the call would otherwise be lost
    // and the wait below would not end.
    _isAnswered = false;
    SNS::Instance->OnLogin.Add(this, &Connection::OnLogin);
    (*SNS::Instance.*inCall)();
    co_await Until([this] { return _isAnswered; });
    SNS::Instance->OnLogin.Remove(this, &Connection::OnLogin);
}
} // namespace

void AccountConnection::TryKakaoConnect()
{
    MrvSingletonManager::Get<Connection>()->Try();
}
