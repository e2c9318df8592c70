#include "puzzle/presentation/effects/BlockEffector.h"
#include "engine/motion/Tween.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/presentation/effects/EffectPool.h"
#include "puzzle/presentation/effects/EnvironmentLayer.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"

COMPONENT(BlockEffector);

void BlockEffector::Preload()
{
    constexpr struct {
        int effect, count;
        bool isShownAhead = true;
    } EFFECTS[] = {
        {EInGameEffect::BLOCK_CURSOR, 1},
        {EInGameEffect::BLOCK_EXPLOSION, 20},
        {EInGameEffect::BLOCK_EXPLOSION_WIDE, 20},
        {EInGameEffect::BLOCK_EXPLOSION_SPECIAL_CROSS, 6},
        {EInGameEffect::BLOCK_EXPLOSION_SPECIAL_LT, 6},
        {EInGameEffect::BLOCK_EXPLOSION_SPECIAL_RAINBOW, 2},
        {EInGameEffect::BLOCK_SWIPE, 2},
        {EInGameEffect::BLOCK_SETTLE, 4},
        {EInGameEffect::CAN_BLOCK_CAST, 4},
        {EInGameEffect::CAN_BLOCK_EXPLOSION, 4},
        {EInGameEffect::RAINBOW_BULLET, 10},
        // Not shown ahead: these have no end of their own, and would run all through the stage.
        {EInGameEffect::CLEANER_SHOOTING_TRAIL, 1, false},
        {EInGameEffect::RAINBOW_BLOCK_SHOCK, 10, false},
    };
    for (const auto [effect, count, isShownAhead] : EFFECTS)
        EffectPool::It().Preload(effect, count, isShownAhead);
}

void BlockEffector::Clear(bool isRestart)
{
    _woodEffector.emplace();
    InGameObjectPoolManager::It().WoodEffects.Clear(sceneObject(), isRestart);
}

Ref<EffectAnimation> BlockEffector::Play(int inEffect, int inIndex, std::string_view inState, int inDegrees)
{
    return EffectPool::It().Play(inEffect, _container, Coordinate::ToBlockPosition(inIndex), inState,
                                 inDegrees);
}

// ---- The player

void BlockEffector::DisplayCursorEffect(int inIndex)
{
    const Vec2 place = Coordinate::ToBlockPosition(inIndex);
    if (!_cursorEffect)
        _cursorEffect =
            EffectPool::It().Play(EInGameEffect::BLOCK_CURSOR, sceneObject(), place, "FX1_blockcursor1");
    _cursorEffect->transform().SetLocalPosition(place);
    _cursorEffect->sceneObject().SetActive(true);
}

void BlockEffector::HideCursorEffect()
{
    if (_cursorEffect)
        _cursorEffect->sceneObject().SetActive(false);
}

void BlockEffector::DisplayBlockSwipeEffect(int inSrcIndex, int inDstIndex)
{
    StageSound::Play("Block_Switch");
    const int direction = EDirectionUtil::GetDirectionAToB(inSrcIndex, inDstIndex);
    Play(EInGameEffect::BLOCK_SWIPE, inSrcIndex, "FX1_blockswipe1",
         EDirectionUtil::DirectionToDegree(direction));
}

// ---- Blocks that leave

void BlockEffector::DisplayBlockRemovalEffect(int inIndex, int inType, int inDirection)
{
    if (!EBlockTypeUtil::IsNormalBlock(inType))
        return;
    const auto burst = inDirection < 0
                           ? Play(EInGameEffect::BLOCK_EXPLOSION, inIndex, "FX1_block1_explode1")
                           : Play(EInGameEffect::BLOCK_EXPLOSION_WIDE, inIndex, "FX1_block1_explode2_1",
                                  EDirectionUtil::DirectionToDegree(inDirection) + 180);
    burst->SetTextureSheet(inType);
}

