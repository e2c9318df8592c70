#pragma once
#include "social/messenger/KGResult.h"
#include "social/platform/SNS.h"

/// The messenger as the game's social platform. The title makes a new one at every pass.
class SNSKakao : public SNS::IData {
public:
    /// nullptr while another platform is chosen.
    static SNSKakao* Current() { return dynamic_cast<SNSKakao*>(SNS::Instance.get()); }
    SNSKakao();

    void Initialize() override;
    void Login() override;
    void LoginAsGuest() override;
    void Connect() override;
    void Logout() override;
    void Clear() override;
    void Unregister() override;
    void SendInviteMessage(SendCallback inCallback, const KGKakaoProfile* inProfile,
                           std::string_view inTemplateId, const Json& inArguments = {}) override;
    void SendGameMessage(SendCallback inCallback, const KGKakaoProfile* inProfile,
                         std::string_view inTemplateId, const Json& inArguments = {}) override;

    /// The messenger's own question whether the player takes messages; `OnChangedMessageStatus` follows.
    void ShowMessageBlockDialog();
    /// Whether the films that the messenger shows are silent.
    void MuteMovieSound(bool inIsMute);

private:
    void OnSessionStart(const KGResult& inResult, bool inIsAuthorized);
    void OnLoginResponse(const KGResult& inResult);
    void OnLoginSuccess();
    void OnConnectResponse(const KGResult& inResult);
    void OnLogoutResponse(const KGResult& inResult);
    void OnSendResponse(const KGResult& inResult, const SendCallback& inCallback);
    void ProcessError(const KGResult& inResult);
};
