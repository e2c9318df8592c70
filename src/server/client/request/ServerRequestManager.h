#pragma once
#include "engine/Component.h"
#include "server/client/request/IServerData.h"
#include "server/client/request/ServerCall.h"
#include <deque>

/// Sends the requests to the game server, one at a time and in order: the next one starts when the callback
/// of the one before has returned. Features call `Server`, which asks this. The server may have done a call
/// that was given up: what the player owns is then read anew, ahead of all that wait.
class ServerRequestManager : public Component {
public:
    static ServerRequestManager& Instance();

    /// At every log-in. Ends what was before.
    void Initialize(const Ref<IServerStatic>& inStatic, const Ref<IServerData>& inModelData);
    /// Ends the request under way and forgets those that wait, without their callbacks: before the model
    /// turns to another player.
    void End();
    /// "" before the log-in.
    std::string userId() const { return _modelData ? _modelData->user_id() : ""; }
    /// Another number after each log-in, never 0.
    int LogIn() const { return _logIn; }
    /// Requests that wait, without the one under way.
    int callQueueCnt() const { return int(_serverCallQue.size()); }
    void RequestAPI(const ServerCall& inCall, Callback<bool> inCallback);
    /// Takes the static tables of an answer.
    void ParseStaticData(const Json& inStatics);

    /// For looking into a failure; only a developer's build shows it.
    static void ShowFailedAlert(EServerMethod inApi);
    /// A blocked or leaving player is turned away at the log-in, so no request is held up for it.
    static bool CheckUserStatus(Callback<bool>) { return true; }

private:
    struct ServerRequestData {
        ServerCall call;
        Callback<bool> callback;
    };
    /// LEFT: the player was led out of the game, or back to its title.
    enum EEnd { DONE, FAILED, TO_RETRY, LEFT };

    Routine Co_CallAll();
    Routine Co_Request(const ServerCall& inCall, std::optional<ServerDatas::Error>& outError);
    Routine Co_CatchUp();
    Routine CheckError(const ServerCall& inCall, const ServerDatas::Error& inError, EEnd& outEnd);
    std::string GetURL(const ServerCall& inCall) const;

    Ref<IServerStatic> _static;
    Ref<IServerData> _modelData;
    int _logIn = 1, _ends = 0;
    /// A call was given up that may have brought the player something, and what he owns couldn't be read
    /// anew.
    bool _isBehind = false;
    std::deque<ServerRequestData> _serverCallQue;
    /// Requests that end with the game, or with the way to its title. They are kept, since a callback that is
    /// gone says no to whoever waits for it.
    std::vector<ServerRequestData> _left;
    RoutineHandle _calling;
};
