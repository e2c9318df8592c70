#include "social/platform/SNSKakao.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/Device.h"
#include "engine/files/Disk.h"
#include "foundation/lifetimes/DelayedCall.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "social/friends/KakaoFriendController.h"
#include "social/messenger/KGKakaoTalkMessage.h"
#include "social/messenger/KGSession.h"
#include "social/platform/KakaoUsers.h"
#include "storage/FileIOExtension.h"

using SNS::EStatus, SNS::EConnectStatus;

namespace {
bool HasSession(const char* inCaller, ELogType inLogType = ELogType::WARNING)
{
    if (!KGSession::isLoggedIn())
        Log::Write(inLogType,
                   Text::Format("SNSKakao::{0}()-> 카카오톡 로그인이 되어 있지 않아요.", inCaller));
    return KGSession::isLoggedIn();
}

// Whoever sends waits for one answer for each message.
bool CanSend(const char* inCaller, const SNS::IData::SendCallback& inCallback)
{
    if (HasSession(inCaller))
        return true;
    DelayedCall::Instance().CallOneFrame(
        Callback<>::Free([=] { inCallback(false, KGResult::NotAuthorized, "nobody is logged in"); }));
    return false;
}

Json OrEmpty(const Json& inArguments)
{
    return inArguments.IsNothing() ? Json::Object() : inArguments;
}
} // namespace

// Its lists are empty, so the friends have to be loaded again.
SNSKakao::SNSKakao()
{
    KakaoFriendController::Instance().Clear();
}

// ---- Logging in and out

void SNSKakao::Initialize()
{
    Log::Info("SNSKakao::Initialize(1)->");
    const MrvBuildSettings& build = MrvBuildSettings::Instance();
    KGInternalApplication::SetConfiguration({.appId = build.kakao_app_id,
                                             .appVersion = build.CLIENT_VERSION(),
                                             .appSecret = build.kakao_app_secret,
                                             .market = "googlePlay",
                                             .debugLevel = build.IsService() ? "none" : "verbose",
                                             .serverType = "real"});
    if (Device::PLATFORM == Device::EPlatform::ANDROID) {
        KGInternalAPI::SetLanguageCode("ko");
        KGInternalAPI::SetCountryCode("KR");
    }
    KGSession::Start({this, &SNSKakao::OnSessionStart});
}

void SNSKakao::OnSessionStart(const KGResult& inResult, bool inIsAuthorized)
{
    KGDebug::logLevel = MrvBuildSettings::IsService() ? KGDebug::None : KGDebug::Verbose;
    Log::Info("SNSKakao::Initialize(2)->");
    if (!inResult.isSuccess()) {
        Log::Error("SNSKakao::OnSessionStart()->Session failed");
        OnError(inResult.code, inResult.message);
    } else if (inIsAuthorized) {
        Log::Info("SNSKakao::OnSessionStart()->Authorized");
        OnLoginSuccess();
    } else {
        Log::Info("SNSKakao::OnSessionStart()->Not Authorized");
        OnLogout();
    }
}

void SNSKakao::Login()
{
    Log::Info("Try to Login...");
    KGSessionForCustomUI::Login(KGIdpCode::Kakao, {this, &SNSKakao::OnLoginResponse});
}

void SNSKakao::LoginAsGuest()
{
    Log::Info("Try to LoginAsGuest...");
    KGSessionForCustomUI::Login(KGIdpCode::Guest, {this, [this](const KGResult& inResult) {
                                                       _isGuest = inResult.isSuccess();
                                                       OnLoginResponse(inResult);
                                                   }});
}

void SNSKakao::OnLoginResponse(const KGResult& inResult)
{
    if (inResult.isSuccess()) {
        Log::Info(
            Text::Format("Login Succeed()-> code : {0}, info : {1}", inResult.code, inResult.ToString()));
        OnLoginSuccess();
    } else {
        Log::Info(Text::Format("[Error] Login failed({0}).", inResult.code));
        OnError(inResult.code, inResult.message);
    }
    OnLogin();
}

void SNSKakao::OnLoginSuccess()
{
    _status = EStatus::LOGIN;
    _isGuest = std::holds_alternative<KGGuestProfile>(KGLocalPlayer::currentPlayer().idpProfile);
    if (_isGuest)
        _me = std::make_unique<KakaoGuestUser>();
    else
        _me = std::make_unique<KakaoUser>();
    if (!MrvBuildSettings::IsService())
        Log::Info(Text::Format("[KAKAO] playerId : {0}, isGuest : {1}", _me->playerId(), _isGuest));
}

