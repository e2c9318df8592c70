#include "server/client/local/KeptCalls.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/local/LocalDataManager.h"
#include "standin/server/GameWithServer.h"

// A coin for nothing: it shows at once when a request is done twice.
TEST_F(GameWithServer, AKeptCallIsDoneOnceAndConcernsNobodyElse)
{
    // Read from the real package, for all tests.
    MrvBuildSettings::Instance();
    package.Write("tables/item_package.json", R"([{"id":"7","cash":"0","item_ids":"1:0:1"}])");
    StartServer();
    bool isGuest = true;
    Services.IsGuest = [&] { return isGuest; };
    ASSERT_TRUE(Send(Server::init(std::nullopt, false)));
    const ServerModel& model = ServerModel::Instance();
    const int cash = model.user_attr->cash;
    LocalDataManager& file = LocalDataManager::Instance();
    file.Init(model.user_id());

    constexpr KeptCalls COINS(EServerMethod::PAYMENT_PACKAGE, "COINS");
    const ServerCall coin = Server::payment_package(7, "1", 1);
    host->Expect(GameServerHost::ETrouble::BROKEN_OFF);
    EXPECT_FALSE(Send(coin));
    COINS.Keep(coin);
    COINS.Keep(coin);
    file.Init("another");
    EXPECT_TRUE(COINS.IsEmpty());
    file.Init(model.user_id());
    ASSERT_EQ(COINS.All().size(), 1u);
    EXPECT_TRUE(Send(COINS.All()[0]));
    EXPECT_EQ(model.user_attr->cash, cash + 1);

    // By the time that he has an account, the server would lead him to the title for it.
    isGuest = false;
    EXPECT_TRUE(COINS.IsEmpty());
}
