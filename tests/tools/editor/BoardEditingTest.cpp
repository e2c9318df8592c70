#include "engine/TestFrames.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Bundle.h"
#include "tools/editor/Editor.h"
#include "tools/editor/PlayedEditor.h"
#include "tools/editor/board/MTCellController.h"

using namespace EDirection;
using BoardEditing = PlayedEditor;
using Cells = std::vector<int>;

TEST_F(BoardEditing, GroundFollowsTheButtonAndTheLevelKey)
{
    ChooseGround(11);
    Press(EKey::DIGIT_3);
    Paint({0, 1, 2, 3});
    RightClickCell(1);
    // Holes have no levels.
    ChooseGround(0);
    ClickCell(3);
    EXPECT_EQ(Cells(Level().BoardDatas.begin(), Level().BoardDatas.begin() + 5), (Cells{13, 1, 13, 0, 1}));
    Press(EKey::TAB);

    ChooseGravity(LEFT);
    ClickCell(40);
    ChooseGround(0);
    ClickCell(40);
    EXPECT_EQ(Level().GetGravityDataAt(40), BOTTOM);
    // The shore comes to plain ground, and to no hole.
    ChooseGround(51);
    ClickCell(41);
    for (const auto& [index, type] : {std::pair{40, 0}, {41, 51}, {42, 60}, {30, 60}, {52, 60}, {31, 1}})
        EXPECT_EQ(Level().GetBoardDataAt(index), type) << index;
}

// The game knows no other sea, popcorn machine or pretzel than these.
TEST_F(BoardEditing, LevelKeyChangesOnlyWhatHasLayers)
{
    Press(EKey::DIGIT_4);
    ChooseGround(51);
    ClickCell(20);
    ChooseBlock(326);
    ClickCell(30);
    ChooseBlock(201);
    ClickCell(31);
    ChooseObstacle(11);
    ClickCell(40);
    EXPECT_EQ(Level().GetBoardDataAt(20), 51);
    EXPECT_EQ(Level().GetBlockDataAt(30), 326);
    EXPECT_EQ(Level().GetBlockDataAt(31), 204);
    EXPECT_EQ(*Level().ObstacleData->LightObstacles->Find(40), 12);
}

TEST_F(BoardEditing, StreamsThatMeetEndAlsoInALevelThatWasLoaded)
{
    ChooseGravity(RIGHT);
    ClickCell(23);
    ChooseGravity(BOTTOM);
    ClickCell(13);
    EXPECT_EQ(Level().GetGravityDataAt(23), END_POINT_RIGHT);

    // After the reset 23 falls down again, and is none of 13's business.
    ChooseGravity(RIGHT);
    ClickCell(23);
    Click("BTN_all_down");
    ChooseGravity(BOTTOM);
    ClickCell(13);
    EXPECT_EQ(Level().GravityDatas, Cells(99, BOTTOM));
}

TEST_F(BoardEditing, FenceComesAndGoesFromEitherSide)
{
    ChooseObstacle(101);
    ClickCell(12, RIGHT);
    ClickCell(0, TOP);
    EXPECT_TRUE(Level().ObstacleData->HasStickDataAt(12, 13));
    ClickCell(13, LEFT);
    ASSERT_EQ(Level().ObstacleData->StickDatas.size(), 1u);
    EXPECT_TRUE(Level().ObstacleData->HasStickDataAt(0, 1000));
}

TEST_F(BoardEditing, HoleTakesNoPretzelAndGivesItsOwnAway)
{
    ChooseObstacle(11);
    ClickCell(20);
    ChooseGround(0);
    Paint({20, 21});
    ChooseObstacle(11);
    Paint({20, 21});
    EXPECT_TRUE(Level().ObstacleData->LightObstacles->empty());
    EXPECT_FALSE(Editor::Cells().ObstacleCellList()[20]->GetComponent<SpriteRenderer>()->IsEnabled());
}

