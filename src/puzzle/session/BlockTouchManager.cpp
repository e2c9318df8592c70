#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/board/NotBuiltYet.h"

BlockTouchManager& BlockTouchManager::It()
{
    static BlockTouchManager manager;
    return manager;
}

void BlockTouchManager::Init()
{
    NotBuiltYet();
}

void BlockTouchManager::Clear()
{
    NotBuiltYet();
}

ETouchResult BlockTouchManager::Detect()
{
    NotBuiltYet();
    return {};
}

bool BlockTouchManager::CheckTouchable() const
{
    NotBuiltYet();
    return {};
}

bool BlockTouchManager::TouchBlockRequiredNextTurn() const
{
    NotBuiltYet();
    return {};
}

void BlockTouchManager::ClearCleanerData()
{
    NotBuiltYet();
}

void BlockTouchManager::ClearDraggingCleaner(const Block& inBlock)
{
    NotBuiltYet();
}

void BlockTouchManager::OnTouchBegan(Vec2 inPosition)
{
    NotBuiltYet();
}

ETouchResult BlockTouchManager::OnTouchMoved(Vec2 inPosition)
{
    NotBuiltYet();
    return {};
}

ETouchResult BlockTouchManager::OnTouchEnded(Vec2 inPosition)
{
    NotBuiltYet();
    return {};
}

ETouchResult BlockTouchManager::GetTouchResult() const
{
    NotBuiltYet();
    return {};
}

bool BlockTouchManager::CheckTouchOnDrag(Vec2 inPoint)
{
    NotBuiltYet();
    return {};
}

void BlockTouchManager::SetCurrTouchIndex(Vec2 inPoint)
{
    NotBuiltYet();
}
