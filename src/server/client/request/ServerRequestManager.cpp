#include "server/client/request/ServerRequestManager.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "engine/FrameLoop.h"
#include "engine/network/HttpRequest.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/lifetimes/KeptInstance.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "server/client/request/ApiSpec.h"

namespace {
/// Who does the same later than this wants it once more.
constexpr double SECONDS_TO_REPEAT = 60;
const HttpRequest::Headers HEADERS = {{"X-Custom-Compress", "gzip"}};

/// Whether the model could read the answer.
bool ParseResponse(EServerMethod inApi, const HttpRequest& inAnswer, const Ref<IServerData>& inModelData)
{
    const auto type = inAnswer.Header("Content-Type");
    const auto text = type ? ServerWire::ReadAnswer(*type, inAnswer.Body()) : std::nullopt;
    bool isRead = false;
    if (text && !ExtensionMethod::IsNullOrEmpty(*text))
        FrameLoop::Guard([&] { isRead = inModelData->ParseServerResponse(inApi, *text); });
    return isRead;
}

/// Players get a text of their own, developers what really happened.
ServerDatas::Error LocalError(const std::string& inHttpError)
{
    if (inHttpError.empty())
        return {ServerDatas::Error::NO_ANSWER};
    return {ServerDatas::Error::UNREACHABLE,
            MrvBuildSettings::IsService() ? ProjectExtensions::Locale("E_LOCAL_TIMEOUT") : inHttpError};
}
} // namespace

ServerRequestManager& ServerRequestManager::Instance()
{
    return KeptInstance<ServerRequestManager>("ServerRequestManager");
}

void ServerRequestManager::Initialize(const Ref<IServerStatic>& inStatic, const Ref<IServerData>& inModelData)
{
    _static = inStatic;
    _modelData = inModelData;
    _serverCallQue.clear();
    _lastFailed.reset();
    // A dialog of the time before won't be answered any more.
    if (_outcome == ASKED)
        StopAllRoutines();
}

void ServerRequestManager::ParseStaticData(const Json& inStatics)
{
    if (_static)
        _static->Parse(inStatics);
}

void ServerRequestManager::RequestAPI(EServerMethod inApi, const ServerWire::Parameters& inParameters,
                                      Callback<bool> inCallback)
{
    // The first makes every request different; one that is tried again keeps it.
    ServerWire::Parameters all = {
        {"dummy", std::to_string(DateTime::UtcNow().SinceYearOne().count())},
        {"device_id", Services.IsGuest().value_or(true) ? ServerWire::GUEST_DEVICE_ID : Device::UniqueId()}};
    all.insert(all.end(), inParameters.begin(), inParameters.end());
    _serverCallQue.push_back(
        {inApi, inParameters,
         IsRepeat(inApi, inParameters) ? _lastFailed->formData : ServerWire::WriteRequest(all),
         std::move(inCallback)});
    _lastFailed.reset();
    if (!_calling.IsRunning())
        _calling = StartRoutine(Co_CallAll());
}

bool ServerRequestManager::IsRepeat(EServerMethod inApi, const ServerWire::Parameters& inParameters) const
{
    return _lastFailed && _lastFailed->api == inApi && _lastFailed->parameters == inParameters &&
           Clock::Real() - _failedAt < SECONDS_TO_REPEAT &&
           Clock::Unscaled() - _failedInGame < SECONDS_TO_REPEAT;
}

// A batch goes where its first entry would.
std::string ServerRequestManager::GetURL(const ServerRequestData& inRequest) const
{
    ApiSpec& apis = ApiSpec::Instance();
    std::string server = apis.ServerUrl();
    for (const auto& [name, value] : inRequest.parameters)
        if (name == "batch_list" && _static) {
            const Json entries = Json::Parse(value, name);
            const bool isNamed = entries.IsObject() && entries.Count() > 0;
            const std::string& api = (isNamed ? entries.Members()[0].value : entries[0])["api"].Text();
            _static->GetServerUrl(std::string_view(api).substr(api.starts_with('/')), server);
        }
    return server + apis.PathOf(inRequest.api) + apis.urlPostfix;
}

