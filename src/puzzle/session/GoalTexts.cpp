#include "foundation/helpers/ProjectExtensions.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/level/MissionData.h"

std::string MissionData::GetDescription() const
{
    std::string text;
    for (const auto& [key, count] : _items) {
        if (!text.empty())
            text += '\n';
        if (EBlockTypeUtil::IsMissionType(key))
            text += ProjectExtensions::Locale("COLLECT_BLOCK_" + std::to_string(key));
        else if (EBoardTileTypeUtil::IsMissionType(key - TYPE_BOARD_TILE_DELTA))
            text += ProjectExtensions::Locale("COLLECT_BOARD_TILE_" + std::to_string(key));
    }
    return text;
}
