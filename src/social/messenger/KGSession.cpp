/*
 * Puts the session calls into requests for MessengerLine and answers questions from the state held
 * there; nothing is stored here. The configuration has to be set before the first call, because
 * Ask writes the app's id and secret into each request. A session in the answer is taken over
 * before the callback runs, so isLoggedIn() is up to date inside it.
 */
#include "social/messenger/KGSession.h"
#include "engine/Device.h"
#include "social/messenger/MessengerLine.h"

namespace {
MessengerLine& Line()
{
    return MessengerLine::Instance();
}

Json Through(KGIdpCode inProvider)
{
    return Json().Set("provider", inProvider == KGIdpCode::Guest ? "guest" : "account");
}
} // namespace

void KGInternalApplication::SetConfiguration(const Configuration& inConfiguration)
{
    Line().configuration = inConfiguration;
}

void KGInternalAPI::SetLanguageCode(std::string_view inCode)
{
    Line().languageCode = inCode;
}
void KGInternalAPI::SetCountryCode(std::string_view inCode)
{
    Line().countryCode = inCode;
}

std::string KGSystem::deviceId()
{
    return Device::UniqueId();
}
std::string KGSystem::countryCode()
{
    return Line().countryCode;
}
std::string KGSystem::osName()
{
    return Device::PLATFORM == Device::EPlatform::IOS ? "iOS" : "Android";
}

void KGSession::Start(KGCallback<bool> inCallback)
{
    // Clears the player in memory only. The token on disk stays, and Ask sends it along with
    // "start".
    Line().Begin();
    Line().Ask("start", {}, [=](const KGResult& inResult, auto&) { inCallback(inResult, isLoggedIn()); });
}

bool KGSession::isLoggedIn()
{
    // A guest counts as logged in too, as only the player id is looked at.
    return !Line().player.playerId.empty();
}

void KGSessionForCustomUI::Login(KGIdpCode inProvider, KGCallback<> inCallback)
{
    // Unlike Connect, this sends the home key, which is made and stored at its first use.
    Line().Ask("login", Through(inProvider).Set("home", Line().HomeKey()), inCallback);
}

void KGSessionForCustomUI::Connect(KGIdpCode inProvider, KGCallback<> inCallback)
{
    Line().Ask("connect", Through(inProvider), inCallback);
}

void KGSessionForCustomUI::Logout(KGCallback<> inCallback)
{
    Line().Ask("logout", {}, inCallback);
}
