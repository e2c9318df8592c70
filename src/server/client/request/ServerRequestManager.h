#pragma once
#include "engine/Component.h"
#include "server/client/request/IServerData.h"
#include "server/client/request/ServerWire.h"
#include <deque>
#include <map>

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
    /// What has failed and is asked for again, the server does only if it hasn't yet: so nobody pays twice for
    /// an answer that got lost.
    void RequestAPI(EServerMethod inApi, const ServerWire::Parameters& inParameters,
                    Callback<bool> inCallback);
    /// Takes the static tables of an answer.
    void ParseStaticData(const Json& inStatics);

private:
    struct ServerRequestData {
        EServerMethod api;
        ServerWire::Parameters parameters;
        std::string formData;
        Callback<bool> callback;
    };

    Routine Co_CallAll();
    Routine Co_Request(const ServerRequestData& inRequest);
    void CheckError(const ServerRequestData& inRequest, const ServerDatas::Error& inError);

    Ref<IServerStatic> _static;
    Ref<IServerData> _modelData;
    std::deque<ServerRequestData> _serverCallQue;
    /// The latest request of each kind, if it failed.
    std::map<EServerMethod, ServerRequestData> _lastFailed;
    RoutineHandle _calling;
    /// What became of the latest request. ASKED: a dialog about it is open.
    enum { UNDER_WAY, SUCCEEDED, FAILED, ASKED, TO_RETRY } _outcome = SUCCEEDED;
};
