#include "app/scenes/LoadingManager.h"
#include "PlayedGame.h"
#include "app/popups/SimplePopup.h"

namespace {
class SceneChange : public PlayedGame {
protected:
    SceneChange()
    {
        Scenes::Load("Empty");
        FrameLoop::Steps(2);
    }
    LoadingManager& overlay = LoadingManager::Instance();
};
} // namespace

TEST_F(SceneChange, StaysCoveredUntilTheNewSceneIsThereAndReady)
{
    std::string order;
    const auto note = [&](char inSign) {
        return Callback<>(&overlay, [&order, inSign] { order += inSign; });
    };
    overlay.LoadScene("Other", ELoadingType::DAILY_PICTURE, note('l'), note('c'));
    // Asked too early, it waits.
    overlay.Hiding(note('h'));
    RunUntil([&] { return !overlay.IsShowing(); });
    EXPECT_EQ(order, "clh");
    EXPECT_EQ(Scenes::ActiveName(), "Other");
    overlay.Hiding(note('!'));
    EXPECT_EQ(order, "clh!");
}

// The way to the next scene may begin before the screen is free of the last one.
TEST_F(SceneChange, MayFollowTheOneBeforeAtOnce)
{
    overlay.LoadScene("One", ELoadingType::CENTER_TRANSITION);
    RunUntil([] { return Scenes::ActiveName() == "One"; });
    overlay.Hiding();
    FrameLoop::Steps(5);
    overlay.LoadScene("Two", ELoadingType::CENTER_TRANSITION);
    RunUntil([] { return Scenes::ActiveName() == "Two"; });
    FrameLoop::Steps(120);
    EXPECT_TRUE(overlay.IsShowing());
    overlay.Hiding({&overlay, [&] { overlay.LoadScene("Three", ELoadingType::DAILY_PICTURE); }});
    RunUntil([] { return Scenes::ActiveName() == "Three"; });
}

TEST_F(SceneChange, ShowsALandThatFillsTheScreen)
{
    overlay.LoadScene("Other", ELoadingType::CENTER_TRANSITION);
    FrameLoop::Steps(90);
    for (const auto& [width, height] : {std::pair{1600, 450}, {960, 1080}, {400, 900}}) {
        Show(width, height);
        const auto corner = Screen::Pixels();
        EXPECT_GT(corner[1], corner[0]) << "No grass at " << width << "x" << height;
    }
}

// A scene that is left in the very moment in which it comes doesn't lift the cover.
TEST_F(SceneChange, MayBeginWhileTheOneBeforeArrives)
{
    Scenes::Loaded.Add(&overlay, [&](const std::string& inScene) {
        if (inScene == "One") {
            overlay.LoadScene("Two", ELoadingType::CENTER_TRANSITION);
            overlay.Hiding();
        }
    });
    overlay.LoadScene("One", ELoadingType::CENTER_TRANSITION);
    RunUntil([] { return Scenes::ActiveName() == "Two"; });
}

// The server's questions are answered first: whoever asked would wait for ever.
TEST_F(SceneChange, WaitsForAnAnswer)
{
    bool isAnswered = false;
    overlay.LoadScene("Other", ELoadingType::DAILY_PICTURE);
    Services.AskToRetry("E_LOCAL_TIMEOUT", {&overlay, [&](bool inAgain) { isAnswered = inAgain; }});
    FrameLoop::Steps(240);
    EXPECT_EQ(Scenes::ActiveName(), "Empty");
    Tap("BTN_yes");
    EXPECT_TRUE(isAnswered);
    RunUntil([] { return Scenes::ActiveName() == "Other"; });
}

TEST_F(SceneChange, LiftsOrdinaryDialogsToWhereFingersReachThem)
{
    int answers = 0;
    const Callback<> count(&overlay, [&] { ++answers; });
    SimplePopup::Alert("first", count);
    SimplePopup::Alert("second", count);
    overlay.LoadScene("Other", ELoadingType::DAILY_PICTURE);
    for (const int expected : {1, 2}) {
        FrameLoop::Steps(120);
        Tap("BTN_confirm");
        EXPECT_EQ(answers, expected);
    }
    RunUntil([] { return Scenes::ActiveName() == "Other"; });
}
