#pragma once
#include "base/Callback.h"
#include "engine/Routine.h"
#include "server/client/api/EServerMethod.h"
#include "server/client/request/ServerWire.h"

/// One call of the game server, with its parameters. It does nothing until it is sent, alone or in a batch.
/// `Server` makes them:
///
///     Server::stage_friend_stage().Send({this, &FriendController::OnStages});
///     Server::batch({Server::item_use(stage, items), Server::userAttr_heart_decr(1, isFull)}).Send(…);
///
/// A call keeps the form in which it was first sent, and so do its copies: sent again, it is the same
/// request, which the server does once. Who spends something of the player's keeps the call as long as it is
/// open, so that an answer that got lost costs nothing:
///
///     if (!_start.IsOpen())
///         _start = Server::batch(…);
///     _start.Send(…);
class [[nodiscard]] ServerCall {
public:
    /// Stands for no call; it can't be sent.
    ServerCall() = default;
    explicit ServerCall(EServerMethod inApi) : _api(inApi) {}
    /// With the parameters of a row of `ServerApis.inc`, and the values of all but `user_id`.
    ServerCall(EServerMethod inApi, std::string_view inRow,
               std::initializer_list<std::optional<std::string>> inValues);
    /// One that was sent before, perhaps by an earlier run of the game.
    ServerCall(EServerMethod inApi, std::string inForm);
    ServerCall& AddParam(std::string_view inName, std::string_view inValue);

    /// The callback comes once, with false when the call failed. By then the user model has taken the answer,
    /// and the player has been told of an error that concerns him.
    void Send(Callback<bool> inCallback = {}) const;
    /// The busy spinner shows until the answer, and goes also when nobody waits for that any more.
    void SendBehindSpinner(Callback<bool> inCallback = {}) const;
    Routine Co_Send(bool& outIsSuccess) const;
    /// As a part of a batch: {"args":{"user_id":"42", "stage":"5"}, "api":"/stage/info/set/v1"}
    Json PublishToJsonClass() const;

    EServerMethod Api() const { return _api; }
    const ServerWire::Parameters& Parameters() const { return _parameters; }
    /// The body of its request. "" before it is first sent.
    const std::string& Form() const { return _sent->form; }
    /// It was sent since the last log-in, and the server has neither done nor refused it, as far as is known.
    bool IsOpen() const;

private:
    friend class ServerRequestManager;
    struct Sent {
        std::string form;
        /// Of the log-in since which it is open; else 0.
        int number = 0;
    };
    /// Gives it its form, if it has none.
    void Open(int inLogIn) const;
    void Close() const { _sent->number = 0; }

    EServerMethod _api = EServerMethod::MAX;
    ServerWire::Parameters _parameters;
    std::shared_ptr<Sent> _sent = std::make_shared<Sent>();
};
