/*
 * Gives out one shared manager whose operations each go straight to NotBuiltYet; the empty braces
 * after it are a default result, false for the hint.
 */
#include "tools/test/AutoPlayManager.h"
#include "puzzle/board/NotBuiltYet.h"

AutoPlayManager& AutoPlayManager::It()
{
    static AutoPlayManager manager;
    return manager;
}

void AutoPlayManager::Play()
{
    NotBuiltYet();
}

ETouchResult AutoPlayManager::GetAutoTouchResult()
{
    NotBuiltYet();
    return {};
}

void AutoPlayManager::InitTouchPosition()
{
    NotBuiltYet();
}

bool AutoPlayManager::InitTouchByHint()
{
    NotBuiltYet();
    return {};
}

void AutoPlayManager::DisplayPointer() const
{
    NotBuiltYet();
}
