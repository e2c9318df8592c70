#include "puzzle/board/TriggerLayer.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BlockTriggerManager.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/rules/GravityManager.h"

COMPONENT(TriggerLayer);

void TriggerLayer::Init()
{
    for (const auto& [index, type] : BlockTriggerManager::It().TriggerDatas())
        CreateTriggerAt(index);
    InitWarps();
}

// On the side of the cell to which blocks fall, and facing that way.
void TriggerLayer::CreateTriggerAt(int inIndex)
{
    constexpr float DEPTH = 90;
    const float angle =
        float(EDirectionUtil::DirectionToDegree(GravityManager::It().GetGravityAt(inIndex)) + 90);
    const auto sign = InGameObjectPoolManager::It().Signs.Get(sceneObject());
    const Matrix turned = Matrix::Of({Coordinate::ToBlockPosition(inIndex), DEPTH}, {0, 0, angle}, {1, 1, 1});
    sign->transform().SetLocalAngle(angle);
    sign->transform().SetLocalPosition(turned.Point({0, -float(GameConfig::BLOCK_HALF_HEIGHT)}));
    sign->Play("FX1_sign1");
}

void TriggerLayer::Clear(bool isRestart)
{
    InGameObjectPoolManager::It().Signs.Clear(sceneObject(), isRestart);
}
