#include "puzzle/removal/SpecialBlockCreator.h"
#include "base/Log.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/presentation/effects/BoardEffector.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/rules/BlockSlidingChecker.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"
#include "puzzle/sliding/BlockSlidingManager.h"

namespace {
BlockLayer& Layer()
{
    return *LayerManager::It().BlockLayer;
}

constexpr struct {
    int type;
    const char* sound;
} SOUNDS[] = {
    {EBlockType::SPECIAL_MATCH_4_V, "SpecialBlock4_Create"},
    {EBlockType::SPECIAL_MATCH_4_H, "SpecialBlock4_Create"},
    {EBlockType::SPECIAL_MATCH_LT, "SpecialBlock5_Create"},
    {EBlockType::SPECIAL_RAINBOW, "SpecialBlock6_Create"},
    {EBlockType::SPECIAL_CROSS, "SpecialBlock2by2_Create"},
};

// The cells around the new block are still on their way out: until they are gone nobody knows whether it
// falls.
Routine Co_SlideSpecialBlock(Ref<Block> inBlock)
{
    if (InGameFlowManager::It().CurrentStatus == EInGameFlowState::EQUIP_PASSIVE_ITEM)
        co_return;
    BlockSlidingManager& sliding = BlockSlidingManager::It();
    sliding.AddWatingAfterCreatingSpecial(*inBlock);
    SlidingCheckerResult next;
    while (!inBlock->IsRemoving &&
           (next = BlockSlidingChecker::Check(inBlock->Index)).status > ESlidingCheckerResult::SLIDABLE)
        co_await NextFrame{};
    if (!inBlock->IsRemoving && next.status == ESlidingCheckerResult::SLIDABLE)
        sliding.SlideBlockTo(*inBlock, next.dstIndex, 0);
    sliding.RemoveWatingAfterCreatingSpecial(*inBlock);
}

void Release(const Ref<Block>& inBlock)
{
    inBlock->IsCreatingSpecial = false;
    if (inBlock->IsRemoving)
        return;
    if (!InGameFlowManager::It().IsLastBloopSecondStep())
        Layer().StartRoutine(Co_SlideSpecialBlock(inBlock));
    else if (auto blast = BlockRemovalManager::GetSpecialBlockRemovalInfo(*inBlock))
        BlockRemovalManager::It().RemoveMatchedBlockInfo(std::move(*blast));
}
} // namespace

void SpecialBlockCreator::CreateSpecialBlock(const BlockRemovalInfo& inInfo)
{
    const Ref<Block> source = Layer().GetBlockAtOrMovingTo(inInfo.SrcIndex);
    if (!source)
        return Log::Error("BlockLayer::CreateSpecialBlock()-targetblock is NULL");
    LayerManager::It().ObstacleLayer->CheckPretzel(*source);
    MissionManager::It().UpdateMissionData(source->Type, true);
    source->IsRemoving = true;
    const Callback<int> replace = {
        &Layer(), [=](int inIndex) {
            Layer().SetBlockAt(inIndex, nullptr);
            InGameObjectPoolManager::It().PushBlock(source);
            CreateSpecialBlockAt(inInfo.SrcIndex, EBlockRemovalTypeUtil::GetSpecialBlockType(inInfo));
        }};
    if (source->IsSliding())
        source->StopSliding(replace);
    else
        replace(source->Index);
    std::vector<int> edge = {inInfo.SrcIndex};
    edge.insert(edge.end(), inInfo.Indice.begin(), inInfo.Indice.end());
    LayerManager::It().BoardLayer->Effector().DisplayTileEdgeEffect(edge);
}

void SpecialBlockCreator::CreateSpecialBlockAt(int inIndex, int inType, Callback<> onReleased)
{
    if (!IsCell(inIndex) || inType < 0)
        return Log::Warning("BlockLayer::CreateSpecialBlockAt() - inIndex or inType is wrong");
    const Ref<Block> block = InGameObjectPoolManager::It().GetBlockAt(inIndex, inType);
    const Vec3 place = block->transform().LocalPosition();
    block->transform().SetLocalPosition(
        {place.XY(), inType == EBlockType::SPECIAL_CLEANER ? CLEANER_POS_Z : 0});
    Layer().SetBlockAt(inIndex, block);

    const Callback<> release = {&Layer(), [=] {
                                    Release(block);
                                    onReleased();
                                }};
    const bool isTimed = GameConfig::BLOCK_COMPOSITION_LOCK_ENABLE;
    // In this order: a block in the making swallows every animation.
    block->AnimateBlock(EBlockAnimationType::CREATE, isTimed ? Callback<>() : release);
    block->IsCreatingSpecial = true;
    if (isTimed)
        StageRun::Later(GameConfig::BLOCK_SLIDING_DELAY_AFTER_CREATING_SPECIAL, release);

    for (const auto& each : SOUNDS)
        if (each.type == inType)
            StageSound::Play(each.sound);
    InGameDataManager::It().AddCreatedSpecialBlockType(inType, 1);
    if (inType == EBlockType::SPECIAL_CROSS && Layer().EventCollectRunning)
        LayerManager::It().EffectLayer->DisplayEventCollectFX(inIndex);
}
