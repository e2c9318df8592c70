#include "standin/server/GameServerHost.h"
#include "engine/TestFrames.h"
#include "engine/TestPackage.h"
#include "engine/network/HttpRequest.h"
#include <httplib.h>
#include <netinet/in.h>
#include <poll.h>
#include <unistd.h>

using ETrouble = GameServerHost::ETrouble;

namespace {
class OurServerHost : public TestFrames {
protected:
    OurServerHost() { host.lateSeconds = 0.05f; }

    /// What came back, and why not.
    struct Answer {
        std::string text, error;
    };
    static Answer Wait(const HttpRequest& inRequest)
    {
        while (!inRequest.IsDone())
            FrameLoop::Step();
        return {inRequest.Body(), inRequest.Error()};
    }
    Answer Get(const std::string& inPath) const { return Wait(HttpRequest::Get(host.Address() + inPath)); }
    Json Post(const std::string& inApi, const std::string& inBody) const
    {
        const Answer answer = Wait(HttpRequest::Post(host.Address() + "/" + inApi + "/v1", inBody));
        const auto text = ServerWire::ReadAnswer(ServerWire::PACKED, answer.text);
        return answer.error.empty() && text ? Json::Parse(*text)["data"] : Json();
    }
    std::string Body(ServerWire::Parameters inParameters)
    {
        inParameters.insert(inParameters.begin(), {{"dummy", std::to_string(++_time)}, {"device_id", "d"}});
        return ServerWire::WriteRequest(inParameters);
    }

