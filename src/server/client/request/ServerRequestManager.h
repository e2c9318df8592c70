#pragma once
#include "engine/Component.h"
#include "server/client/request/IServerData.h"
#include "server/client/request/ServerWire.h"
#include <deque>

/// Sends the requests to the game server, one at a time and in order: the next one starts when the callback
/// of the one before has returned. Features call `Server`, which asks this.
class ServerRequestManager : public Component {
public:
    static ServerRequestManager& Instance();

    /// At every log-in. Requests that still wait are forgotten, without their callbacks.
    void Initialize(const Ref<IServerStatic>& inStatic, const Ref<IServerData>& inModelData);
    /// "" before the log-in.
    std::string userId() const { return _modelData ? _modelData->user_id() : ""; }
    /// Requests that wait, without the one under way.
    int callQueueCnt() const { return int(_serverCallQue.size()); }
    /// What has just failed and is asked for again before anything else, the server does only if it hasn't
    /// yet: so nobody pays twice for an answer that got lost.
    void RequestAPI(EServerMethod inApi, const ServerWire::Parameters& inParameters,
                    Callback<bool> inCallback);
    /// Takes the static tables of an answer.
    void ParseStaticData(const Json& inStatics);

    /// For looking into a failure; only a developer's build shows it.
    static void ShowFailedAlert(EServerMethod inApi);
    /// A blocked or leaving player is turned away at the log-in, so no request is held up for it.
    static bool CheckUserStatus(Callback<bool>) { return true; }

private:
    struct ServerRequestData {
        EServerMethod api;
        ServerWire::Parameters parameters;
        std::string formData;
        Callback<bool> callback;
    };

    bool IsRepeat(EServerMethod inApi, const ServerWire::Parameters& inParameters) const;
    std::string GetURL(const ServerRequestData& inRequest) const;
    Routine Co_CallAll();
    Routine Co_Request(const ServerRequestData& inRequest);
    void CheckError(const ServerRequestData& inRequest, const ServerDatas::Error& inError);

    Ref<IServerStatic> _static;
    Ref<IServerData> _modelData;
    std::deque<ServerRequestData> _serverCallQue;
    /// The latest request, if it failed and none was made since; and when that was, by the clock that runs
    /// in the background and by that of the frames.
    std::optional<ServerRequestData> _lastFailed;
    double _failedAt = 0, _failedInGame = 0;
    RoutineHandle _calling;
    /// What became of the latest request. ASKED: a dialog about it is open.
    enum { UNDER_WAY, SUCCEEDED, FAILED, ASKED, TO_RETRY } _outcome = SUCCEEDED;
};
