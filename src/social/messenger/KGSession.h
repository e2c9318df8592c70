#pragma once
#include "social/messenger/KGPlayer.h"

// The calls by which the game starts the messenger and logs in there.

namespace KGInternalApplication {
struct Configuration {
    std::string appId, appVersion, appSecret, market, debugLevel, serverType;
};
/// Before the session starts.
void SetConfiguration(const Configuration& inConfiguration);
} // namespace KGInternalApplication

namespace KGInternalAPI {
void SetLanguageCode(std::string_view inCode);
void SetCountryCode(std::string_view inCode);
} // namespace KGInternalAPI

namespace KGDebug {
enum ELogLevel { None, Verbose };
/// Verbose logs how each call has ended.
inline ELogLevel logLevel = None;
} // namespace KGDebug

namespace KGSystem {
std::string deviceId();
std::string countryCode();
std::string osName();
} // namespace KGSystem

namespace KGSession {
/// Tells whether the player is still logged in from before.
void Start(KGCallback<bool> inCallback);
bool isLoggedIn();
} // namespace KGSession

namespace KGSessionForCustomUI {
void Login(KGIdpCode inProvider, KGCallback<> inCallback);
/// Gives the guest an account; he keeps his player id.
void Connect(KGIdpCode inProvider, KGCallback<> inCallback);
void Logout(KGCallback<> inCallback);
} // namespace KGSessionForCustomUI
