#include "app/scenes/LoadingManager.h"
#include "app/startup/AppServices.h"
#include "app/startup/TitleObjects.h"
#include "app/startup/TitleSceneMain.h"
#include "base/Log.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "engine/files/Preferences.h"
#include "engine/files/Worker.h"
#include "foundation/settings/ResourceName.h"
#include "server/client/request/ApiSpec.h"
#include "standin/desktop/Desktop.h"
#include "standin/server/GameServerHost.h"
#include <benchmark/benchmark.h>
#include <filesystem>
#include <unistd.h>

namespace {
// The very first start on a device, without saved files or compiled shaders, until the game has drawn its
// first frame, saved it as a picture and ended.
void StartToFirstFrame(benchmark::State& inState)
{
    namespace fs = std::filesystem;
    const fs::path game = fs::read_symlink("/proc/self/exe").parent_path() / "game";
    const fs::path home = fs::temp_directory_path() / ("puzzle-game-start-" + std::to_string(getpid()));
    const std::string command = Text::Format(
        "XDG_DATA_HOME='{1}' XDG_CACHE_HOME='{1}' '{0}' --frames 1 --picture '{1}/first.png' >/dev/null 2>&1",
        game.string(), home.string());
    for (auto _ : inState) {
        fs::create_directories(home);
        const bool hasDrawn = std::system(command.c_str()) == 0;
        fs::remove_all(home);
        if (!hasDrawn) {
            inState.SkipWithError("the game drew no picture");
            break;
        }
    }
}
BENCHMARK(StartToFirstFrame)->Unit(benchmark::kMillisecond)->UseRealTime();

/// False when it gets stuck.
bool PassTitle()
{
    LoadingManager::Instance().sceneObject().DestroyNow();
    TitleSceneMain::IsInitialized = false;
    Scenes::Load(ResourceName::SCENE_TITLE);
    for (int frame = 0; frame < 3600 && !TitleSceneMain::IsInitialized; ++frame) {
        FrameLoop::Step();
        if (const auto title = Scenes::FindComponent<TitleSceneMain>())
            if (title->sceneObject().Find("_loginSNSButton")->IsActive())
                title->OnLoginButton();
    }
    return TitleSceneMain::IsInitialized;
}

// All steps of the title for a player who was here before, with the server's share of the work. Frames don't
// wait for the clock, and nothing is drawn.
void TitleAtASecondStart(benchmark::State& inState)
{
    const auto home =
        std::filesystem::temp_directory_path() / ("puzzle-game-title-" + std::to_string(getpid()));
    Disk::SetHome(home.string());
    const Log::Handler log = Log::SetHandler([](ELogType, std::string_view) {});
    {
        const GameServerHost host(GameServerHost::THIS_MACHINE, 0);
        ApiSpec::Instance().ServerUrl() = host.Address() + "/";
        Desktop::Install();
        ProvideAppServices();
        Clock::FixDelta(1 / 60.0f);
        TitleSceneLoader::HasShownLogos = true;
        for (const char* agreement : {"MRV.RequestPermission", "MRV.PolicyAgreement"})
            Preferences::Set(agreement, 1);
        bool isThrough = PassTitle();
        for (auto _ : inState)
            isThrough = isThrough && PassTitle();
        if (!isThrough)
            inState.SkipWithError("the title got stuck");
        LoadingManager::Instance().sceneObject().DestroyNow();
        Scenes::Unload(ResourceName::SCENE_TITLE);
        FrameLoop::Step();
    }
    Log::SetHandler(log);
    Worker::Finish();
    std::filesystem::remove_all(home);
}
BENCHMARK(TitleAtASecondStart)->Unit(benchmark::kMillisecond)->UseRealTime();
} // namespace
