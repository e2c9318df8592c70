#include "puzzle/rules/MatchFinder.h"
#include "puzzle/rules/TestBoard.h"
#include <gtest/gtest.h>

using namespace EBlockRemovalType;

namespace {
/// The blocks that a match takes as "*", its source as "o".
std::vector<std::string> DrawMatch(const std::optional<BlockRemovalInfo>& inMatch, size_t inRows,
                                   size_t inColumns)
{
    std::vector<std::string> rows(inRows, std::string(inColumns, '.'));
    const auto mark = [&](int index, char sign) {
        rows.at(index / COLUMN_COUNT).at(index % COLUMN_COUNT) = sign;
    };
    if (inMatch) {
        for (int index : inMatch->Indice)
            mark(index, '*');
        mark(inMatch->SrcIndex, 'o');
    }
    return rows;
}

std::vector<int> Types(const std::vector<BlockRemovalInfo>& inInfos)
{
    std::vector<int> types;
    for (const auto& info : inInfos)
        types.push_back(info.Type);
    return types;
}
} // namespace

TEST(MatchFinder, KindAndSourceDependOnTheBlockThatWasMoved)
{
    constexpr int NONE = -1;
    const struct {
        std::vector<std::string_view> rows;
        int moved, kind;
        std::vector<std::string> match;
    } CASES[] = {
        {{"111"}, 0, NORMAL_3, {"o**"}},
        {{"1111"}, 0, NORMAL_4, {"**o*"}},
        {{"1111"}, 1, NORMAL_4, {"*o**"}},
        {{"11111"}, 2, NORMAL_5, {"**o**"}},
        {{"11111"}, 1, NORMAL_4, {"*o**."}},
        {{"111111"}, 0, NORMAL_5, {"**o**."}},
        {{"111111"}, 1, NORMAL_6, {"***o**"}},
        {{"1111111"}, 2, NORMAL_7, {"****o**"}},
        // Squares, alone and at a line
        {{"11", "11"}, 0, NORMAL_4_RECT, {"o*", "**"}},
        {{"11.", "111"}, 11, NORMAL_4_RECT, {"**.", "o**"}},
        {{"11", "1."}, 0, NONE, {"..", ".."}},
        // Crossings
        {{"111", "1..", "1.."}, 0, NORMAL_5, {"o**", "*..", "*.."}},
        {{".1.", "111", ".1."}, 23, NORMAL_5, {".*.", "*o*", ".*."}},
        {{".1.", ".1.", "111", ".1."}, 34, NORMAL_6, {".*.", ".*.", "*o*", ".*."}},
        {{"..1..", "..1..", "11111", "..1..", "..1.."},
         24,
         NORMAL_7,
         {"..*..", "..*..", "**o**", "..*..", "..*.."}},
        // A lone block beside a line stays
        {{"..1..", "11111"}, 13, NORMAL_5, {".....", "**o**"}},
        {{".1.", "111"}, 12, NORMAL_3, {"...", "*o*"}},
        // A row ends at the edge
        {{".........11", "1.........."}, 10, NONE, {"...........", "..........."}},
    };
    for (const auto& each : CASES) {
        const TypeMap types = Draw(each.rows);
        const auto match = MatchFinder().Find(each.moved, &types);
        const auto picture = DrawMatch(match, each.match.size(), each.match[0].size());
        EXPECT_EQ(picture, each.match) << each.rows[0] << " from " << each.moved;
        EXPECT_EQ(match ? match->Type : NONE, each.kind) << each.rows[0] << " from " << each.moved;
    }
}

TEST(MatchFinder, SwappedSpecialBlocksFireAndTheirPartnersMayMatch)
{
    PlainLevel level;
    const struct {
        std::vector<std::string_view> rows;
        std::vector<int> kinds;
    } CASES[] = {
        {{"V1", ".1", ".1"}, {SPECIAL_STRIPE_V, NORMAL_3}},
        {{"VH"}, {SPECIAL_STRIPE_V, SPECIAL_STRIPE_H}},
        {{"2R"}, {SPECIAL_RAINBOW}},
        {{"RR"}, {}},
        {{"RV"}, {SPECIAL_STRIPE_V}},
        {{"RW"}, {}},
        {{"C1"}, {}},
    };
    for (const auto& each : CASES) {
        TestBoard board(each.rows);
        EXPECT_EQ(Types(MatchFinder().GetMatchedBlockInfo(0, 1)), each.kinds) << each.rows[0];
    }
}

TEST(MatchFinder, BlocksMatchOnlyWhereTheyComeToRest)
{
    PlainLevel level;
    constexpr int ARRIVING = 88;
    // Two wait in the bottom row for a third.
    const auto isMatch = [&](const std::function<void(TestBoard&)>& inChange) {
        TestBoard board({"", "", "", "", "", "", "", "1", ".11"});
        inChange(board);
        return MatchFinder().Find(ARRIVING + 1).has_value();
    };
    const auto slide = [](float inWayLeft) {
        return [=](TestBoard& b) { b.Slide(ARRIVING - COLUMN_COUNT, ARRIVING, inWayLeft); };
    };
    EXPECT_TRUE(isMatch(slide(32)));
    EXPECT_FALSE(isMatch(slide(33)));

    const auto stand = [](BlockState inBlock) {
        return [=](TestBoard& b) { b.standing[ARRIVING] = inBlock; };
    };
    EXPECT_TRUE(isMatch(stand({1, ARRIVING})));
    EXPECT_FALSE(isMatch(stand({1, ARRIVING, true})));
    EXPECT_FALSE(isMatch([](TestBoard& b) {
        b.standing[ARRIVING] = {1, ARRIVING};
        b.swapping = ARRIVING;
    }));

    // Over a free cell it only passes by.
    TestBoard board({"1", ".11"});
    board.Slide(0, 11, 1);
    EXPECT_FALSE(MatchFinder().Find(12));
    board.standing[22] = {2, 22};
    EXPECT_TRUE(MatchFinder().Find(12));
}

// Boards are made and shuffled by changing only what comes after the last match found.
TEST(MatchFinder, KeepsWhatLiesBeforeAMatch)
{
    const TypeMap types = Draw({"12", "3111"});
    MatchFinder finder;
    for (int round = 0; round < 2; ++round) {
        EXPECT_TRUE(finder.HasMatchedBlockWithTypes(types));
        EXPECT_EQ(finder.LastSuccessInitIndex, 11);
    }
    EXPECT_FALSE(finder.HasMatchedBlockWithTypes(Draw({"12", "3411"})));
}