TEST_F(BoardEditing, WarpEndsArePairedByTheirIds)
{
    const auto warps = [] {
        std::vector<Cells> found;
        for (const WarpData& warp : Level().FacilityData->WarpDatas())
            found.push_back({warp.SrcIndex, warp.SrcDirection, warp.DstIndex, warp.DstDirection});
        return found;
    };
    ChooseGround(0);
    ClickCell(50);
    ChooseTrigger(11);
    ClickCell(12, RIGHT);
    EXPECT_EQ(LastLine(), "Warp's only set between empty-tile and not empty-tile");
    ClickCell(50, TOP);
    ClickCell(98, BOTTOM);
    ChooseTrigger(12);
    ClickCell(3, TOP);
    EXPECT_EQ(warps(), (std::vector<Cells>{{39, 2, 1003, 2}}));

    DoubleClickCell(3, TOP);
    EXPECT_EQ(TextOf("Warp/index"), "Index : 1003-3");
    Type("warpId", "1");
    EXPECT_EQ(warps(), (std::vector<Cells>{{98, 2, 1003, 2}}));

    // The file has nothing of an end that stands alone.
    Click("BTN_save");
    EXPECT_EQ(LastLine(), "Bad level: the warp at cell 39 lacks its exit");

    // Two entrances have lost their exit now: the one that is clicked is the one that is meant.
    DoubleClickCell(3, TOP);
    Type("warpId", "5");
    DoubleClickCell(98, BOTTOM);
    Type("warpId", "5");
    EXPECT_EQ(warps(), (std::vector<Cells>{{98, 2, 1003, 2}}));
    RightClickCell(3, TOP);
    EXPECT_TRUE(warps().empty());
}

TEST_F(BoardEditing, WaterwayIsFoundReversedTypedAndRemoved)
{
    ChooseGround(21);
    Paint({12, 13, 14, 15, 16});
    ClickCell(13);
    EXPECT_EQ(LastLine(), "Double click the object that you want to modify.");
    DoubleClickCell(13);
    EXPECT_EQ(TextOf("Waterway/way"), "12,13,14,15,16");
    Click("BTN_set");
    EXPECT_EQ(TextOf("Waterway/way"), "16, 15, 14, 13, 12");
    EXPECT_EQ(Level().WaterwayDataList->at(0).Way, (Cells{16, 15, 14, 13, 12}));

    // No pad stays on the cells that the text named on its way.
    Type("Waterway/way", "12,13,14,");
    EXPECT_EQ(Level().WaterwayDataList->at(0).Way, (Cells{12, 13, 14}));
    EXPECT_EQ(Level().FloatingData->size(), 3u);
    Type("Waterway/way", "12,14");
    EXPECT_EQ(LastLine(), "waterway path is NOT connected : 12 -> 14");
    EXPECT_FALSE(Level().HasWaterway());

    Paint({56, 57, 58, 69, 80, 79, 78, 67});
    DoubleClickCell(57);
    // The board waits for the answer.
    ClickCell(0);
    EXPECT_EQ(Level().GetBoardDataAt(0), 1);
    Click("BTN_yes");
    EXPECT_EQ(Level().WaterwayDataList->at(0).Way, (Cells{58, 69, 80, 79, 78, 67, 56, 57}));
    EXPECT_TRUE(Level().WaterwayDataList->at(0).IsCircularWay);
}

TEST_F(BoardEditing, SpawnerHasOneListForEachDirection)
{
    ChooseBlock(0);
    ClickCell(4022);
    ClickCell(4022);
    FrameLoop::Steps(2);
    for (const char* button : {"spawn 2", "spawn 103", "spawned 0/BTN_remove", "spawned 0/BTN_modify",
                               "spawn 5", "BTN_up", "spawn 7", "BTN_down", "BTN_right"})
        Click(button);
    const auto& spawners = *Level().GetBlockPlantDataAt(4022);
    ASSERT_EQ(spawners.size(), 2u);
    EXPECT_EQ(std::pair(spawners[0].Gravity, spawners[0].List), std::pair(int(RIGHT), Cells{5, 103}));
    EXPECT_EQ(std::pair(spawners[1].Gravity, spawners[1].List), std::pair(int(TOP), Cells{7}));

    for (const char* button : {"switch", "BTN_up", "switch"})
        Click(button);
    EXPECT_FALSE(Level().HasBlockPlantData(4022));
}