void SNSKakao::Connect()
{
    Log::Info("Try to Connect...");
    KGSessionForCustomUI::Connect(KGIdpCode::Kakao, {this, &SNSKakao::OnConnectResponse});
}

void SNSKakao::OnConnectResponse(const KGResult& inResult)
{
    if (inResult.isSuccess())
        OnLoginSuccess();
    OnConnect(inResult.isSuccess()                               ? EConnectStatus::SUCCEESS
              : inResult.code == KGResult::AlreadyUsedIDPAccount ? EConnectStatus::ALREADY_USED
                                                                 : EConnectStatus::FAIL);
}

void SNSKakao::Logout()
{
    _isLoggingOut = true;
    KGSessionForCustomUI::Logout({this, &SNSKakao::OnLogoutResponse});
}

void SNSKakao::Unregister()
{
    if (HasSession("Unreister"))
        Logout();
}

void SNSKakao::OnLogoutResponse(const KGResult& inResult)
{
    _isLoggingOut = false;
    if (!inResult.isSuccess())
        return ProcessError(inResult);
    Clear();
    _status = EStatus::LOGOUT;
    OnLogout();
}

void SNSKakao::Clear()
{
    _me = nullptr;
    for (SNS::Users* list : {&noAppFriends, &hasAppFriends, &friends, &recommendedInvitableFriends})
        list->clear();
    friendsByServiceUserId.clear();
    KakaoFriendController::Instance().Clear();
    _lastErrorCode = 0;
    _lastErrorMessage.clear();
    _isGuest = false;
}

// ---- Messages

void SNSKakao::SendInviteMessage(SendCallback inCallback, const KGKakaoProfile* inProfile,
                                 std::string_view inTemplateId, const Json& inArguments)
{
    const auto onAnswer = [=, this](const KGResult& inResult) {
        Log::Info("SendInviteMessage result : " + inResult.ToString());
        if (inResult.isSuccess())
            Log::Info(Text::Format("[KAKAO] {0}", inResult.ToString()));
        OnSendResponse(inResult, inCallback);
    };
    if (CanSend("SendInviteMessage", inCallback))
        KGKakaoTalkMessage::SendNewInviteMessage(inProfile, inTemplateId, OrEmpty(inArguments),
                                                 {this, onAnswer});
}

void SNSKakao::SendGameMessage(SendCallback inCallback, const KGKakaoProfile* inProfile,
                               std::string_view inTemplateId, const Json& inArguments)
{
    const auto onAnswer = [=, this](const KGResult& inResult) { OnSendResponse(inResult, inCallback); };
    if (CanSend("SendGameMessage", inCallback))
        KGKakaoTalkMessage::SendNewGameMessage(inProfile, inTemplateId, OrEmpty(inArguments),
                                               {this, onAnswer});
}

// A friend who wants no messages, or a quota that is used up, is no fault of the session.
void SNSKakao::OnSendResponse(const KGResult& inResult, const SendCallback& inCallback)
{
    using enum KGResult::ECode;
    constexpr int HARMLESS[] = {Success, MessageSettingDisabled, ExceedDailyUsage, ExceedMonthlyUsage};
    if (std::ranges::count(HARMLESS, inResult.code) == 0)
        ProcessError(inResult);
    inCallback(inResult.isSuccess(), inResult.code, inResult.message);
}

void SNSKakao::ShowMessageBlockDialog()
{
    const auto onClosed = [this](const KGResult& inResult, bool) {
        inResult.isSuccess() ? OnChangedMessageStatus(_me->allowedMessage()) : ProcessError(inResult);
    };
    if (HasSession("ShowMessageBlockDialog", ELogType::LOG))
        KGKakaoTalkMessage::ShowAllowMessageSettingView({this, onClosed});
}

// ---- The rest

void SNSKakao::ProcessError(const KGResult& inResult)
{
    Log::Error(Text::Format("[KAKAO][ERROR] Status: {0}, {1}", inResult.code, inResult.message));
    _status = EStatus::ERROR;
    _lastErrorCode = inResult.code;
    _lastErrorMessage = inResult.message;
    using namespace Kakao::EErrorCode;
    constexpr int UNTOLD[] = {maintenance, NotExistTalkUser, NotRegisteredUserException};
    if (std::ranges::count(UNTOLD, inResult.code) == 0)
        OnError(inResult.code, inResult.message);
}

void SNSKakao::MuteMovieSound(bool inIsMute)
{
    const std::string marker = Disk::CacheFolder() + "/muteSound";
    if (!inIsMute)
        FileIOExtension::DeleteFile(marker);
    else if (!Disk::Read(marker))
        Disk::Write(marker, "1");
}
