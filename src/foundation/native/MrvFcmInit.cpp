/*
 * Fetches the push token and keeps it in Preferences. Requests go out as small JSON texts through
 * `Request`, and MorvaneFcmHandler passes each reply to the one delegate stored for its action.
 * The delegate is stored before the request is sent, so that even an immediate reply finds it.
 */
#include "foundation/native/MrvFcmInit.h"
#include "engine/files/Preferences.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/lifetimes/KeptInstance.h"

using namespace MrvFcm;

COMPONENT(MorvaneFcmHandler);

constexpr const char* PRF_KEY = "MrvFcmInit.PUSH_TOKEN";
constexpr const char *INITIALIZE = "INITIALIZE", *GET_FCM_TOKEN = "GET_FCM_TOKEN";

static void Request(const char* inAction)
{
    if (MorvaneFcmExtension::plugin)
        MorvaneFcmExtension::plugin->request(Json().Set("action", inAction).ToText());
}

// ---- Replies

MorvaneFcmHandler& MorvaneFcmHandler::Instance()
{
    return KeptInstance<MorvaneFcmHandler>("MorvaneFcmHandler");
}

void MorvaneFcmHandler::OnFcmResponseComplete(const std::string& inRAW)
{
    const Json reply = Json::Parse(inRAW, "the push service's reply");
    const std::string& action = reply["action"].Text();
    const Json& result = reply["result"];
    // The delegate is taken out of its slot before it is called, so a new request made inside the
    // callback can store its own without losing it. The status is passed on as text, not as a
    // number.
    if (action == INITIALIZE)
        std::exchange(initComplete, {})(result["status"].Text(), result);
    else if (action == GET_FCM_TOKEN)
        std::exchange(getFcmTokenComplete, {})(result["status"].Text(), result);
}

void MorvaneFcmHandler::OnFcmResponseError(const std::string& inError)
{
    const Json reply = Json::Parse(inError, "the push service's reply");
    const Json& error = reply["error"];
    // Failures are only logged; neither delegate is called or cleared.
    Log::Info(
        Text::Format("{0} : {1} : {2}", error["status"].Text(), error["msg"].Text(), reply["action"].Text()));
}

// ---- Requests

void MorvaneFcmExtension::Initialize(CompleteDelegate inComplete)
{
    MorvaneFcmHandler::Instance().initComplete = std::move(inComplete);
    Request(INITIALIZE);
}

void MorvaneFcmExtension::GetFcmToken(CompleteDelegate inComplete)
{
    Log::Info("[Morvane] GetFcmToken!");
    // Leaves before storing, so a delegate that waits already is not replaced when nothing can be
    // sent.
    if (!plugin)
        return;
    MorvaneFcmHandler::Instance().getFcmTokenComplete = std::move(inComplete);
    Request(GET_FCM_TOKEN);
}

void MrvFcmInit::Prepare()
{
    const auto log = [](const std::string& inStatus, const Json& inResult) {
        Log::Info("MorvaneFcmExtension : " + inStatus);
        if (!inResult.IsNothing())
            Log::Info("MorvaneFcmExtension - " + inResult.ToText());
    };
    MorvaneFcmExtension::Initialize(CompleteDelegate::Free(log));
}

std::optional<std::string> MrvFcmInit::Regist()
{
    const std::string token = Preferences::GetText(PRF_KEY);
    if (!ExtensionMethod::IsNullOrEmpty(token))
        return token;
    // Who has the token can write to this device: it is in no log.
    const auto keep = [](const std::string&, const Json& inResult) {
        // Without a result the stored token stays untouched.
        if (!inResult.IsNothing())
            Preferences::Set(PRF_KEY, inResult["registration_id"].Text());
    };
    MorvaneFcmExtension::GetFcmToken(CompleteDelegate::Free(keep));
    // The first call returns nothing even if the reply has already come; once "registration_id" is
    // stored, the next call returns it.
    return std::nullopt;
}