TEST_F(BoardEditing, SpawnerGivesWayToABlockOnNewGround)
{
    const auto picture = [] {
        return Editor::Cells().GetBlockCellAt(20).GetComponent<SpriteRenderer>()->GetSprite()->Name();
    };
    ChooseGround(0);
    ClickCell(20);
    ChooseBlock(0);
    ClickCell(20);
    EXPECT_EQ(picture(), "chance") << "there is none yet";
    DoubleClickCell(20);
    EXPECT_EQ(picture(), "spawner");
    ChooseGround(1);
    ClickCell(20);
    Click("BTN_save");
    EXPECT_EQ(LastLine(), "Bad level: the spawner at cell 20 stands on ground");
    ChooseBlock(3);
    ClickCell(20);
    EXPECT_FALSE(Level().HasBlockPlantData(20));
}

TEST_F(BoardEditing, OttersMustFitAndCountAsAGoal)
{
    ChooseGround(0);
    ClickCell(60);
    Click("BTN_4x2");
    for (const int index : {0, 8, 12, 88, 48})
        ClickCell(index);
    EXPECT_EQ(LastLine(), "Not supported position");
    EXPECT_EQ(Level().HiddenObjData.GetPredefinedObjects(1), (std::vector<HiddenObjInfo>{{0, 1, 4, 2}}));

    Click("BTN_auto");
    for (const char* size : {"4x2", "2x1", "2x1"})
        Click(Text::Format("palette/{0}/BTN_add", size));
    Click("TAB_Settings");
    EXPECT_EQ(TextOf("goal 100001/count"), "4");
    EXPECT_EQ(Level().HiddenObjData.GetAutoObjectSize(1).back().x, 4);

    Click("TAB_Ground");
    Click("BTN_2x1");
    RightClickCell(14);
    Click("BTN_save");
    EXPECT_EQ(*Level().MissionData->GetItems().Find(100001), 3);
}

TEST_F(BoardEditing, BunniesKeepTheirGoalThroughASave)
{
    const auto savedGoal = [] {
        Click("BTN_save");
        const int* count = Level().MissionData->GetItems().Find(312);
        return count ? *count : 0;
    };
    ChooseBlock(211);
    for (const int index : {20, 21}) {
        DoubleClickCell(index);
        Type("existence", "5");
    }
    EXPECT_EQ(savedGoal(), 2);
    RightClickCell(20);
    Click("BTN_no");
    EXPECT_EQ(Level().GetBlockDataAt(20), 211);
    RightClickCell(20);
    Click("BTN_yes");
    EXPECT_EQ(Level().GetBlockDataAt(20), 0);
    EXPECT_EQ(savedGoal(), 1);

    Type("randomSetting", "4");
    Click("BTN_yes");
    EXPECT_EQ(savedGoal(), 4);
    Type("randomSetting", "0");
    EXPECT_EQ(savedGoal(), 0);
}

// The file has it all the same, so that nothing is lost.
TEST_F(BoardEditing, SavingNamesACrateInAHole)
{
    ChooseBlock(201);
    ClickCell(20);
    ChooseGround(0);
    ClickCell(20);
    Click("BTN_save");
    EXPECT_EQ(LastLine(), "Bad level: the crate at cell 20 has no ground");
    EXPECT_TRUE(IsLogRed());
    EXPECT_EQ(Level().GetBlockDataAt(20), 201);
}

