#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EBoardTileType.h"
#include <gtest/gtest.h>

// The members that don't follow from their neighbours.
TEST(Kinds, IrregularMembers)
{
    using namespace EBlockTypeUtil;
    const struct {
        const KindSet& rule;
        int kind;
        bool holds;
    } CASES[] = {{IsAttackableBoardTile, SPECIAL_MATCH_6, true},
                 {IsAttackableBoardTile, SPECIAL_MATCH_7, false},
                 {IsAttackableBoardTile, SPECIAL_RAINBOW, true},
                 {IsRemovableBySpecialBlock, SPECIAL_CLEANER_BOMB, true},
                 {IsRemovableBySpecialBlock, SPECIAL_CRABOO, false},
                 {IsRemovableByRemoveItem, SPECIAL_CRABOO, true},
                 {IsMatchableWithRainbow, POPCORN, true},
                 {EBlockTypeUtil::IsMissionType, FAIRY_BOTTLE, false},
                 {EBlockTypeUtil::IsMissionType, POPCORN_MACHINE, false},
                 {EBlockTypeUtil::IsRemovalbleByOneAttack, WOOD_LV_1, true},
                 {EBlockTypeUtil::IsRemovalbleByOneAttack, WOOD_LV_1 + 1, false},
                 {EBlockTypeUtil::IsRemovalbleByOneAttack, NOT_DEFINED, true},
                 {EBoardTileTypeUtil::IsRemovalbleByOneAttack, EBoardTileType::ICE_LV_1, true},
                 {EBoardTileTypeUtil::IsRemovalbleByOneAttack, EBoardTileType::ICE_LV_5, false}};
    for (const auto& [rule, kind, holds] : CASES)
        EXPECT_EQ(rule(kind), holds) << kind;
    EXPECT_EQ(GetThickBlockTypeAfterAttack(WOOD_LV_1 + 2, 5), WOOD_LV_1);
    EXPECT_EQ(GetThickBlockTypeAfterAttack(NORMAL_RED, 5), NORMAL_RED);
}
