#include "puzzle/session/BlockSwapManager.h"
#include "base/Lists.h"
#include "engine/motion/Tween.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/presentation/effects/BlockEffector.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/sliding/BlockSlidingManager.h"

BlockSwapManager& BlockSwapManager::It()
{
    static BlockSwapManager manager;
    return manager;
}

bool BlockSwapManager::IsSwappingBlock(int inIndex) const
{
    return Lists::Has(_swappingBlocks, inIndex);
}

// One block grows and passes in front of the other, which shrinks.
void BlockSwapManager::SwapBlocks(int inSrcIndex, int inDstIndex, bool isReturn, OnSwapped onSwapped)
{
    const Ref<Block> src = LayerManager::It().BlockLayer->GetBlockAt(inSrcIndex);
    const Ref<Block> dst = LayerManager::It().BlockLayer->GetBlockAt(inDstIndex);
    if (!CheckSwappable(src, dst)) {
        onSwapped(inSrcIndex, inDstIndex, int(EBlockSwapResult::NOT_SWAPPABLE));
        if (src)
            src->ShowNotSwappable(inSrcIndex, inDstIndex);
        return;
    }
    LayerManager::It().EffectLayer->StopHint();
    InGameItemManager::It().CancelClickBloopEffect();
    _swappingBlocks.insert(_swappingBlocks.end(), {inSrcIndex, inDstIndex});

    const Vec3 srcPlace = src->transform().LocalPosition(), dstPlace = dst->transform().LocalPosition();
    const auto pass = [](Block& inBlock, Vec2 inTo, float inDepth, float inScale) {
        constexpr float HALF = SWAPPING_TIME / 2;
        Transform& transform = inBlock.transform();
        Tween::KillAll(transform);
        transform.SetLocalPosition({transform.LocalPosition().XY(), inDepth});
        Tween::Sequence({Tween::Scale(transform, inScale, HALF), Tween::Scale(transform, 1, HALF)});
        return Tween::LocalMove(transform, {inTo, inDepth}, SWAPPING_TIME);
    };
    pass(*src, dstPlace.XY(), srcPlace.z - 0.5f, 1.2f);
    pass(*dst, srcPlace.XY(), dstPlace.z, 0.7f).OnComplete(this, [=, this] {
        src->transform().SetLocalPosition({dstPlace.XY(), srcPlace.z});
        LayerManager::It().BlockLayer->SwapBlock(inSrcIndex, inDstIndex);
        for (int index : {inSrcIndex, inDstIndex})
            _swappingBlocks.erase(std::ranges::find(_swappingBlocks, index));
        onSwapped(inSrcIndex, inDstIndex, isReturn ? EBlockSwapResult::RETURN : EBlockSwapResult::SWAPPED);
    });
    LayerManager::It().BlockLayer->Effector().DisplayBlockSwipeEffect(isReturn ? inDstIndex : inSrcIndex,
                                                                      isReturn ? inSrcIndex : inDstIndex);
}

bool BlockSwapManager::CheckSwappable(const Ref<Block>& inSrc, const Ref<Block>& inDst) const
{
    const BlockSlidingManager& sliding = BlockSlidingManager::It();
    const auto isFree = [&](Block& inBlock) {
        return !IsSwappingBlock(inBlock.Index) && !inBlock.IsRemoving && !inBlock.IsSliding() &&
               !inBlock.IsCreatingSpecial && !sliding.IsWatingBlock(inBlock) &&
               !sliding.IsWatingBlockAfterCreatingSpecial(inBlock) &&
               FacilityManager::It().CanSwapAt(inBlock.Index) &&
               EBlockTypeUtil::IsSwappableType(inBlock.Type);
    };
    return inSrc && inDst && isFree(*inSrc) && isFree(*inDst) &&
           LiveBoard::It().CanMoveBetween(inSrc->Index, inDst->Index);
}
