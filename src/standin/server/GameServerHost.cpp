#include "standin/server/GameServerHost.h"
#include "engine/files/Package.h"
#include <httplib.h>

namespace {
constexpr size_t LONGEST_REQUEST = 1'000'000, LONGEST_PATH = 500;

/// Says how long the answer is, and ends after inBytes.
void BreakOff(httplib::Response& outResponse, std::string inBytes)
{
    outResponse.set_content_provider(inBytes.size() + 1, ServerWire::PACKED,
                                     [=](size_t inStart, size_t, httplib::DataSink& ioSink) {
                                         if (inStart == 0 && !inBytes.empty())
                                             return ioSink.write(inBytes.data(), inBytes.size());
                                         return false;
                                     });
}

// Texts, data files, bundles and pictures: what lies in "served" in the package, under the same path.
void ServeFile(const httplib::Request& inRequest, httplib::Response& outResponse)
{
    const size_t end = std::min(inRequest.path.rfind('.'), inRequest.path.size());
    if (const auto bytes =
            Package::Read("served" + inRequest.path.substr(0, end), inRequest.path.substr(end)))
        outResponse.set_content(*bytes,
                                inRequest.path.ends_with(".html") ? "text/html" : "application/octet-stream");
    else
        outResponse.status = 404;
}
} // namespace

GameServerHost::GameServerHost(const std::string& inListenAt, int inPort, const std::string& inFile)
    : _network(std::make_unique<httplib::Server>())
{
    _network->set_tcp_nodelay(true);
    _network->set_socket_options([](int inSocket) {
        // A server can follow another at once, but never share its port, as the library would have it.
        const int yes = 1, seconds = 5;
        setsockopt(inSocket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        // The library hangs up on who says nothing at once: so it hears of nobody who hasn't yet spoken.
        setsockopt(inSocket, IPPROTO_TCP, TCP_DEFER_ACCEPT, &seconds, sizeof seconds);
    });
    const int port = inPort == 0                                  ? _network->bind_to_any_port(inListenAt)
                     : _network->bind_to_port(inListenAt, inPort) ? inPort
                                                                  : -1;
    if (port < 0)
        throw std::runtime_error(Text::Format("Nobody can listen at {0}:{1}", inListenAt, inPort));
    _address = Text::Format("http://{0}:{1}", inListenAt, port);
    _server = std::make_unique<GameServer>(inFile, _address);
    Listen();
}

GameServerHost::~GameServerHost()
{
    {
        std::lock_guard lock(_mutex);
        _isEnding = true;
    }
    _end.notify_all();
    _network->stop();
    _thread.join();
}

void GameServerHost::Listen()
{
    _network->set_payload_max_length(LONGEST_REQUEST);
    // Calls that follow each other closely share a connection, and none holds up the end.
    _network->set_keep_alive_max_count(1'000'000);
    _network->set_keep_alive_timeout(0);
    _network->set_pre_routing_handler([](const httplib::Request& inRequest, httplib::Response& outResponse) {
        if (inRequest.path.size() <= LONGEST_PATH)
            return httplib::Server::HandlerResponse::Unhandled;
        outResponse.status = 414;
        return httplib::Server::HandlerResponse::Handled;
    });
    _network->Get(".*", ServeFile);
    // Read this way a form may be as long as it likes.
    _network->Post(".*", [this](const httplib::Request& inRequest, httplib::Response& outResponse,
                                const httplib::ContentReader& inReader) {
        std::string body;
        inReader([&](const char* inBytes, size_t inCount) {
            body.append(inBytes, inCount);
            return true;
        });
        const ETrouble trouble = NextTrouble();
        if (trouble == ETrouble::LOST)
            return BreakOff(outResponse, "");
        std::string answer = trouble == ETrouble::DECLINED
                                 ? _server->Refuse({ERefusal::BUSY, "the server is busy"}, inRequest.path)
                                 : _server->Answer(inRequest.path, body);
        if (trouble == ETrouble::BROKEN_OFF)
            return BreakOff(outResponse, answer.substr(0, answer.size() / 2));
        if (trouble == ETrouble::LATE) {
            std::unique_lock lock(_mutex);
            _end.wait_for(lock, std::chrono::duration<float>(lateSeconds), [this] { return _isEnding; });
        }
        outResponse.set_content(std::move(answer), ServerWire::PACKED);
    });
    _thread = std::thread([this] { _network->listen_after_bind(); });
    // An end that comes before the beginning would go unheard.
    while (!_network->is_running())
        std::this_thread::yield();
}

void GameServerHost::Expect(ETrouble inTrouble)
{
    std::lock_guard lock(_mutex);
    _troubles.push_back(inTrouble);
}

GameServerHost::ETrouble GameServerHost::NextTrouble()
{
    std::lock_guard lock(_mutex);
    if (_troubles.empty())
        return ETrouble::NONE;
    const ETrouble next = _troubles.front();
    _troubles.pop_front();
    return next;
}
