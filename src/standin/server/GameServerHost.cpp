#include "standin/server/GameServerHost.h"
#include "engine/files/Package.h"
#include "standin/messenger/Messenger.h"
#include <httplib.h>

namespace {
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

/// The library packs texts on their way: the town's map is then a tenth as long.
const char* TypeOf(std::string_view inPath)
{
    return inPath.ends_with(".html")                               ? "text/html"
           : inPath.ends_with(".txt") || inPath.ends_with(".json") ? "text/plain"
                                                                   : "application/octet-stream";
}
} // namespace

GameServerHost::GameServerHost(const std::string& inListenAt, int inPort, const std::string& inFile)
    : _host(inListenAt, inPort)
{
    _server = std::make_unique<GameServer>(inFile, Address());
    Listen();
}

GameServerHost::~GameServerHost()
{
    {
        std::lock_guard lock(_mutex);
        _isEnding = true;
    }
    _end.notify_all();
    _host.Close();
}

// Other programs answer anything, but not packed.
bool GameServerHost::IsAt(const std::string& inAddress, int inPort)
{
    const auto answer = httplib::Client(inAddress, inPort)
                            .Post("/init/install/referrer/v1",
                                  ServerWire::WriteRequest({{"dummy", ""}, {"device_id", ""}}), "text/plain");
    return answer && answer->get_header_value("Content-Type") == ServerWire::PACKED;
}

void GameServerHost::Listen()
{
    _host.Network().Get(".*", [this](const httplib::Request& inRequest, httplib::Response& outResponse) {
        ServeFile(inRequest.path, outResponse);
    });
    _host.Post("/messenger/.*", [this](auto& inPath, auto& inBody, httplib::Response& outResponse) {
        const auto [trouble, code] = NextOfMessenger();
        const std::string call = inPath.substr(inPath.rfind('/') + 1);
        std::string answer = trouble == ETrouble::LOST ? ""
                             : trouble == ETrouble::DECLINED
                                 ? Messenger::Failure(code, "the messenger refuses").ToText()
                                 : _server->AnswerForMessenger(call, inBody);
        Deliver(std::move(answer), "application/json", trouble, outResponse);
    });
    _host.Post("/store", [this](auto&, auto& inBody, httplib::Response& outResponse) {
        const ETrouble trouble =
            NextTroubleOfDownload("store:" + Json::Parse(inBody, "a message to the store")["action"].Text());
        if (trouble == ETrouble::DECLINED)
            outResponse.status = 503;
        else
            Deliver(trouble == ETrouble::LOST ? "" : _server->AnswerForStore(inBody), "application/json",
                    trouble, outResponse);
    });
    _host.Post("/support", [this](auto&, auto& inBody, httplib::Response& outResponse) {
        _server->KeepLetter(inBody);
        ServeFile("/pages/thanks.html", outResponse);
    });
    _host.Post(".*", [this](auto& inPath, auto& inBody, httplib::Response& outResponse) {
        const ETrouble trouble = NextTrouble();
        std::string answer = trouble == ETrouble::LOST ? ""
                             : trouble == ETrouble::DECLINED
                                 ? _server->Refuse({ERefusal::BUSY, "the server is busy"}, inPath)
                                 : _server->Answer(inPath, inBody);
        Deliver(std::move(answer), ServerWire::PACKED, trouble, outResponse);
    });
    _host.Open();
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
        Deliver(std::move(*bytes), TypeOf(inPath), trouble, outResponse);
}

void GameServerHost::Deliver(std::string inBytes, const char* inType, ETrouble inTrouble,
                             httplib::Response& outResponse)
{
    if (inTrouble == ETrouble::LOST || inTrouble == ETrouble::BROKEN_OFF)
        return BreakOff(outResponse, inBytes.substr(0, inTrouble == ETrouble::LOST ? 0 : inBytes.size() / 2));
    if (inTrouble == ETrouble::SPOILED)
        inBytes.resize(inBytes.size() / 2);
    if (inTrouble == ETrouble::LATE) {
        // A test that has seen enough lowers `lateSeconds`, which ends the wait.
        constexpr std::chrono::duration<float> A_MOMENT(0.01f);
        const auto isEnding = [this] { return _isEnding; };
        std::unique_lock lock(_mutex);
        for (auto waited = A_MOMENT; waited.count() <= lateSeconds; waited += A_MOMENT)
            if (_end.wait_for(lock, A_MOMENT, isEnding))
                break;
    }
    outResponse.set_content(std::move(inBytes), inType);
}

// ---- Troubles

int GameServerHost::ForgetTroubles()
{
    std::lock_guard lock(_mutex);
    return int(std::exchange(_troubles, {}).size() + std::exchange(_troublesOfDownloads, {}).size() +
               std::exchange(_troublesOfMessenger, {}).size());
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
