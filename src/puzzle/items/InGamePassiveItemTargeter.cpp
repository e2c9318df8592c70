#include "puzzle/items/InGamePassiveItemTargeter.h"
#include "base/Lists.h"
#include "foundation/helpers/RandomUtil.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/BoardTileManager.h"

static bool CheckValid(int inIndex)
{
    const LayerManager& layers = LayerManager::It();
    return IsCell(inIndex) && BoardTileManager::It().IsBlockPlaceablePosition(inIndex) &&
           !Lists::Has(StageDataManager::It().StageData.GetCleanerForbiddenIndice(), inIndex) &&
           EBlockTypeUtil::IsNormalBlock(layers.BlockLayer->GetBlockTypeAt(inIndex)) &&
           !layers.ObstacleLayer->HasPretzelAt(inIndex);
}

int InGamePassiveItemTargeter::GetTarget(int inItemId, const std::vector<int>& inExcluded)
{
    const auto* permitted = StageDataManager::It().StageData.GetItemEnableIndice(inItemId);
    std::vector<int> cells =
        permitted && !permitted->empty() ? *permitted : RandomUtil::GetIntList(0, CELL_COUNT);
    while (!cells.empty()) {
        const int index = RandomUtil::RemoveOneItemByRandom(cells);
        if (CheckValid(index) && !Lists::Has(inExcluded, index))
            return index;
    }
    return -1;
}
