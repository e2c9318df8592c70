#include "puzzle/board/BlockLayer.h"
#include "base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/interface/CanvasPart.h"
#include "events/EventController.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockTriggerManager.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockRemovalType.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/DroneController.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/objects/water/WaterwayController.h"
#include "puzzle/presentation/animation/EBlockAnimationTypeUtil.h"
#include "puzzle/presentation/effects/BlockEffector.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameMissionUI.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/removal/ComboMatchManager.h"
#include "puzzle/removal/SpecialBlockCreator.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/rules/UnslidableBlockManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/BlockSwapManager.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/MissionBlockManager.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/sliding/BlockSlider.h"
#include "puzzle/sliding/BlockSlidingManager.h"
#include "server/data/rows/Events.h"

COMPONENT(BlockLayer);

BlockEffector& BlockLayer::Effector() const
{
    return *GetComponent<BlockEffector>();
}

void BlockLayer::DisplayTensionAround(int inIndex)
{
    Effector().DisplayTensionAround(inIndex);
}

void BlockLayer::Init()
{
    Effector().Preload();
    InitBlocks();
    EventCollectRunning =
        !GameConfig::IsTester() && !GameConfig::INGAME_MAP_EDITOR &&
        EventController::Current().FirstEvent(ServerStatics::EEventCondition::COLLECT_WAFFLES);
}

void BlockLayer::InitBlocks()
{
    _isSetOut = true;
    for (int index = 0; index < CELL_COUNT; ++index) {
        if (!CanBlockExistAt(index)) {
            UnslidableBlockManager::It().SetBlockAt(index, EBlockType::NOT_DEFINED);
            continue;
        }
        int type = BlockBoardManager::It().InitialBlockMap[index];
        if (EBlockTypeUtil::IsTriggerBlock(type))
            type = BlockTriggerManager::It().GetMrvTriggerBlockType();
        const Ref<Block> block = _blocks[index] = InGameObjectPoolManager::It().GetBlockAt(index, type);
        if (block && EBlockTypeUtil::IsNormalBlock(type) && !GameConfig::INGAME_MAP_EDITOR) {
            block->StopAnimateBlock();
            block->Renderer()->SetAlpha(0);
        }
    }
}

// Where the water comes with the rain, blocks lie only while it rains.
bool BlockLayer::CanBlockExistAt(int inIndex) const
{
    const StageData& level = StageDataManager::It().StageData;
    const int ground = BoardTileManager::It().GetTypeAt(inIndex);
    const WaterwayData* way = level.GetWaterwayData(inIndex);
    return ground != EBoardTileType::NOT_EXIST && !EBoardTileTypeUtil::IsGully(ground) &&
           BlockBoardManager::It().InitialBlockMap[inIndex] >= 0 &&
           (!way || !way->IsDependentOnRain || level.WeatherData->IsRaningNow());
}

void BlockLayer::Clear(bool isRestart)
{
    Effector().Clear(isRestart);
    InGameObjectPoolManager::It().BlockFactory.TakeBack(sceneObject());
    _blocks = {};
    _isSetOut = false;
}

// ---- Who stands where

Ref<Block> BlockLayer::GetBlockAt(int inIndex) const
{
    return IsCell(inIndex) ? _blocks[inIndex] : nullptr;
}

Ref<Block> BlockLayer::GetBlockAtOrMovingTo(int inIndex)
{
    if (!IsCell(inIndex))
        return nullptr;
    Ref<Block>& block = _blocks[inIndex];
    if (!block)
        return BlockSlidingManager::It().GetBlockMovingTo(inIndex);
    // The block has left the cell in the meantime.
    if (block->Index != inIndex)
        block = nullptr;
    return block;
}

static int TypeOf(const Ref<Block>& inBlock)
{
    return inBlock ? inBlock->Type : EBlockType::NOT_DEFINED;
}

int BlockLayer::GetBlockTypeAt(int inIndex) const
{
    return TypeOf(GetBlockAt(inIndex));
}

int BlockLayer::GetBlockTypeAtOrMovingTo(int inIndex) const
{
    const Ref<Block> block = GetBlockAt(inIndex);
    return TypeOf(block ? block : BlockSlidingManager::It().GetBlockMovingTo(inIndex));
}

TypeMap BlockLayer::GetCurrentBlockTypeStatus() const
{
    return LiveBoard::It().GetCurrentBlockTypeStatus();
}

int BlockLayer::GetCurrentBlockCount(int inType) const
{
    return LiveBoard::It().GetCurrentBlockCount(inType);
}

bool BlockLayer::HasSpecialBlock() const
{
    for (int index = 0; index < CELL_COUNT; ++index)
        if (EBlockTypeUtil::IsSpecialBlock(GetBlockTypeAtOrMovingTo(index)))
            return true;
    return false;
}

bool BlockLayer::IsSpecialBlock(int inIndex) const
{
    return EBlockTypeUtil::IsSpecialBlock(GetBlockTypeAt(inIndex));
}

