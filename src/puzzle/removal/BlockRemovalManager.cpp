#include "puzzle/removal/BlockRemovalManager.h"
#include "base/Lists.h"
#include "base/Random.h"
#include "base/Text.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/BlockTriggerManager.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/items/cleaner/CleanerEnergyManager.h"
#include "puzzle/items/cleaner/RobotCleanerManager.h"
#include "puzzle/presentation/animation/BlockAniController.h"
#include "puzzle/presentation/animation/BlockRemovalAnimationHelper.h"
#include "puzzle/presentation/effects/BlockEffector.h"
#include "puzzle/presentation/effects/BoardEffector.h"
#include "puzzle/removal/ComboMatchManager.h"
#include "puzzle/removal/SpecialBlockCreator.h"
#include "puzzle/rules/BlockRemovalInfoMaker.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"
#include "puzzle/sliding/BlockSlidingManager.h"

namespace {
using namespace EBlockRemovalType;

BlockLayer& Layer()
{
    return *LayerManager::It().BlockLayer;
}
/// The usual animation.
constexpr int USUAL = EBlockAnimationType::IDLE;
} // namespace

BlockRemovalManager& BlockRemovalManager::It()
{
    static BlockRemovalManager manager;
    return manager;
}

void BlockRemovalManager::Clear()
{
    _removalHelper.Clear();
    _removingBlocks.clear();
    _comingHits = 0;
    _onAllRemoved = {};
}

void BlockRemovalManager::RemoveMatchedBlockInfos(std::vector<BlockRemovalInfo> inInfos)
{
    if (inInfos.size() == 2) {
        Separate(inInfos[0], inInfos[1]);
        Separate(inInfos[1], inInfos[0]);
    }
    for (BlockRemovalInfo& info : inInfos)
        RemoveMatchedBlockInfo(std::move(info));
}

void BlockRemovalManager::Separate(BlockRemovalInfo& ioBlast, BlockRemovalInfo& ioMatch)
{
    if (!ioBlast.IsSpecialMatch())
        return;
    // A new special block is born there.
    if (ioMatch.IsCreatingSpecialBlock())
        std::erase(ioBlast.Indice, ioMatch.SrcIndex);
    if (ioBlast.IsRainbowBlock())
        std::erase_if(ioBlast.Indice, [&](int index) {
            const BlockState block = LiveBoard::It().GetBlockAtOrMovingTo(index);
            return !block || block.IsRemoving || Lists::Has(ioMatch.Indice, index);
        });
    if (ioMatch.Type != NORMAL_3)
        return;
    // The blast takes them, and the match still hits the obstacles beside them.
    BlockRemovalInfo shared;
    std::erase_if(ioMatch.Indice, [&](int index) {
        const bool isShared = Lists::Has(ioBlast.Indice, index);
        if (isShared)
            shared.Indice.push_back(index);
        return isShared;
    });
    _aroundBlockRemover.RemoveAroundBlocks(shared);
}

void BlockRemovalManager::RemoveMatchedBlockInfo(BlockRemovalInfo inInfo)
{
    GravityManager::It().Sort(inInfo.Indice);
    std::erase_if(inInfo.Indice, [](int index) { return LiveBoard::It().IsSwappingBlock(index); });
    _removalHelper.Add(inInfo);
    if (!inInfo.IsRainbowBlock())
        BoardTileManager::It().RemoveTiles(inInfo);
    _aroundBlockRemover.RemoveAroundBlocks(inInfo);
    const int combo = ++MissionManager::It().ComboCount;

    if (inInfo.IsSpecialMatch()) {
        ShakeAroundBlocks(inInfo);
        return RemoveSpecialMatchBlocks(inInfo);
    }
    // Goals fly to the panel, so they can't merge.
    const bool isGoal = MissionManager::It().IsMissionBlockRemovalInfo(inInfo);
    if (isGoal && inInfo.Type == REMOVE_TRIGGER_ITEM)
        return RemoveTriggerBlock(inInfo.SrcIndex);
    if (inInfo.IsCreatingSpecialBlock() && !isGoal) {
        _blockMerger.RemoveBlocksCreatingSpecialBlock(inInfo);
    } else {
        // A rainbow that has found no colour goes alone. Its removal has no type, and it doesn't fire once
        // more.
        for (int index : inInfo.Indice)
            RemoveBlockAtOrMovingTo(index, USUAL, inInfo.Type != NOT_DEFINED);
        if (inInfo.IsCreatingSpecialBlock())
            SpecialBlockCreator::CreateSpecialBlock(inInfo);
    }
    StageSound::Play(Text::Format("Block_Match{0}", std::min(combo, 10)));
}

