#include "standin/server/WebHost.h"
#include "base/Text.h"
#include <httplib.h>

namespace {
constexpr size_t LONGEST_REQUEST = 1'000'000, LONGEST_PATH = 500;

/// The status that ends a request before its body is read; 0 for a good one. The library limits only a body
/// that says how long it is, and is not packed.
int FaultOf(const httplib::Request& inRequest)
{
    const bool isOfUnknownLength = inRequest.has_header("Transfer-Encoding") ||
                                   (inRequest.method != "GET" && !inRequest.has_header("Content-Length"));
    return inRequest.path.size() > LONGEST_PATH       ? 414
           : isOfUnknownLength                        ? 411
           : inRequest.has_header("Content-Encoding") ? 415
                                                      : 0;
}
} // namespace

WebHost::WebHost(const std::string& inListenAt, int inPort) : _network(std::make_unique<httplib::Server>())
{
    _network->set_tcp_nodelay(true);
    int listener = -1;
    _network->set_socket_options([&listener](int inSocket) {
        listener = inSocket;
        // A server can follow another at once, but never share its port, as the library would have it.
        const int yes = 1, seconds = 5;
        setsockopt(inSocket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        // Who hasn't spoken yet holds no thread.
        setsockopt(inSocket, IPPROTO_TCP, TCP_DEFER_ACCEPT, &seconds, sizeof seconds);
    });
    const int port = inPort == 0                                  ? _network->bind_to_any_port(inListenAt)
                     : _network->bind_to_port(inListenAt, inPort) ? inPort
                                                                  : -1;
    if (port < 0)
        throw std::runtime_error(Text::Format("Nobody can listen at {0}:{1}", inListenAt, inPort));
    // The library lets only five wait at the door.
    listen(listener, SOMAXCONN);
    _address = Text::Format("http://{0}:{1}", inListenAt, port);
    _network->set_payload_max_length(LONGEST_REQUEST);
    // A connection that is kept would hold one of the few threads, and hold up the end.
    _network->set_keep_alive_max_count(1);
    _network->set_pre_routing_handler([](const httplib::Request& inRequest, httplib::Response& outResponse) {
        const int fault = FaultOf(inRequest);
        if (!fault)
            return httplib::Server::HandlerResponse::Unhandled;
        outResponse.status = fault;
        return httplib::Server::HandlerResponse::Handled;
    });
}

WebHost::~WebHost()
{
    Close();
}

// Read this way a form may be as long as it likes.
void WebHost::Post(const char* inPaths, Route inRoute)
{
    _network->Post(inPaths, [=](const httplib::Request& inRequest, httplib::Response& outResponse,
                                const httplib::ContentReader& inReader) {
        std::string body;
        const bool isWhole = inReader([&](const char* inBytes, size_t inCount) {
            body.append(inBytes, inCount);
            return true;
        });
        if (isWhole)
            inRoute(inRequest.path, body, outResponse);
    });
}

void WebHost::Open()
{
    _thread = std::thread([this] { _network->listen_after_bind(); });
    // An end that comes before the beginning would go unheard.
    while (!_network->is_running())
        std::this_thread::yield();
}

void WebHost::Close()
{
    _network->stop();
    if (_thread.joinable())
        _thread.join();
}
