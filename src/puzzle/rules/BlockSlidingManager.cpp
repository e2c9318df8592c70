#include "puzzle/rules/BlockSlidingManager.h"
#include "puzzle/board/NotBuiltYet.h"

BlockSlidingManager& BlockSlidingManager::It()
{
    static BlockSlidingManager manager;
    return manager;
}

void BlockSlidingManager::Init()
{
    NotBuiltYet();
}

void BlockSlidingManager::Clear()
{
    NotBuiltYet();
}

void BlockSlidingManager::AdvanceTime(float inDelta)
{
    NotBuiltYet();
}

void BlockSlidingManager::SlideBlockTo(int inIndex, float inSpeed)
{
    NotBuiltYet();
}

bool BlockSlidingManager::SlideBlockTo(Block& inBlock, int inDstIndex, float inSpeed)
{
    NotBuiltYet();
    return {};
}

bool BlockSlidingManager::SlideBlock(Ref<Block> inBlock, float inSpeed)
{
    NotBuiltYet();
    return {};
}

void BlockSlidingManager::SlideAllBlocks()
{
    NotBuiltYet();
}

void BlockSlidingManager::KeepMovingAfterSwap(const std::vector<BlockRemovalInfo>& inInfos, int inSrcIndex,
                                              int inDstIndex, int inSwapResult)
{
    NotBuiltYet();
}

Ref<Block> BlockSlidingManager::GetBlockMovingTo(int inIndex) const
{
    NotBuiltYet();
    return {};
}

bool BlockSlidingManager::IsWatingBlock(const Block& inBlock) const
{
    NotBuiltYet();
    return {};
}

bool BlockSlidingManager::IsWatingBlockAfterCreatingSpecial(const Block& inBlock) const
{
    NotBuiltYet();
    return {};
}

void BlockSlidingManager::AddWatingAfterCreatingSpecial(Block& inBlock)
{
    NotBuiltYet();
}

void BlockSlidingManager::RemoveWatingAfterCreatingSpecial(Block& inBlock)
{
    NotBuiltYet();
}

void BlockSlidingManager::StopAllBlock(Callback<> onStopped)
{
    NotBuiltYet();
}

void BlockSlidingManager::SlideAllStoppedBlock()
{
    NotBuiltYet();
}

void BlockSlidingManager::LeaveTo(int inFrom, int inTo, bool isIntoWarp)
{
    NotBuiltYet();
}

void BlockSlidingManager::SlideComplete(Block& inBlock, bool isWating)
{
    NotBuiltYet();
}

void BlockSlidingManager::OnStopped(int inIndex)
{
    NotBuiltYet();
}

void BlockSlidingManager::RemoveBlockFromMovingWatingList(const Block& inBlock)
{
    NotBuiltYet();
}

void BlockSlidingManager::RemoveWatingBlock(const Block& inBlock)
{
    NotBuiltYet();
}

float BlockSlidingManager::GetVelocityAt(int inIndex) const
{
    NotBuiltYet();
    return {};
}

void BlockSlidingManager::SetVelocityAt(int inIndex, float inSpeed)
{
    NotBuiltYet();
}

Ref<Block> BlockSlidingManager::GetSlowMovingBlock(int inIndex) const
{
    NotBuiltYet();
    return {};
}

void BlockSlidingManager::KeepDistance(const std::vector<Ref<Block>>& inMoving, Block& inBlock) const
{
    NotBuiltYet();
}

Ref<Block> BlockSlidingManager::GetSlidableBlockTo(int inIndex)
{
    NotBuiltYet();
    return {};
}

void BlockSlidingManager::RemoveMovingBlock(const Block& inBlock)
{
    NotBuiltYet();
}
