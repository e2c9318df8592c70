#include "puzzle/rules/CrossBlockTargetFinder.h"
#include "puzzle/board/NotBuiltYet.h"

void CrossBlockTargetFinder::Init()
{
    NotBuiltYet();
}

void CrossBlockTargetFinder::Clear()
{
    NotBuiltYet();
}

CrossBlockTargetInfo CrossBlockTargetFinder::GetAttackTarget(const std::vector<int>& inAdjacent)
{
    NotBuiltYet();
    return {};
}

bool CrossBlockTargetFinder::IsAttackableIndex(int inIndex) const
{
    NotBuiltYet();
    return {};
}

void CrossBlockTargetFinder::RemoveTarget(int inIndex)
{
    NotBuiltYet();
}

void CrossBlockTargetFinder::EndWave()
{
    NotBuiltYet();
}

int CrossBlockTargetFinder::IsMissionItem(int inIndex)
{
    NotBuiltYet();
    return {};
}

int CrossBlockTargetFinder::GetTriggerBlockNextIndex(int inIndex) const
{
    NotBuiltYet();
    return {};
}
