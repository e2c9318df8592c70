#include "Allocations.h"
#include "PixelClock.h"
#include "app/scenes/LoadingManager.h"
#include "app/startup/AppServices.h"
#include "app/startup/TitleObjects.h"
#include "app/startup/TitleSceneMain.h"
#include "base/Log.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "engine/draw/Gpu.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Recording.h"
#include "engine/draw/Screen.h"
#include "engine/files/Preferences.h"
#include "engine/files/Worker.h"
#include "foundation/GameServices.h"
#include "foundation/settings/ResourceName.h"
#include "server/client/local/UserDataManager.h"
#include "server/client/model/ServerModel.h"
#include "server/client/request/ApiSpec.h"
#include "server/data/statics/Statics.h"
#include "standin/desktop/Desktop.h"
#include "standin/server/GameServerHost.h"
#include "standin/server/PlayerCall.h"
#include "story/missions/MissionEventManager.h"
#include "ui/PopupManager.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/town/WorldMapManager.h"
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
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
        R"(XDG_DATA_HOME="{1}" XDG_CACHE_HOME="{1}" "{0}" --frames 1 --picture "{1}/first.png" >/dev/null 2>&1)",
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

/// A device on which the game has been started once, with a server of its own.
class Device {
public:
    Device()
    {
        ApiSpec::Instance().ServerUrl() = _host.Address() + "/";
        Desktop::Install();
        ProvideAppServices();
        Clock::FixDelta(1 / 60.0f);
        TitleSceneLoader::HasShownLogos = true;
        for (const char* agreement : {"MRV.RequestPermission", "MRV.PolicyAgreement"})
            Preferences::Set(agreement, 1);
        isThrough = PassTitle();
    }
    ~Device()
    {
        LoadingManager::Instance().sceneObject().DestroyNow();
        Scenes::Unload(Scenes::ActiveName());
        FrameLoop::Step();
        Log::SetHandler(_log);
        Worker::Finish();
        std::filesystem::remove_all(_home);
    }
    GameServer& Server() { return _host.Server(); }
    bool isThrough = false;

private:
    static std::string NewHome()
    {
        const auto home =
            std::filesystem::temp_directory_path() / ("puzzle-game-title-" + std::to_string(getpid()));
        Disk::SetHome(home.string());
        return home.string();
    }
    const std::string _home = NewHome();
    const Log::Handler _log = Log::SetHandler([](ELogType, std::string_view) {});
    GameServerHost _host{GameServerHost::THIS_MACHINE, 0};
};

// All steps of the title for a player who was here before, the town's load and the server's share of the work
// among them. Frames don't wait for the clock, and nothing is drawn.
void TitleAtASecondStart(benchmark::State& inState)
{
    Device device;
    for (auto _ : inState)
        device.isThrough = device.isThrough && PassTitle();
    if (!device.isThrough)
        inState.SkipWithError("the title got stuck");
}
BENCHMARK(TitleAtASecondStart)->Unit(benchmark::kMillisecond)->UseRealTime();

/// With all areas open and everything in them awake. False when the player doesn't get there.
bool EnterTheWholeTown(Device& inDevice)
{
    // The operators put him before the last mission; the town then sends him through the title once more.
    inDevice.Server().Administer(ServerModel::Instance().user_id(), [](const PlayerCall& inCall) {
        auto stage = inCall.player.Get<ServerDatas::StageInfo>("stage_info");
        stage.current_stage = 5;
        inCall.player.Keep(stage, "stage_info");
        ServerDatas::UserFlag flag;
        flag.key = UserFlagExtension::MISSION_UPDATED_BY_ADMIN;
        for (const auto& [id, mission] : Statics::Instance().mission)
            if (mission.type == int(EMissionType::NORMAL))
                flag.value = id;
        inCall.player.Keep(flag, "user_flag_set", flag.key);
    });
    if (!PassTitle())
        return false;
    for (int frame = 0; frame < 2400; ++frame) {
        FrameLoop::Step();
        if (const auto popup = PopupManager::Instance().topPopup())
            popup->OnAndroidBackbutton();
    }
    if (Scenes::ActiveName() != ResourceName::SCENE_WORLDMAP || Services.IsStoryPlaying())
        return false;
    for (const auto& [id, row] : Statics::Instance().world_structure)
        WorldMapManager::Instance->ObjectManager()->CreateObject(row, WorldObjectManager::IDLE_KEY, 0, {});
    WorldCameraController::Instance()->DoZoom(0, 1, EEase::LINEAR, {});
    FrameLoop::Steps(120);
    return true;
}

