#include "engine/network/HttpRequest.h"
#include "base/HeardLog.h"
#include "base/Kept.h"
#include "engine/TestFrames.h"
#include "engine/network/TestServer.h"

namespace {
class Http : public TestFrames {
protected:
    static const HttpRequest& Wait(const HttpRequest& inRequest)
    {
        while (!inRequest.IsDone())
            FrameLoop::Step();
        return inRequest;
    }
};

/// A server that takes every connection, and says only what it is told to.
class QuietServer {
public:
    QuietServer()
    {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof address;
        bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
        listen(_socket, 16);
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        this->address = Text::Format("http://127.0.0.1:{0}/", int(ntohs(address.sin_port)));
    }
    ~QuietServer()
    {
        close(_client);
        close(_socket);
    }
    void Say(std::string_view inBytes)
    {
        if (_client < 0)
            _client = accept(_socket, nullptr, nullptr);
        send(_client, inBytes.data(), inBytes.size(), MSG_NOSIGNAL);
    }
    void EndAnswer() { shutdown(_client, SHUT_WR); }

    std::string address;

private:
    const int _socket = socket(AF_INET, SOCK_STREAM, 0);
    int _client = -1;
};

std::string Answer(std::string_view inStatus, std::string_view inRest = "Content-Length: 0\r\n\r\n")
{
    return Text::Format("HTTP/1.1 {0}\r\n{1}", inStatus, inRest);
}
} // namespace

TEST_F(Http, GetBringsBodyAndHeaders)
{
    const std::string body("\0\x1f\xff picture", 11);
    TestServer server(TestServer::Ok(body, "Content-TYPE: custom/gzip\r\n"));
    const auto request = HttpRequest::Get(server.Address("/a?b=c"), {{"X-Custom-Compress", "gzip"}});
    EXPECT_FALSE(request.IsDone());
    EXPECT_EQ(request.Progress(), 0);

    FrameLoop::Step();
    ASSERT_TRUE(request.IsDone()) << "frames of fixed length wait for the answer";
    EXPECT_EQ(request.Error(), "");
    EXPECT_EQ(request.Body(), body);
    EXPECT_EQ(request.Progress(), 1);
    EXPECT_EQ(request.Header("content-type"), "custom/gzip");
    EXPECT_EQ(request.Header("Content-Language"), std::nullopt);
    const std::string sent = server.LastRequest();
    EXPECT_TRUE(sent.starts_with("GET /a?b=c HTTP/1.1\r\n")) << sent;
    EXPECT_NE(sent.find("\r\nX-Custom-Compress: gzip\r\n"), sent.npos) << sent;
}

// Companies and containers name one for all requests.
TEST_F(Http, OnlyWhatLeadsElsewhereGoesThroughAProxy)
{
    TestServer proxy(TestServer::Ok("proxy")), here(TestServer::Ok("here"));
    setenv("http_proxy", proxy.Address().c_str(), true);
    for (const auto& [host, way] : {std::pair{"127.0.0.1", "here"},
                                    {"localhost", "here"},
                                    {"198.51.100.7", "proxy"},
                                    {"elsewhere.invalid", "proxy"}})
        EXPECT_EQ(Wait(HttpRequest::Get(Text::Replace(here.Address(), "127.0.0.1", host))).Body(), way)
            << host;
}

TEST_F(Http, PostSendsItsBytesAsTheyAre)
{
    const std::string body = "_data=" + std::string(3'000'000, 'x') + std::string("\0&_t=v1_7", 9);
    TestServer server(TestServer::Ok("{}"));
    const auto request = HttpRequest::Post(server.Address(), body);
    EXPECT_EQ(Wait(request).Body(), "{}");
    const std::string sent = server.LastRequest();
    EXPECT_TRUE(sent.ends_with("\r\n\r\n" + body));
    EXPECT_NE(sent.find("\r\nContent-Type: application/x-www-form-urlencoded\r\n"), sent.npos);
}

TEST_F(Http, BadAnswersAreErrorsAndEndNothing)
{
    const struct {
        std::string answer, error;
    } CASES[] = {
        {Answer("404 Not Found", "Content-Length: 10\r\n\r\nerror page"), "404 Not Found"},
        {Answer("500"), "500"},
        {Answer("200 OK", "Content-Length: 100\r\n\r\nhalf of it"), "90 bytes"},
        {Answer("302 Found", "Location: file:///etc/passwd\r\nContent-Length: 0\r\n\r\n"), "file"},
        {"HTTP/1.1 2", ""},
        {"no HTTP at all", ""},
        {"", "Empty reply"},
    };
    for (const auto& [answer, error] : CASES) {
        TestServer server(answer);
        const auto request = HttpRequest::Get(server.Address());
        EXPECT_NE(Wait(request).Error(), "") << answer;
        EXPECT_NE(request.Error().find(error), std::string::npos) << request.Error();
    }
}

