#include "engine/network/HttpRequest.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include <arpa/inet.h>
#include <curl/curl.h>
#include <netinet/tcp.h>
#include <unistd.h>

namespace {
constexpr long MOST_REDIRECTS = 10;
// Frames of fixed length don't wait for the clock, so the game's time would run away from a server that takes
// a few milliseconds. Such a frame waits for the answer, but for no request longer than this.
constexpr double PATIENCE = 2;
// Bytes. The server may close a kept connection in the moment in which it is used again. libcurl then repeats
// the request by itself, but not one whose body goes in pieces: such a one gets a fresh connection.
constexpr size_t LONGEST_AT_ONCE = 16'384;

// A connection may die without a word, as when a phone leaves its network. So the system asks after a silent
// one, also while the game sleeps, and gives it up when nothing comes back. A server that lives and says
// nothing still answers such a question: see `Watch`.
int WatchConnection(void*, curl_socket_t inSocket, curlsocktype)
{
    constexpr int IS_ON = 1, SECONDS_BETWEEN_QUESTIONS = 15;
    constexpr unsigned GIVEN_UP_AFTER = 60'000; // milliseconds
    setsockopt(inSocket, SOL_SOCKET, SO_KEEPALIVE, &IS_ON, sizeof IS_ON);
    for (const int wait : {TCP_KEEPIDLE, TCP_KEEPINTVL})
        setsockopt(inSocket, IPPROTO_TCP, wait, &SECONDS_BETWEEN_QUESTIONS, sizeof SECONDS_BETWEEN_QUESTIONS);
    setsockopt(inSocket, IPPROTO_TCP, TCP_USER_TIMEOUT, &GIVEN_UP_AFTER, sizeof GIVEN_UP_AFTER);
    return CURL_SOCKOPT_OK;
}

/// Whether a web address leads to this machine: nobody can listen at the address of another.
bool LeadsHere(const std::string& inAddress)
{
    const auto parts = Text::Split(inAddress, '/');
    const std::string host = parts.size() > 2 ? parts[2].substr(0, parts[2].find(':')) : "";
    sockaddr_in place{.sin_family = AF_INET};
    if (inet_pton(AF_INET, host.c_str(), &place.sin_addr) != 1)
        return host == "localhost";
    const int listener = socket(AF_INET, SOCK_DGRAM, 0);
    const bool isHere = bind(listener, reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0;
    close(listener);
    return isHere;
}
} // namespace

/// A request on its way, known to libcurl by its address.
class HttpRequest::Transfer {
public:
    Transfer(const std::string& inAddress, const Headers& inHeaders);
    ~Transfer();
    Transfer(const Transfer&) = delete;

    void SetBody(std::string inBody);
    void Sign(const Signer* inSigner);
    void Start();
    /// Lets all requests go on.
    static void Poll();

    bool isDone = false, isDetached = false;
    size_t longest = LONGEST;
    std::string error, body;
    Headers headers;
    CURL* const easy = curl_easy_init();

private:
    static size_t ReadHeader(const char* inLine, size_t, size_t inSize, Transfer* inTransfer);
    static size_t ReadBody(const char* inBytes, size_t, size_t inSize, Transfer* inTransfer);
    static int Watch(Transfer* inTransfer, curl_off_t, curl_off_t inReceived, curl_off_t, curl_off_t inSent);
    static CURLM* Multi();
    static bool IsWorthWaiting();
    static bool EndFinished();
    void End(CURLcode inResult);

    static inline std::vector<Transfer*> UNDER_WAY;

    const double _startedAt = Clock::Real();
    double _watchedAt = _startedAt, _silence = 0;
    curl_off_t _moved = 0;
    curl_slist* _sentHeaders = nullptr;
    std::string _sentBody, _status;
    char _message[CURL_ERROR_SIZE] = "";
};

HttpRequest::Transfer::Transfer(const std::string& inAddress, const Headers& inHeaders)
{
    for (const auto& [name, value] : inHeaders)
        _sentHeaders = curl_slist_append(_sentHeaders, (name + ": " + value).c_str());
    curl_easy_setopt(easy, CURLOPT_URL, inAddress.c_str());
    // The environment may name a proxy for all requests, but from there nothing leads back to this machine.
    if (LeadsHere(inAddress))
        curl_easy_setopt(easy, CURLOPT_PROXY, "");
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, _sentHeaders);
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, MOST_REDIRECTS);
    // Abandoning a request must not wait for the name of its server.
    curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(easy, CURLOPT_SOCKOPTFUNCTION, &WatchConnection);
    curl_easy_setopt(easy, CURLOPT_ERRORBUFFER, _message);
    curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
    curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, &Transfer::ReadHeader);
    curl_easy_setopt(easy, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Transfer::ReadBody);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(easy, CURLOPT_XFERINFOFUNCTION, &Transfer::Watch);
    curl_easy_setopt(easy, CURLOPT_XFERINFODATA, this);
    curl_easy_setopt(easy, CURLOPT_NOPROGRESS, 0L);
}

