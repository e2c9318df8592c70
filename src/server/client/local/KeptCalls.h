#pragma once
#include "server/client/request/ServerCall.h"

/// Calls that may not be forgotten with the game: the player's file keeps each in the form in which it was
/// sent, until somebody knows what has become of it. Sent again, also after a new start, it is the same
/// request, which the server does once.
class KeptCalls {
public:
    /// Those of one kind, under a name of their own.
    constexpr KeptCalls(EServerMethod inApi, const char* inName) : _api(inApi), _name(inName) {}

    /// The oldest first.
    std::vector<ServerCall> All() const;
    bool IsEmpty() const { return All().empty(); }
    /// One that has been sent.
    void Keep(const ServerCall& inCall) const;
    void Forget(const ServerCall& inCall) const;
    void ForgetAll() const { Write({}); }

private:
    void Write(const std::vector<ServerCall>& inCalls) const;

    EServerMethod _api;
    const char* _name;
};
