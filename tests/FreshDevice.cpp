#include "KillableTest.h"
#include "LongRun.h"
#include "base/Random.h"
#include "engine/Scenes.h"
#include "engine/draw/Screen.h"
#include "engine/files/Disk.h"
#include "engine/files/Worker.h"
#include "engine/input/Input.h"
#include "foundation/GameServices.h"
#include "foundation/iso/IsoConfig.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/local/LocalDataConfig.h"
#include "server/client/request/ApiSpec.h"
#include "ui/MrvPopupManagerSpec.h"

namespace {
/// Each test plays on a new device, which is thrown away after it. Others run in other processes meanwhile.
class FreshDevice {
public:
    void Begin()
    {
        // No game has started on the device yet that would answer what `Services` asks, or has left anything
        // standing.
        Services = {};
        ClearScenes();
        // A killed process that had the same number has left its device behind.
        ThrowAway();
        // Another folder each time: who remembers what a file said goes by its name.
        const std::string fresh = (_home / std::to_string(++_count)).string();
        const char* kept = std::getenv(KillableTest::DEVICE);
        Disk::SetHome(kept ? kept : fresh);
        for (const auto& [name, value] : _environment)
            value ? setenv(name, value->c_str(), true) : unsetenv(name);
        tzset();
        // A stage lets only one finger count.
        Input::SetMultiTouch(true);
        // The last test may have tried another shape.
        Screen::SetSize(int(Screen::DESIGN.x), int(Screen::DESIGN.y));
        // The same numbers for each test, whichever ran before it; others with --gtest_shuffle.
        Random::Seed(uint64_t(testing::UnitTest::GetInstance()->random_seed()));
    }
    void ThrowAway() const
    {
        Worker::Finish();
        std::filesystem::remove_all(_home);
    }

private:
    static void ClearScenes()
    {
        MrvSingletonManager::RemoveAll();
        std::vector<Ref<SceneObject>> left;
        Scenes::ForEachTop([&](SceneObject& inTop) {
            // A `Singleton` that is destroyed doesn't come back.
            if (!inTop.Name().starts_with("(singleton)"))
                left.push_back(inTop);
        });
        for (const Ref<SceneObject>& object : left)
            if (object)
                object->DestroyNow();
    }

    const std::filesystem::path _home =
        std::filesystem::temp_directory_path() / ("puzzle-game-test-" + std::to_string(getpid()));
    int _count = 0;
    struct Variable {
        const char* name;
        std::optional<std::string> value =
            std::getenv(name) ? std::optional<std::string>(std::getenv(name)) : std::nullopt;
    };
    /// Its language, its time zone and its way to the web.
    const Variable _environment[3] = {{"LC_ALL"}, {"TZ"}, {"http_proxy"}};
} DEVICE;

struct AtEachTest : testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override
    {
        // Ends the process of a test that would run for ever, so that it is told. Long runs may take hours.
        alarm(unsigned(Rounds(20 * 60, 0)));
        DEVICE.Begin();
    }
};
/// A death test's own process hears of no test that starts.
struct AtEachProcess : testing::Environment {
    void SetUp() override
    {
        // Read once, and not from the package that a test makes for itself.
        MrvBuildSettings::Instance();
        ApiSpec::Instance();
        IsoConfig::Instance();
        MrvPopupManagerSpec::Instance();
        LocalDataConfig::Instance();
        DEVICE.Begin();
    }
    void TearDown() override { DEVICE.ThrowAway(); }
};
const bool IS_LISTENING = (testing::UnitTest::GetInstance()->listeners().Append(new AtEachTest),
                           testing::AddGlobalTestEnvironment(new AtEachProcess));
} // namespace
