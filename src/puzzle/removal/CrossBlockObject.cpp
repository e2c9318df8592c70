#include "puzzle/removal/CrossBlockObject.h"
#include "engine/motion/Tween.h"
#include "foundation/helpers/FlyingPath.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/presentation/animation/BlockAniController.h"
#include "puzzle/removal/CrossBlockManager.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/session/StageSound.h"
#include "puzzle/sliding/BlockSlider.h"
#include <numbers>

COMPONENT(CrossBlockObject);

void CrossBlockObject::Fly(Block& inBlock, CrossBlockTargetInfo inTarget)
{
    _block = inBlock;
    _targetIndex = inTarget.index;
    _targetTriggerBlock = LayerManager::It().BlockLayer->GetBlockAtOrMovingTo(inTarget.bearIndex);
    transform().SetLocalAngle(0);
    inBlock.sceneObject().SetParent(sceneObject(), EKeep::LOCAL);
    inBlock.transform().SetLocalPosition({});
    StageSound::Play("SpecialBlock2by2_Remove");
    inBlock.AniController()->Animate(EBlockAnimationType::CAST, {this, &CrossBlockObject::Move});
}

// First away from the target and up, then down past it, and from below onto it.
void CrossBlockObject::Move()
{
    constexpr float WIDTH = GameConfig::BLOCK_WIDTH, HEIGHT = GameConfig::BLOCK_HEIGHT;
    const Vec2 src = Coordinate::ToBlockPosition(_block->Index);
    const Vec2 dst = Coordinate::ToBlockPosition(_targetIndex);
    const float side = src.x + (src.x > dst.x ? 4 : -4) * WIDTH;
    const float top = src.y + 3 * HEIGHT, bottom = src.y - 3 * HEIGHT;
    _bezierPoints = {src, {src.x, top}, {side, top}, {side, bottom}, {(side + dst.x) / 2, bottom}, dst};
    // Those that started together strike in the order of their start, and so every game can be repeated.
    Tween::Number(*this, 0, 1, BEZIER_TIME, {this, &CrossBlockObject::FlyOn})
        .SetEase(EEase::LINEAR)
        .OnComplete(this, &CrossBlockObject::MoveComplete);
    StageSound::Play("SpecialBlock2by2_Butterfly");
    _block->AniController()->Animate(EBlockAnimationType::MOVE);
}

void CrossBlockObject::FlyOn(float inPart)
{
    if (_targetTriggerBlock && _targetTriggerBlock->IsSliding())
        FollowTriggerBlock();
    const Vec3 place = transform().LocalPosition();
    const Vec2 next = FlyingPath::Bezier(_bezierPoints, inPart);
    const Vec2 way = next - place.XY();
    transform().SetLocalPosition({next, place.z});
    transform().SetLocalAngle(std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float> - 90);
}

// The bear slides on, and the target with it.
void CrossBlockObject::FollowTriggerBlock()
{
    const int next = GravityManager::It().GetNextIndex(_targetTriggerBlock->Slider()->DstIndex());
    if (!CrossBlockManager::It().IsAttackableIndex(next))
        return;
    _targetIndex = next;
    _bezierPoints.back() = Coordinate::ToBlockPosition(next);
}

void CrossBlockObject::MoveComplete()
{
    _block->AniController()->Animate(EBlockAnimationType::CLEAR, {this, &CrossBlockObject::OnFlownOff});
    CrossBlockManager::It().OnAttacked(_targetIndex);
    StageSound::Play("SpecialBlock2by2_Hit");
}

void CrossBlockObject::OnFlownOff()
{
    CrossBlockManager::It().RemoveActiveObject(*this);
    Clear();
}

void CrossBlockObject::Clear()
{
    Tween::KillAll(*this);
    InGameObjectPoolManager::It().PushBlock(std::exchange(_block, nullptr));
    InGameObjectPoolManager::It().ButterFlies.Push(this);
}
