#include "server/client/request/ServerRequestManager.h"
#include "base/Kept.h"
#include "engine/TestFrames.h"
#include "engine/network/HttpRequest.h"
#include "engine/network/TestServer.h"
#include "foundation/GameServices.h"
#include "server/client/api/Server.h"
#include "server/client/request/ApiSpec.h"
#include <latch>

using ServerDatas::ErrorMsgs;

namespace {
/// A user model that keeps nothing but errors.
struct Model : IServerData {
    std::string user_id() const override { return "42"; }
    bool ParseServerResponse(EServerMethod inApi, const std::string& inText) override
    {
        onAnswer(inApi);
        const Json data = Json::Parse(inText)["data"];
        error.reset();
        if (data.Has("error"))
            error = FromJson<ServerDatas::Error>(data["error"]);
        return data.IsObject();
    }
    std::function<void(EServerMethod)> onAnswer = [](EServerMethod) {};
};

/// The server's table of errors: each type has the code of its number, and the game's own codes their row.
struct Statics : IServerStatic {
    void Parse(const Json&) override {}
    std::optional<ErrorMsgs> GetErrorMsgs(int inCode) const override
    {
        if (inCode < 0)
            return ErrorMsgs{inCode, "OWN", own};
        return ErrorMsgs{inCode, "CODE", ErrorMsgs::Type(inCode)};
    }
    void GetServerUrl(std::string_view inApi, std::string& outUrl) const override
    {
        if (inApi == "attend/v1" && !attendance.empty())
            outUrl = attendance;
    }
    ErrorMsgs::Type own = ErrorMsgs::NONE;
    /// The address of a server for this call alone.
    std::string attendance;
};

std::string Answered(const Json& inData)
{
    return TestServer::Ok(ServerWire::WriteAnswer(1715043600000, inData), "Content-Type: custom/gzip\r\n");
}
std::string Refused(int inCode)
{
    return Answered(Json().Set("error", Json().Set("code", inCode)));
}

/// What the server was asked for, by name.
std::string Name(const std::string& inRequest)
{
    const size_t head = inRequest.find("\r\n\r\n");
    // A request that a log-in has ended on its way.
    if (head == inRequest.npos)
        return "ended";
    const auto parameters = ServerWire::ReadRequest(inRequest.substr(head + 4));
    return parameters ? parameters->back().second : "damaged";
}

/// Requests by name, to a server that answers as each test wants.
class Requests : public TestFrames {
protected:
    Requests()
    {
        Services.ShowFailure = [this](const std::string& inText, Callback<> inOnClosed) {
            shown = inText;
            closeMessage = inOnClosed;
        };
        Services.AskToRetry = [this](const std::string&, Callback<bool> inOnAnswer) { answer = inOnAnswer; };
        Services.GoToTitle = [this] { events += "title "; };
        Services.GoToMarket = [this] { events += "market "; };
        Services.Quit = [this] { events += "quit "; };
    }
    ~Requests() override { ServerRequestManager::Instance().sceneObject().DestroyNow(); }

    void Connect(TestServer& inServer)
    {
        ApiSpec::Instance().ServerUrl() = inServer.Address();
        ServerRequestManager::Instance().Initialize(statics, model);
    }
    /// Notes how it ended.
    void Send(const std::string& inName)
    {
        Server::userflag_get(inName).Send(
            {&model, [=, this](bool inIsSuccess) { events += inName + (inIsSuccess ? "+ " : "- "); }});
    }
    /// The events until nothing happens any more.
    const std::string& Run()
    {
        for (int quiet = 0; quiet < 10; ++quiet) {
            const size_t before = events.size();
            FrameLoop::Step();
            quiet = events.size() == before ? quiet : 0;
        }
        return events;
    }

    Model model;
    Statics statics;
    std::string events, shown;
    Callback<> closeMessage;
    Callback<bool> answer;

private:
    const Kept<GameServices> _services{Services};
    const Kept<ApiSpec> _spec{ApiSpec::Instance()};
};
} // namespace

