/*
 * Gives out cells for new cleaners: first the one that the level names next, and if that won't do,
 * one from a list of all cells. A cell given out stays in _currentTargets, which keeps it from
 * being chosen again until it is removed there. The level's lists are read only in the
 * constructor, so another level needs a new finder.
 */
#include "puzzle/items/cleaner/RobotCleanerPosFinder.h"
#include "base/Lists.h"
#include "foundation/helpers/RandomUtil.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/LiveBoard.h"

RobotCleanerPosFinder::RobotCleanerPosFinder()
    : _predefinedIndice(StageDataManager::It().StageData.GetIndiceToCreateCleaner()),
      _forbiddenIndice(StageDataManager::It().StageData.GetCleanerForbiddenIndice())
{
}

int RobotCleanerPosFinder::GetAttackTarget()
{
    int target = TakePredefinedTarget();
    // A named cell may hold a special block. One that fails is used up all the same, as the turn
    // has already moved on.
    if (!CheckTargetValid(target, true))
        target = GetRandomTarget();
    if (target >= 0)
        _currentTargets.push_back(target);
    return target;
}

// A -1 is never passed: from there on the level leaves the choice to chance.
int RobotCleanerPosFinder::TakePredefinedTarget()
{
    // {4, 9} gives 4, 9, 4 and so on; {4, -1, 9} gives 4 and then -1 each time.
    const int target = _predefinedIndice.empty() ? -1 : _predefinedIndice[_predefinedTargetIndex];
    if (target != -1)
        _predefinedTargetIndex = (_predefinedTargetIndex + 1) % _predefinedIndice.size();
    return target;
}

int RobotCleanerPosFinder::GetRandomTarget() const
{
    const std::vector<int> cells = RandomUtil::GetIntList(0, CELL_COUNT);
    const int withColour = GetTargetIndex(cells, false);
    return withColour >= 0 ? withColour : GetTargetIndex(cells, true);
}

int RobotCleanerPosFinder::GetTargetIndex(const std::vector<int>& inIndice, bool checkSpecialBlock) const
{
    for (int index : inIndice)
        if (CheckTargetValid(index, checkSpecialBlock))
            return index;
    return -1;
}

bool RobotCleanerPosFinder::CheckTargetValid(int inIndex, bool checkSpecialBlock) const
{
    // IsCell comes first, so that the lookups after it get only real cells.
    if (!IsCell(inIndex) || !BoardTileManager::It().IsBlockPlaceablePosition(inIndex) ||
        Lists::Has(_currentTargets, inIndex) || Lists::Has(_forbiddenIndice, inIndex) ||
        LiveBoard::It().HasPretzelAt(inIndex))
        return false;
    const int type = LiveBoard::It().GetBlockAt(inIndex).Type;
    return EBlockTypeUtil::IsNormalBlock(type) || (checkSpecialBlock && EBlockTypeUtil::IsSpecialBlock(type));
}

void RobotCleanerPosFinder::Clear()
{
    _currentTargets.clear();
    _predefinedIndice.clear();
    _forbiddenIndice.clear();
    _predefinedTargetIndex = 0;
}
