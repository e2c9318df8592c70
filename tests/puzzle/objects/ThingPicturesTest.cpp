#include "LongRun.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Animator.h"
#include "puzzle/objects/ThingStage.h"
#include "puzzle/objects/water/FloatingObject.h"
#include "tools/test/OrdinaryPlayer.h"
#include <filesystem>

// Each level is played until its thing has its big moment; build/pictures/thing-* show it at rest, and then.
TEST(ThingLevels, HaveTheirBigMoment)
{
    constexpr struct {
        int level;
        /// A state of a machine, or none for the step of a waterway; and the frames from its start to the
        /// picture.
        const char* moment;
        int frames;
    } MOMENTS[] = {
        {112, "FX1_weather_light1", 6},
        {101, "FX1_blockwall1_woodbox_explode1", 12},
        {102, "FX1_blockwall2_ice_explode1", 12},
        {103, "FX1_Vesko_0_remove1", 24},
        {104, "FX1_Pretzel_0_explode2", 14},
        {105, "FX1_Bunny_0_Remove", 18},
        {106, "FX1_PopcornFX_0_trail1", 20},
        {107, "FX1_Seal_0_dive1", 20},
        {108, "FX1_Signbox_0_slide1", 6},
        {109, "FX1_Drone_0_move1", 24},
        {110, "FX1_Warp_0_move1", 12},
        {111, nullptr, 5},
        {113, "FX1_Drone_0_drop1", 8},
        {114, "FX1_Seal_0_remove", 20},
        {115, "FX1_weather_rain1_loop1", 40},
    };
    if (!Screen::IsDrawing())
        Screen::Open({.window = Screen::Options::HIDDEN});
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures";
    std::filesystem::create_directories(folder);

    for (const auto& each : std::span(MOMENTS).first(Rounds(1, std::size(MOMENTS)))) {
        const auto save = [&](const char* inName) {
            Screen::SavePicture((folder / Text::Format("thing-{0}-{1}.png", each.level, inName)).string());
        };
        const auto hasCome = [&] {
            if (!each.moment)
                return std::ranges::any_of(Scenes::FindComponents<FloatingObject>(),
                                           [](const auto& pad) { return pad->IsMoving; });
            return std::ranges::any_of(Scenes::FindComponents<Animator>(), [&](const auto& machine) {
                return machine->IsActiveAndEnabled() && machine->StateName() == each.moment;
            });
        };
        ThingStage stage;
        stage.Load(each.level);
        stage.Goal(EBlockType::NORMAL_7, 1);
        stage.Restart();
        stage.Run(5);
        save("rest");
        while (!hasCome() && stage.MovesLeft() > 0 && Clock::SinceSceneLoad() < 300)
            OrdinaryPlayer::IsAsked() ? void(OrdinaryPlayer::MakeMove()) : FrameLoop::Step();
        EXPECT_TRUE(hasCome()) << each.level;
        FrameLoop::Steps(each.frames);
        save("moment");
    }
}