// Also when a callback fails, and when it makes a request of its own.
TEST_F(Requests, FollowEachOther)
{
    HeardLog log;
    std::atomic<int> received = 0;
    TestServer server([&](const std::string&) { return ++received, Answered(Json::Object()); });
    Connect(server);
    Server::attend().Send({&model, [&](bool) {
                               Send("last");
                               FrameLoop::Steps(2);
                               EXPECT_EQ(received, 1) << "the next request waits for the callback's end";
                               throw std::runtime_error("a mistake");
                           }});
    Server::attend().Send();
    Send("a");
    Send("b");
    EXPECT_EQ(ServerRequestManager::Instance().callQueueCnt(), 3);
    EXPECT_EQ(Run(), "a+ b+ last+ ");
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"a mistake"});
}

TEST_F(Requests, ErrorsAreDealtWithAsTheServerSays)
{
    const struct {
        int type;
        const char *beforeAnswer, *after;
    } CASES[] = {
        {ErrorMsgs::NONE, "bad- next+ ", ""},
        {ErrorMsgs::PASS, "bad- next+ ", ""},
        {77, "bad- next+ ", ""},
        {ErrorMsgs::SHOWPOPUP_RETRY, "", "bad- next+ "},
        {ErrorMsgs::SHOWPOPUP_CONFIRM, "", "bad- next+ "},
        // The game ends here, or begins anew with another log-in.
        {ErrorMsgs::GOTO_TITLE, "", "title "},
        {ErrorMsgs::EXIT_GAME, "", "quit "},
        {ErrorMsgs::MIN_CLIENT_UPDATE, "", "market quit "},
        {ErrorMsgs::BLACK_LIST_USER, "", "quit "},
        {ErrorMsgs::INVALID_DEVICE_ID, "", "title "},
    };
    for (const auto& [type, beforeAnswer, after] : CASES) {
        TestServer server([&](const std::string& inRequest) {
            return Name(inRequest) == "bad" ? Refused(type) : Answered(Json::Object());
        });
        Connect(server);
        events.clear();
        Send("bad");
        Send("next");
        EXPECT_EQ(Run(), beforeAnswer) << type;
        events.clear();
        std::exchange(closeMessage, {})();
        std::exchange(answer, {})(false);
        EXPECT_EQ(Run(), after) << type;

        events.clear();
        Send("later");
        EXPECT_EQ(Run(), "later+ ") << type;
    }
}

// Whatever was asked for while the question was open comes after it.
TEST_F(Requests, ARetryIsTheSameRequestAndComesFirst)
{
    std::vector<std::string> received;
    TestServer server([&](const std::string& inRequest) {
        received.push_back(inRequest);
        return received.size() < 3 ? Refused(ErrorMsgs::SHOWPOPUP_RETRY) : Answered(Json::Object());
    });
    Connect(server);
    Send("a");
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(Run(), "");
        Send("later");
        answer(true);
    }
    EXPECT_EQ(Run(), "a+ later+ later+ ");
    EXPECT_EQ(received[1], received[0]);
    EXPECT_EQ(received[2], received[0]);
}

// Popups are cleared away at a stage's start, in the town's first load and on the way to the title.
TEST_F(Requests, GoOnWhenTheirQuestionVanishes)
{
    for (const auto type :
         {ErrorMsgs::SHOWPOPUP_RETRY, ErrorMsgs::SHOWPOPUP_CONFIRM, ErrorMsgs::GOTO_TITLE}) {
        TestServer server([&](const std::string& inRequest) {
            return Name(inRequest) == "bad" ? Refused(type) : Answered(Json::Object());
        });
        Connect(server);
        events.clear();
        Send("bad");
        Send("next");
        EXPECT_EQ(Run(), "") << type;
        answer = nullptr;
        closeMessage = nullptr;
        EXPECT_EQ(Run(), "bad- next+ ") << type;
    }
}

