#include "server/client/request/ServerRequestManager.h"
#include "engine/FrameLoop.h"
#include "engine/network/HttpRequest.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/lifetimes/Answer.h"
#include "foundation/lifetimes/KeptInstance.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "server/client/api/Server.h"
#include "server/client/request/ApiSpec.h"

namespace {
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
    const bool isLost = !inHttpError.empty();
    return {isLost ? ServerDatas::Error::UNREACHABLE : ServerDatas::Error::NO_ANSWER,
            isLost && !MrvBuildSettings::IsService() ? inHttpError
                                                     : ProjectExtensions::Locale("E_LOCAL_TIMEOUT")};
}

/// Nothing has to be read anew when one of these got lost: reports bring the player nothing, and the stage
/// keeps count of the axes that it has used.
bool IsHarmless(EServerMethod inApi)
{
    using enum EServerMethod;
    return inApi == ITEM_USE || inApi == LOGS_STATS || inApi == MONITOR_REPORT;
}

/// Errors after which the game can't go on, and where they lead.
struct WayOut {
    ServerDatas::ErrorMsgs::Type type;
    void (*go)();
};
const WayOut WAYS_OUT[] = {
    {ServerDatas::ErrorMsgs::GOTO_TITLE, [] { Services.GoToTitle(); }},
    {ServerDatas::ErrorMsgs::INVALID_DEVICE_ID, [] { Services.GoToTitle(); }},
    {ServerDatas::ErrorMsgs::EXIT_GAME, [] { Services.Quit(); }},
    {ServerDatas::ErrorMsgs::BLACK_LIST_USER, [] { Services.Quit(); }},
    {ServerDatas::ErrorMsgs::MIN_CLIENT_UPDATE, [] { Services.GoToMarket(), Services.Quit(); }},
};

/// What the player reads. Developers also see what the server said.
std::string TextOf(const ServerDatas::ErrorMsgs& inRow, const ServerDatas::Error& inError,
                   EServerMethod inApi)
{
    const std::string text = ProjectExtensions::Locale(inRow.msg);
    return MrvBuildSettings::IsService()
               ? text
               : text + Text::Format(
                            "\n\n<다음 메시지는 서비스는 안나와요>\ndata : {0}\nmsg : {1}\napi : {2}\n({3})",
                            inError.data, inError.msg, inError.api, NameOf(inApi));
}
} // namespace

ServerRequestManager& ServerRequestManager::Instance()
{
    return KeptInstance<ServerRequestManager>("ServerRequestManager");
}

void ServerRequestManager::Initialize(const Ref<IServerStatic>& inStatic, const Ref<IServerData>& inModelData)
{
    End();
    _static = inStatic;
    _modelData = inModelData;
    // Calls may outlive this object.
    static int LATEST = 1;
    _logIn = ++LATEST;
}

void ServerRequestManager::End()
{
    ++_ends;
    _isBehind = false;
    StopAllRoutines();
    _serverCallQue.clear();
    _left.clear();
}

void ServerRequestManager::ParseStaticData(const Json& inStatics)
{
    if (_static)
        _static->Parse(inStatics);
}

void ServerRequestManager::RequestAPI(const ServerCall& inCall, Callback<bool> inCallback)
{
    inCall.Open(_logIn);
    _serverCallQue.push_back({inCall, std::move(inCallback)});
    if (!_calling.IsRunning())
        _calling = StartRoutine(Co_CallAll());
}

// A batch goes where its first entry would.
std::string ServerRequestManager::GetURL(const ServerCall& inCall) const
{
    ApiSpec& apis = ApiSpec::Instance();
    std::string server = apis.ServerUrl();
    for (const auto& [name, value] : inCall.Parameters())
        if (name == "batch_list" && _static) {
            const Json entries = Json::Parse(value, name);
            const bool isNamed = entries.IsObject() && entries.Count() > 0;
            const std::string& api = (isNamed ? entries.Members()[0].value : entries[0])["api"].Text();
            _static->GetServerUrl(std::string_view(api).substr(api.starts_with('/')), server);
        }
    return server + apis.PathOf(inCall.Api()) + apis.urlPostfix;
}

