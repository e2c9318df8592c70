/*
 * Posts the messenger's calls as JSON and hands each answer to its caller. Ask adds the app's id
 * and secret and the stored token, then starts Co_Ask, which waits for the answer or the timeout,
 * takes over a session if one came, and calls back last. The player lives in memory; the token and
 * the home key lie in the session file, which is read again for each request.
 */
#include "social/messenger/MessengerLine.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/Clock.h"
#include "engine/files/Disk.h"
#include "engine/network/HttpRequest.h"
#include "foundation/lifetimes/KeptInstance.h"
#include "server/client/request/ApiSpec.h"
#include <filesystem>
#include <random>

namespace {
Json ReadKept()
{
    return Json::Parse(Disk::Read(MessengerLine::SessionFile()).value_or("{}"), "the messenger's session");
}

void Keep(std::string_view inKey, const std::string& inValue)
{
    const std::string file = MessengerLine::SessionFile();
    // The whole file is read and one key set, so that storing the token keeps the home key and the
    // other way round. An unchanged value isn't written again.
    Json kept = ReadKept();
    if (kept[inKey].Text() == inValue || !Disk::Write(file, kept.Set(inKey, inValue).ToText()))
        return;
    using enum std::filesystem::perms;
    // The file holds secrets, so only its owner may read or write it. With the error_code a
    // failure here doesn't throw.
    std::error_code ignored;
    std::filesystem::permissions(file, owner_read | owner_write, ignored);
}
} // namespace

MessengerLine& MessengerLine::Instance()
{
    return KeptInstance<MessengerLine>("(Singleton)MessengerLine");
}

std::string MessengerLine::SessionFile()
{
    return Disk::DataFolder() + "/messenger.json";
}

// Not from the game's random source: a seed must not give it away.
std::string MessengerLine::HomeKey()
{
    std::string key = ReadKept()["home"].Text();
    if (key.empty()) {
        std::random_device chance;
        // Six draws are strung together in decimal without separators: 17 and then 4 would begin
        // "174".
        for (int part = 0; part < 6; ++part)
            key += std::to_string(chance());
        Keep("home", key);
    }
    return key;
}

void MessengerLine::Ask(const char* inCall, Json inArguments, KGCallback<> inCallback)
{
    Ask(inCall, std::move(inArguments), [=](const KGResult& inResult, auto&) { inCallback(inResult); });
}

void MessengerLine::Ask(const char* inCall, Json inArguments, OnAnswer inOnAnswer)
{
    inArguments.Set("app_id", configuration.appId).Set("app_secret", configuration.appSecret);
    inArguments.Set("token", ReadKept()["token"].Text());
    StartRoutine(Co_Ask(inCall, inArguments.ToText(), std::move(inOnAnswer)));
}

// The request and the callback are taken by value because the routine outlives the call to Ask.
// inCall stays a bare pointer, so it must point to something lasting, such as a literal.
Routine MessengerLine::Co_Ask(const char* inCall, std::string inRequest, OnAnswer inOnAnswer)
{
    const HttpRequest::Headers headers = {{"Content-Type", "application/json"}};
    const auto request =
        HttpRequest::Post(ApiSpec::Instance().ServerUrl() + "messenger/" + inCall, inRequest, headers);
    const double end = Clock::Real() + TIMEOUT;
    // Even a request that is done at once is answered in a later frame, as KGCallback promises.
    co_await NextFrame{};
    co_await Until([&] { return request.IsDone() || Clock::Real() >= end; });

    const bool isAnswered = request.IsDone() && request.Error().empty();
    const Json answer = isAnswered ? Json::Parse(request.Body(), "the messenger's answer") : Json();
    KGResult result{answer["code"].Int(), answer["message"].Text()};
    // Timeout, transport error, unreadable text and an answer without a code all end up here.
    if (!answer.Has("code"))
        result = {KGResult::NetworkFailure, "the messenger doesn't answer"};
    if (KGDebug::logLevel == KGDebug::Verbose)
        Log::Info(Text::Format("Messenger: {0}: {1}", inCall, result.ToString()));
    // Must come before the callback, whose code reads the player and expects the new one.
    if (answer.Has("session"))
        TakeSession(answer["session"]);
    inOnAnswer(result, answer);
}

// An empty one when nobody is logged in.
void MessengerLine::TakeSession(const Json& inSession)
{
    // Replaces the whole player: without a "profile" the variant falls back to its first
    // alternative, the guest.
    player = {inSession["playerId"].Text()};
    if (inSession.Has("profile"))
        player.idpProfile = KGKakaoProfile::From(inSession["profile"]);
    const std::string& token = inSession["token"].Text();
    // Has to follow the profile, whose assignment would wipe the token. Both alternatives derive
    // from KGIdpProfile, so one lambda serves them.
    std::visit([&](KGIdpProfile& outProfile) { outProfile.idpAccessToken = token; }, player.idpProfile);
    // An empty token is stored as well, so that an ended session doesn't come back at the next
    // start.
    Keep("token", token);
}
