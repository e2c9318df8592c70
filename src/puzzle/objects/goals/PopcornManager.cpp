/*
 * Picks random cells for the popcorn of all machines and throws it there. Every chosen cell is
 * reserved from the throw until the popcorn enters the board and calls OnArrived, so a second
 * batch in the meantime passes it over.
 */
#include "puzzle/objects/goals/PopcornManager.h"
#include "base/Lists.h"
#include "foundation/helpers/RandomUtil.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/KindSet.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/LiveBoard.h"

PopcornManager& PopcornManager::It()
{
    static PopcornManager manager;
    return manager;
}

void PopcornManager::CreatePopcorn(int inIndex, int inCount, PopcornBlock::OnPopcornCreated onCreated)
{
    const std::vector<int> targets = GetTargetIndice(inCount);
    for (int target : targets) {
        PopcornFactory::Create(inIndex, LayerManager::It().EffectLayer->sceneObject())
            ->MovePopcorn(target, onCreated);
        _reservedIndice.push_back(target);
    }
    // The machine waits for as many answers as it asked for. With 5 wanted and 3 targets, two
    // nulls follow here at once, while the three others answer on landing.
    for (int missing = inCount - int(targets.size()); missing > 0; --missing)
        onCreated(nullptr);
}

std::vector<int> PopcornManager::GetTargetIndice(int inCount) const
{
    std::vector<int> targets;
    for (int index : RandomUtil::GetIntList(0, CELL_COUNT))
        if (int(targets.size()) < inCount && CheckInvalidTarget(index))
            targets.push_back(index);
    return targets;
}

bool PopcornManager::CheckInvalidTarget(int inIndex) const
{
    using namespace EBlockTypeUtil;
    // Kinds that popcorn must not replace. The test looks at a block on its way to the cell as
    // well as one already there.
    constexpr KindSet SPARED = {WOODS, BUSHES,   POPCORN, POPCORN_MACHINE,
                                BEARS, SPECIALS, DRONES,  {FAIRY_BOTTLE, SEAL}};
    const LiveBoard& board = LiveBoard::It();
    return BoardTileManager::It().IsBlockPlaceablePosition(inIndex) && !IsPopcornReservedIndex(inIndex) &&
           !SPARED(board.GetBlockAtOrMovingTo(inIndex).Type) && !board.HasPretzelAt(inIndex);
}

bool PopcornManager::IsPopcornReservedIndex(int inIndex) const
{
    return Lists::Has(_reservedIndice, inIndex);
}
