#include "puzzle/rules/ComboMatchManager.h"
#include "puzzle/board/NotBuiltYet.h"

ComboMatchManager& ComboMatchManager::It()
{
    static ComboMatchManager manager;
    return manager;
}

void ComboMatchManager::Add(const BlockRemovalInfo& inInfo)
{
    NotBuiltYet();
}

void ComboMatchManager::DisplayCombo(Block& inBlock)
{
    NotBuiltYet();
}

void ComboMatchManager::RemoveBlockOnComboList(Block& inBlock)
{
    NotBuiltYet();
}

ComboMatchManager::ComboMatchInfo* ComboMatchManager::GetComboMatch(const Block& inBlock)
{
    NotBuiltYet();
    return {};
}

void ComboMatchManager::Leave(ComboMatchInfo& ioChain, const Block& inBlock)
{
    NotBuiltYet();
}
