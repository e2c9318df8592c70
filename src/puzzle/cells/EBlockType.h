#pragma once
#include "base/Random.h"
#include "puzzle/cells/KindSet.h"

/// What stands on a cell. Level files, level records and blocks hold these numbers.
namespace EBlockType {
enum : int {
    NOT_DEFINED = -1,
    /// In a level: a colour that is drawn when the first board is made.
    RANDOM = 0,

    BLOCK_TYPE_START = 1,
    NORMAL_BLOCK_START = 1,
    NORMAL_YELLOW = 1,
    NORMAL_RED = 2,
    NORMAL_BLUE = 3,
    NORMAL_ORANGE = 4,
    NORMAL_GREEN = 5,
    NORMAL_PINK = 6,
    NORMAL_7 = 7,
    NORMAL_BLOCK_END = 7,
    NORMAL_BLOCK_CNT = 7,

    SPECIAL_BLOCK_START = 101,
    SPECIAL_MATCH_4_V = 101,
    SPECIAL_MATCH_4_H = 102,
    SPECIAL_MATCH_LT = 103,
    SPECIAL_MATCH_5_V = 104,
    SPECIAL_MATCH_5_H = 105,
    SPECIAL_MATCH_6 = 106,
    SPECIAL_MATCH_7 = 107,
    SPECIAL_RAINBOW = 108,
    SPECIAL_CROSS = 109,
    SPECIAL_CLEANER = 110,
    SPECIAL_CLEANER_BOMB = 111,
    SPECIAL_CRABOO = 112,
    SPECIAL_SKUNK = 113,
    SPECIAL_BLOCK_END = 113,

    CLEANER_FLOWER = 121,

    /// Crates and bushes; the level is the number of hits left.
    WOOD_LV_1 = 201,
    WOOD_LV_5 = 205,
    BUSH_LV_1 = 211,
    BUSH_LV_5 = 215,

    DRONE_START = 226,
    DRONE_1 = 226,
    DRONE_2 = 227,
    DRONE_3 = 228,
    DRONE_4 = 229,
    DRONE_5 = 230,
    DRONE_6 = 231,
    DRONE_7 = 232,
    DRONE_END = 232,

    /// The three bears that walk to their goal.
    TRIGGER_BLOCK_START = 301,
    TRIGGER_BRUMBLE = 301,
    TRIGGER_POKKO = 302,
    TRIGGER_TUNDO = 303,
    TRIGGER_BLOCK_END = 303,

    FAIRY_BOTTLE = 311,
    BUSH_BUNNY = 312,
    SEAL = 313,
    POPCORN = 321,
    POPCORN_MACHINE = 326,

    BLOCK_TYPE_END = 1000,
    /// The level editor's picker.
    MAP_TOOL_PICKER = 9999,
};
}