void ServerRequestManager::ShowFailedAlert(EServerMethod inApi)
{
    if (MrvBuildSettings::Deploy() == MrvBuildSettings::DEV)
        MorvaneNativeExtension::Instance().ShowAlert("[SERVER_REQUEST_MANAGER]", NameOf(inApi) + " is failed",
                                                     "", "", {}, {});
}

// A callback may end all requests; those after that have a run of their own.
Routine ServerRequestManager::Co_CallAll()
{
    for (const int ends = _ends; ends == _ends && !_serverCallQue.empty();) {
        const ServerRequestData request = std::move(_serverCallQue.front());
        _serverCallQue.pop_front();
        EEnd end;
        do {
            std::optional<ServerDatas::Error> error;
            co_await Co_Request(request.call, error);
            end = error ? FAILED : DONE;
            // The report of an error is none of the player's business.
            if (error && request.call.Api() != EServerMethod::MONITOR_REPORT)
                co_await CheckError(request.call, *error, end);
        } while (end == TO_RETRY);
        if (end == LEFT) {
            _left.push_back(request);
            continue;
        }
        FrameLoop::Guard([&] { request.callback(end == DONE); });
        // While the server can't be reached, one try is enough.
        const bool isLost = request.call.IsOpen() && !IsHarmless(request.call.Api());
        if (ends == _ends && (end == DONE ? _isBehind : isLost && !_isBehind))
            co_await Co_CatchUp();
    }
}

Routine ServerRequestManager::Co_Request(const ServerCall& inCall,
                                         std::optional<ServerDatas::Error>& outError)
{
    const auto www = HttpRequest::Post(GetURL(inCall), inCall.Form(), HEADERS);
    bool isInTime = false;
    co_await www.Co_WaitPatiently(isInTime);
    const bool isAnswered =
        isInTime && www.Error().empty() && _modelData && ParseResponse(inCall.Api(), www, _modelData);
    if (isAnswered && !_modelData->error) {
        inCall.Close();
        co_return;
    }
    outError = isAnswered ? *_modelData->error : LocalError(www.Error());
    if (_modelData)
        _modelData->error = outError;
}

// Without a word to the player, who has just said that he doesn't want to try again.
Routine ServerRequestManager::Co_CatchUp()
{
    if (userId().empty())
        co_return;
    const ServerCall owned = Server::batch({Server::userAttr(), Server::item()});
    owned.Open(_logIn);
    std::optional<ServerDatas::Error> error;
    co_await Co_Request(owned, error);
    _isBehind = error.has_value();
}

Routine ServerRequestManager::CheckError(const ServerCall& inCall, const ServerDatas::Error& inError,
                                         EEnd& outEnd)
{
    using ServerDatas::ErrorMsgs;
    const int code = ExtensionMethod::IntValue(inError.code);
    // The game's own codes, for what got lost, are below 0. A lost statistic is no loss to the player.
    const bool isLost = code < 0;
    if (isLost && inCall.Api() == EServerMethod::LOGS_STATS)
        co_return;
    const auto known = _static ? _static->GetErrorMsgs(code) : std::nullopt;
    const ErrorMsgs reaction = known.value_or(ErrorMsgs{code, inError.msg});
    const std::string text = TextOf(reaction, inError, inCall.Api());
    if (!isLost && reaction.type != ErrorMsgs::SHOWPOPUP_RETRY)
        inCall.Close();

    Answer answer;
    if (reaction.type == ErrorMsgs::SHOWPOPUP_RETRY) {
        Services.AskToRetry(text, answer.YesOrNo());
        outEnd = co_await answer ? TO_RETRY : FAILED;
        co_return;
    }
    const auto wayOut = std::ranges::find(WAYS_OUT, reaction.type, &WayOut::type);
    const bool isLeaving = wayOut != std::end(WAYS_OUT);
    if (!isLeaving && reaction.type != ErrorMsgs::SHOWPOPUP_CONFIRM)
        co_return;
    Services.ShowFailure(text, answer.Yes());
    // A message that vanished before the player had read it doesn't count: the next request brings it again.
    const bool isRead = co_await answer;
    if (!isRead || !isLeaving)
        co_return;
    // The next log-in begins anew.
    outEnd = LEFT;
    std::ranges::move(_serverCallQue, std::back_inserter(_left));
    _serverCallQue.clear();
    wayOut->go();
}
