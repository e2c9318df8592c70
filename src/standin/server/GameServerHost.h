#pragma once
#include "engine/files/Disk.h"
#include "standin/server/GameServer.h"
#include "standin/server/WebHost.h"
#include <condition_variable>
#include <deque>

/// Puts the game server on the network, on threads of its own, as long as it lives. Only this machine reaches
/// it unless it is told to listen elsewhere.
class GameServerHost {
public:
    static constexpr const char* THIS_MACHINE = "127.0.0.1";
    static constexpr int PORT = 8080;

    /// Any free port when inPort is 0. Throws std::system_error when nobody can listen there.
    explicit GameServerHost(const std::string& inListenAt = THIS_MACHINE, int inPort = PORT,
                            const std::string& inFile = Disk::DataFolder() + "/players.db");
    ~GameServerHost();
    /// Whether such a server answers there, also one of another process.
    static bool IsAt(const std::string& inAddress, int inPort);

    /// "http://127.0.0.1:8080"
    const std::string& Address() const { return _host.Address(); }
    GameServer& Server() { return *_server; }

    /// What can happen to a request on its way. It is done all the same when it is late or its answer breaks
    /// off, and not when it is lost or declined. A spoiled answer is half of one, and passes for whole.
    enum class ETrouble { NONE, LOST, LATE, BROKEN_OFF, DECLINED, SPOILED };
    /// For the next request that has no trouble ahead yet.
    void Expect(ETrouble inTrouble);
    /// The same for the next download whose path has this in it. One that is declined answers 503.
    void ExpectDownload(ETrouble inTrouble, std::string inPartOfPath = "");
    /// The same for the next call of the messenger. One that is declined ends with this result code.
    void ExpectMessenger(ETrouble inTrouble, int inCode = 503);
    /// The same for the next message to the store that is of this action: "PURCHASE".
    void ExpectStore(ETrouble inTrouble, std::string inAction)
    {
        ExpectDownload(inTrouble, "store:" + inAction);
    }
    /// Gives how many were still ahead.
    int ForgetTroubles();
    /// How late an answer is that is late.
    std::atomic<float> lateSeconds = 20;

private:
    ETrouble NextTrouble();
    ETrouble NextTroubleOfDownload(std::string_view inPath);
    void Deliver(std::string inBytes, const char* inType, ETrouble inTrouble, httplib::Response& outResponse);
    void ServeFile(const std::string& inPath, httplib::Response& outResponse);
    std::pair<ETrouble, int> NextOfMessenger();
    void Listen();

    WebHost _host;
    std::unique_ptr<GameServer> _server;

    std::mutex _mutex;
    std::deque<ETrouble> _troubles;
    std::deque<std::pair<ETrouble, std::string>> _troublesOfDownloads;
    std::deque<std::pair<ETrouble, int>> _troublesOfMessenger;
    std::condition_variable _end;
    bool _isEnding = false;
};
