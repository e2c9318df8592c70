#include "standin/server/GameServerHost.h"
#include "engine/files/Package.h"
#include "standin/messenger/Messenger.h"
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

GameServerHost::GameServerHost(const std::string& inListenAt, int inPort, const std::string& inFile)
    : _network(std::make_unique<httplib::Server>())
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
    // A connection that is kept would hold one of the few threads, and hold up the end.
    _network->set_keep_alive_max_count(1);
    _network->set_pre_routing_handler([](const httplib::Request& inRequest, httplib::Response& outResponse) {
        const int fault = FaultOf(inRequest);
        if (!fault)
            return httplib::Server::HandlerResponse::Unhandled;
        outResponse.status = fault;
        return httplib::Server::HandlerResponse::Handled;
    });
    _network->Get(".*", [this](const httplib::Request& inRequest, httplib::Response& outResponse) {
        ServeFile(inRequest.path, outResponse);
    });
    Post("/messenger/.*", [this](auto& inPath, auto& inBody, httplib::Response& outResponse) {
        const auto [trouble, code] = NextOfMessenger();
        const std::string call = inPath.substr(inPath.rfind('/') + 1);
        std::string answer = trouble == ETrouble::LOST ? ""
                             : trouble == ETrouble::DECLINED
                                 ? Messenger::Failure(code, "the messenger refuses").ToText()
                                 : _server->AnswerForMessenger(call, inBody);
        Deliver(std::move(answer), "application/json", trouble, outResponse);
    });
    Post("/store", [this](auto&, auto& inBody, httplib::Response& outResponse) {
        const ETrouble trouble =
            NextTroubleOfDownload("store:" + Json::Parse(inBody, "a message to the store")["action"].Text());
        if (trouble == ETrouble::DECLINED)
            outResponse.status = 503;
        else
            Deliver(trouble == ETrouble::LOST ? "" : _server->AnswerForStore(inBody), "application/json",
                    trouble, outResponse);
    });
    Post("/support", [this](auto&, auto& inBody, httplib::Response& outResponse) {
        _server->KeepLetter(inBody);
        ServeFile("/pages/thanks.html", outResponse);
    });
    Post(".*", [this](auto& inPath, auto& inBody, httplib::Response& outResponse) {
        const ETrouble trouble = NextTrouble();
        std::string answer = trouble == ETrouble::LOST ? ""
                             : trouble == ETrouble::DECLINED
                                 ? _server->Refuse({ERefusal::BUSY, "the server is busy"}, inPath)
                                 : _server->Answer(inPath, inBody);
        Deliver(std::move(answer), ServerWire::PACKED, trouble, outResponse);
    });
    _thread = std::thread([this] { _network->listen_after_bind(); });
    // An end that comes before the beginning would go unheard.
    while (!_network->is_running())
        std::this_thread::yield();
}

// Read this way a form may be as long as it likes.
void GameServerHost::Post(const char* inPaths, Route inRoute)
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

// Texts, data files, bundles and pictures: what lies in "served" in the package, under the same path.
void GameServerHost::ServeFile(const std::string& inPath, httplib::Response& outResponse)
{
    const size_t end = std::min(inPath.rfind('.'), inPath.size());
    auto bytes = Package::Read("served" + inPath.substr(0, end), inPath.substr(end));
    const ETrouble trouble = NextTroubleOfDownload(inPath);
    if (!bytes || trouble == ETrouble::DECLINED)
        outResponse.status = bytes ? 503 : 404;
    else
        Deliver(std::move(*bytes), inPath.ends_with(".html") ? "text/html" : "application/octet-stream",
                trouble, outResponse);
}

void GameServerHost::Deliver(std::string inBytes, const char* inType, ETrouble inTrouble,
                             httplib::Response& outResponse)
{
    if (inTrouble == ETrouble::LOST || inTrouble == ETrouble::BROKEN_OFF)
        return BreakOff(outResponse, inBytes.substr(0, inTrouble == ETrouble::LOST ? 0 : inBytes.size() / 2));
    if (inTrouble == ETrouble::LATE) {
        std::unique_lock lock(_mutex);
        _end.wait_for(lock, std::chrono::duration<float>(lateSeconds), [this] { return _isEnding; });
    }
    outResponse.set_content(std::move(inBytes), inType);
}

// ---- Troubles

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

void GameServerHost::ExpectDownload(ETrouble inTrouble, std::string inPartOfPath)
{
    std::lock_guard lock(_mutex);
    _troublesOfDownloads.emplace_back(inTrouble, std::move(inPartOfPath));
}

GameServerHost::ETrouble GameServerHost::NextTroubleOfDownload(std::string_view inPath)
{
    std::lock_guard lock(_mutex);
    const auto next = std::ranges::find_if(
        _troublesOfDownloads, [&](auto& inEach) { return inPath.find(inEach.second) != inPath.npos; });
    if (next == _troublesOfDownloads.end())
        return ETrouble::NONE;
    const ETrouble trouble = next->first;
    _troublesOfDownloads.erase(next);
    return trouble;
}

void GameServerHost::ExpectMessenger(ETrouble inTrouble, int inCode)
{
    std::lock_guard lock(_mutex);
    _troublesOfMessenger.emplace_back(inTrouble, inCode);
}

std::pair<GameServerHost::ETrouble, int> GameServerHost::NextOfMessenger()
{
    std::lock_guard lock(_mutex);
    if (_troublesOfMessenger.empty())
        return {};
    const auto next = _troublesOfMessenger.front();
    _troublesOfMessenger.pop_front();
    return next;
}
