#pragma once
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MissionManager.h"

/// The current level of a test: ground everywhere, blocks fall down from spawners above, five colours.
struct PlainLevel {
    PlainLevel()
    {
        StageData::Set(9, 11);
        GameConfig::INGAME_MAP_EDITOR = true;
        level = StageData("plain");
        GameConfig::INGAME_MAP_EDITOR = false;
        for (int color = 1; color <= 5; ++color)
            level.AddPossibleBlockType(color);
        level.SetDefaultBlockPlant();
        level.TurnCount = 20;
        Begin();
    }
    ~PlainLevel() { level = StageData(); }

    /// To be called after changes.
    void Begin()
    {
        MissionManager::It().Init();
        level.Init();
        BoardTileManager::It().Init();
        BlockPlantManager::It().Init();
        GravityManager::It().Init();
    }

    StageData& level = StageDataManager::It().StageData;
};

inline constexpr std::pair<char, int> LETTERS[] = {
    {'V', EBlockType::SPECIAL_MATCH_4_V}, {'H', EBlockType::SPECIAL_MATCH_4_H},
    {'B', EBlockType::SPECIAL_MATCH_LT},  {'R', EBlockType::SPECIAL_RAINBOW},
    {'X', EBlockType::SPECIAL_CROSS},     {'C', EBlockType::SPECIAL_CLEANER},
    {'W', EBlockType::WOOD_LV_1},         {'P', EBlockType::POPCORN},
    {'D', EBlockType::DRONE_1},           {'K', EBlockType::SPECIAL_CRABOO},
    {'S', EBlockType::SPECIAL_SKUNK},
};

/// As in `Draw`; '.' for no block.
inline char SignOf(int inType)
{
    for (auto [letter, type] : LETTERS)
        if (inType == type)
            return letter;
    return inType >= 1 && inType <= 7 ? char('0' + inType) : '.';
}

/// A board drawn in rows, from its upper left corner: colours are 1 to 7, special blocks, crates and popcorn
/// have letters, any other sign is no block.
inline TypeMap Draw(const std::vector<std::string_view>& inRows)
{
    TypeMap types;
    types.fill(-1);
    for (size_t row = 0; row < inRows.size(); ++row)
        for (size_t column = 0; column < inRows[row].size(); ++column) {
            const char sign = inRows[row][column];
            int& type = types[row * COLUMN_COUNT + column];
            if (sign >= '1' && sign <= '7')
                type = sign - '0';
            for (auto [letter, letterType] : LETTERS)
                if (sign == letter)
                    type = letterType;
        }
    return types;
}

/// A board in play without a scene: what a test puts on it stands there.
struct TestBoard : LiveBoard {
    explicit TestBoard(const std::vector<std::string_view>& inRows)
    {
        const TypeMap types = Draw(inRows);
        for (int index = 0; index < CELL_COUNT; ++index)
            if (types[index] >= 0)
                standing[index] = {types[index], index, false, false, Coordinate::ToBlockPosition(index)};
    }

    /// The block of a cell slides into another one and has so much way left, down the board.
    void Slide(int inFrom, int inTo, float inWayLeft)
    {
        sliding[inTo] = std::exchange(standing[inFrom], {});
        sliding[inTo].IsSliding = true;
        sliding[inTo].Position = Coordinate::ToBlockPosition(inTo) + Vec2{0, inWayLeft};
    }

    BlockState GetBlockAt(int inIndex) const override
    {
        return IsCell(inIndex) ? standing[inIndex] : BlockState();
    }
    BlockState GetBlockMovingTo(int inIndex) const override
    {
        return IsCell(inIndex) ? sliding[inIndex] : BlockState();
    }
    bool IsSwappingBlock(int inIndex) const override { return inIndex == swapping; }
    int GetWarpExit(int inIndex, int inSide) const override
    {
        return inIndex == warp.index && inSide == warp.side ? warp.exit : -1;
    }
    int GetWarpEntrance(int inExit) const override { return inExit == warp.exit ? warp.index : -1; }
    bool SpawnBlock(int inPlantIndex, int inType, int inIndex) override
    {
        spawned.push_back({inPlantIndex, inType, inIndex});
        return true;
    }

    std::array<BlockState, CELL_COUNT> standing, sliding;
    int swapping = -1;
    struct {
        int index = -1, side = -1, exit = -1;
    } warp;
    /// Spawner, kind and cell of each new block.
    std::vector<std::array<int, 3>> spawned;
};
