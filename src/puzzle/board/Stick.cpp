#include "puzzle/board/Stick.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"

COMPONENT(Stick);

void Stick::Init(const NormalStickData& inData)
{
    // Spawners to the right and left of the board have an even side.
    const int side = std::max(inData.LhsIndex, inData.RhsIndex) / IndexUtil::PLANT_INDEX_DELTA;
    const bool isUpright = side ? side % 2 == 0 : std::abs(inData.LhsIndex - inData.RhsIndex) == 1;
    transform().SetLocalPosition(Coordinate::GetPositionBetween(inData.LhsIndex, inData.RhsIndex));
    transform().SetLocalAngle(isUpright ? 0 : 90);
    GetComponent<SpriteRenderer>()->SetSprite(
        InGameResourceManager::It().GetSprite(Text::Format("obstacle_{0}_stick_0", inData.Type)));
}
