#include "puzzle/sliding/BlockSlidingManager.h"
#include "base/Lists.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Text.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/objects/WarpController.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/rules/BlockSlidingChecker.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/BlockSwapManager.h"
#include "puzzle/sliding/BlockSlider.h"

namespace {
BlockLayer& Layer()
{
    return *LayerManager::It().BlockLayer;
}

bool RemoveMatchAt(int inIndex)
{
    const auto match = BlockBoardManager::It().CreateMatchedBlockInfoAt(inIndex);
    if (match)
        BlockRemovalManager::It().RemoveMatchedBlockInfo(*match);
    return match.has_value();
}

void Bounce(Block& inBlock)
{
    const int direction = inBlock.Slider()->MovingDirection();
    const bool isLevel = direction == EDirection::RIGHT || direction == EDirection::LEFT;
    inBlock.AnimateBlock(isLevel ? EBlockAnimationType::CUTION_HORIZONTAL
                                 : EBlockAnimationType::CUTION_VERTICAL);
}

// In a column, the upper one of two blocks keeps a cell's height above the lower one.
void KeepDistance(const std::vector<Ref<Block>>& inMoving, Block& inBlock)
{
    constexpr float SAME_COLUMN = 5, HEIGHT = GameConfig::BLOCK_HEIGHT;
    const auto setY = [](Block& ioBlock, float inY) {
        const Vec3 place = ioBlock.transform().LocalPosition();
        ioBlock.transform().SetLocalPosition({place.x, inY, place.z});
    };
    for (const Ref<Block>& other : inMoving) {
        const Vec3 place = inBlock.transform().LocalPosition(),
                   otherPlace = other->transform().LocalPosition();
        const float gap = otherPlace.y - place.y;
        if (!other->IsSliding() || gap == 0 || std::abs(gap) >= HEIGHT ||
            std::abs(otherPlace.x - place.x) > SAME_COLUMN)
            continue;
        if (gap > 0)
            setY(*other, place.y + HEIGHT);
        else
            setY(inBlock, otherPlace.y + HEIGHT);
    }
}
} // namespace

BlockSlidingManager& BlockSlidingManager::It()
{
    static BlockSlidingManager manager;
    return manager;
}

void BlockSlidingManager::Clear()
{
    *this = {};
}

// Advancing one block starts, lands or stops others.
void BlockSlidingManager::AdvanceTime(float inDelta)
{
    const Blocks moving = _movingBlocks;
    for (const Ref<Block>& block : moving) {
        if (block->IsSliding())
            block->Slider()->AdvanceTime(inDelta);
        if (block->IsSliding())
            KeepDistance(moving, *block);
    }
    for (const Ref<Block>& block : Blocks(_watingBlocks))
        block->Slider()->AdvanceTimeForWating();
}

// ---- Starting blocks

void BlockSlidingManager::SlideBlockTo(int inIndex, float inSpeed)
{
    // A cell asks a moment after it was left: a drone may have put its block down there meanwhile. Such a
    // block keeps the cell, also while it bursts.
    if (const Ref<Block> standing = Layer().GetBlockAtOrMovingTo(inIndex); standing && !standing->IsSliding())
        return;
    if (inIndex < 0 || IsAllStopped() || SendIntoWarp(inIndex, inSpeed) || HasBlockMovingTo(inIndex))
        return;
    if (const Ref<Block> block = GetSlidableBlockTo(inIndex))
        SlideBlockTo(*block, inIndex, inSpeed);
}

// The cell is fed by a warp: the block at the other end goes in as soon as it can, and no other one is asked.
bool BlockSlidingManager::SendIntoWarp(int inExit, float inSpeed)
{
    const Ref<Block> block = FacilityManager::It().GetBlockOnSrcWarp(inExit);
    if (!block)
        return false;
    const int gravity = GravityManager::It().GetGravityAt(block->Index);
    if (BlockSlidingChecker::CanEnterWarp(block->Index,
                                          EDirection4Util::ConvertEDirectionToEDirection4(gravity)))
        SlideBlockTo(*block, IndexUtil::GetIndexByDirectionIncludingPlant(block->Index, gravity), inSpeed);
    return true;
}

