#pragma once
#include "tools/editor/board/MTCells.h"
#include <map>

/// The marks of the spawners around the board. Their type is 0 for one that is there, -1 for none.
class MTBlockPlantController {
public:
    MTBlockPlantController(std::string_view inBlockCell, Ref<SceneObject> inContainer)
        : _blockCell(inBlockCell), _blockCellContainer(inContainer)
    {
    }

    /// A new level gets its blocks from above.
    void CreateBlockPlants();
    void CreateBlockPlantCell(int inIndex, int inType);
    /// In the level record too.
    void SetBlockPlant(int inIndex, int inType);
    void SetPlantCellType(int inIndex, int inType);
    /// From the level record.
    void UpdateBlockPlant();
    void Clear();

private:
    std::string _blockCell;
    Ref<SceneObject> _blockCellContainer;
    std::map<int, Ref<MTBlockCell>> _plantCells;
};
