#include "engine/motion/Animator.h"
#include "puzzle/TestStage.h"
#include "puzzle/board/Block.h"
#include "puzzle/rules/BlockBoardManager.h"

namespace {
/// The cells whose blocks ask to be moved.
std::vector<int> Hints()
{
    std::vector<int> hints;
    for (int index = 0; index < CELL_COUNT; ++index)
        if (const auto block = LayerManager::It().BlockLayer->GetBlockAt(index))
            if (block->sceneObject().GetComponentBelow<Animator>()->StateName().starts_with("hint"))
                hints.push_back(index);
    return hints;
}
} // namespace

TEST(Hint, ComesToWhoHesitatesAndGoesWithTheNextMove)
{
    TestStage stage({"12132514325", "21213452143", "12132351425", "35142314251"});
    stage.RunUntilSettled();
    stage.Run(2.5f);
    EXPECT_EQ(Hints(), std::vector<int>());
    stage.Run(1);
    const int target = BlockBoardManager::It().HintFinder.HintInfo().TargetIndex;
    EXPECT_EQ(Hints(), std::vector<int>{target});
    stage.Run(5);
    EXPECT_EQ(Hints(), std::vector<int>{target});
    stage.Swipe(42, EDirection::RIGHT);
    EXPECT_EQ(Hints(), std::vector<int>());
}
