#pragma once
#include "app/scenes/LoadingManager.h"
#include "app/startup/AppServices.h"
#include "base/Kept.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/files/Disk.h"
#include "engine/input/Input.h"
#include "engine/interface/Canvas.h"
#include "foundation/GameServices.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/LessonSkipper.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/client/request/ApiSpec.h"
#include "server/client/request/ServerRequestManager.h"
#include "social/HeartSimulator.h"
#include "standin/desktop/Desktop.h"
#include "standin/server/GameServerHost.h"
#include "ui/PopupManager.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <source_location>

/// Moves the clock of the device: "East-13" is 26 hours ahead of "West+13".
inline void SetTimeZone(const char* inZone)
{
    setenv("TZ", inZone, true);
    tzset();
}

/// The whole game with a server of its own, from the title on, played by taps: where nobody sees it, at 60
/// frames a second that don't wait for the clock.
class PlayedGame : public testing::Test {
protected:
    PlayedGame();
    ~PlayedGame() override;

    /// Starts the game for a player who has agreed to everything, and goes on to the world map. A new one has
    /// won his first stage by then, and spent its star.
    void Start()
    {
        OpenTitle();
        PassTitle();
    }
    static constexpr int FIRST_STAGE = 2;
    /// Closes all that the town has to tell on his arrival.
    static void SettleIn();
    /// Leaves a talk, if one is open.
    static void LeaveTalk();
    /// Its bars are there, and fingers count.
    static bool HasTheTown();
    /// The title comes with the next frames. Without inHasAgreed as on a new device, with both agreements.
    static void OpenTitle(bool inHasAgreed = true);
    /// From anywhere before it to the world map: logs in, with an account or as a guest, and skips the film.
    static void PassTitle(bool inIsGuest = false);
    /// What that does in one frame, for tests with more to do on the way.
    static void HurryThroughTitle(bool inIsGuest = false);
    using Line = std::source_location;
    /// Fails after a minute of the game's time, and names the line that has waited.
    template <class F> static void RunUntil(F inIsDone, Line inWaiting = Line::current())
    {
        for (int frame = 0; frame < 60 * 60 && !inIsDone(); ++frame)
            FrameLoop::Step();
        if (!inIsDone())
            ADD_FAILURE_AT(inWaiting.file_name(), int(inWaiting.line()))
                << "It never happens. The scene is " << Scenes::ActiveName();
    }
    /// In a few frames.
    static void PassAMinute()
    {
        Clock::FixDelta(10);
        FrameLoop::Steps(7);
        Clock::FixDelta(1 / 60.0f);
    }
    static void RunUntilIn(std::string_view inScene, Line inWaiting = Line::current())
    {
        RunUntil([=] { return Scenes::ActiveName() == inScene && !LoadingManager::Instance().IsShowing(); },
                 inWaiting);
    }
    /// On the first element of that name. Its popup may still be on its way.
    static void Tap(std::string_view inName, Line inWaiting = Line::current())
    {
        if (!Scenes::FindObject(inName)) {
            RunUntil([=] { return bool(Scenes::FindObject(inName)); }, inWaiting);
            FrameLoop::Steps(30);
        }
        const auto target = Scenes::FindObject(inName);
        ASSERT_TRUE(target) << inName;
        const Rect place = target->GetComponentAbove<Canvas>()->PixelsOf(target->rectTransform());
        Input::Press({place.x + place.width / 2, place.y + place.height / 2});
        FrameLoop::Steps(3);
        Input::Release();
        FrameLoop::Steps(30);
    }
    /// Gives the player all that comes before a stage.
    static void SkipTo(int inStage)
    {
        for (int stage = ServerModel::Instance().currentStage(); stage < inStage; ++stage)
            Server::batch({Server::stage_attr_set(stage, Json().Set("cash", "50").Set("star_cnt", "1")),
                           Server::stage_info_set(stage + 1, 1, false)})
                .Send();
        RunUntil([=] { return ServerModel::Instance().currentStage() == inStage; });
    }
    static void Show(int inWidth, int inHeight)
    {
        Screen::SetSize(inWidth, inHeight);
        FrameLoop::Steps(2);
    }
    /// To look at: build/pictures/NAME.png, at 16:9, 4:3 and 20:9.
    static void Save(const std::string& inName)
    {
        const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures";
        std::filesystem::create_directories(folder);
        constexpr struct {
            const char* end;
            int width, height;
        } SCREENS[] = {{"-4x3", 1024, 768}, {"-20x9", 1600, 720}, {"", 1136, 640}};
        for (const auto& screen : SCREENS) {
            Show(screen.width, screen.height);
            Screen::SavePicture((folder / (inName + screen.end + ".png")).string());
        }
    }

private:
    // The server reads them too, so they are given back when it is gone.
    const Kept<GameServices> _services{Services};
    const Kept<ApiSpec> _spec{ApiSpec::Instance()};
    const Kept<MrvBuildSettings> _build{MrvBuildSettings::Instance()};

protected:
    const std::string PLAYERS = Disk::DataFolder() + "/played.db";
    GameServerHost host{GameServerHost::THIS_MACHINE, 0, PLAYERS};
    /// Tests that want the lessons say `lessons.isSkipping = false`.
    LessonSkipper lessons;

    DesktopPlugin& device = Desktop::Install();

private:
    /// As if no test had run in this process before; but the logos have been seen.
    static void BeginProcess();
    /// Takes away what the title sets up for the life of a process.
    static void EndProcess();
    static void MakeReady();
};