void BlockRemovalManager::RemoveAt(int inIndex, int inRemovalType)
{
    if (!IsCell(inIndex))
        return;
    const int type = LiveBoard::It().GetBlockAtOrMovingTo(inIndex).Type;
    if (!EBlockTypeUtil::IsSpecialBlock(type))
        return RemoveMatchedBlockInfo({inRemovalType, inIndex, {inIndex}});

    std::optional<BlockRemovalInfo> blast;
    if (inRemovalType == REMOVE_RANDOM_BLOCK_BY_SPECIAL_BLOCK)
        blast = BlockRemovalInfoMaker::GetRandomBlockRemovalInfoBySpecialBlock(inIndex);
    else if (inRemovalType == REMOVED_BY_SPECIAL_BLOCK && type == EBlockType::SPECIAL_CLEANER)
        blast = BlockRemovalInfoMaker::CreateSpecialRemovalInfoAt(inIndex, EBlockType::SPECIAL_MATCH_6);
    else
        blast = BlockRemovalInfoMaker::CreateSpecialRemovalInfo(inIndex, -1);
    if (blast)
        RemoveMatchedBlockInfo(std::move(*blast));
}

void BlockRemovalManager::RemoveAt(const std::vector<int>& inIndice, int inRemovalType)
{
    if (!inIndice.empty())
        RemoveMatchedBlockInfo({inRemovalType, -1, inIndice});
}

std::optional<BlockRemovalInfo> BlockRemovalManager::GetSpecialBlockRemovalInfo(const Block& inBlock)
{
    return BlockRemovalInfoMaker::CreateSpecialRemovalInfoAt(inBlock.PlaceIndex(), inBlock.Type);
}

void BlockRemovalManager::RemoveAllSpecialBlock()
{
    for (int index = 0; index < CELL_COUNT; ++index)
        if (const Ref<Block> block = Layer().GetBlockAtOrMovingTo(index);
            block && !block->IsRemoving && !block->IsCreatingSpecial)
            if (auto blast = GetSpecialBlockRemovalInfo(*block))
                RemoveMatchedBlockInfo(std::move(*blast));
}

bool BlockRemovalManager::IsRemovableBlockByTouch(int inIndex) const
{
    const Ref<Block> block = Layer().GetBlockAt(inIndex);
    return block && block->Type != EBlockType::SPECIAL_RAINBOW && !block->IsCreatingSpecial &&
           !LiveBoard::It().HasPretzelAt(inIndex);
}

// ---- Blasts

void BlockRemovalManager::ShakeAroundBlocks(const BlockRemovalInfo& inInfo)
{
    constexpr float PER_RING = 0.2f;
    for (const auto& each : BlockRemovalAnimationHelper::GetTensionRange(inInfo))
        StageRun::Later(each.distance * PER_RING,
                        {this, [=] {
                             if (const auto block = Layer().GetBlockAtOrMovingTo(each.index))
                                 block->AnimateBlock(each.animationType);
                         }});
}

void BlockRemovalManager::RemoveSpecialMatchBlocks(const BlockRemovalInfo& inInfo)
{
    if (inInfo.IsRainbowBlock())
        return RemoveSpecialRainbowMatch(inInfo);
    CleanerEnergyManager::It().CreateGaugeEnergy(
        inInfo, inInfo.Type == SPECIAL_CLEANER_BOMB ? RobotCleanerManager::It().ActiveCleanerOriginIndex()
                                                    : inInfo.SrcIndex);
    ComboMatchManager::It().Add(inInfo);
    for (int index : inInfo.Indice)
        RemoveBlockDelayed(inInfo.GetDelayTimeAt(index), index,
                           BlockRemovalAnimationHelper::GetAnimationType(inInfo.Type, inInfo.SrcIndex, index),
                           index != inInfo.SrcIndex);
}

