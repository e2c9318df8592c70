#include "server/data/statics/Statics.h"
#include "base/HeardLog.h"
#include "engine/TestPackage.h"
#include "engine/files/Disk.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/settings/MrvBuildSettings.h"
#include <gtest/gtest.h>

namespace {
/// A device that starts the game again and again; each start has its own `Statics`.
class StaticsTest : public testing::Test {
protected:
    StaticsTest()
    {
        // Read from the real package, for all tests.
        MrvBuildSettings::Instance();
        package.Write("Statics/none.json", "{}");
    }
    ~StaticsTest() override { Services = {}; }

    static void Receive(Statics& ioStatics, std::string_view inTables)
    {
        ioStatics.Parse(Json::Parse(inTables));
    }

    TestPackage package;
};

constexpr const char* TABLES =
    R"({"item":{"version":3,"data":[{"id":1,"name":"a"},{"id":2},{"id":1,"name":"b"}]},
    "systems":{"version":"4","data":[{"key":"heart_max","value":"5"}]}})";
} // namespace

TEST_F(StaticsTest, TheDeviceTellsWhichVersionsItHas)
{
    Statics first;
    EXPECT_EQ(first.GetLocalSavedVersions(), R"({"0":0})");
    Receive(first, TABLES);

    Statics second;
    EXPECT_EQ(Json::Parse(second.GetLocalSavedVersions()), Json::Parse(R"({"item":"3","systems":"4"})"));
    EXPECT_EQ(second.item.size(), 2u);
    EXPECT_EQ(second.item.begin()->second.name, "b");
    Receive(second, R"({"systems":{"version":5,"data":[{"key":"heart_max","value":"7"}]}})");
    EXPECT_EQ(Services.SystemValue("heart_max"), "7");
    EXPECT_EQ(Services.SystemValue("heart_min"), std::nullopt);

    Statics third;
    EXPECT_EQ(Json::Parse(third.GetLocalSavedVersions()), Json::Parse(R"({"item":"3","systems":"5"})"));
    EXPECT_EQ(third.item.Find(1)->name, "b");
}

// The player keeps the rows until the next start.
TEST_F(StaticsTest, AnEmptyTableEmptiesOnlyTheCopy)
{
    Statics now;
    now.GetLocalSavedVersions();
    Receive(now, TABLES);
    now.GetLocalSavedVersions();
    Receive(now, R"({"item":{"version":4,"data":[]}})");
    EXPECT_EQ(now.item.size(), 2u);
    EXPECT_EQ(now.GetVersions(), R"({"item":4})");

    Statics next;
    next.GetLocalSavedVersions();
    EXPECT_TRUE(next.item.empty());
    EXPECT_EQ(next.systems.size(), 1u);
}

// Any answer may bring one, while the live events and an open shop hold some of the old.
TEST_F(StaticsTest, WhoHoldsARowKeepsItWhenItsTableComesAnew)
{
    Statics statics;
    Receive(statics, TABLES);
    const auto* held = statics.item.Find(1);
    for (const char* name : {"c", "d", "e"}) {
        Receive(statics, Text::Replace(R"({"item":{"data":[{"id":1,"name":"NEW"},{"id":2}]}})", "NEW", name));
        EXPECT_EQ(held->name, "b");
        EXPECT_EQ(statics.item.Find(1)->name, name);
    }
}

TEST_F(StaticsTest, ADamagedCopyIsNone)
{
    Disk::Write(Statics::CacheFile(), "{\"item\"");
    HeardLog log;
    Statics now;
    EXPECT_EQ(now.GetLocalSavedVersions(), R"({"0":0})");
    EXPECT_EQ(log.Lines().size(), 1u);
    package.Write("Statics/Statics.json", TABLES);
    EXPECT_EQ(Json::Parse(now.GetLocalSavedVersions())["item"].Text(), "3");
}

TEST_F(StaticsTest, RowsAreForSomeVersionsAndStores)
{
    auto& version = MrvBuildSettings::Instance().dev_clientVersion;
    const std::string before = std::exchange(version, "2.0.1");
    const std::tuple<const char*, int, const char*, bool> ROWS[] = {
        {"2.0.0", 1, "google", true},     {"2.0.1", 0, "onestore, google", true},
        {"2.0.1", 1, "google", false},    {"2.10.0", -1, "google", true},
        {"2.0.0", 1, "onestore", false},  {"", 1, "google", true},
        {"2.0.0", 1, "googleplay", false}};
    for (const auto& [target, chk, market, isEnabled] : ROWS) {
        ServerStatics::Stage stage;
        stage.version = target;
        stage.chk = chk;
        stage.market = market;
        EXPECT_EQ(stage.CheckEnabled(), isEnabled) << target << ' ' << chk << ' ' << market;
    }
    version = before;
}

TEST_F(StaticsTest, OfSeveralFilesTheLowestVersionIsTaken)
{
    auto& files = Statics::Instance().data_url;
    files.Fill(Json::Parse(R"([{"id":1,"group":"tiled","version":"1.10.0"},
        {"id":2,"group":"tiled","version":"1.2.0"},{"id":3,"group":"tiled","version":"1.2.0"}])"));
    EXPECT_EQ(DataUrlExtension::Get(files, "tiled")->id, 2);
    EXPECT_EQ(DataUrlExtension::Get(files, "lua"), nullptr);
    files.clear();
}

TEST_F(StaticsTest, TextsAreKeptForTheirAddress)
{
    setenv("LC_ALL", "ko_KR", true);
    LocaleUrl locale;
    const std::string url = "http://here/locale/ko_1.json";
    for (const char* builtIn : {"Statics/ko.json", "Statics/en.json"})
        package.Write(builtIn, R"({"BT_YES":"Yes"})");
    EXPECT_FALSE(LocaleUrl::LoadFromLocal(url));
    EXPECT_EQ(LocaleUrl::FindText("BT_YES"), "Yes");

    locale.ko = url;
    HeardLog log;
    for (const char* broken : {"", "<html>"})
        LocaleUrl::SetLocale(url, broken);
    EXPECT_FALSE(locale.IsLatestVersion());
    EXPECT_EQ(LocaleUrl::FindText("BT_YES"), "Yes");
    // So few texts serve, but are loaded again at the next start.
    LocaleUrl::SetLocale(url, R"({"BT_YES":"Aye"})");
    EXPECT_EQ(LocaleUrl::FindText("BT_YES"), "Aye");
    EXPECT_FALSE(locale.IsLatestVersion());

    Json texts = Json::Array();
    for (int i = 0; i < 11; ++i)
        texts.Add(Json().Set("key", "K" + std::to_string(i)).Set("data", i));
    LocaleUrl::SetLocale(url, texts.ToText());
    EXPECT_TRUE(locale.IsLatestVersion());
    EXPECT_TRUE(LocaleUrl::LoadFromLocal(url));
    EXPECT_EQ(LocaleUrl::FindText("K10"), "10");
    EXPECT_EQ(LocaleUrl::GetText("BT_YES"), "BT_YES");

    // A damaged copy is loaded anew.
    Disk::Write(Disk::CacheFolder() + "/" + ExtensionMethod::MD5("ko_1_jsonko"), "{");
    EXPECT_FALSE(locale.IsLatestVersion());
}