// None also when the right block is only not ready yet: the cell is asked about again later.
Ref<Block> BlockSlidingManager::GetSlidableBlockTo(int inIndex) const
{
    const auto isStraight = [=](int inFeeder) { return IndexUtil::IsCrossAdjacentIndex(inFeeder, inIndex); };
    std::vector<int>& feeders = GravityManager::It().GetAdjacentSlidableIndice(inIndex);
    if (feeders.size() > 1) {
        std::erase_if(feeders, BlockPlantManager::IsExternalPlantIndex);
        // The straight one comes first, those from the sides as chance will have it.
        const auto sides = std::ranges::partition(feeders, isStraight);
        if (sides.size() > 1 && Random::Int(0, 2))
            std::ranges::reverse(sides);
    }
    for (int feeder : feeders) {
        if (BlockPlantManager::It().HasBlockPlantAt(feeder))
            return BlockPlantManager::It().CreateNewBlock(feeder, inIndex);
        if (FacilityManager::It().HasDstWarpAt(feeder, inIndex))
            feeder = FacilityManager::It().WarpController()->GetSrcWarpIndex(feeder, inIndex).index;
        if (BlockSwapManager::It().IsSwappingBlock(feeder))
            return nullptr;
        if (!BlockSlidingChecker::CanSlide(feeder, inIndex))
            continue;
        const Ref<Block> block = Layer().GetBlockAt(feeder);
        if (!block) {
            if (HasBlockMovingTo(feeder) || BlockBoardManager::It().IsInitialEmptyPosition(feeder) ||
                (isStraight(feeder) && BlockSlidingChecker::HasComingBlockTo(feeder)))
                return nullptr;
            continue;
        }
        if (block->IsRemoving || block->IsCreatingSpecial)
            return nullptr;
        if (!EBlockTypeUtil::IsSlidableBlock(block->Type))
            continue;
        if (isStraight(feeder))
            return block;
        // A block that can fall straight, now or soon, does that.
        const int below = GravityManager::It().GetNextIndex(feeder);
        const Ref<Block> blockBelow = Layer().GetBlockAt(below);
        if (blockBelow ? !blockBelow->IsRemoving : !BlockSlidingChecker::CanSlide(feeder, below))
            return block;
    }
    return nullptr;
}

bool BlockSlidingManager::SlideBlockTo(Block& inBlock, int inDstIndex, float inSpeed)
{
    if (inBlock.IsRemoving || inBlock.IsGettingAttack || inBlock.IsCreatingSpecial || IsAllStopped() ||
        !inBlock.Slider() || BlockSwapManager::It().IsSwappingBlock(inBlock.Index))
        return false;
    const auto enlist = [&, &slider = *inBlock.Slider()] {
        _movingBlocks.push_back(inBlock);
        if (IsCell(slider.DstIndex()) && !slider.IsEnteringWarp())
            _movingBlockDic[slider.DstIndex()] = inBlock;
    };
    if (inBlock.IsSliding()) {
        // A sliding block that isn't listed would be moved on by nobody.
        if (!Lists::Has(_movingBlocks, inBlock)) {
            Log::Info("block is sliding but it is not included in moving list");
            enlist();
        }
        return false;
    }
    RemoveWatingBlock(inBlock);
    inBlock.Slider()->SkipSlideTimer = GameConfig::BLOCK_SKIP_SLIDE_TIME;
    inBlock.SlideTo(inDstIndex, std::max(inSpeed - GameConfig::BLOCK_SLIDING_INITIAL_SPEED_DIFF,
                                         float(GameConfig::BLOCK_SLIDING_INITIAL_SPEED)));
    enlist();
    return true;
}

bool BlockSlidingManager::SlideBlock(Ref<Block> inBlock, float inSpeed)
{
    if (!inBlock)
        return false;
    const SlidingCheckerResult next = BlockSlidingChecker::Check(inBlock->Index);
    if (next.status != ESlidingCheckerResult::SLIDABLE)
        return false;
    SlideBlockTo(*inBlock, next.dstIndex, inSpeed);
    return true;
}

void BlockSlidingManager::SlideAllBlocks()
{
    if (IsAllStopped())
        return;
    BlockBoardManager::It().ClearMatchedBlockIndice();
    for (int index = 0; index < CELL_COUNT; ++index) {
        if (const Ref<Block> block = Layer().GetBlockAt(index)) {
            if (!block->IsRemoving && !block->IsCreatingSpecial && !block->IsSliding() &&
                !BlockSwapManager::It().IsSwappingBlock(index) && !SlideBlock(block))
                RemoveMatchAt(index);
        } else if (!HasBlockMovingTo(index) && BoardTileManager::It().IsBlockPlaceablePosition(index) &&
                   BlockPlantManager::It().IsCradleIndex(index)) {
            SlideBlockTo(index, 0);
        }
    }
}

void BlockSlidingManager::KeepMovingAfterSwap(const std::vector<BlockRemovalInfo>& inInfos, int inSrcIndex,
                                              int inDstIndex, int inSwapResult)
{
    if (inInfos.size() == 1)
        SlideBlock(Layer().GetBlockAt(inInfos[0].SrcIndex == inSrcIndex ? inDstIndex : inSrcIndex));
    if (!inInfos.empty() || inSwapResult != EBlockSwapResult::RETURN)
        return;
    SlideBlock(Layer().GetBlockAt(inSrcIndex));
    SlideBlock(Layer().GetBlockAt(inDstIndex));
}

