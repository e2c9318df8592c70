#include "LongRun.h"
#include "base/HeardLog.h"
#include "puzzle/TestStage.h"
#include "puzzle/rules/BlockSlidingChecker.h"
#include <random>

namespace {
class Dice {
public:
    explicit Dice(int inSeed) : _engine(unsigned(inSeed)) {}
    int Below(int inCount) { return int(_engine() % unsigned(inCount)); }

private:
    std::mt19937 _engine;
};

/// Colours with holes, crates and special blocks among them.
std::vector<std::string> DrawBoard(Dice& ioDice, int inColors)
{
    constexpr std::string_view OTHERS = "..WWVHBRXX";
    std::vector<std::string> rows(3 + ioDice.Below(ROW_COUNT - 2));
    const int columns = 4 + ioDice.Below(COLUMN_COUNT - 3);
    for (std::string& row : rows)
        for (int column = 0; column < columns; ++column)
            row += ioDice.Below(5) ? char('1' + ioDice.Below(inColors)) : OTHERS[ioDice.Below(OTHERS.size())];
    return rows;
}

/// The empty cells that lie below a block which could fall, or below a spawner.
std::vector<int> FillableCells(const TestStage& inStage)
{
    const auto blocks = inStage.Blocks();
    const auto signAt = [&](int inIndex) { return blocks[inIndex / COLUMN_COUNT][inIndex % COLUMN_COUNT]; };
    std::vector<int> cells;
    for (int index = 0; index < CELL_COUNT; ++index) {
        if (!inStage.level.BoardDatas[index] || LayerManager::It().BlockLayer->GetBlockAtOrMovingTo(index))
            continue;
        const int above = index - COLUMN_COUNT;
        if (above >= 0 ? signAt(above) != '.' && signAt(above) != 'W'
                       : BlockPlantManager::It().HasBlockPlantAt(IndexUtil::PLANT_INDEX_DELTA + index))
            cells.push_back(index);
    }
    // And those that a block beside them could roll into.
    for (int index = 0; index < CELL_COUNT; ++index)
        if (signAt(index) != '.' && signAt(index) != 'W')
            if (const auto next = BlockSlidingChecker::Check(index);
                next.status == ESlidingCheckerResult::SLIDABLE)
                cells.push_back(next.dstIndex);
    return cells;
}

/// Moves without waiting for the board, and now and then begins again.
void PlayHastily(TestStage& ioStage, Dice& ioDice, int inCellCount)
{
    for (int move = 0; move < 12; ++move) {
        const int cell = ioDice.Below(inCellCount - COLUMN_COUNT);
        if (ioDice.Below(2))
            ioStage.Touch(cell);
        else
            Finger::Swipe(cell,
                          cell + (ioDice.Below(2) || (cell + 1) % COLUMN_COUNT == 0 ? COLUMN_COUNT : 1));
        FrameLoop::Steps(ioDice.Below(20));
        if (ioDice.Below(20) == 0)
            ioStage.Restart();
    }
}
} // namespace

TEST(HastyPlayer, BreaksNoBoard)
{
    for (int i = 0; i < Rounds(12, 1000) && !HasFailure(); ++i) {
        const int seed = i + FirstSeed();
        SCOPED_TRACE(seed);
        Dice dice(seed);
        const HeardLog log;
        {
            const int colors = 2 + seed % 4;
            const auto rows = DrawBoard(dice, colors);
            const bool hasSpawners = dice.Below(3);
            TestStage stage({rows.begin(), rows.end()}, 500, [&](StageData& outLevel) {
                outLevel.ClearPossibleBlockType();
                for (int color = 1; color <= colors; ++color)
                    outLevel.AddPossibleBlockType(color);
                if (!hasSpawners)
                    outLevel.BlockPlantData = {};
            });
            PlayHastily(stage, dice, int(rows.size()) * COLUMN_COUNT);
            // The others leave in the middle of it. With few colours, what falls in matches without end.
            if (dice.Below(3) && (colors > 3 || !hasSpawners)) {
                stage.RunUntilStill();
                EXPECT_EQ(FillableCells(stage), std::vector<int>{});
            }
        }
        FrameLoop::Steps(5);
        // Some of these boards can't be shuffled into a move, and say so.
        for (const std::string& line : log.Troubles())
            EXPECT_TRUE(line.starts_with("[NoMoreMove]")) << line;
    }
}