/// The rules that a kind of block falls under.
namespace EBlockTypeUtil {
using namespace EBlockType;

inline constexpr KindSet::Range NORMALS{NORMAL_BLOCK_START, NORMAL_BLOCK_END};
inline constexpr KindSet::Range SPECIALS{SPECIAL_BLOCK_START, SPECIAL_BLOCK_END};
inline constexpr KindSet::Range WOODS{WOOD_LV_1, WOOD_LV_5};
inline constexpr KindSet::Range BUSHES{BUSH_LV_1, BUSH_LV_5};
inline constexpr KindSet::Range DRONES{DRONE_START, DRONE_END};
inline constexpr KindSet::Range BEARS{TRIGGER_BLOCK_START, TRIGGER_BLOCK_END};

inline constexpr KindSet IsNormalBlock = {NORMALS};
inline constexpr KindSet IsMatchableType = {NORMALS};
inline constexpr KindSet IsShufflableType = {NORMALS};
inline constexpr KindSet IsSpecialBlock = {SPECIALS};
inline constexpr KindSet IsMatchableWithRainbow = {NORMALS, POPCORN};
inline constexpr KindSet IsBlockFlyingToMissionUI = {NORMALS, BEARS};
inline constexpr KindSet IsTriggerBlock = {BEARS};
inline constexpr KindSet isMRVTriggerBlock = {BEARS};
inline constexpr KindSet HasSlideAnimation = {BEARS};
inline constexpr KindSet IsBlockHavingMaxCount = {BEARS, POPCORN};
inline constexpr KindSet IsWoodTile = {WOODS};
inline constexpr KindSet IsBushBlock = {BUSHES};
inline constexpr KindSet IsBlockRequiredZOrder = {BUSHES};
inline constexpr KindSet IsDroneBlock = {DRONES};
inline constexpr KindSet IsFlickeringMissionBlock = {WOOD_LV_1};
inline constexpr KindSet IsLazyMissionData = {SEAL};
inline constexpr KindSet IsBlockHavingLayer = {WOODS, BUSHES, POPCORN_MACHINE};
inline constexpr KindSet IsRemovableByAroundMatch = {WOODS, BUSHES, POPCORN, POPCORN_MACHINE};
inline constexpr KindSet IsRemovalbleByOneAttack =
    KindSet::AllBut({{WOOD_LV_1 + 1, WOOD_LV_5}, {BUSH_LV_1 + 1, BUSH_LV_5}, POPCORN_MACHINE});
inline constexpr KindSet IsSlidableBlock = KindSet::AllBut({WOODS, BUSHES, DRONES, SEAL, POPCORN_MACHINE});
inline constexpr KindSet IsSwappableType = IsSlidableBlock;
inline constexpr KindSet IsRemovableByRemoveItem =
    KindSet::AllBut({SPECIAL_RAINBOW, SPECIAL_CLEANER, DRONES, BEARS, SEAL});
inline constexpr KindSet IsAttackableByCrossBlock = IsRemovableByRemoveItem;
inline constexpr KindSet IsRemovableBySpecialBlock =
    KindSet::AllBut({SPECIAL_RAINBOW, SPECIAL_CLEANER, SPECIAL_CRABOO, SPECIAL_SKUNK, DRONES, BEARS, SEAL});
inline constexpr KindSet IsRemovableByRobotCleaner = IsRemovableBySpecialBlock;
/// The board tile under a block of this kind may be hit.
inline constexpr KindSet IsAttackableBoardTile = {
    NORMALS, {SPECIAL_BLOCK_START, SPECIAL_MATCH_6}, {SPECIAL_RAINBOW, SPECIAL_BLOCK_END}};
inline constexpr KindSet IsAttackableAtAroundBlockByRainbowMatch = KindSet::AllBut({POPCORN});
/// May be a goal of a level.
inline constexpr KindSet IsMissionType = {NORMALS, SPECIALS, WOODS, BEARS, BUSH_BUNNY, SEAL, POPCORN};
inline constexpr KindSet HasMovingIdleAnimation = {
    NORMALS, {WOOD_LV_1, WOOD_LV_1 + 2}, {BUSH_LV_1, BUSH_LV_1 + 2}, DRONES};
inline constexpr KindSet IsSlidableThickBlock = {};

constexpr int GetNextTypeByAttack(int inType)
{
    return inType - 1;
}

/// Crates and bushes lose levels down to the first; other kinds stay.
constexpr int GetThickBlockTypeAfterAttack(int inType, int inCount)
{
    return IsWoodTile(inType)    ? std::max(inType - inCount, int(WOOD_LV_1))
           : IsBushBlock(inType) ? std::max(inType - inCount, int(BUSH_LV_1))
                                 : inType;
}

/// What the last-move bonus turns a block into.
inline int GetRandomLastBloopSpecialBlock()
{
    return Random::Int(SPECIAL_MATCH_4_V, SPECIAL_MATCH_4_H + 1);
}
} // namespace EBlockTypeUtil
