#include "puzzle/rules/BlockBoardManager.h"
#include "base/Random.h"
#include "engine/TestFrames.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/rules/TestBoard.h"

namespace {
// Checked without the finders of the game: three in a line, or a square.
bool HasMatch(const TypeMap& inTypes)
{
    const auto at = [&](int row, int column) {
        return row < ROW_COUNT && column < COLUMN_COUNT ? inTypes[row * COLUMN_COUNT + column] : -1;
    };
    for (int row = 0; row < ROW_COUNT; ++row)
        for (int column = 0; column < COLUMN_COUNT; ++column) {
            const int type = at(row, column);
            const auto isLike = [&](int down, int right) { return at(row + down, column + right) == type; };
            if (type >= 1 && type <= 7 &&
                ((isLike(0, 1) && isLike(0, 2)) || (isLike(1, 0) && isLike(2, 0)) ||
                 (isLike(0, 1) && isLike(1, 0) && isLike(1, 1))))
                return true;
        }
    return false;
}

bool HasMove(TypeMap inTypes)
{
    for (int index = 0; index < CELL_COUNT; ++index)
        for (int other : {index + 1, index + COLUMN_COUNT}) {
            if (other >= CELL_COUNT || (other == index + 1 && other % COLUMN_COUNT == 0) ||
                inTypes[index] < 1 || inTypes[other] < 1)
                continue;
            std::swap(inTypes[index], inTypes[other]);
            const bool isMove = HasMatch(inTypes);
            std::swap(inTypes[index], inTypes[other]);
            if (isMove)
                return true;
        }
    return false;
}

TypeMap MakeFirstBoard(uint64_t inSeed)
{
    Random::Seed(inSeed);
    BlockBoardManager::It().Init();
    return BlockBoardManager::It().InitialBlockMap;
}
} // namespace

TEST(FirstBoard, HasNoReadyMatchButAMove)
{
    PlainLevel level;
    for (int seed = 0; seed < 10000; ++seed) {
        // Another shape for every hundred boards.
        if (seed % 100 == 0) {
            Random::Seed(seed);
            for (int& ground : level.level.BoardDatas)
                ground =
                    Random::Int(0, 100) < seed / 400 ? EBoardTileType::NOT_EXIST : EBoardTileType::NORMAL;
            level.Begin();
        }
        const TypeMap types = MakeFirstBoard(seed);
        ASSERT_FALSE(HasMatch(types)) << seed;
        ASSERT_TRUE(HasMove(types)) << seed;
        ASSERT_TRUE(seed % 10 || types == MakeFirstBoard(seed)) << seed;
    }
}

// Three cells in a row can't make a move, whatever their colours.
TEST(FirstBoard, TooSmallForAMoveHasASpecialBlock)
{
    HeardLog log;
    PlainLevel level;
    level.level.BoardDatas.assign(CELL_COUNT, EBoardTileType::NOT_EXIST);
    std::fill_n(level.level.BoardDatas.begin(), 3, EBoardTileType::NORMAL);
    level.Begin();
    EXPECT_EQ(MakeFirstBoard(1)[0], EBlockType::SPECIAL_CROSS);
}

// With a colour that the level lacks, or a special block when it has all seven.
TEST(FirstBoard, BreaksUpMatchesThatTheLevelSets)
{
    HeardLog log;
    for (int colorCount : {5, 7}) {
        PlainLevel level;
        for (int color = 6; color <= colorCount; ++color)
            level.level.AddPossibleBlockType(color);
        std::fill_n(level.level.BlockDatas.begin(), 3, EBlockType::NORMAL_RED);
        const TypeMap types = MakeFirstBoard(1);
        EXPECT_FALSE(HasMatch(types)) << colorCount;
        EXPECT_GT(types[0], 5) << colorCount;
    }
}

TEST(FirstBoard, InTheEditorTheOneBeforeStaysWhenNoneCanBeMade)
{
    HeardLog log;
    PlainLevel level;
    const TypeMap before = MakeFirstBoard(1);
    GameConfig::INGAME_MAP_EDITOR = true;
    std::fill_n(level.level.BlockDatas.begin(), 3, EBlockType::NORMAL_RED);
    EXPECT_EQ(MakeFirstBoard(2), before);
    BlockBoardManager::It().Clear();
    EXPECT_EQ(MakeFirstBoard(2)[0], EBlockType::NORMAL_RED);
    GameConfig::INGAME_MAP_EDITOR = false;
}
