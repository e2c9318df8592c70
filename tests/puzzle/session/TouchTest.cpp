#include "app/popups/SimplePopup.h"
#include "puzzle/TestStage.h"
#include "puzzle/session/BlockTouchManager.h"
#include "ui/PopupManager.h"

namespace {
const std::vector<std::string_view> BOARD = {"12132345612", "21213456123", "12132123454",
                                             "33454645321", "51626134512", "24526434512",
                                             "12132345612", "21213456123", "12132123454"};
} // namespace

// Swipes go to the neighbour in the main direction of the drag, however far it leads.
TEST(Touch, SwipesPickANeighbour)
{
    constexpr int CENTRE = 49, NONE = -1;
    const struct {
        int start;
        Vec2 way;
        int target;
    } CASES[] = {
        {CENTRE, {30, 0}, 50},        {CENTRE, {-30, 10}, 48},  {CENTRE, {0, 30}, 38},
        {CENTRE, {5, -30}, 60},       {CENTRE, {25, 25}, NONE}, {CENTRE, {30, 30}, 38},
        {CENTRE, {30.9f, 30.2f}, 38}, {CENTRE, {70, 0}, 50},    {CENTRE, {200, 10}, 50},
        {10, {30, 0}, NONE},          {11, {-30, 0}, NONE},     {3, {0, 30}, NONE},
    };
    const TestStage stage(BOARD);
    const auto onScreen = [](Vec2 inPoint) { return Camera::Main()->WorldToScreen(inPoint).XY(); };
    BlockTouchManager& touch = BlockTouchManager::It();
    for (const auto& each : CASES) {
        const Vec2 start = Coordinate::ToBlockPosition(each.start);
        touch.OnTouchBegan(onScreen(start));
        touch.OnTouchMoved(onScreen(start + each.way));
        EXPECT_EQ(touch.CurrTouchIndex(), each.target)
            << each.start << " by " << each.way.x << ", " << each.way.y;
        EXPECT_EQ(touch.GetTouchResult(), each.target == NONE ? ETouchResult::NONE : ETouchResult::SWAP);
    }
}

TEST(Touch, TapsFireSpecialBlocksOnly)
{
    TestStage stage({"12121212121", "3434H434343", "12121212121"});
    stage.Touch(12);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.MovesLeft(), 20);
    stage.Touch(15);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.MovesLeft(), 19);
}

TEST(Touch, PopupsKeepFingersOffTheBoard)
{
    TestStage stage({"12132", "21213", "12132", "33454"}, 5);
    SimplePopup::Alert("POPUP_REBOOT");
    stage.Swipe(1, EDirection::BOTTOM);
    stage.Run(1);
    EXPECT_EQ(stage.MovesLeft(), 5);
    PopupManager::Instance().CloseAll(true);
    stage.Run(1);
    stage.Swipe(1, EDirection::BOTTOM);
    stage.RunUntilSettled();
    EXPECT_EQ(stage.MovesLeft(), 4);
}
