#pragma once
#include "base/Common.h"
#include <atomic>
#include <thread>

namespace httplib {
class Server;
struct Response;
} // namespace httplib

/// A port of this machine that answers HTTP on threads of its own, and turns away what is too long or too
/// slow. Its owner adds routes, opens it, and closes it before what the routes need is gone.
class WebHost {
public:
    /// Any free port when inPort is 0. Throws std::system_error when nobody can listen there: the code is
    /// std::errc::address_in_use when the port is taken.
    WebHost(const std::string& inListenAt, int inPort);
    ~WebHost();

    /// "http://127.0.0.1:8080"
    const std::string& Address() const { return _address; }
    httplib::Server& Network() { return *_network; }
    using Route =
        std::function<void(const std::string& inPath, const std::string& inBody, httplib::Response&)>;
    /// The first route that fits a path answers.
    void Post(const char* inPaths, Route inRoute);

    /// From its first byte to its last. The game waits for an answer three times as long. An answer may stand
    /// still for twice as long: the game reads its downloads once a frame, and may stand still itself.
    std::atomic<float> secondsForARequest = 5;

    void Open();
    void Close();

private:
    std::string _address;
    std::unique_ptr<httplib::Server> _network;
    std::thread _thread;
};
