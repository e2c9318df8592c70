#pragma once
#include "server/data/records/Mailbox.h"
#include "standin/server/PlayerCall.h"

/// A player's messages at the server. Those that are dated ahead have not come yet, and the table "message"
/// says how long each kind stays.
class Mailbox {
public:
    /// Letters: a heart a day from ten friends, in the month that they stay. Each look into a mailbox goes
    /// through all of it, while other players wait.
    static constexpr size_t FULL = 300;

    /// Of the caller, or of another player.
    explicit Mailbox(const PlayerCall& inCall) : Mailbox(inCall, inCall.player.Player()) {}
    Mailbox(const PlayerCall& inCall, const std::string& inPlayer)
        : _call(inCall), _records(inCall.player.Of(inPlayer))
    {
    }

    /// Gives it its id and its time. A full mailbox takes no more from friends, but every prize.
    void Deliver(ServerDatas::Message inMessage, double inSecondsAhead = 0);
    /// Takes it out; none when it isn't there.
    std::optional<ServerDatas::Message> Take(const std::string& inId);
    /// By id, oldest first.
    Json List();
    void MarkAsRead();
    /// Puts the counts into the caller's answer.
    void TellCounts();

private:
    bool HasExpired(const Json& inMessage) const;

    const PlayerCall& _call;
    PlayerRecords _records;
};