TEST_F(BoardEditing, SavingAndPlayingNameAGoalThatWasPaintedOver)
{
    ChooseGround(11);
    Paint({20, 21, 22});
    Click("TAB_Settings");
    Click("add goal 10011");
    ChooseGround(1);
    ClickCell(21);
    Click("BTN_save");
    EXPECT_EQ(LastLine(), "Bad level: goal 10011 asks for 3, and there are 2");
    TogglePlayTest();
    EXPECT_EQ(LastLine(), "Bad level: goal 10011 asks for 3, and there are 2");
}

TEST_F(BoardEditing, DronesOfOneColourSwapRanks)
{
    const auto ranks = [] {
        return Cells{Level().FacilityData->GetDroneBlockDataAt(20)->Order,
                     Level().FacilityData->GetDroneBlockDataAt(21)->Order};
    };
    ChooseBlock(226);
    for (const int index : {20, 21}) {
        DoubleClickCell(index);
        Type("blockType", "3");
    }
    EXPECT_EQ(ranks(), (Cells{0, 1}));
    Type("order", "0");
    // Who only passes through a field changes nothing.
    Click("blockType");
    Press(EKey::TAB);
    EXPECT_EQ(ranks(), (Cells{1, 0}));
}

// Else the second cell would get the settings of a drone, and no drone.
TEST_F(BoardEditing, QuickClicksOnTwoCellsAreNoDoubleClick)
{
    ChooseBlock(226);
    ClickCell(20);
    ClickAt(PixelOf(21));
    // The second click of a double one goes on as a drag.
    ClickCell(30);
    Input::Press(PixelOf(30));
    FrameLoop::Step();
    Input::Move(PixelOf(31));
    FrameLoop::Step();
    Input::Release();
    FrameLoop::Step();
    for (const int index : {20, 21, 30, 31}) {
        EXPECT_EQ(Level().GetBlockDataAt(index), 226) << index;
        EXPECT_EQ(bool(Level().FacilityData->GetDroneBlockDataAt(index)), index == 30) << index;
    }
}

TEST_F(BoardEditing, ListsTakeWhatIsTypedOnceAndWhatIsControlClicked)
{
    Click("TAB_More");
    Click("BTN_cleaner");
    Type("forbiddenIndice", "12");
    ControlClickCell(30);
    ControlClickCell(30);
    EXPECT_EQ(TextOf("forbiddenIndice"), "12,30");
    EXPECT_EQ(Level().GetCleanerForbiddenIndice(), (Cells{12, 30}));
    Click("indiceToCreate");
    ControlClickCell(7);
    EXPECT_EQ(Level().GetIndiceToCreateCleaner(), Cells{7});

    Click("TAB_Settings");
    Click("item2");
    for (const int index : {4, 5, 6})
        ControlClickCell(index);
    ControlClickCell(5, false);
    EXPECT_EQ(*Level().GetItemEnableIndice(3002), (Cells{4, 6}));

    Click("TAB_Gravity");
    Type("startingIndice", "3");
    Type("aToBIndice", "14-25:26,30");
    EXPECT_EQ(LastLine(), "AtoB data is wrong");
    EXPECT_EQ(*Level().GravityEffectData.AtoBIndice().Find(14), (Cells{25, 26}));
}

using Swatches = TestFrames;
TEST_F(Swatches, OfADownloadedTemplateMayLackAnything)
{
    for (const char* swatches :
         {"<MTSwatches/>", "<MTSwatches columns='0'><items><item type='1'/></items></MTSwatches>"}) {
        const std::pair<std::string, std::string> files[] = {
            {"tab.xml", Text::Format("<object size='9,9'>{0}</object>", swatches)}};
        const HeardLog log;
        Bundle::OfBytes(Bundle::Pack(files), "tabs")->Get<SceneObject>("tab")->Copy(object);
        FrameLoop::Step();
        EXPECT_EQ(log.Lines().size(), 1u) << swatches;
    }
}
