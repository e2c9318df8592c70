#pragma once
#include "server/client/request/ServerWire.h"
#include "standin/server/PlayerCall.h"
#include <atomic>
#include <mutex>

/// Our own small game server: it keeps the players in one file and judges what they ask for. Each request is
/// done as a whole or not at all, and what was confirmed survives a kill. `GameServerHost` puts it on the
/// network.
class GameServer {
public:
    /// "{server}" in a table stands for the address.
    GameServer(const std::string& inFile, std::string_view inAddress);

    /// Answers what was posted to a path such as "/stage/info/set/v1". From any thread.
    std::string Answer(std::string_view inPath, std::string_view inBody);
    /// The same without doing anything.
    std::string Refuse(const Refusal& inRefusal, std::string_view inPath) const;
    /// The messenger lives in the same file: see `Messenger::Answer`. From any thread.
    std::string AnswerForMessenger(std::string_view inCall, std::string_view inBody);
    /// So does the store: see `TestStore::Answer`.
    std::string AnswerForStore(std::string_view inBody);

    // ---- What whoever runs the server can do, and so a test

    /// Does something to a player as a call of his would, in a transaction of its own.
    void Administer(const std::string& inPlayer, const std::function<void(const PlayerCall&)>& inChange);
    /// What players have sent by the support form, as it came: "message=Hello&player=7".
    void KeepLetter(std::string_view inForm);
    std::vector<std::string> Letters();
    void Ban(const std::string& inPlayer);
    /// Also those that the player can't set: `PlayerCall::REPAIR_FLAG`.
    void SetFlag(const std::string& inPlayer, const std::string& inKey, const std::string& inValue);
    /// From now on the draws are the same each time.
    void SeedChance(uint64_t inSeed);
    /// From the next request on the table has these rows.
    void SetTable(const std::string& inName, const std::string& inRows);
    /// Puts the server's clock forward.
    void SkipTime(double inSeconds) { _skipped = _skipped + inSeconds * 1000; }

private:
    Json Judge(const std::string& inApi, const ServerWire::Parameters& inParameters, std::string_view inBody);
    std::string PlayerOf(const std::string& inApi, const Json& inArgs, const std::string& inDevice);
    std::string AccountOf(const Json& inArgs, bool inIsMoving);
    /// With a token.
    bool HasLoggedInAt(const std::string& inPlayer, const std::string& inDevice);
    std::string PlayerWith(const std::string& inPlatformId);
    void SettleBots();
    void Run(const std::string& inApi, const Json& inArgs, PlayerRecords& ioPlayer);
    void Remember(const std::string& inRequest, const PlayerRecords& inPlayer);
    double Now() const;

    mutable std::mutex _mutex;
    Database _players;
    ServerTables _tables;
    Chance _chance;
    std::atomic<double> _skipped = 0;
};
