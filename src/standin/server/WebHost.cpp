#include "standin/server/WebHost.h"
#include "base/Log.h"
#include "base/Text.h"
#include <httplib.h>
#include <poll.h>

namespace {
constexpr size_t LONGEST_REQUEST = 1'000'000, LONGEST_HEAD = 100'000, LONGEST_PATH = 500;
/// Each connection holds one until it ends: a few that are slow on purpose keep nobody out.
constexpr size_t THREADS = 32;
/// For the largest bundle on a poor road.
constexpr float SECONDS_FOR_AN_ANSWER = 60;

/// The status that ends a request before its body is read; 0 for a good one. The library limits only a body
/// that says how long it is, and is not packed.
int FaultOf(const httplib::Request& inRequest)
{
    const bool isOfUnknownLength = inRequest.has_header("Transfer-Encoding") ||
                                   (inRequest.method != "GET" && !inRequest.has_header("Content-Length"));
    return inRequest.path.size() > LONGEST_PATH       ? 414
           : isOfUnknownLength                        ? 411
           : inRequest.has_header("Content-Encoding") ? 415
           : inRequest.ranges.size() > 1              ? 416 // Each would be a copy.
                                                      : 0;
}

/// The library limits each read and each write: with a byte now and then a connection would hold its thread
/// for ever. Here the request as a whole has its time and its length, and so has the answer its time.
class Connection final : public httplib::Stream {
    using Clock = std::chrono::steady_clock;

public:
    Connection(int inSocket, float inSeconds)
        : _socket(inSocket), _secondsToStandStill(2 * inSeconds), _requestEnd(In(inSeconds)),
          _answerEnd(In(inSeconds + SECONDS_FOR_AN_ANSWER))
    {
    }

    /// Why it was cut off; nullptr when it wasn't.
    const char* Fault() const { return _fault; }

    bool is_readable() const override { return IsReady(POLLIN, _requestEnd); }
    bool is_writable() const override
    {
        return IsReady(POLLOUT, std::min(_answerEnd, In(_secondsToStandStill)));
    }
    ssize_t read(char* outBytes, size_t inSize) override
    {
        if (_unread.empty()) {
            if (_received > LONGEST_HEAD + LONGEST_REQUEST)
                return CutOff("it sends too much");
            if (!is_readable())
                return CutOff("it sends too slowly");
            const ssize_t count = recv(_socket, _buffer, sizeof _buffer, 0);
            if (count <= 0)
                return count;
            _received += size_t(count);
            _unread = {_buffer, size_t(count)};
        }
        const size_t count = _unread.copy(outBytes, inSize);
        _unread.remove_prefix(count);
        return ssize_t(count);
    }
    ssize_t write(const char* inBytes, size_t inSize) override
    {
        return is_writable() ? send(_socket, inBytes, inSize, MSG_NOSIGNAL | MSG_DONTWAIT)
                             : CutOff("it reads too slowly");
    }
    // Nobody asks who it is.
    void get_remote_ip_and_port(std::string&, int&) const override {}
    void get_local_ip_and_port(std::string&, int&) const override {}
    socket_t socket() const override { return _socket; }

private:
    static Clock::time_point In(float inSeconds)
    {
        return Clock::now() + std::chrono::milliseconds(int(inSeconds * 1000));
    }
    bool IsReady(short inEvent, Clock::time_point inEnd) const
    {
        const auto left = std::chrono::ceil<std::chrono::milliseconds>(inEnd - Clock::now()).count();
        pollfd state{_socket, inEvent, 0};
        return left > 0 && poll(&state, 1, int(left)) > 0;
    }
    ssize_t CutOff(const char* inFault)
    {
        _fault = inFault;
        return -1;
    }

    const int _socket;
    const float _secondsToStandStill;
    const Clock::time_point _requestEnd, _answerEnd;
    const char* _fault = nullptr;
    size_t _received = 0;
    char _buffer[4096];
    std::string_view _unread;
};

class TimedServer final : public httplib::Server {
public:
    explicit TimedServer(const std::atomic<float>& inSeconds) : _seconds(inSeconds) {}

private:
    bool process_and_close_socket(socket_t inSocket) override
    {
        Connection connection(inSocket, _seconds);
        bool isClosed = false;
        const bool isDone = Process(connection, isClosed);
        if (const char* fault = connection.Fault())
            Log::Warning(Text::Format("A connection is cut off: {0}", fault));
        shutdown(inSocket, SHUT_RDWR);
        close(inSocket);
        return isDone;
    }

    // Newer versions of the library also ask who is at the two ends of the connection.
    bool Process(auto& ioConnection, bool& outIsClosed)
    {
        if constexpr (requires { this->process_request(ioConnection, true, outIsClosed, nullptr); })
            return process_request(ioConnection, true, outIsClosed, nullptr);
        else
            return process_request(ioConnection, "", 0, "", 0, true, outIsClosed, nullptr);
    }

    const std::atomic<float>& _seconds;
};
} // namespace

WebHost::WebHost(const std::string& inListenAt, int inPort)
    : _network(std::make_unique<TimedServer>(secondsForARequest))
{
    _network->set_tcp_nodelay(true);
    _network->new_task_queue = [] { return new httplib::ThreadPool(THREADS); };
    int listener = -1;
    _network->set_socket_options([&listener](int inSocket) {
        listener = inSocket;
        // A server can follow another at once, but never share its port, as the library would have it.
        const int yes = 1, seconds = 5;
        setsockopt(inSocket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
        // A connection that hasn't sent anything yet holds no thread.
        setsockopt(inSocket, IPPROTO_TCP, TCP_DEFER_ACCEPT, &seconds, sizeof seconds);
    });
    const int port = inPort == 0                                  ? _network->bind_to_any_port(inListenAt)
                     : _network->bind_to_port(inListenAt, inPort) ? inPort
                                                                  : -1;
    if (port < 0)
        throw std::system_error(errno, std::generic_category(),
                                Text::Format("Nobody can listen at {0}:{1}", inListenAt, inPort));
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
        Log::Warning(
            Text::Format("A request for {0} is refused: {1}", inRequest.path.substr(0, LONGEST_PATH), fault));
        outResponse.status = fault;
        return httplib::Server::HandlerResponse::Handled;
    });
}

WebHost::~WebHost()
{
    Close();
}

// The library limits how long a form may be, unless it is read in this way.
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
    // A `Close` that came before the network runs would have no effect.
    while (!_network->is_running())
        std::this_thread::yield();
}

void WebHost::Close()
{
    _network->stop();
    if (_thread.joinable())
        _thread.join();
}
