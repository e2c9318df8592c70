#include "story/PlayedStory.h"
#include "story/panels/NextMissionUI.h"
#include "story/panels/WorldMapMissionButton.h"
#include "worldmap/town/WorldMapMessages.h"

using namespace MessageWorldMapUI;
using StoryPanels = PlayedStory;

TEST_F(StoryPanels, NextMissionsLineUpAndLeaveByTimeOrWhenTold)
{
    Publish(MessageBeginNextMissionPanel{"AREA01_TENT", -1});
    Publish(MessageBeginNextMissionPanel{"AREA01_TENT", 1});
    Publish(MessageBeginNextMissionPanel{"AREA01_WEEDS", 2});
    const auto strip = Scenes::FindComponent<NextMissionUI>();
    const auto panels = strip->sceneObject().GetComponentsBelow<NextMissionPanel>();
    ASSERT_EQ(panels.size(), 2u);
    FrameLoop::Steps(90);
    const auto xOf = [&](int inPanel) {
        return panels[inPanel]->sceneObject().rectTransform().AnchoredPosition().x;
    };
    EXPECT_FLOAT_EQ(xOf(0) - xOf(1), 250);

    Publish(MessageEndNextMissionPanel{"AREA01_TENT"});
    FrameLoop::Steps(80);
    EXPECT_TRUE(strip->CheckNextMissionShowing()) << "a second to come, and two to stay";
    FrameLoop::Steps(60);
    EXPECT_FALSE(strip->CheckNextMissionShowing());
    EXPECT_FALSE(panels[0]);
}

TEST_F(StoryPanels, APictureTakesATapOnlyAfterItsDelay)
{
    int ends = 0;
    const MessageShowPicture letter{
        {&Town(), [&] { ++ends; }}, "first_letter", "ShowPop", "HidePop", {"STORY_WAIT"}, 2};
    Publish(letter);
    FrameLoop::Steps(60);
    Tap("BTN_picture");
    EXPECT_EQ(ends, 0);
    RunUntil(Awaited);
    Tap("BTN_picture");
    EXPECT_EQ(ends, 1);

    Publish(letter);
    Publish(MessageHidePicture{});
    EXPECT_EQ(ends, 2) << "one that is still coming goes at once";
}

// Else the town flashes before somebody reads the letter aloud, who darkens it too.
TEST_F(StoryPanels, ThePicturesDarkOutlastsIt)
{
    const auto picture = Town().sceneObject().Find("WorldMapUI/PictureUI");
    float dark = 0;
    const auto note = [&] { dark = picture->Find("BTN_picture")->GetComponent<CanvasGroup>()->Alpha(); };
    Publish(MessageShowPicture{{&Town(), note}, "first_letter", "ShowPop", "HidePop", {}, 0});
    RunUntil(Awaited);
    Tap("BTN_picture");
    EXPECT_EQ(dark, 1);
    RunUntil([&] { return !picture->IsActive(); });
}

TEST_F(StoryPanels, AMissionMarksTheButtonOnlyWhileItIsNew)
{
    const auto button = Scenes::FindComponent<WorldMapMissionButton>();
    const auto lookAgain = [&] {
        Publish(WorldMapMissionButton::SetMissionNewIcon{});
        return button->sceneObject().Find("new")->GetComponent<Animator>()->StateName();
    };
    EXPECT_EQ(lookAgain(), "hided");
    Send({Server::mission_clear("AREA01_MAILBOX,AREA01_LETTER", false)});
    EXPECT_EQ(lookAgain(), "show");
    EXPECT_EQ(lookAgain(), "hided");
}
