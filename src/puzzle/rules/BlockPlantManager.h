#pragma once
#include "base/OrderedMap.h"
#include "engine/Geometry.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/rules/MaxBlockController.h"

class Block;

/// Where new blocks enter the board, and which ones. A spawner lies outside the board beside a cell (see
/// `IndexUtil`), or on a cell without ground.
class BlockPlantManager {
public:
    static BlockPlantManager& It();

    /// Takes the spawners of the current level.
    void Init();
    void Clear();

    static constexpr bool IsExternalPlantIndex(int inIndex)
    {
        return inIndex >= IndexUtil::PLANT_INDEX_DELTA;
    }
    /// 1 top, 2 right, 3 bottom, 4 left; -1 on the board.
    static constexpr int GetExternalPlantSide(int inIndex)
    {
        return IsExternalPlantIndex(inIndex) ? inIndex / IndexUtil::PLANT_INDEX_DELTA : -1;
    }
    /// The direction from a spawner outside the board into it.
    static int GetExternalDefaultGravity(int inPlantIndex);
    /// No spawner lies outside the board.
    bool HasOnlyInternalPlants() const;

    bool HasBlockPlantAt(int inIndex) const { return _plants.Has(inIndex); }
    /// Any position outside the board counts, with a spawner or without.
    bool IsBlockPlantPosition(int inIndex) const
    {
        return IsExternalPlantIndex(inIndex) || HasBlockPlantAt(inIndex);
    }
    /// -1 without a spawner.
    int GetGravityDirectionAt(int inIndex) const;
    int GetNextPositionByPlant(int inIndex) const;
    /// Whether a spawner lets blocks into a cell. Between ordinary cells it has no say.
    bool CanSlideTo(int inFrom, int inTo) const;

    /// The spawner, or the position beyond the edge, from which blocks come to a cell; -1 when it has none.
    int GetPlantIndexByGravity(int inIndex) const;
    /// Whether blocks come to the cell from a spawner, or from beyond the edge of the board.
    bool IsCradleIndex(int inIndex) const;

    /// The next block of a spawner for a cell; 0 for one drawn at random.
    int GetNewBlockTypeAtPlant(int inPlantIndex, int inIndex);
    /// What a random block of a spawner becomes: a bear that is due, or a kind of which the board has too
    /// few. 0 leaves it to chance.
    int ChooseRandomBlockType(int inPlantIndex);
    /// The kind of the next block that a spawner makes for a cell: both of the above. 0 for a colour of the
    /// level.
    int TakeBlockType(int inPlantIndex, int inIndex);
    /// A block at a spawner; the caller lets it slide. With 0 see `ChooseRandomBlockType`.
    Ref<Block> CreateNewBlockAtPlant(int inPlantIndex, int inType);
    /// The spawner's next one for a cell.
    Ref<Block> CreateNewBlock(int inPlantIndex, int inIndex);
    /// Where a new block first shows: on its cell, or one cell beyond the edge of the board.
    static Vec3 GetPlantLocalPosition(int inIndex);
    /// Every spawner whose cell is free and awaits no block makes one.
    void FillEmptyTile();

private:
    struct BlockPlant {
        int direction;
        std::vector<int> types;
        size_t step = 0;

        int GetNextType();
    };

    OrderedMap<int, std::vector<BlockPlant>> _plants;
    MaxBlockController _maxBlockController;
};