HttpRequest::Transfer::~Transfer()
{
    if (std::erase(UNDER_WAY, this))
        curl_multi_remove_handle(Multi(), easy);
    curl_easy_cleanup(easy);
    curl_slist_free_all(_sentHeaders);
}

void HttpRequest::Transfer::SetBody(std::string inBody)
{
    _sentBody = std::move(inBody);
    curl_easy_setopt(easy, CURLOPT_FRESH_CONNECT, long(_sentBody.size() > LONGEST_AT_ONCE));
    curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(_sentBody.size()));
    curl_easy_setopt(easy, CURLOPT_POSTFIELDS, _sentBody.data());
}

void HttpRequest::Transfer::Sign(const Signer* inSigner)
{
    if (!inSigner)
        return;
    curl_easy_setopt(easy, CURLOPT_AWS_SIGV4, Text::Format("aws:amz:{0}:s3", inSigner->region).c_str());
    curl_easy_setopt(easy, CURLOPT_USERNAME, inSigner->keyId.c_str());
    curl_easy_setopt(easy, CURLOPT_PASSWORD, inSigner->secret.c_str());
}

void HttpRequest::Transfer::Start()
{
    UNDER_WAY.push_back(this);
    curl_multi_add_handle(Multi(), easy);
    int running;
    curl_multi_perform(Multi(), &running);
}

// Never taken down: requests may be let go of while the process ends.
CURLM* HttpRequest::Transfer::Multi()
{
    static CURLM* const multi = [] {
        FrameLoop::Phase(FrameLoop::INPUT).Add(Callback<>::Free(&Transfer::Poll));
        return curl_multi_init();
    }();
    return multi;
}

void HttpRequest::Transfer::Poll()
{
    if (UNDER_WAY.empty())
        return;
    int running;
    curl_multi_perform(Multi(), &running);
    while (!EndFinished() && Clock::FixedDelta() > 0 && IsWorthWaiting()) {
        constexpr int A_MOMENT = 10; // milliseconds
        curl_multi_poll(Multi(), nullptr, 0, A_MOMENT, nullptr);
        curl_multi_perform(Multi(), &running);
    }
}

bool HttpRequest::Transfer::IsWorthWaiting()
{
    return std::any_of(UNDER_WAY.begin(), UNDER_WAY.end(), [](const Transfer* inTransfer) {
        return !inTransfer->isDetached && Clock::Real() - inTransfer->_startedAt < PATIENCE;
    });
}

bool HttpRequest::Transfer::EndFinished()
{
    bool isAnyDone = false;
    int left;
    while (const CURLMsg* message = curl_multi_info_read(Multi(), &left)) {
        Transfer* transfer;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        transfer->End(message->data.result);
        isAnyDone = true;
    }
    return isAnyDone;
}

void HttpRequest::Transfer::End(CURLcode inResult)
{
    long status = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
    if (!error.empty())
        Log::Error(error);
    else if (inResult == CURLE_ABORTED_BY_CALLBACK)
        error = "The server has fallen silent";
    else if (inResult != CURLE_OK)
        error = *_message ? _message : curl_easy_strerror(inResult);
    else if (status >= 400)
        error = _status;
    isDone = true;
    std::erase(UNDER_WAY, this);
    curl_multi_remove_handle(Multi(), easy);
    if (isDetached)
        delete this;
}

// The first line of each answer holds its status: "HTTP/1.1 404 Not Found". A redirected request has several.
size_t HttpRequest::Transfer::ReadHeader(const char* inLine, size_t, size_t inSize, Transfer* inTransfer)
{
    const std::string_view line = Text::Trim({inLine, inSize});
    if (line.starts_with("HTTP/")) {
        inTransfer->_status = Text::Trim(line.substr(std::min(line.find(' '), line.size())));
        inTransfer->headers.clear();
    } else if (const size_t colon = line.find(':'); colon != line.npos) {
        inTransfer->headers.emplace_back(line.substr(0, colon), Text::Trim(line.substr(colon + 1)));
    }
    return inSize;
}

