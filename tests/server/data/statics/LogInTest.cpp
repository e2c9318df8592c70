#include "engine/files/Disk.h"
#include "engine/files/Worker.h"
#include "engine/network/HttpRequest.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/data/statics/Statics.h"
#include "standin/server/GameWithServer.h"
#include "standin/server/ServerTables.h"

namespace {
/// Our server, with tables that can be changed between the starts of the game.
class LogInTest : public GameWithServer {
protected:
    LogInTest()
    {
        package.Write("tables/systems.json", R"([{"key":"heart_max","value":"5"}])");
        package.Write("tables/item.json", R"([{"id":1,"name":"AXE"}])");
        package.Write("tables/locale.json",
                      R"({"en":"{server}/locale/en.json?1","ko":"{server}/locale/ko.json?1"})");
        package.Write("served/locale/en.json", R"([{"key":"AXE","data":"Axe"},{"key":1},{"key":2},{"key":3},
            {"key":4},{"key":5},{"key":6},{"key":7},{"key":8},{"key":9},{"key":10}])");
    }

    /// Starts the game and its server, logs in, and gives the versions that the game had before.
    std::string Start()
    {
        statics = std::make_unique<Statics>();
        StartServer(*statics);
        const std::string versions = statics->GetLocalSavedVersions();
        EXPECT_TRUE(Send(Server::init(versions, false)));
        return versions;
    }

    std::unique_ptr<Statics> statics;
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

TEST_F(LogInTest, ADamagedCopyHealsItself)
{
    Start();
    const Json whole = Json::Parse(Start());
    Worker::Finish();
    const std::string copy = *Disk::Read(Statics::CacheFile());
    for (const size_t length : {size_t(0), copy.size() / 2, copy.size() - 1}) {
        Worker::Finish();
        Disk::Write(Statics::CacheFile(), copy.substr(0, length));
        EXPECT_EQ(Start(), R"({"0":0})") << length;
        EXPECT_EQ(statics->item.size(), 1u);
        EXPECT_EQ(Json::Parse(Start()), whole);
    }
}

TEST_F(LogInTest, TextsComeInThePlayersLanguage)
{
    setenv("LC_ALL", "en_US", true);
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