// Whatever comes between, and however long it takes.
TEST_F(Requests, ACallStaysTheSameRequestUntilItIsDone)
{
    std::vector<std::string> received;
    std::string reply;
    TestServer server([&](const std::string& inRequest) { return received.push_back(inRequest), reply; });
    Connect(server);
    const ServerCall call = Server::userflag_get("spent");
    const auto isOpenAfter = [&](const std::string& inReply) {
        reply = inReply;
        call.Send();
        Run();
        return call.IsOpen();
    };
    EXPECT_FALSE(call.IsOpen());
    EXPECT_TRUE(isOpenAfter(TestServer::Ok("")));
    Send("another");
    FrameLoop::Steps(int(61 / Clock::FixedDelta()));
    EXPECT_TRUE(isOpenAfter(TestServer::Ok("")));
    EXPECT_EQ(received.back(), received.front());
    Server::userflag_get("spent").Send();
    Run();
    EXPECT_NE(received.back(), received.front()) << "who makes another call wants it once more";
    EXPECT_FALSE(isOpenAfter(Answered(Json::Object())));
    EXPECT_TRUE(isOpenAfter(TestServer::Ok("")));
    EXPECT_FALSE(isOpenAfter(Refused(ErrorMsgs::PASS)));
    EXPECT_TRUE(isOpenAfter(TestServer::Ok("")));
    call.Send();
    ServerRequestManager::Instance().End();
    EXPECT_TRUE(call.IsOpen()) << "nobody knows what became of it";
    Connect(server);
    EXPECT_FALSE(call.IsOpen()) << "after a log-in";
}

// The server may have done it. While it can't be reached, the player hears nothing of these tries.
TEST_F(Requests, AfterOneThatWasGivenUpThePlayersGoodsAreReadAnew)
{
    std::atomic<bool> isSpoiled = true;
    TestServer server([&](const std::string&) { return Answered(isSpoiled ? Json(1) : Json::Object()); });
    model.onAnswer = [this](EServerMethod inApi) {
        events += inApi == EServerMethod::BATCH ? "(goods) " : "";
    };
    Connect(server);
    statics.own = ErrorMsgs::SHOWPOPUP_RETRY;
    const auto giveUp = [&](const ServerCall& inCall) {
        events.clear();
        isSpoiled = true;
        inCall.Send({&model, [this](bool) { events += "given up "; }});
        Send("next");
        Run();
        isSpoiled = false;
        std::exchange(answer, {})(false);
        return Run();
    };
    EXPECT_EQ(giveUp(Server::attend()), "given up (goods) next+ ");
    EXPECT_EQ(giveUp(Server::item_use(5, Json::Object())), "given up next+ ") << "kept until it is done";

    isSpoiled = true;
    events.clear();
    for (const char* name : {"a", "b"}) {
        Send(name);
        Run();
        std::exchange(answer, {})(false);
        Run();
    }
    isSpoiled = false;
    Send("c");
    Send("d");
    EXPECT_EQ(Run(), "a- (goods) b- c+ (goods) d+ ");
}

TEST_F(Requests, ABatchGoesToTheServerOfItsFirstCall)
{
    std::atomic<int> received = 0;
    TestServer server(Answered(Json::Object()));
    TestServer other([&](const std::string&) { return ++received, Answered(Json::Object()); });
    Connect(server);
    statics.attendance = other.Address();
    const Json attend = Server::attend().PublishToJsonClass();
    for (const Json& calls : {Json::Array().Add(attend), Json::Object().Add(attend)})
        MRVServer::batch(calls).Send({&model, [this](bool) { events += "done "; }});
    EXPECT_EQ(Run(), "done done ");
    EXPECT_EQ(received, 2);
}

