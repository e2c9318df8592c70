/*
 * Checks how the deploy level chooses version and tester rights, that attribution starts once, and
 * that the manifest check reports what an app lacks. The fixture replaces the global build
 * settings with fresh ones that hold three different versions, and puts the old ones back at the
 * end. Within a test, the deploy level is set before the question that depends on it.
 */
#include "foundation/settings/MrvBuildSettings.h"
#include "engine/TestFrames.h"
#include "engine/files/Disk.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/MrvAttributionConfiguration.h"
#include <filesystem>

namespace {
/// A build of its own, until the end of the test.
class Build : public TestFrames {
protected:
    Build()
    {
        // The assignment yields the global instance, so settings refers to it and not to a copy.
        // The old values are already in _before, which is initialized ahead of this body.
        auto& settings = MrvBuildSettings::Instance() = {};
        settings.dev_clientVersion = "1.0.1";
        settings.stage_clientVersion = "1.0.2";
        settings.service_clientVersion = "1.0.3";
    }
    ~Build() override { MrvBuildSettings::Instance() = _before; }

private:
    const MrvBuildSettings _before = MrvBuildSettings::Instance();
};

struct HeardService : AttributionService {
    void Start(const Settings& inSettings) override { starts.push_back(inSettings); }
    void Send(const std::string&, const std::string&) override {}
    // Static, so the test can read it without reaching into the service, which is owned by
    // Current.
    static inline std::vector<Settings> starts;
};
} // namespace

TEST_F(Build, TheDeployLevelChoosesTheVersion)
{
    using Settings = MrvBuildSettings;
    const struct {
        Settings::DEPLOY deploy;
        const char *level, *refined, *version;
        bool isDev, isService;
    } CASES[] = {{Settings::DEV, "DEV", "DEV", "1.0.1", true, false},
                 {Settings::DEV_STABLE, "DEV_STABLE", "DEV", "1.0.1", true, false},
                 {Settings::STAGE, "STAGE", "STAGE", "1.0.2", false, false},
                 {Settings::SERVICE, "SERVICE", "SERVICE", "1.0.3", false, true}};
    // The versions differ by level, so a wrong choice shows. DEV_STABLE is the row where level and
    // refined level part: it counts as DEV and uses that version.
    for (const auto& each : CASES) {
        Settings::Instance().deploy = each.deploy;
        EXPECT_EQ(Settings::DEPLOY_LEVEL(), each.level);
        EXPECT_EQ(Settings::REFINED_DEPLOY_LEVEL(), each.refined);
        EXPECT_EQ(Settings::CLIENT_VERSION(), each.version);
        EXPECT_EQ(Settings::IsDev(), each.isDev);
        EXPECT_EQ(Settings::IsService(), each.isService);
    }
}

TEST_F(Build, OnlyDevelopmentBuildsHaveTesters)
{
    GameConfig::SetDevTester(true);
    EXPECT_TRUE(GameConfig::DEV_TESTER());
    MrvBuildSettings::Instance().deploy = MrvBuildSettings::STAGE;
    // The tester flag is still set; the STAGE level alone turns the answer to false.
    EXPECT_FALSE(GameConfig::DEV_TESTER());
    // The flag isn't part of the settings the fixture restores, so the test resets it.
    GameConfig::SetDevTester(false);
}

TEST_F(Build, AttributionStartsOnce)
{
    MrvBuildSettings::Instance().deploy = MrvBuildSettings::SERVICE;
    // Has to be in place before the frame step, after which the start is expected.
    AttributionService::Current = std::make_unique<HeardService>();
    HeardLog log;
    const Ref<SceneObject> first = SceneObject::Create("A"), second = SceneObject::Create("B");
    first->AddComponent<MrvAttributionConfiguration>();
    second->AddComponent<MrvAttributionConfiguration>();
    FrameLoop::Step();
    EXPECT_EQ(HeardService::starts.size(), 1u);
    EXPECT_EQ(HeardService::starts.at(0).logLevel, AttributionService::ERROR);
    // The first component stays and gives its object a new name, while the second one's object is
    // gone after the same frame.
    EXPECT_EQ(first->Name(), "MrvAttributionConfiguration");
    EXPECT_FALSE(second);
    first->Destroy();
    AttributionService::Current = nullptr;
}

TEST_F(Build, ManifestCheckNamesWhatTheAppLacks)
{
    const std::filesystem::path before = std::filesystem::current_path(),
                                folder = Disk::DataFolder() + "/manifest";
    std::filesystem::create_directories(folder);
    // The configuration is looked up relative to the working directory, so the test moves into its
    // own folder and goes back at the end.
    std::filesystem::current_path(folder);
    // The folder has no configuration yet, which is an error and not an empty result.
    EXPECT_THROW(MrvBuildSettings::CheckLibsAndroidManifest({}, {}, {}, {}), std::runtime_error);
    // The entry "push:2" leads to the folder push/v2 below the extensions directory.
    Disk::Write(folder / "build.config.d/config.json", R"({"Android":{"extensions":["push:2"]}})");
    MrvBuildSettings::BUILD_EXTENSIONS_DIR = folder;
    Disk::Write(folder / "push/v2/android/AndroidManifest.txt", R"(uses-permission :
INTERNET
VIBRATE
permission :
C2D_MESSAGE : signature
application :
<service
 android:name = "push.Service" android:exported="false"/>
)");
    HeardLog log;
    MrvBuildSettings::CheckLibsAndroidManifest({"INTERNET", "VIBRATE"}, {"C2D_MESSAGE"}, {},
                                               {"push.Service"});
    // The lists cover everything the extension's manifest asks for, so nothing is logged.
    EXPECT_TRUE(log.Lines().empty());
    MrvBuildSettings::CheckLibsAndroidManifest({"INTERNET"}, {"C2D_MESSAGE"}, {}, {});
    // One message per extension, grouped by section. VIBRATE and the service were left out of the
    // last call and appear; INTERNET and C2D_MESSAGE were given and don't.
    EXPECT_EQ(log.Lines(), std::vector<std::string>{R"(push:2
-----------------------
application : 
<service
 android:name = "push.Service" android:exported="false"/>

uses-permission : 
VIBRATE

)"});
    std::filesystem::current_path(before);
}
