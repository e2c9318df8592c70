#include "crosspromo/Request.h"
#include "crosspromo/Manager.h"
#include "engine/FrameLoop.h"
#include "engine/network/HttpRequest.h"
#include "foundation/settings/PackageSettings.h"

namespace CrossPromotion::Server {
namespace {
/// By `Request::API`.
constexpr const char* API_NAMES[] = {"",
                                     "getStatics",
                                     "getUserPromos",
                                     "getAllUserPromo",
                                     "requestUserPromos",
                                     "requestCompleteUserPromos",
                                     "requestCancelUserPromos",
                                     "updateUserPromoVals",
                                     "updateUserPromoTypes"};
constexpr const char *NO_CONNECTION = "-9999", *NO_ANSWER = "-8888";
} // namespace

Settings& Settings::Instance()
{
    static Settings settings = ReadSettings<Settings>("CrossPromotion");
    return settings;
}

void Settings::Fields(FieldList& f)
{
    f("devHost", devHost)("stageHost", stageHost)("serviceHost", serviceHost)("scrambler", scrambler);
}

std::string& Settings::Host(DEPLOY inDeploy)
{
    return inDeploy == DEPLOY::DEV ? devHost : inDeploy == DEPLOY::STAGE ? stageHost : serviceHost;
}

void Request::Initialize(Ref<Manager> inManager, std::string inDeviceId)
{
    _manager = inManager;
    _device_id = std::move(inDeviceId);
    _serverCallQue.clear();
}

void Request::RequestAPI(Callback<bool> inCallback, API inApi, const ServerWire::Parameters& inParameters)
{
    ServerWire::Parameters all = {{"dummy", std::to_string(TimeManager::GetUtcNow().SinceYearOne().count())},
                                  {"device_id", _device_id}};
    all.insert(all.end(), inParameters.begin(), inParameters.end());
    _serverCallQue.push_back(
        {inApi, ServerWire::WriteRequest(all, Settings::Instance().scrambler), inCallback});
    CallNextAPI();
}

void Request::CallNextAPI()
{
    if (_isSending || _serverCallQue.empty())
        return;
    RequestData next = std::move(_serverCallQue.front());
    _serverCallQue.pop_front();
    StartRoutine(Co_Request(std::move(next)));
}

Routine Request::Co_Request(RequestData inRequest)
{
    _isSending = true;
    _error.reset();
    const auto www = HttpRequest::Post(GetURL(inRequest.api), inRequest.formData);
    bool isInTime = false;
    co_await www.Co_WaitPatiently(isInTime);
    _isSending = false;
    if (!isInTime || !www.Error().empty() || !www.Header("CONTENT-TYPE") ||
        !ParseServerResponse(inRequest.api, www.Body()))
        _error = Error{.code = www.Error().empty() ? NO_ANSWER : NO_CONNECTION, .msg = www.Error()};
    const bool isSuccess = !_error;
    if (!isSuccess && !_manager->CheckErrorListener(inRequest))
        co_return;
    FrameLoop::Guard([&] { inRequest.callback(isSuccess); });
    CallNextAPI();
}

std::string Request::URL() const
{
    const DEPLOY deploy = Manager::Deploy();
    return "http://" + Settings::Instance().Host(deploy) +
           (deploy == DEPLOY::DEV || deploy == DEPLOY::STAGE ? "/xpromo2entry/" : "/xpromo2Entry/");
}

std::string Request::GetURL(API inApi) const
{
    const Static::Systems* second = Manager::GetSystemValue("enable_get_all_user_promo_v2");
    const int version = inApi == getAllUserPromo && second && second->intValue() == 1 ? 2 : 1;
    return inApi == none ? "" : Text::Format("{0}{1}/v{2}.json", URL(), API_NAMES[inApi], version);
}

bool Request::ParseServerResponse(API inApi, const std::string& inText)
{
    _error.reset();
    const Json answer = inText.empty() ? Json() : Json::Parse(inText, API_NAMES[inApi]);
    if (answer.Has("error"))
        _error = FromJson<Error>(answer["error"]);
    return Manager::ParseServerResponse(answer);
}
} // namespace CrossPromotion::Server
