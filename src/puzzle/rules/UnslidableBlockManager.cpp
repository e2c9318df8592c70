#include "puzzle/rules/UnslidableBlockManager.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/LiveBoard.h"

UnslidableBlockManager& UnslidableBlockManager::It()
{
    static UnslidableBlockManager manager;
    return manager;
}

void UnslidableBlockManager::Init()
{
    _types = BlockBoardManager::It().InitialBlockMap;
    for (int& type : *_types)
        if (type < 1 || EBlockTypeUtil::IsSlidableBlock(type))
            type = EBlockType::NOT_DEFINED;
}

void UnslidableBlockManager::SetBlockAt(int inIndex, int inType)
{
    if (_types && IsCell(inIndex))
        (*_types)[inIndex] = inType;
}

bool UnslidableBlockManager::HasBlockAt(int inIndex) const
{
    return IsCell(inIndex) && !EBlockTypeUtil::IsSlidableBlock(
                                  _types ? (*_types)[inIndex] : LiveBoard::It().GetBlockAt(inIndex).Type);
}

void UnslidableBlockManager::FlowBlocks(std::span<const int> inPath)
{
    if (!_types || inPath.empty())
        return;
    for (size_t i = inPath.size() - 1; i > 0; --i)
        std::swap((*_types)[inPath[i]], (*_types)[inPath[i - 1]]);
}