bool BlockLayer::IsStable()
{
    for (int index = 0; index < CELL_COUNT; ++index) {
        const Ref<Block> block = GetBlockAtOrMovingTo(index);
        if (block && (block->IsCreatingSpecial || block->IsGettingAttack || block->IsRemoving))
            return false;
    }
    return _isSetOut;
}

bool BlockLayer::IsSettledAt(int inIndex)
{
    const Ref<Block> block = GetBlockAtOrMovingTo(inIndex);
    return !BlockSwapManager::It().IsSwappingBlock(inIndex) &&
           !BlockSlidingManager::It().HasBlockMovingTo(inIndex) &&
           (!block || !(block->IsRemoving || block->IsSliding() || block->IsCreatingSpecial ||
                        block->IsGettingAttack || block->IsAttacking));
}

void BlockLayer::SetBlockAt(int inIndex, Ref<Block> inBlock)
{
    if (IsCell(inIndex))
        _blocks[inIndex] = inBlock;
}

void BlockLayer::SwapBlock(int lhs, int rhs)
{
    std::swap(_blocks[lhs], _blocks[rhs]);
    _blocks[lhs]->Index = lhs;
    _blocks[rhs]->Index = rhs;
}

// ---- Taking blocks off

void BlockLayer::RemoveBlockAt(int inIndex, int inAnimationType)
{
    RemoveBlock(GetBlockAt(inIndex), inAnimationType);
}

void BlockLayer::RemoveBlock(Ref<Block> inBlock, int inAnimationType)
{
    if (!inBlock || inBlock->IsRemoving)
        return;
    if (!EBlockTypeUtil::IsRemovalbleByOneAttack(inBlock->Type)) {
        inBlock->GetAttacked();
        if (!EBlockTypeUtil::IsSlidableBlock(inBlock->Type))
            UnslidableBlockManager::It().SetBlockAt(inBlock->Index, inBlock->Type);
        return BlockStableJudge::It().Look();
    }
    if (inBlock->IsSpecialBlock()) {
        if (InGameFlowManager::It().IsLastbloop())
            LayerManager::It().EffectLayer->DisplayLastBloopGetCoinAnimation(inBlock->Index);
        ComboMatchManager::It().DisplayCombo(*inBlock);
    }
    TakeOff(*inBlock);
    if (MissionManager::It().IsMissionBlock(inBlock->Type))
        RemoveMissionBlock(*inBlock, inAnimationType);
    else
        RemoveOrdinaryBlock(*inBlock, inAnimationType);
}

void BlockLayer::TakeOff(Block& inBlock)
{
    BlockRemovalManager::It().AddRemovingBlock(inBlock.Index);
    inBlock.IsRemoving = true;
    if (!EBlockTypeUtil::IsSlidableBlock(inBlock.Type))
        UnslidableBlockManager::It().SetBlockAt(inBlock.Index, EBlockType::NOT_DEFINED);
}

void BlockLayer::RemoveMissionBlock(Block& inBlock, int inAnimationType)
{
    const int index = inBlock.Index, type = inBlock.Type;
    const bool isFlying = EBlockTypeUtil::IsBlockFlyingToMissionUI(type) &&
                          LayerManager::It().InGameMissionUI()->GetMissionUIItemCount(type) >= 1;
    MissionManager::It().UpdateMissionData(type, false);
    if (isFlying) {
        inBlock.FlyToMissionUI();
        StageRun::Later(SLIDING_DELAY_TIME_TO_MISSION_BLOCK, {this, [=, this] { OnBlockRemoved(index); }});
        return;
    }
    inBlock.Remove(inAnimationType, {this, &BlockLayer::OnBlockRemoved});
    Effector().DisplayBlockRemovalEffect(index, type,
                                         EBlockAnimationTypeUtil::GetExplosionDirection(inAnimationType));
}

void BlockLayer::RemoveOrdinaryBlock(Block& inBlock, int inAnimationType)
{
    const int index = inBlock.Index, type = inBlock.Type;
    const Callback<int> onCellFree = {this, &BlockLayer::OnBlockRemoved};
    if (DroneController* drones = FacilityManager::It().DroneController();
        drones && drones->Update(inBlock, onCellFree))
        return;
    inBlock.Remove(inAnimationType, onCellFree);
    if (inAnimationType != EBlockAnimationType::REMOVE_AFTER_MOVE)
        Effector().DisplayBlockRemovalEffect(index, type,
                                             EBlockAnimationTypeUtil::GetExplosionDirection(inAnimationType));
    if (EBlockTypeUtil::IsSpecialBlock(type))
        Effector().DisplaySpecialBlockRemovalEffect(index, type);
}

void BlockLayer::OnBlockRemoved(int inIndex)
{
    if (!IsCell(inIndex))
        return Log::Warning(
            Text::Format("[BLockLayer]::OnBlockRemoved() - inIndex is not correct {0}", inIndex));
    _blocks[inIndex] = nullptr;
    BlockRemovalManager::It().OnBlockRemoved(inIndex);
}

void BlockLayer::RemoveBlockAfterMove(Block& inBlock)
{
    inBlock.Remove(EBlockAnimationType::REMOVE_AFTER_MOVE, {this, &BlockLayer::OnBlockRemoved});
}

