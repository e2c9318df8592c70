#pragma once
#include "engine/files/Disk.h"
#include "standin/promotion/PromotionServer.h"
#include "standin/server/WebHost.h"

/// Puts the promotion server on the network, as long as it lives.
class PromotionServerHost {
public:
    /// Its port lies so far above the game server's.
    static constexpr int PORTS_ABOVE = 4;

    /// Any free port when inPort is 0. Throws std::system_error when nobody can listen there.
    PromotionServerHost(const std::string& inListenAt, int inPort,
                        const std::string& inFile = Disk::DataFolder() + "/promotions.db");
    ~PromotionServerHost() { _host.Close(); }

    /// "127.0.0.1:8084"
    std::string Host() const { return _host.Address().substr(_host.Address().rfind('/') + 1); }
    PromotionServer& Server() { return _server; }

private:
    WebHost _host;
    PromotionServer _server;
};