TEST_F(Requests, WithoutAGoodAnswerTheGameHasErrorsOfItsOwn)
{
    const std::pair<std::string, const char*> CASES[] = {
        {"", ServerDatas::Error::UNREACHABLE},
        {"HTTP/1.1 503 Busy\r\nContent-Length: 0\r\n\r\n", ServerDatas::Error::UNREACHABLE},
        {Answered(Json::Object()).substr(0, 100), ServerDatas::Error::UNREACHABLE},
        {TestServer::Ok("", "Content-Type: text/html\r\n"), ServerDatas::Error::NO_ANSWER},
        {TestServer::Ok("{\"data\":{}}"), ServerDatas::Error::NO_ANSWER},
        {TestServer::Ok("no gzip", "Content-Type: custom/gzip\r\n"), ServerDatas::Error::NO_ANSWER},
        {TestServer::Ok("{\"data\":1}", "Content-Type: text/html\r\n"), ServerDatas::Error::NO_ANSWER},
        // Too long, packed or not.
        {Answered(Json().Set("notice", std::string(HttpRequest::LONGEST, 'x'))),
         ServerDatas::Error::NO_ANSWER},
        {TestServer::Ok("{\"data\":{}}" + std::string(HttpRequest::LONGEST, ' '),
                        "Content-Type: text/html\r\n"),
         ServerDatas::Error::UNREACHABLE},
    };
    HeardLog log;
    statics.own = ErrorMsgs::SHOWPOPUP_CONFIRM;
    for (const auto& [bytes, code] : CASES) {
        TestServer server(bytes);
        Connect(server);
        Send("a");
        for (shown.clear(); shown.empty();)
            FrameLoop::Step();
        EXPECT_EQ(model.error->code, code) << bytes.substr(0, 200);
        EXPECT_TRUE(shown.starts_with("OWN\n\n")) << shown;
        closeMessage();
        Run();
        ServerRequestManager::Instance().End();
    }
    EXPECT_EQ(events, "a- a- a- a- a- a- a- a- a- ");
}

// But of what the server answers to them: that another device plays now, or that the game is too old.
TEST_F(Requests, ThePlayerHearsNothingOfLostReports)
{
    std::string reply;
    std::atomic<int> asked = 0;
    TestServer server([&](const std::string&) { return ++asked, reply; });
    Connect(server);
    statics.own = ErrorMsgs::SHOWPOPUP_CONFIRM;
    for (const ServerCall& report :
         {Server::logs_stats("session"), Server::monitor_report("1.0.0", "phone", "log", "trace")})
        report.Send({&model, [this](bool) { events += "lost "; }});
    EXPECT_EQ(Run(), "lost lost ");
    EXPECT_EQ(shown, "");
    EXPECT_EQ(asked, 2) << "nothing has to be read anew";
    reply = Refused(ErrorMsgs::INVALID_DEVICE_ID);
    Server::logs_stats("session").Send();
    Run();
    EXPECT_NE(shown, "");
}

TEST_F(Requests, NobodyWaitsLongerThanFifteenSeconds)
{
    std::latch isGivenUp(1);
    TestServer server([&](const std::string&) {
        isGivenUp.wait();
        return Answered(Json::Object());
    });
    Connect(server);
    Send("slow");
    const double before = Clock::Now();
    while (events.empty())
        FrameLoop::Step();
    isGivenUp.count_down();
    EXPECT_EQ(events, "slow- ");
    EXPECT_EQ(model.error->code, ServerDatas::Error::NO_ANSWER);
    EXPECT_NEAR(Clock::Now() - before, 15, 2 * DELTA);
    ServerRequestManager::Instance().End();
}

TEST_F(Requests, ALogInForgetsThoseThatWait)
{
    TestServer server([](const std::string& inRequest) {
        return Name(inRequest) == "bad" ? Refused(ErrorMsgs::SHOWPOPUP_CONFIRM) : Answered(Json::Object());
    });
    Connect(server);
    Send("under way");
    Send("waiting");
    Connect(server);
    Send("a");
    Send("bad");
    EXPECT_EQ(Run(), "a+ ") << "an answer for the player before isn't this one's";
    Connect(server);
    Send("b");
    EXPECT_EQ(Run(), "a+ b+ ") << "no dialog is open any more";
}
