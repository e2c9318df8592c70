#include "standin/server/GameWithServer.h"

using ETrouble = GameServerHost::ETrouble;

namespace {
/// Whatever goes wrong, the player is asked whether to try again.
struct AlwaysAsk : IServerStatic {
    void Parse(const Json&) override {}
    std::optional<ServerDatas::ErrorMsgs> GetErrorMsgs(int inCode) const override
    {
        return ServerDatas::ErrorMsgs{inCode, "", ServerDatas::ErrorMsgs::SHOWPOPUP_RETRY};
    }
};

class TroubledServer : public GameWithServer {
protected:
    TroubledServer()
    {
        // A coin for nothing: it shows at once when a request is done twice, or never.
        package.Write("tables/item_package.json", R"([{"id":"7","cash":"0","item_ids":"1:0:1"}])");
        StartServer(statics);
        Services.AskToRetry = [this](const std::string&, Callback<bool> inOnAnswer) {
            ++retries;
            inOnAnswer(true);
        };
    }
    ~TroubledServer() override { Clock::SetScale(1); }

    /// The player's money, as the server says at a log-in.
    static int CashAtLogIn()
    {
        EXPECT_TRUE(Send(Server::init(std::nullopt, false)));
        return ServerModel::Instance().user_attr->cash;
    }

    AlwaysAsk statics;
    int retries = 0;
};
} // namespace

TEST_F(TroubledServer, EveryRequestIsDoneOnceAndInOrder)
{
    constexpr int REQUESTS = 1000;
    const int before = CashAtLogIn();

    // Every tenth has trouble on its way. To wait for the late ones takes a while, so they are few.
    constexpr ETrouble TROUBLES[] = {ETrouble::LOST, ETrouble::BROKEN_OFF, ETrouble::DECLINED};
    for (int i = 0; i < REQUESTS / 9; ++i) {
        for (int good = 0; good < 9; ++good)
            host->Expect(ETrouble::NONE);
        host->Expect(i % 20 == 0 ? ETrouble::LATE : TROUBLES[i % 3]);
    }
    // The game's fifteen seconds pass in a twentieth.
    host->lateSeconds = 0.1f;
    Clock::FixDelta(0);
    Clock::SetScale(300);

    int done = 0;
    for (int i = 0; i < REQUESTS; ++i)
        Server::payment_package(7, "1", 1).Send(Callback<bool>::Free([&, i](bool inIsSuccess) {
            EXPECT_TRUE(inIsSuccess);
            EXPECT_EQ(done++, i);
            EXPECT_EQ(ServerModel::Instance().user_attr->cash, before + done);
        }));
    while (done < REQUESTS)
        FrameLoop::Step();
    EXPECT_GE(retries, REQUESTS / 10);
    EXPECT_EQ(CashAtLogIn(), before + REQUESTS);
}
