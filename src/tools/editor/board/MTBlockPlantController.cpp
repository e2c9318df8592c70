#include "tools/editor/board/MTBlockPlantController.h"
#include "engine/Template.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "tools/editor/board/MTCellController.h"

using EBlockType::NOT_DEFINED, EBlockType::RANDOM;

void MTBlockPlantController::CreateBlockPlants()
{
    for (const int index : GetOutsideIndice()) {
        if (_plantCells.contains(index))
            continue;
        const bool isOnTop = BlockPlantManager::GetExternalDefaultGravity(index) == EDirection::BOTTOM;
        CreateBlockPlantCell(index, isOnTop ? RANDOM : NOT_DEFINED);
        if (isOnTop)
            StageDataManager::It().AddBlockPlantDataAt(index, EDirection::BOTTOM);
    }
}

void MTBlockPlantController::CreateBlockPlantCell(int inIndex, int inType)
{
    SceneObject& marker = *Template::Instantiate(_blockCell, _blockCellContainer);
    marker.SetName(std::to_string(inIndex));
    marker.transform().SetLocalPosition(BlockPlantManager::GetPlantLocalPosition(inIndex));
    _plantCells[inIndex] = marker.GetComponent<MTBlockCell>();
    SetPlantCellType(inIndex, inType);
}

void MTBlockPlantController::SetBlockPlant(int inIndex, int inType)
{
    StageDataManager& levels = StageDataManager::It();
    if (inType == NOT_DEFINED)
        levels.RemoveAllBlockPlantDataAt(inIndex);
    else if (inType != RANDOM)
        return;
    else if (!levels.HasBlockPlantDataAt(inIndex))
        levels.AddBlockPlantDataAt(inIndex, BlockPlantManager::GetExternalDefaultGravity(inIndex));
    SetPlantCellType(inIndex, inType);
}

void MTBlockPlantController::SetPlantCellType(int inIndex, int inType)
{
    const auto found = _plantCells.find(inIndex);
    if (found == _plantCells.end())
        return;
    found->second->Draw(inType);
    if (inType == RANDOM)
        found->second->DrawBlockPlantCell();
}

void MTBlockPlantController::UpdateBlockPlant()
{
    for (const auto& [index, marker] : _plantCells)
        SetPlantCellType(index, StageDataManager::It().HasBlockPlantDataAt(index) ? RANDOM : NOT_DEFINED);
}

void MTBlockPlantController::Clear()
{
    for (const auto& [index, marker] : std::exchange(_plantCells, {}))
        marker->sceneObject().DestroyNow();
}
