/*
 * Makes a plant's new blocks: the type is asked for first, RANDOM is replaced by a chosen one, and
 * the pool then supplies the block at the plant's cell.
 */
#include "puzzle/board/Block.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/rules/BlockPlantManager.h"

Ref<Block> BlockPlantManager::CreateNewBlockAtPlant(int inPlantIndex, int inType)
{
    return InGameObjectPoolManager::It().GetBlockAt(
        inPlantIndex, inType == EBlockType::RANDOM ? ChooseRandomBlockType(inPlantIndex) : inType);
}

Ref<Block> BlockPlantManager::CreateNewBlock(int inPlantIndex, int inIndex)
{
    return CreateNewBlockAtPlant(inPlantIndex, GetNewBlockTypeAtPlant(inPlantIndex, inIndex));
}
