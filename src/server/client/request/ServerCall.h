#pragma once
#include "base/Callback.h"
#include "server/client/api/EServerMethod.h"
#include "server/client/request/ServerWire.h"

/// One call of the game server, with its parameters. It does nothing until it is sent, alone or in a batch.
/// `Server` makes them:
///
///     Server::stage_friend_stage().Send({this, &FriendController::OnStages});
///     Server::batch({Server::item_use(stage, items), Server::userAttr_heart_decr(1, isFull)}).Send(…);
class [[nodiscard]] ServerCall {
public:
    explicit ServerCall(EServerMethod inApi) : _api(inApi) {}
    /// With the parameters of a row of `ServerApis.inc`, and the values of all but `user_id`.
    ServerCall(EServerMethod inApi, std::string_view inRow,
               std::initializer_list<std::optional<std::string>> inValues);
    ServerCall& AddParam(std::string_view inName, std::string_view inValue);

    /// The callback comes once, with false when the call failed. By then the user model has taken the answer,
    /// and the player has been told of an error that concerns him.
    void Send(Callback<bool> inCallback = {}) const;
    /// As a part of a batch: {"args":{"user_id":"42", "stage":"5"}, "api":"/stage/info/set/v1"}
    Json PublishToJsonClass() const;

private:
    EServerMethod _api;
    ServerWire::Parameters _parameters;
};