void BlockLayer::AnimateSpecialBlockRemoval(Ref<Block> inBlock)
{
    if (!inBlock)
        return;
    const int index = inBlock->Index, type = inBlock->Type;
    inBlock->IsRemoving = true;
    inBlock->Remove(EBlockAnimationType::EXPLODE_LV_1);
    Effector().DisplayBlockRemovalEffect(index, type, EDirection::NONE);
    Effector().DisplaySpecialBlockRemovalEffect(index, type);
}

void BlockLayer::RemoveBlockAtWithoutAnimation(int inIndex, Callback<> onRemoved)
{
    const Ref<Block> block = GetBlockAtOrMovingTo(inIndex);
    if (!block)
        return onRemoved();
    if (block->Type == EBlockType::SPECIAL_CLEANER)
        BlockTouchManager::It().ClearCleanerData();
    const Callback<int> remove = {this, [=, this](int) {
                                      Lose(*block);
                                      SetBlockAt(block->Index, nullptr);
                                      InGameObjectPoolManager::It().PushBlock(block);
                                      onRemoved();
                                  }};
    if (block->IsSliding())
        block->StopSliding(remove);
    else
        remove(inIndex);
}

void BlockLayer::Lose(Block& inBlock)
{
    UnslidableBlockManager::It().SetBlockAt(inBlock.Index, EBlockType::NOT_DEFINED);
    BlockSlidingManager::It().RemoveWatingBlock(inBlock);
    if (BushBunnyController* bunnies = MissionBlockManager::It().BushBunnyController())
        bunnies->CatchBunny(inBlock.Index);
    if (!EBlockTypeUtil::IsTriggerBlock(inBlock.Type))
        return;
    BlockTriggerManager::It().ArriveTriggerBlock();
    BlockTriggerManager::It().RemoveMrvTriggerType(inBlock.Type);
}

void BlockLayer::CreateSpecialBlock(const BlockRemovalInfo& inInfo)
{
    SpecialBlockCreator::CreateSpecialBlock(inInfo);
}

void BlockLayer::ChangeBlock(int inIndex, int inType, Callback<> onChanged)
{
    RemoveBlockAtWithoutAnimation(
        inIndex, {this, [=, this] {
                      if (EBlockTypeUtil::IsSpecialBlock(inType))
                          return SpecialBlockCreator::CreateSpecialBlockAt(inIndex, inType, onChanged);
                      SetBlockAt(inIndex, InGameObjectPoolManager::It().GetBlockAt(inIndex, inType));
                      if (!EBlockTypeUtil::IsSlidableBlock(inType))
                          UnslidableBlockManager::It().SetBlockAt(inIndex, inType);
                      BlockSlidingManager::It().SlideBlock(GetBlockAt(inIndex));
                      onChanged();
                  }});
}

// ---- Pads and waterways

void BlockLayer::Sink(int inIndex)
{
    const Ref<Block> block = GetBlockAt(inIndex);
    if (!block || block->IsRemoving)
        return;
    if (block->Slider())
        block->Slider()->Clear();
    TakeOff(*block);
    Lose(*block);
    block->DisplaySinkEffect({this, [=, this] {
                                  BlockRemovalManager::It().RemoveRemovingBlock(inIndex);
                                  InGameObjectPoolManager::It().PushBlock(block);
                                  SetBlockAt(inIndex, nullptr);
                              }});
}

void BlockLayer::FlowBlock(int inSrcIndex, int inDstIndex, float inSeconds)
{
    WaterwayController* waterways = FacilityManager::It().WaterwayController();
    const Ref<Block> block = std::exchange(_blocks[inSrcIndex], nullptr);
    if (!block)
        return waterways->OnObjectMoved(EInGameLayerType::BLOCK);
    block->MoveTo(Coordinate::ToBlockPosition(inDstIndex), inSeconds,
                  {waterways, [=, this] {
                       block->Index = inDstIndex;
                       SetBlockAt(inDstIndex, block);
                       waterways->OnObjectMoved(EInGameLayerType::BLOCK);
                   }});
}

// ---- Bears

void BlockLayer::CheckSwappedTriggerBlock(int inSrcIndex, int inDstIndex)
{
    for (int index : {inSrcIndex, inDstIndex})
        if (BlockTriggerManager::It().HasTriggerAt(index, GetBlockTypeAt(index)))
            BlockRemovalManager::It().RemoveAt(index, EBlockRemovalType::REMOVE_TRIGGER_ITEM);
}

void BlockLayer::CheckTriggerBlockArrived()
{
    for (int index = 0; index < CELL_COUNT; ++index) {
        const Ref<Block> block = GetBlockAtOrMovingTo(index);
        if (block && !block->IsRemoving && !block->IsSliding() &&
            BlockTriggerManager::It().HasTriggerAt(block->Index, block->Type))
            BlockRemovalManager::It().RemoveAt(index, EBlockRemovalType::REMOVE_TRIGGER_ITEM);
    }
}
