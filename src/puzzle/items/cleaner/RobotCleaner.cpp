#include "puzzle/items/cleaner/RobotCleaner.h"
#include "base/Lists.h"
#include "base/Log.h"
#include "engine/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "foundation/lifetimes/SimplePool.h"
#include "foundation/settings/SortingLayerName.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockFactory.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/items/cleaner/CleanerKind.h"
#include "puzzle/items/cleaner/RobotCleanerManager.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/effects/EffectPool.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/StageSound.h"
#include "puzzle/sliding/BlockSlidingManager.h"

COMPONENT(RobotCleaner);

static void DrawIn(Block& ioBlock, std::string_view inLayer, int inOrder)
{
    for (const auto& picture : ioBlock.sceneObject().GetComponentsBelow<SpriteRenderer>()) {
        picture->SetSortingLayer(inLayer);
        picture->SetSortingOrder(inOrder);
    }
}

// The finger may have moved on in the very frame in which it let go: the block is turned to where it really
// goes.
void RobotCleaner::Init(Ref<Block> inTarget, Vec2 inDirection)
{
    _targetBlock = inTarget;
    _targetBlock->transform().SetLocalAngle(RobotCleanerManager::GetAngle({}, inDirection) + 90);
    _srcIndex = _oldIndex = inTarget->Index;
    _oldIndice.clear();
    _trailEffect = EffectPool::It().GetEffect(EInGameEffect::CLEANER_SHOOTING_TRAIL);
}

void RobotCleaner::Run(CleanerRemovalInfo inRemovalInfo)
{
    AdjustLayer();
    DisplayTrailEffect();
    BlockSlidingManager::It().StopAllBlock({});
    LayerManager::It().BlockLayer->SetBlockAt(_srcIndex, nullptr);
    BoardTileManager::It().RemoveTile(_srcIndex);
    StartRoutine(Co_Move(std::move(inRemovalInfo)));
    StageSound::Play("RobotVacumm_Launch");
}

void RobotCleaner::AdjustLayer()
{
    _targetBlock->sceneObject().SetParent(LayerManager::It().EffectLayer->sceneObject(), EKeep::LOCAL);
    _targetBlock->transform().SetLocalPosition(_targetBlock->transform().LocalPosition().XY());
    // In front of what it sucks in.
    DrawIn(*_targetBlock, SortingLayerName::EFFECT, 1);
}

void RobotCleaner::DisplayTrailEffect()
{
    _targetBlock->AnimateBlock(EBlockAnimationType::ROTATE);
    _trailEffect->sceneObject().SetParent(_targetBlock->sceneObject(), EKeep::LOCAL);
    _trailEffect->transform().SetLocalPosition({});
    _trailEffect->sceneObject().SetActive(true);
    _trailEffect->SetStateName(CleanerKind::Current().trailState);
}

Routine RobotCleaner::Co_Move(CleanerRemovalInfo inRemovalInfo)
{
    constexpr float TIME_PER_POINT = 0.05f;
    co_await NextFrame{};
    while (const auto next = inRemovalInfo.GetNext()) {
        const Tween move =
            Tween::LocalMove(_targetBlock->transform(), next->Pos, TIME_PER_POINT).SetEase(EEase::LINEAR);
        move.OnComplete(this, [this, cells = next->RemovingIndice] {
            for (int index : cells)
                RemoveBlockAt(index);
        });
        while (move.IsRunning()) {
            co_await NextFrame{};
            FollowBlock();
        }
    }
    RemoveSelf();
}

void RobotCleaner::FollowBlock()
{
    if (const int index = Coordinate::ToIndex(_targetBlock->transform().LocalPosition().XY()); index != -1)
        _targetBlock->Index = _oldIndex = index;
}

void RobotCleaner::RemoveBlockAt(int inIndex)
{
    BlockRemovalManager::It().RemoveByCleaner(inIndex);
}

void RobotCleaner::RemoveAt(int inIndex)
{
    if (inIndex < 0 || Lists::Has(_oldIndice, inIndex))
        return;
    _oldIndice.push_back(inIndex);
    RemoveBlockAt(inIndex);
}

void RobotCleaner::RemoveSelf()
{
    EffectPool::It().ReturnPool(*std::exchange(_trailEffect, nullptr));
    BlockRemovalManager::It().RemoveArrivedRobotCleaner(_targetBlock, _oldIndex,
                                                        {this, &RobotCleaner::OnCleanerRemoved});
}

void RobotCleaner::OnCleanerRemoved()
{
    if (_oldIndex == -1)
        return;
    RobotCleanerManager::It().OnFlyingCleanerStopped(*this);
    RobotCleanerFactory::ReturnToPool(this);
    BlockSlidingManager::It().SlideAllStoppedBlock();
    // The cleaner may have taken nothing, and perhaps nothing falls: the move ends all the same.
    BlockStableJudge::It().Look();
}

void RobotCleaner::Clear()
{
    StopAllRoutines();
    if (const auto block = std::exchange(_targetBlock, nullptr))
        DrawIn(*block, SortingLayerName::DEFAULT, 0);
    _oldIndex = -1;
    _oldIndice.clear();
}

// ---- The pool

static SimplePool<SceneObject>& Drivers()
{
    static SimplePool<SceneObject> pool(
        [](auto&) { return Template::Instantiate("Prefabs/Ingame/Blocks/RobotCleaner"); }, {}, {});
    return pool;
}

Ref<RobotCleaner> RobotCleanerFactory::GetObject()
{
    return Drivers().Pop()->GetComponent<RobotCleaner>();
}

void RobotCleanerFactory::ReturnToPool(Ref<RobotCleaner> inCleaner)
{
    if (!inCleaner)
        return Log::Warning("Error - ReturnPool Block is NULL!!");
    inCleaner->Clear();
    inCleaner->sceneObject().SetParent(nullptr);
    inCleaner->transform().SetPosition(BlockFactory::HIDE_POS);
    Drivers().Push(inCleaner->sceneObject());
}

void RobotCleanerFactory::ReleasePool()
{
    Drivers().Clear(true);
}