// Updating and preparing a frame of the town at the widest zoom, at rest and while the camera circles. Where
// no graphics card is, submitting it includes the driver's work on the corners, and on the pixels: a picture
// a tenth as wide and high shows how much that is. Friends and animals come and go.
void TownFrame(benchmark::State& inState)
{
    Screen::Open({.window = Screen::Options::HIDDEN});
    Device device;
    if (!device.isThrough || !EnterTheWholeTown(device))
        return inState.SkipWithError("the town wasn't reached");
    Screen::SetSize(int(Screen::DESIGN.x) / inState.range(2), int(Screen::DESIGN.y) / inState.range(2));
    FrameLoop::Steps(2);
    const auto screen = Texture::Target(Screen::Width(), Screen::Height());
    WorldCameraController& camera = *WorldCameraController::Instance();
    const Vec2 middle = camera.CameraPosition().XY();
    size_t steps = 0;
    float angle = 0;
    Gpu::Play(Painter::DrawScene(), screen.Get());
    int allocatingFrames = 0;
    for (auto _ : inState) {
        const int64_t allocations = ALLOCATIONS;
        if (angle += 0.02f; inState.range(0))
            camera.DoMove(0, middle.x + 700 * std::cos(angle), middle.y + 400 * std::sin(angle),
                          EEase::LINEAR, {});
        FrameLoop::Step();
        const Recording& recording = Painter::DrawScene();
        if (inState.range(1))
            Gpu::Play(recording, screen.Get());
        steps = std::max(steps, recording.steps.size());
        allocatingFrames += ALLOCATIONS > allocations;
        inState.PauseTiming();
        glFinish();
        inState.ResumeTiming();
    }
    inState.counters["steps"] = double(steps);
    inState.counters["allocating_frames"] = allocatingFrames;
}
BENCHMARK(TownFrame)
    ->ArgsProduct({{0, 1}, {0, 1}, {1}})
    ->Args({1, 1, 10})
    ->ArgNames({"moves", "submits", "shrunk"})
    ->Iterations(300)
    ->Unit(benchmark::kMillisecond);

// The same until its last pixel is there, and with a view that widens and narrows.
void TownPixels(benchmark::State& inState)
{
    Screen::Open({.window = Screen::Options::HIDDEN});
    Device device;
    if (!device.isThrough || !EnterTheWholeTown(device))
        return inState.SkipWithError("the town wasn't reached");
    const auto screen = Texture::Target(Screen::Width(), Screen::Height());
    WorldCameraController& camera = *WorldCameraController::Instance();
    const Vec2 middle = camera.CameraPosition().XY();
    float angle = 0;
    const auto circle = [&](float inStep) {
        angle += inStep;
        camera.DoMove(0, middle.x + 700 * std::cos(angle), middle.y + 400 * std::sin(angle), EEase::LINEAR,
                      {});
    };
    struct {
        const char* name;
        std::function<void()> change;
        PixelClock clock;
    } views[] = {
        {"rests", [] {}},
        {"moves", [&] { circle(0.02f); }},
        {"moves_slowly", [&] { circle(0.001f); }},
        {"zooms", [&] { camera.DoZoom(0, 0.75f + std::cos(angle += 0.05f) / 4, EEase::LINEAR, {}); }},
    };
    for (auto _ : inState)
        for (auto& view : views) {
            constexpr int FRAMES = 100;
            camera.DoZoom(0, 1, EEase::LINEAR, {});
            for (int i = 0; i < FRAMES; ++i)
                view.clock.TakeFrame([&] {
                    view.change();
                    FrameLoop::Step();
                    Gpu::Play(Painter::DrawScene(), screen.Get());
                });
        }
    for (auto& view : views)
        view.clock.Report(inState, view.name);
}
BENCHMARK(TownPixels)->Iterations(5)->Unit(benchmark::kMillisecond);
} // namespace