void BlockEffector::DisplaySpecialBlockRemovalEffect(int inIndex, int inType)
{
    constexpr int NONE = -1;
    constexpr struct {
        int type;
        const char* sound;
        int effect;
        const char* state;
    } BLASTS[] = {
        {EBlockType::SPECIAL_MATCH_4_V, "SpecialBlock4_Remove", NONE, ""},
        {EBlockType::SPECIAL_MATCH_4_H, "SpecialBlock4_Remove", NONE, ""},
        {EBlockType::SPECIAL_MATCH_LT, "SpecialBlock5_Remove", EInGameEffect::BLOCK_EXPLOSION_SPECIAL_LT,
         "FX1_blockbomb1_explode1"},
        {EBlockType::SPECIAL_RAINBOW, "SpecialBlock6_Remove", EInGameEffect::BLOCK_EXPLOSION_SPECIAL_RAINBOW,
         "FX1_blockrainbow1_explode1"},
        {EBlockType::SPECIAL_CLEANER, "RobotVacuum_Remove", EInGameEffect::BLOCK_EXPLOSION_SPECIAL_CLEANER,
         "FX1_Scavenser_0_Explode1"},
        {EBlockType::SPECIAL_CRABOO, "Item_Craboo_Remove", NONE, ""},
        {EBlockType::SPECIAL_SKUNK, "Item_Skunk_Remove", NONE, ""},
    };
    constexpr auto RED_CLEANER = std::pair("FuriousVacuum_Remove", "FX1_Scavenser_1_Explode1");

    LayerManager::It().EnvironmentLayer->Shake(inType);
    const auto blast = std::ranges::find(BLASTS, inType, [](auto& each) { return each.type; });
    if (blast == std::end(BLASTS))
        return;
    const bool isRed = inType == EBlockType::SPECIAL_CLEANER && InGameItemManager::It().RedCleanerActive();
    StageSound::Play(isRed ? RED_CLEANER.first : blast->sound);
    if (blast->effect != NONE)
        Play(blast->effect, inIndex, isRed ? RED_CLEANER.second : blast->state);
}

void BlockEffector::DisplayWoodExplosion(int inIndex, int inOldType, int inNewType, Callback<> inCallback,
                                         Callback<> onTriggered)
{
    _woodEffector->Display(inIndex, inOldType, inNewType, std::move(inCallback), std::move(onTriggered));
}

void BlockEffector::DisplayBlockSettleEffect(Vec3 inPosition)
{
    EffectPool::It().Play(EInGameEffect::BLOCK_SETTLE, _container, inPosition, "FX1_blocksettle1");
}

void BlockEffector::DisplayTensionAround(int inIndex)
{
    for (int direction = EDirection::START; direction <= EDirection::END; ++direction)
        if (const auto block =
                LayerManager::It().BlockLayer->GetBlockAt(IndexUtil::GetIndexByDirection(inIndex, direction)))
            block->AnimateBlock(EBlockAnimationType::TENSION_START + direction);
}

// ---- The rainbow

void BlockEffector::DisplayRainbowLinkEffect(int inSrcIndex, int inDstIndex)
{
    constexpr float FLIGHT_TIME = 0.3f, TAIL_TIME = 0.5f;
    // The ray is drawn flying upwards.
    const int angle = int(IndexUtil::GetAngleBetween(inSrcIndex, inDstIndex) - 90);
    const auto ray = Play(EInGameEffect::RAINBOW_BULLET, inSrcIndex, "FX1_blockrainbow1_bullet1", angle);
    StageSound::Play("SpecialBlock6_Launch");
    Tween::LocalMove(ray->transform(), Coordinate::ToBlockPosition(inDstIndex), FLIGHT_TIME)
        .SetEase(EEase::LINEAR)
        .OnComplete(this, [=, this] {
            OnRayArrived(inSrcIndex, inDstIndex);
            StageRun::Later(TAIL_TIME, {ray, &EffectAnimation::EndFrame});
        });
}

void BlockEffector::OnRayArrived(int inSrcIndex, int inDstIndex)
{
    const auto block = LayerManager::It().BlockLayer->GetBlockAt(inDstIndex);
    if (!block)
        return;
    block->AnimateBlock(EBlockAnimationType::SHOCK);
    _blockShockAni[inSrcIndex].push_back(
        Play(EInGameEffect::RAINBOW_BLOCK_SHOCK, inDstIndex, "FX1_block1_shockfx1"));
}

void BlockEffector::ClearRainbowAnimation(int inSrcIndex)
{
    for (const auto& shock : std::exchange(_blockShockAni[inSrcIndex], {}))
        shock->EndFrame();
}
