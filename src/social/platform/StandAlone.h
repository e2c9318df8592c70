#pragma once
#include "social/platform/SNS.h"

/// Who plays without a messenger. The device's id makes him the same at every start.
struct StandaloneUser : SNS::User {
    explicit StandaloneUser(const std::string& inDeviceId);
};

/// The platform of the test modes: one player, no friends, and everything succeeds at once.
class StandAlone : public SNS::IData {
public:
    explicit StandAlone(const std::string& inDeviceId) { _me = std::make_unique<StandaloneUser>(inDeviceId); }

    /// Only this logs in.
    void Initialize() override { _status = SNS::EStatus::LOGIN; }
    void Login() override { _isGuest = false; }
    void LoginAsGuest() override { _isGuest = true; }
    void Connect() override { OnConnect(SNS::EConnectStatus::SUCCEESS); }
    void Logout() override;
    void SendInviteMessage(SendCallback inCallback, const KGKakaoProfile*, std::string_view,
                           const Json& = {}) override
    {
        inCallback(true, 0, "");
    }
    void SendGameMessage(SendCallback inCallback, const KGKakaoProfile*, std::string_view,
                         const Json& = {}) override
    {
        inCallback(true, 0, "");
    }
};
