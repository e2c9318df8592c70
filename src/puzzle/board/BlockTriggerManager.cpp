#include "puzzle/board/BlockTriggerManager.h"
#include "puzzle/board/NotBuiltYet.h"

BlockTriggerManager& BlockTriggerManager::It()
{
    static BlockTriggerManager manager;
    return manager;
}

void BlockTriggerManager::Init()
{
    NotBuiltYet();
}

void BlockTriggerManager::Clear()
{
    NotBuiltYet();
}

bool BlockTriggerManager::HasTriggerAt(int inIndex, int inBlockType) const
{
    NotBuiltYet();
    return {};
}

int BlockTriggerManager::GetMrvTriggerBlockType()
{
    NotBuiltYet();
    return {};
}

void BlockTriggerManager::RemoveMrvTriggerType(int inBlockType)
{
    NotBuiltYet();
}

void BlockTriggerManager::ArriveTriggerBlock(int inBlockType)
{
    NotBuiltYet();
}

bool BlockTriggerManager::HasNewTriggerBlock() const
{
    NotBuiltYet();
    return {};
}

int BlockTriggerManager::GetNewTriggerBlockType(int inPlantIndex)
{
    NotBuiltYet();
    return {};
}

bool BlockTriggerManager::CheckNewTriggerBlockRequired() const
{
    NotBuiltYet();
    return {};
}

int BlockTriggerManager::GetTriggerBlockCreationTurn() const
{
    NotBuiltYet();
    return {};
}
