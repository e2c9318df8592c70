/*
 * Apart from access to the one shared instance, each method passes control straight to
 * `NotBuiltYet` and neither reads nor changes a member. Arguments are left unused, so no callback
 * is stored or called here, and no block is touched. Both forms of `RemoveAt` behave alike in
 * this, whether they get one cell or a list.
 */
#include "puzzle/rules/BlockRemovalManager.h"
#include "puzzle/board/NotBuiltYet.h"

BlockRemovalManager& BlockRemovalManager::It()
{
    // Built on the first call and kept until the program ends, so references to it stay valid
    // through play. All callers share this one object, and whatever state it holds outlasts a
    // level.
    static BlockRemovalManager manager;
    return manager;
}

void BlockRemovalManager::Clear()
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveMatchedBlockInfos(std::vector<BlockRemovalInfo> inInfos)
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveMatchedBlockInfo(BlockRemovalInfo inInfo)
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveAt(int inIndex, int inRemovalType)
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveAt(const std::vector<int>& inIndice, int inRemovalType)
{
    NotBuiltYet();
}

bool BlockRemovalManager::IsRemovableBlockByTouch(int inIndex) const
{
    NotBuiltYet();
    // Value-initialised, so the result is false.
    return {};
}

void BlockRemovalManager::RemoveByCleaner(int inIndex)
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveArrivedRobotCleaner(Ref<Block> inTarget, int inIndex, Callback<> onAllRemoved)
{
    NotBuiltYet();
}

void BlockRemovalManager::AddRemovingBlock(int inIndex)
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveRemovingBlock(int inIndex)
{
    NotBuiltYet();
}

void BlockRemovalManager::OnBlockRemoved(int inIndex)
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveSpecialMatchBlocks(const BlockRemovalInfo& inInfo)
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveSpecialRainbowMatch(const BlockRemovalInfo& inInfo)
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveBlocksCreatingSpecialBlock(const BlockRemovalInfo& inInfo)
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveAfterMoveTo(Block& inBlock, int inIndex)
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveTriggerBlock(int inIndex)
{
    NotBuiltYet();
}

void BlockRemovalManager::ShakeAroundBlocks(const BlockRemovalInfo& inInfo)
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveBlockDelayed(float inDelay, int inIndex, int inAnimationType, bool isFiring)
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveBlockAtOrMovingTo(int inIndex, int inAnimationType, bool isFiring)
{
    NotBuiltYet();
}

void BlockRemovalManager::RemoveBlock(Block& inBlock, int inAnimationType, bool isFiring)
{
    NotBuiltYet();
}
