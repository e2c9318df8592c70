/*
 * Shows a crate and leaves its hits and its end to the wood effect of its cell. A hit moves `Type`
 * on at once and hides the crate until `OnHit` draws the new level. Removal hides it too, frees
 * the cell after a delay, and pools the block when the effect has ended.
 */
#include "puzzle/objects/goals/WoodBlock.h"
#include "foundation/iso/CameraUtil.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/presentation/effects/BlockEffector.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"

COMPONENT(WoodBlock);

void WoodBlock::Init(int inIndex, int inType)
{
    InitData(inIndex, inType);
    Draw();
}

void WoodBlock::GetAttacked()
{
    const int oldType = std::exchange(Type, EBlockTypeUtil::GetNextTypeByAttack(Type));
    IsGettingAttack = true;
    sceneObject().SetActive(false);
    LayerManager::It().BlockLayer->Effector().DisplayWoodExplosion(Index, oldType, Type, {},
                                                                   {this, &WoodBlock::OnHit});
    StageSound::Play("Block_Crate_Remove");
}

void WoodBlock::OnHit()
{
    IsGettingAttack = false;
    // A crate that is being removed stays hidden, or it would show up again beside its own
    // explosion.
    if (IsRemoving)
        return;
    sceneObject().SetActive(true);
    Draw();
}

void WoodBlock::Remove(int /*inAnimationType*/, Callback<int> onCellFree)
{
    StageSound::Play("Block_Crate_Remove");
    // The removal may take over a hit effect still playing here, which drops its `OnHit`, so the
    // flag is reset by hand.
    IsGettingAttack = false;
    sceneObject().SetActive(false);
    StageRun::Later(GameConfig::BLOCK_SLIDING_DELAY_AFTER_NORMAL_MATCH,
                    {this, [=, index = Index] { onCellFree(index); }});
    // `WOOD_LV_1` as the old type selects the explosion without a next level, whatever level the
    // crate had, so `NOT_DEFINED` is not drawn.
    LayerManager::It().BlockLayer->Effector().DisplayWoodExplosion(
        Index, EBlockType::WOOD_LV_1, EBlockType::NOT_DEFINED, {this, &WoodBlock::PushBlock}, {});
}

void WoodBlock::PushBlock()
{
    InGameObjectPoolManager::It().PushBlock(this);
}