    static int PortOf(const std::string& inAddress)
    {
        return *Text::ToInt(inAddress.substr(inAddress.rfind(':') + 1));
    }
    int Connect() const { return ConnectTo(host.Address()); }
    static int ConnectTo(const std::string& inAddress)
    {
        const int player = socket(AF_INET, SOCK_STREAM, 0);
        const sockaddr_in address{AF_INET, htons(uint16_t(PortOf(inAddress))), {htonl(INADDR_LOOPBACK)}};
        EXPECT_EQ(connect(player, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
        return player;
    }
    static void Say(int inSocket, const std::string& inText)
    {
        send(inSocket, inText.data(), inText.size(), MSG_NOSIGNAL);
    }
    /// Hangs up afterwards.
    static std::string StatusAt(int inSocket)
    {
        char line[12] = {};
        recv(inSocket, line, sizeof line, MSG_WAITALL);
        close(inSocket);
        return std::string(line + 9, 3);
    }

    const TestPackage package;
    GameServerHost host{GameServerHost::THIS_MACHINE, 0, (package.folder / "players.db").string()};

private:
    int _time = 0;
};
} // namespace

TEST_F(OurServerHost, RequestsMayGetLostBreakOffOrComeLate)
{
    const std::string id =
        Post("init", Body({{"platform_id", "p"}, {"device_id", "d"}}))["user_info"]["id"].Text();
    const auto setFlag = [&](const char* inValue) {
        return Body({{"user_id", id}, {"key", "k"}, {"value", inValue}});
    };
    const auto flag = [&] {
        return Post("userflag", Body({{"user_id", id}}))["user_flag_set"]["k"]["value"].Text();
    };
    const struct {
        ETrouble trouble;
        bool isDone, isAnswered;
    } CASES[] = {{ETrouble::LOST, false, false},
                 {ETrouble::DECLINED, false, true},
                 {ETrouble::BROKEN_OFF, true, false},
                 {ETrouble::LATE, true, true}};
    for (const auto& each : CASES) {
        Post("userflag/update", setFlag("before"));
        host.Expect(each.trouble);
        const std::string body = setFlag("after");
        const Json answer = Post("userflag/update", body);
        EXPECT_EQ(!answer.IsNothing(), each.isAnswered) << int(each.trouble);
        EXPECT_EQ(flag(), each.isDone ? "after" : "before") << int(each.trouble);
        // Sent once more, it is done, and not twice.
        EXPECT_EQ(Post("userflag/update", body)["user_flag_set"]["k"]["value"].Text(), "after");
    }
}

TEST_F(OurServerHost, FilesAreServedFromTheirOwnFolderOnly)
{
    package.Write("served/locale/ko.json", "{}");
    package.Write("secret.json", "{}");
    EXPECT_EQ(Get("/locale/ko.json?v=12").text, "{}");
    for (const char* path : {"/", "/locale", "/secret.json", "/../secret.json", "/%2e%2e/secret.json",
                             "//etc/passwd", "/locale/../../secret.json"})
        EXPECT_TRUE(Get(path).error.starts_with("404")) << path;
}

TEST_F(OurServerHost, TextsArePackedOnTheirWay)
{
    package.Write("served/map.txt", std::string(100'000, 'x'));
    const auto map = HttpRequest::Get(host.Address() + "/map.txt");
    EXPECT_EQ(Wait(map).text, std::string(100'000, 'x'));
    EXPECT_EQ(map.Header("Content-Encoding"), "gzip");
    EXPECT_EQ(map.Progress(), 1);
}

TEST_F(OurServerHost, WhatIsNoRequestIsAnswered)
{
    EXPECT_TRUE(Post("init", "").Has("error"));
    EXPECT_TRUE(Post("init", std::string(900'000, '&')).Has("error"));
    EXPECT_TRUE(Post("init", std::string(1'100'000, 'x')).IsNothing());
    EXPECT_TRUE(Post(std::string(8000, 'a'), "").IsNothing());
    EXPECT_TRUE(
        Post("init", Body({{"platform_id", "p"}, {"dummy", std::string(300'000, 'x')}})).Has("user_info"));
}

TEST_F(OurServerHost, DownloadsHaveTroublesOfTheirOwn)
{
    package.Write("served/a.txt", "apples");
    package.Write("served/b.txt", "beans");
    for (const ETrouble trouble : {ETrouble::LOST, ETrouble::DECLINED, ETrouble::BROKEN_OFF}) {
        host.ExpectDownload(trouble, "b.txt");
        EXPECT_EQ(Get("/a.txt").text, "apples");
        EXPECT_NE(Get("/b.txt").error, "") << int(trouble);
        EXPECT_EQ(Get("/b.txt").text, "beans");
    }
}

TEST_F(OurServerHost, ManyPlayersComeAtOnceAndSomeAreSlow)
{
    std::vector<int> players;
    for (int i = 0; i < 50; ++i)
        players.push_back(Connect());
    // When he is answered, the server has seen all those who haven't spoken yet.
    const int quick = Connect();
    Say(quick, "GET /nothing HTTP/1.1\r\n\r\n");
    EXPECT_EQ(StatusAt(quick), "404");
    for (const int player : players)
        Say(player, "GET /nothing HTTP/1.1\r\n");
    for (const int player : players)
        Say(player, "\r\n");
    for (const int player : players)
        EXPECT_EQ(StatusAt(player), "404");
}

// A byte now and then comes from each of them, and none reads its answer.
TEST_F(OurServerHost, WhoIsSlowKeepsNobodyOut)
{
    for (const char* begin : {"GET /nothing HTTP/1.1\r\nSlow: ",
                              "POST /slow HTTP/1.1\r\nExpect: 100-continue\r\nContent-Length: 9999\r\n\r\n",
                              "GET /large HTTP/1.1\r\n\r\n"}) {
        WebHost web(GameServerHost::THIS_MACHINE, 0);
        web.secondsForARequest = 0.5f;
        web.Post("/slow", [](auto&, auto&, auto&) {});
        web.Network().Get("/large", [](auto&, httplib::Response& outResponse) {
            outResponse.set_content_provider(1'000'000'000, "text/plain",
                                             [](size_t, size_t, httplib::DataSink& ioSink) {
                                                 const std::string part(100'000, 'x');
                                                 return ioSink.write(part.data(), part.size());
                                             });
        });
        web.Open();
        std::vector<int> slow;
        for (int i = 0; i < 40; ++i)
            Say(slow.emplace_back(ConnectTo(web.Address())), begin);
        const int player = ConnectTo(web.Address());
        Say(player, "GET /nothing HTTP/1.1\r\n\r\n");
        pollfd answer{player, POLLIN, 0};
        for (int moment = 0; moment < 1000 && poll(&answer, 1, 20) == 0; ++moment)
            for (const int each : slow)
                Say(each, "x");
        EXPECT_TRUE(answer.revents && StatusAt(player) == "404") << begin;
        for (const int each : slow)
            close(each);
    }
}

// The server would keep the head in its memory until it is whole.
TEST_F(OurServerHost, AHeadThatNeverEndsIsCutOff)
{
    WebHost web(GameServerHost::THIS_MACHINE, 0);
    web.secondsForARequest = 60;
    web.Open();
    const int player = ConnectTo(web.Address());
    Say(player, "GET /nothing HTTP/1.1\r\n");
    const std::string line = "More: " + std::string(1000, 'x') + "\r\n";
    int lines = 0;
    while (lines < 100'000 && send(player, line.data(), line.size(), MSG_NOSIGNAL) > 0)
        ++lines;
    EXPECT_LT(lines, 100'000);
    close(player);
}

// Each part that a request asks for would be a copy of the file.
TEST_F(OurServerHost, AFileIsSentInOnePiece)
{
    package.Write("served/a.txt", "apples");
    std::string parts = "0-1";
    for (const char* status : {"206", "416"}) {
        const int player = Connect();
        Say(player, Text::Format("GET /a.txt HTTP/1.1\r\nRange: bytes={0}\r\n\r\n", parts));
        EXPECT_EQ(StatusAt(player), status);
        parts += ",0-";
    }
}

// The server would have to read the whole body to learn that it is too long.
TEST_F(OurServerHost, ABodyThatHidesItsLengthIsNotRead)
{
    for (const auto& [header, status] : {std::pair{"Transfer-Encoding: chunked", "411"},
                                         {"Host: here", "411"},
                                         {"Content-Length: 9\r\nContent-Encoding: gzip", "415"}}) {
        const int player = Connect();
        Say(player, Text::Format("POST /init/v1 HTTP/1.1\r\n{0}\r\n\r\n", header));
        EXPECT_EQ(StatusAt(player), status) << header;
    }
}

TEST_F(OurServerHost, TwoServersDontShareAPort)
{
    EXPECT_THROW(GameServerHost(GameServerHost::THIS_MACHINE, PortOf(host.Address()),
                                (package.folder / "others.db").string()),
                 std::runtime_error);
}