// Such a download would go on until the memory is full.
TEST_F(Http, AnswersThatAreTooLongBreakOff)
{
    HeardLog log;
    // No length is told.
    TestServer server("HTTP/1.1 200 OK\r\n\r\n" + std::string(HttpRequest::LONGEST + 1, 'x'));
    const auto request = HttpRequest::Get(server.Address("/endless"));
    EXPECT_NE(Wait(request).Error().find("/endless sends more than"), std::string::npos);
    EXPECT_LE(request.Body().size(), HttpRequest::LONGEST);
    EXPECT_EQ(log.Troubles().size(), 1u);

    EXPECT_EQ(Wait(HttpRequest::Get(server.Address()).UpTo(HttpRequest::LONGEST * 2)).Error(), "");
}

TEST_F(Http, NoServerIsAnError)
{
    TestServer server("");
    server.Stop();
    for (const std::string& address :
         {server.Address(), std::string("http://nowhere.invalid/"), std::string("no address"), std::string()})
        EXPECT_NE(Wait(HttpRequest::Get(address)).Error(), "") << address;
}

// Nobody waits for the server, and frames go on.
TEST_F(Http, AbandonedRequestsAreHarmless)
{
    const QuietServer server;
    std::optional<HttpRequest> request = HttpRequest::Get(server.address);
    request.reset();
    request = HttpRequest::Get(server.address);
    FrameLoop::Step();
    EXPECT_FALSE(request->IsDone());
    request = HttpRequest::Get("http://nowhere.invalid/");
    request.reset();
    FrameLoop::Step();
}

TEST_F(Http, AServerThatFallsSilentIsGivenUpAndASlowOneIsNot)
{
    const Kept<double> usual{HttpRequest::LONGEST_SILENCE};
    HttpRequest::LONGEST_SILENCE = 0.5;
    Clock::FixDelta(0);
    const QuietServer silent;
    QuietServer halting, slow;
    const auto unanswered = HttpRequest::Get(silent.address), half = HttpRequest::Get(halting.address),
               whole = HttpRequest::Get(slow.address);
    halting.Say("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\nhalf of it");
    slow.Say("HTTP/1.1 200 OK\r\n\r\n");
    std::this_thread::sleep_for(std::chrono::milliseconds(600));
    FrameLoop::Step();
    EXPECT_FALSE(unanswered.IsDone()) << "the phone was asleep";
    size_t said = 0;
    for (; !unanswered.IsDone() || !half.IsDone(); ++said) {
        slow.Say("x");
        FrameLoop::Step();
    }
    for (const HttpRequest* request : {&unanswered, &half})
        EXPECT_EQ(request->Error(), "The server has fallen silent");
    slow.EndAnswer();
    EXPECT_EQ(Wait(whole).Error(), "");
    EXPECT_EQ(whole.Body().size(), said);
}

TEST_F(Http, DetachedPostsArrive)
{
    TestServer server(TestServer::Ok("ok"));
    HttpRequest::Post(server.Address(), "{\"text\":\"report\"}", {{"Content-Type", "application/json"}})
        .Detach();
    while (server.LastRequest().empty())
        FrameLoop::Step();
    EXPECT_TRUE(server.LastRequest().ends_with("{\"text\":\"report\"}"));
}

// Without fixed frames nothing waits: the answer comes when it comes.
TEST_F(Http, StepsAwaitTheirAnswers)
{
    Clock::FixDelta(0);
    TestServer server(TestServer::Ok("hello"));
    std::string heard;
    struct Asker : Component {
        Routine Co_Ask(std::string inAddress, std::string& outHeard)
        {
            const auto request = HttpRequest::Get(inAddress);
            co_await request;
            outHeard = request.Body();
        }
    };
    auto& asker = object.AddComponent<Asker>();
    const auto step = asker.StartRoutine(asker.Co_Ask(server.Address(), heard));
    while (step.IsRunning())
        FrameLoop::Step();
    EXPECT_EQ(heard, "hello");
}