void ServerRequestManager::ShowFailedAlert(EServerMethod inApi)
{
    if (MrvBuildSettings::Deploy() == MrvBuildSettings::DEV)
        MorvaneNativeExtension::Instance().ShowAlert("[SERVER_REQUEST_MANAGER]", NameOf(inApi) + " is failed",
                                                     "", "", {}, {});
}

Routine ServerRequestManager::Co_CallAll()
{
    while (!_serverCallQue.empty()) {
        const ServerRequestData request = std::move(_serverCallQue.front());
        _serverCallQue.pop_front();
        do {
            co_await Co_Request(request);
            co_await Until([this] { return _outcome != ASKED; });
        } while (_outcome == TO_RETRY);
        if (_outcome == FAILED && _serverCallQue.empty()) {
            _lastFailed = request;
            _failedAt = Clock::Real();
            _failedInGame = Clock::Unscaled();
        }
        FrameLoop::Guard([&] { request.callback(_outcome == SUCCEEDED); });
    }
}

Routine ServerRequestManager::Co_Request(const ServerRequestData& inRequest)
{
    _outcome = UNDER_WAY;
    const auto www = HttpRequest::Post(GetURL(inRequest), inRequest.formData, HEADERS);
    bool isInTime = false;
    co_await www.Co_WaitPatiently(isInTime);
    const bool isAnswered =
        isInTime && www.Error().empty() && _modelData && ParseResponse(inRequest.api, www, _modelData);
    if (isAnswered && !_modelData->error) {
        _outcome = SUCCEEDED;
        co_return;
    }
    const auto error = isAnswered ? *_modelData->error : LocalError(www.Error());
    if (_modelData)
        _modelData->error = error;
    CheckError(inRequest, error);
}

void ServerRequestManager::CheckError(const ServerRequestData& inRequest, const ServerDatas::Error& inError)
{
    using ServerDatas::ErrorMsgs;
    // The report of an error is none of the player's business.
    if (inRequest.api == EServerMethod::MONITOR_REPORT) {
        _outcome = FAILED;
        return;
    }
    const int code = ExtensionMethod::IntValue(inError.code);
    const auto known = _static ? _static->GetErrorMsgs(code) : std::nullopt;
    const ErrorMsgs reaction = known.value_or(ErrorMsgs{code, inError.msg});
    std::string text = ProjectExtensions::Locale(reaction.msg);
    if (!MrvBuildSettings::IsService())
        text += Text::Format("\n\n<다음 메시지는 서비스는 안나와요>\ndata : {0}\nmsg : {1}\napi : {2}\n({3})",
                             inError.data, inError.msg, inError.api, NameOf(inRequest.api));

    _outcome = ASKED;
    const auto leaveBy = [&](void (*inWay)()) {
        Services.ShowFailure(text, {this, [this, inWay] {
                                        // The next log-in begins anew.
                                        _serverCallQue.clear();
                                        StopAllRoutines();
                                        inWay();
                                    }});
    };
    switch (reaction.type) {
    case ErrorMsgs::SHOWPOPUP_RETRY:
        Services.AskToRetry(text, {this, [this](bool inAgain) { _outcome = inAgain ? TO_RETRY : FAILED; }});
        break;
    case ErrorMsgs::SHOWPOPUP_CONFIRM:
        Services.ShowFailure(text, {this, [this] { _outcome = FAILED; }});
        break;
    case ErrorMsgs::GOTO_TITLE:
    case ErrorMsgs::INVALID_DEVICE_ID:
        leaveBy([] { Services.GoToTitle(); });
        break;
    case ErrorMsgs::EXIT_GAME:
    case ErrorMsgs::BLACK_LIST_USER:
        leaveBy([] { Services.Quit(); });
        break;
    case ErrorMsgs::MIN_CLIENT_UPDATE:
        leaveBy([] {
            Services.GoToMarket();
            Services.Quit();
        });
        break;
    default:
        _outcome = FAILED;
    }
}