size_t HttpRequest::Transfer::ReadBody(const char* inBytes, size_t, size_t inSize, Transfer* inTransfer)
{
    if (inTransfer->body.size() + inSize > inTransfer->longest) {
        const char* address;
        curl_easy_getinfo(inTransfer->easy, CURLINFO_EFFECTIVE_URL, &address);
        inTransfer->error = Text::Format("{0} sends more than {1} bytes", address, inTransfer->longest);
        return 0;
    }
    inTransfer->body.append(inBytes, inSize);
    return inSize;
}

// Called in every frame; anything but 0 breaks off. However slow, what moves goes on, and a sleep counts as
// one long frame: after it the server still has its time.
int HttpRequest::Transfer::Watch(Transfer* inTransfer, curl_off_t, curl_off_t inReceived, curl_off_t,
                                 curl_off_t inSent)
{
    constexpr double LONGEST_FRAME = 0.1;
    const double now = Clock::Real();
    inTransfer->_silence += std::min(now - std::exchange(inTransfer->_watchedAt, now), LONGEST_FRAME);
    const curl_off_t moved = inReceived + inSent + curl_off_t(inTransfer->headers.size());
    if (std::exchange(inTransfer->_moved, moved) != moved)
        inTransfer->_silence = 0;
    return inTransfer->_silence > LONGEST_SILENCE;
}

// ---- What the owner sees

HttpRequest::HttpRequest(std::unique_ptr<Transfer> inTransfer) : _transfer(std::move(inTransfer))
{
    _transfer->Start();
}
HttpRequest::HttpRequest(HttpRequest&& inOther) noexcept = default;
HttpRequest& HttpRequest::operator=(HttpRequest&& inOther) noexcept = default;
HttpRequest::~HttpRequest() = default;

HttpRequest HttpRequest::Get(const std::string& inAddress, const Headers& inHeaders, const Signer* inSigner)
{
    auto transfer = std::make_unique<Transfer>(inAddress, inHeaders);
    curl_easy_setopt(transfer->easy, CURLOPT_ACCEPT_ENCODING, "gzip");
    transfer->Sign(inSigner);
    return HttpRequest(std::move(transfer));
}

HttpRequest HttpRequest::UpTo(size_t inBytes) &&
{
    _transfer->longest = inBytes;
    return std::move(*this);
}

HttpRequest HttpRequest::Put(const std::string& inAddress, std::string inBody, const Headers& inHeaders,
                             const Signer* inSigner)
{
    auto transfer = std::make_unique<Transfer>(inAddress, inHeaders);
    transfer->SetBody(std::move(inBody));
    curl_easy_setopt(transfer->easy, CURLOPT_CUSTOMREQUEST, "PUT");
    transfer->Sign(inSigner);
    return HttpRequest(std::move(transfer));
}

HttpRequest HttpRequest::Post(const std::string& inAddress, std::string inBody, const Headers& inHeaders)
{
    // No waiting for leave to send a large body. Not for signed requests: libcurl would sign this line, which
    // it doesn't send.
    Headers headers = inHeaders;
    headers.emplace_back("Expect", "");
    auto transfer = std::make_unique<Transfer>(inAddress, headers);
    transfer->SetBody(std::move(inBody));
    return HttpRequest(std::move(transfer));
}

bool HttpRequest::IsDone() const
{
    return _transfer->isDone;
}
const std::string& HttpRequest::Error() const
{
    return _transfer->error;
}
const std::string& HttpRequest::Body() const
{
    return _transfer->body;
}

// A packed answer is counted as it comes, and its body is longer.
float HttpRequest::Progress() const
{
    curl_off_t length = 0, received = 0;
    curl_easy_getinfo(_transfer->easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    curl_easy_getinfo(_transfer->easy, CURLINFO_SIZE_DOWNLOAD_T, &received);
    if (length > 0)
        return float(received) / float(length);
    return IsDone() ? 1 : 0;
}

std::optional<std::string> HttpRequest::Header(std::string_view inName) const
{
    for (const auto& [name, value] : _transfer->headers)
        if (Text::EqualsIgnoringCase(name, inName))
            return value;
    return std::nullopt;
}

void HttpRequest::Detach() &&
{
    // A detached transfer deletes itself at its end.
    if (!_transfer->isDone)
        _transfer.release()->isDetached = true;
}

Routine HttpRequest::Co_WaitPatiently(bool& outIsInTime) const
{
    constexpr float PATIENCE = 15;
    co_await NextFrame{};
    float waited = 0;
    while (!IsDone() && waited < PATIENCE) {
        co_await NextFrame{};
        waited += Clock::Delta();
    }
    outIsInTime = waited < PATIENCE;
}