void BlockRemovalManager::RemoveBlockDelayed(float inDelay, int inIndex, int inAnimationType, bool isFiring)
{
    ++_comingHits;
    StageRun::Later(inDelay,
                    {this, [=, this] {
                         --_comingHits;
                         LayerManager::It().BoardLayer->Effector().DisplayTileExplosionEffect(inIndex);
                         RemoveBlockAtOrMovingTo(inIndex, inAnimationType, isFiring);
                     }});
}

void BlockRemovalManager::RemoveBlockAtOrMovingTo(int inIndex, int inAnimationType, bool isFiring)
{
    if (LiveBoard::It().IsSwappingBlock(inIndex))
        return _removalHelper.RemoveIndexInSlidingRequiredIndice(inIndex);
    const Ref<Block> block = Layer().GetBlockAtOrMovingTo(inIndex);
    if (!block)
        return OnBlockRemoved(inIndex);
    if (!block->IsSliding())
        return RemoveBlock(*block, inAnimationType, isFiring);
    if (EBlockTypeUtil::IsTriggerBlock(block->Type) || block->IsRemoving)
        return;
    // No other match may count on it until then.
    block->IsRemoving = true;
    block->StopSliding({this, [=, this](int) {
                            block->IsRemoving = false;
                            RemoveBlock(*block, inAnimationType, isFiring);
                        }});
}

void BlockRemovalManager::RemoveBlock(Block& inBlock, int inAnimationType, bool isFiring)
{
    // Bears leave at their sign only.
    if (EBlockTypeUtil::IsTriggerBlock(inBlock.Type) || inBlock.IsRemoving)
        return;
    if (LayerManager::It().ObstacleLayer->CheckPretzel(inBlock)) {
        if (inBlock.AniController() &&
            inBlock.AniController()->LastAnimationType() == EBlockAnimationType::SHOCK)
            inBlock.AnimateBlock(EBlockAnimationType::IDLE);
        return;
    }
    const int index = inBlock.Index;
    if (inBlock.IsSpecialBlock() && isFiring)
        RemoveAt(index, inBlock.Type == EBlockType::SPECIAL_RAINBOW ? REMOVE_RANDOM_BLOCK_BY_SPECIAL_BLOCK
                                                                    : REMOVED_BY_SPECIAL_BLOCK);
    Layer().RemoveBlockAt(index, inAnimationType);
}

// ---- Rainbows

float BlockRemovalManager::GetRainbowTime(const BlockRemovalInfo& inInfo)
{
    constexpr float AFTER_LAST_LINK = 0.8f;
    float lastLink = 0;
    for (int index : inInfo.Indice)
        if (index != inInfo.SrcIndex)
            lastLink = std::max(lastLink, inInfo.GetDelayTimeAt(index));
    return lastLink + AFTER_LAST_LINK;
}

// All blocks stand still until the rainbow has reached each of its targets.
void BlockRemovalManager::RemoveSpecialRainbowMatch(const BlockRemovalInfo& inInfo)
{
    const Ref<Block> rainbow = Layer().GetBlockAtOrMovingTo(inInfo.SrcIndex);
    if (!rainbow)
        return;
    rainbow->IsAttacking = true;
    BlockSlidingManager::It().StopAllBlock({this, [=, this] { LinkRainbow(*rainbow, inInfo); }});
}

void BlockRemovalManager::LinkRainbow(Block& inRainbow, const BlockRemovalInfo& inInfo)
{
    inRainbow.AnimateBlock(EBlockAnimationType::CAST);
    for (int index : inInfo.Indice)
        if (index != inInfo.SrcIndex)
            StageRun::Later(inInfo.GetDelayTimeAt(index),
                            {this, [=, src = inInfo.SrcIndex] {
                                 const Ref<Block> block = Layer().GetBlockAt(index);
                                 if (block && !block->IsRemoving)
                                     Layer().Effector().DisplayRainbowLinkEffect(src, index);
                             }});
    StageRun::Later(GetRainbowTime(inInfo), {this, [=, this, rainbow = Ref<Block>(inRainbow)] {
                                                 // A pretzel may keep it on the board.
                                                 rainbow->IsAttacking = false;
                                                 EndRainbow(inInfo);
                                             }});
}

