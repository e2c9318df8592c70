#include "engine/TestFrames.h"
#include "engine/TestPackage.h"
#include "engine/files/Worker.h"
#include "engine/network/HttpRequest.h"
#include "foundation/GameServices.h"
#include "foundation/ProjectExtensions.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/client/request/ApiSpec.h"
#include "server/client/request/ServerRequestManager.h"
#include "server/data/statics/Statics.h"
#include "standin/server/GameServerHost.h"
#include "standin/server/ServerTables.h"

namespace {
/// Our server, with tables that can be changed between the starts of the game.
class LogInTest : public TestFrames {
protected:
    LogInTest()
    {
        // They put their own answers into `Services` when they are made.
        ServerModel::Instance();
        package.Write("tables/systems.json", R"([{"key":"heart_max","value":"5"}])");
        package.Write("tables/item.json", R"([{"id":1,"name":"AXE"}])");
        package.Write("tables/locale.json",
                      R"({"en":"{server}/locale/en.json?1","ko":"{server}/locale/ko.json?1"})");
        package.Write("served/locale/en.json", R"([{"key":"AXE","data":"Axe"},{"key":1},{"key":2},{"key":3},
            {"key":4},{"key":5},{"key":6},{"key":7},{"key":8},{"key":9},{"key":10}])");
    }
    ~LogInTest() override
    {
        ServerRequestManager::Instance().sceneObject().DestroyNow();
        ServerModel::Instance().Clear();
        Worker::Finish();
        std::filesystem::remove(Statics::CacheFile());
        Services = {};
        ApiSpec::Instance() = _spec;
    }

    /// Starts the game and its server, logs in, and gives the versions that the game had before.
    std::string Start()
    {
        // Tables with the server's address in them would change with its port.
        const std::string address = host ? host->Address() : ":0";
        host.reset();
        host.emplace(GameServerHost::THIS_MACHINE, *Text::ToInt(address.substr(address.rfind(':') + 1)),
                     (package.folder / "players.db").string());
        ApiSpec::Instance().ServerUrl() = host->Address() + "/";
        statics = std::make_unique<Statics>();
        ServerRequestManager::Instance().Initialize(*statics, ServerModel::Instance());
        Services.SignedInUser = [] { return GameServices::SocialUser{"g_7"}; };
        const std::string versions = statics->GetLocalSavedVersions();
        bool isDone = false;
        Server::init(versions, false).Send(Callback<bool>::Free([&](bool inIsSuccess) {
            EXPECT_TRUE(inIsSuccess);
            isDone = true;
        }));
        while (!isDone)
            FrameLoop::Step();
        return versions;
    }

    TestPackage package;
    std::optional<GameServerHost> host;
    std::unique_ptr<Statics> statics;

private:
    const ApiSpec _spec = ApiSpec::Instance();
};
} // namespace

TEST_F(LogInTest, OnlyChangedTablesAreSentAgain)
{
    EXPECT_EQ(Start(), R"({"0":0})");
    const std::string received = statics->GetVersions();
    EXPECT_EQ(statics->item.Find(1)->name, "AXE");

    const Json second = Json::Parse(Start());
    EXPECT_EQ(second["item"].Text(), Json::Parse(received)["item"].Text());
    package.Write("tables/item.json", R"([{"id":1,"name":"HAMMER"}])");
    EXPECT_EQ(Json::Parse(Start()), second);
    EXPECT_EQ(statics->item.Find(1)->name, "HAMMER");
    EXPECT_FALSE(Json::Parse(statics->GetVersions()).Has("systems"));
    EXPECT_EQ(Services.SystemValue("heart_max"), "5");
}

TEST_F(LogInTest, TextsComeInThePlayersLanguage)
{
    Start();
    EXPECT_FALSE(statics->locale.IsLatestVersion());
    const std::string url = statics->locale.GetUrl();
    const auto www = HttpRequest::Get(url);
    while (!www.IsDone())
        FrameLoop::Step();
    LocaleUrl::SetLocale(url, www.Body());
    EXPECT_TRUE(statics->locale.IsLatestVersion());
    EXPECT_EQ(ProjectExtensions::Locale("AXE"), "Axe");

    const ServerTables tables("http://here");
    const Json english = tables.ChangedSince({}, "English")["locale"],
               korean = tables.ChangedSince({}, "Korean")["locale"];
    EXPECT_EQ(korean["data"]["ko"].Text(), "http://here/locale/ko.json?1");
    EXPECT_NE(english["version"].Text(), korean["version"].Text());
}
