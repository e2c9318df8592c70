#pragma once
#include "base/DateTime.h"
#include "standin/server/Chance.h"
#include "standin/server/PlayerRecords.h"
#include "standin/server/ServerTables.h"

/// Why a request is refused. The table "error_msgs" says what the game makes of each.
enum class ERefusal {
    UNREADABLE = 1,
    NOT_BUILT,
    /// The server itself is at fault.
    BROKEN,
    BUSY,
    UNKNOWN_PLAYER,
    OTHER_DEVICE,
    BLOCKED,
    NOT_ENOUGH,
    NOT_ALLOWED,
    // The game's own dialogs tell of these.
    NO_MISSION,
    EVENT_OVER
};
struct Refusal {
    ERefusal code;
    /// For the log and for developers.
    std::string why;
};

/// One call of a player: what it brings, and what it can be judged by. It either does all it should or throws
/// a `Refusal`, which undoes whatever the request did before. It runs on a thread of the server: its time is
/// `now` and its luck `chance`, never `Services`, `TimeUtil`'s present or `Random`, which are the game's.
struct PlayerCall {
    /// Everything is a text here.
    const Json& args;
    PlayerRecords& player;
    const ServerTables& tables;
    /// Milliseconds since 1970.
    const double now;
    const bool isInBatch;
    /// The stage that the player had come to when the request began.
    const int stageAtStart;
    Chance& chance;

    /// `now` in the server's own zone, in which the tables write their dates.
    DateTime LocalNow() const;
    /// The same call for somebody else, to `Give` to him: see `PlayerRecords::Of`.
    PlayerCall For(PlayerRecords& ioOther) const
    {
        return {args, ioOther, tables, now, isInBatch, stageAtStart, chance};
    }

    /// An argument that is a list of ids: "3,4".
    std::vector<std::string> Ids(const char* inName) const;
    /// An argument that is JSON: {"3001":"1"}. "" is an empty one; a damaged one, or one with an empty name,
    /// is refused.
    Json Object(const char* inName) const;

    /// Takes `cash`, or refuses.
    void Pay(int64_t inCash) const;
    /// Rewards and goods: "2:0:500,3:3001:1".
    void Give(std::string_view inItemIds, int inTimes = 1) const;
    void SetFlag(const std::string& inKey, const std::string& inValue) const;
    /// Whether what developers and repairs need may be done.
    bool MayRepair() const;
    /// Set by whoever runs the server, never by the player.
    static constexpr const char* REPAIR_FLAG = "mission_updated_by_admin";
};

/// Calls by the path that their address names.
struct PlayerCallRow {
    std::string_view path;
    void (*run)(const PlayerCall& inCall);
};
extern const std::span<const PlayerCallRow> ACCOUNT_CALLS, EVENT_CALLS, FRIEND_CALLS, PAYMENT_CALLS,
    SETTING_CALLS, STAGE_CALLS, WORLD_CALLS;

/// Counts never wrap around, and none falls below 0.
inline int Sum(int inCount, int64_t inChange)
{
    return int(
        std::clamp<int64_t>(inCount + std::clamp<int64_t>(inChange, -INT32_MAX, INT32_MAX), 0, INT32_MAX));
}