// ---- Who is moving

Ref<Block> BlockSlidingManager::GetBlockMovingTo(int inIndex) const
{
    return IsCell(inIndex) ? _movingBlockDic[inIndex] : nullptr;
}

bool BlockSlidingManager::HasBlockMovingTo(int inIndex) const
{
    return bool(GetBlockMovingTo(inIndex));
}

int BlockSlidingManager::GetBlockTypeMovingTo(int inIndex) const
{
    const Ref<Block> block = GetBlockMovingTo(inIndex);
    return block ? block->Type : EBlockType::NOT_DEFINED;
}

bool BlockSlidingManager::IsWatingBlock(Block& inBlock) const
{
    return Lists::Has(_watingBlocks, inBlock);
}

bool BlockSlidingManager::IsWatingBlockAfterCreatingSpecial(Block& inBlock) const
{
    return Lists::Has(_watingAfterCreatingSpecial, inBlock);
}

void BlockSlidingManager::AddWatingAfterCreatingSpecial(Block& inBlock)
{
    _watingAfterCreatingSpecial.push_back(inBlock);
}

void BlockSlidingManager::RemoveWatingAfterCreatingSpecial(Block& inBlock)
{
    std::erase(_watingAfterCreatingSpecial, Ref<Block>(inBlock));
}

void BlockSlidingManager::SetVelocityAt(int inIndex, float inSpeed)
{
    if (IsCell(inIndex))
        _velocityInfo[inIndex] = inSpeed;
}

Ref<Block> BlockSlidingManager::GetSlowMovingBlock(int inIndex) const
{
    const auto found = std::ranges::find_if(
        _movingBlocks, [=](const Ref<Block>& block) { return block->Slider()->OldIndex() == inIndex; });
    return found == _movingBlocks.end() ? nullptr : *found;
}

// ---- Holding all blocks still

void BlockSlidingManager::StopAllBlock(Callback<> onStopped)
{
    ++_stopAskingCount;
    _watingBlocks.clear();
    if (_movingBlocks.empty())
        return onStopped();
    _onStopped.Add(std::move(onStopped));
    for (const Ref<Block>& block : _movingBlocks)
        block->Slider()->Stop({});
}

void BlockSlidingManager::SlideAllStoppedBlock()
{
    ReleaseAllBlock();
    SlideAllBlocks();
}

void BlockSlidingManager::ReleaseAllBlock()
{
    _stopAskingCount = std::max(0, _stopAskingCount - 1);
}

// ---- Reports of the sliders

void BlockSlidingManager::LeaveTo(Block& inBlock, int inFrom, int inTo)
{
    if (!HasBlockMovingTo(inFrom))
        Log::Error(Text::Format("LeaveTo !_movingBlockDic.ContainsKey(inFrom) : {0}", inFrom));
    ReleaseCell(inBlock, inFrom);
    if (IsCell(inTo))
        _movingBlockDic[inTo] = inBlock;
}

void BlockSlidingManager::ReleaseCell(Block& inBlock, int inIndex)
{
    if (GetBlockMovingTo(inIndex) == inBlock)
        _movingBlockDic[inIndex] = nullptr;
}

void BlockSlidingManager::SlideComplete(Block& inBlock, bool isWating)
{
    ReleaseCell(inBlock, inBlock.Index);
    RemoveBlockFromMovingWatingList(inBlock);
    Bounce(inBlock);
    BlockStableJudge::It().Look();
    BlockBoardManager::It().ClearMatchedBlockIndice();
    if (!RemoveMatchAt(inBlock.Index) && isWating)
        _watingBlocks.push_back(inBlock);
}

void BlockSlidingManager::OnStopped(Block& inBlock)
{
    ReleaseCell(inBlock, inBlock.Index);
    Bounce(inBlock);
    RemoveMovingBlock(inBlock);
}

void BlockSlidingManager::RemoveBlockFromMovingWatingList(Block& inBlock)
{
    RemoveMovingBlock(inBlock);
    RemoveWatingBlock(inBlock);
}

void BlockSlidingManager::RemoveMovingBlock(Block& inBlock)
{
    std::erase(_movingBlocks, Ref<Block>(inBlock));
    if (_movingBlocks.empty())
        std::exchange(_onStopped, {})();
}

void BlockSlidingManager::RemoveWatingBlock(Block& inBlock)
{
    std::erase(_watingBlocks, Ref<Block>(inBlock));
}