void BlockRemovalManager::EndRainbow(const BlockRemovalInfo& inInfo)
{
    BoardTileManager::It().RemoveTiles(inInfo);
    for (int index : inInfo.Indice)
        RemoveBlockAtOrMovingTo(
            index, BlockRemovalAnimationHelper::GetAnimationType(inInfo.Type, inInfo.SrcIndex, index), false);
    BlockSlidingManager::It().SlideAllStoppedBlock();
    Layer().Effector().ClearRainbowAnimation(inInfo.SrcIndex);
    CleanerEnergyManager::It().CreateGaugeEnergy(inInfo, inInfo.SrcIndex);
}

// ---- Bears

void BlockRemovalManager::RemoveTriggerBlock(int inIndex)
{
    constexpr struct {
        int type;
        std::array<const char*, 3> calls;
    } CALLS[] = {
        {EBlockType::TRIGGER_POKKO, {"Char_Pokbaby_Amazing", "Char_Pokbaby_Whoa", "Char_Pokbaby_OhYeah"}},
        {EBlockType::TRIGGER_BRUMBLE, {"Char_Brumbaby_WeLoveIt", "Char_Brumbaby_Wow2"}},
    };
    // A waterway may have brought it under a pretzel.
    LayerManager::It().ObstacleLayer->Sink(inIndex);
    Layer().RemoveBlockAt(inIndex, USUAL);
    const int type = Layer().GetBlockTypeAt(inIndex);
    BlockTriggerManager::It().ArriveTriggerBlock();
    for (const auto& each : CALLS)
        if (each.type == type)
            StageSound::Play(each.calls[Random::Int(0, each.calls[2] ? 3 : 2)]);
}

// ---- The robot cleaner

void BlockRemovalManager::RemoveByCleaner(int inIndex)
{
    const BlockState block = LiveBoard::It().GetBlockAtOrMovingTo(inIndex);
    if (block && !block.IsRemoving && EBlockTypeUtil::IsRemovableByRobotCleaner(block.Type))
        RemoveAt(inIndex, REMOVE_BY_CLEANER);
}

void BlockRemovalManager::RemoveArrivedRobotCleaner(Ref<Block> inTarget, int inIndex, Callback<> onAllRemoved)
{
    Layer().AnimateSpecialBlockRemoval(inTarget);
    if (Layer().GetBlockAt(inIndex) == inTarget)
        Layer().SetBlockAt(inIndex, nullptr);
    const auto blast =
        BlockRemovalInfoMaker::CreateSpecialRemovalInfoAt(inIndex, EBlockType::SPECIAL_CLEANER_BOMB);
    // What takes several hits stays, and no cell would be reported free.
    const bool isTakingAny =
        blast && std::ranges::any_of(blast->Indice, [](int index) {
            return !LiveBoard::It().HasPretzelAt(index) &&
                   EBlockTypeUtil::IsRemovalbleByOneAttack(Layer().GetBlockTypeAt(index));
        });
    if (blast)
        RemoveMatchedBlockInfo(*blast);
    if (!isTakingAny)
        return onAllRemoved();
    // All that went before may be gone by the time that the last ring is hit.
    StageRun::Later(std::ranges::max(blast->DelayTimes), {this, [=, this] {
                                                              _onAllRemoved = onAllRemoved;
                                                              if (_removingBlocks.empty())
                                                                  std::exchange(_onAllRemoved, {})();
                                                          }});
}

// ---- Cells whose block is on its way out

void BlockRemovalManager::AddRemovingBlock(int inIndex)
{
    Lists::AddOnce(_removingBlocks, inIndex);
}

void BlockRemovalManager::RemoveRemovingBlock(int inIndex)
{
    std::erase(_removingBlocks, inIndex);
}

void BlockRemovalManager::OnBlockRemoved(int inIndex)
{
    RemoveRemovingBlock(inIndex);
    _removalHelper.OnBlockRemoved(inIndex);
    BlockStableJudge::It().Look();
    if (_removingBlocks.empty())
        std::exchange(_onAllRemoved, {})();
}
