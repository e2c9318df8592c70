#include "puzzle/rules/CrossBlockManager.h"
#include "puzzle/board/NotBuiltYet.h"

CrossBlockManager& CrossBlockManager::It()
{
    static CrossBlockManager manager;
    return manager;
}

void CrossBlockManager::Init()
{
    NotBuiltYet();
}

void CrossBlockManager::Clear()
{
    NotBuiltYet();
}

void CrossBlockManager::Add(Block& inBlock, Callback<int> onCellFree)
{
    NotBuiltYet();
}

void CrossBlockManager::OnAttacked(int inIndex)
{
    NotBuiltYet();
}

void CrossBlockManager::RemoveActiveObject(CrossBlockObject& inObject)
{
    NotBuiltYet();
}
