#include "puzzle/presentation/effects/EffectPool.h"
#include "engine/Scenes.h"
#include "puzzle/board/Coordinate.h"

namespace {
/// By the numbers of `EInGameEffect`.
constexpr const char* PATHS[EInGameEffect::COUNT] = {
    "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_block_explode",
    "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_block_explode2",
    "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockstripe1_explode1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockbomb1_explode1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockrainbow1_explode1",
    "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_ScavenserFX_0_Explode1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockswipe1/FX1_blockswipe1",
    "Prefabs/Effects/InGame/Blocks/FX1_blocksettle1/FX1_blocksettle1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockrainbow1/FX1_blockrainbow1_link1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockrainbow1/FX1_blockrainbow1_cast1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockrainbow1/FX1_blockrainbow1_bullet1",
    "Prefabs/Effects/InGame/Blocks/FX1_block1/FX1_block1_shockfx1",
    "Prefabs/Effects/InGame/Blocks/FX1_blocktile1/FX1_block_tile",
    "Prefabs/Effects/InGame/Blocks/FX1_blocktile2/FX1_blocktile2",
    "Prefabs/Effects/InGame/MissionObjects/SealObject/FX1_seafx1",
    "Prefabs/Effects/InGame/MissionObjects/SealObject/FX1_tile_wet",
    "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_Scavenser_0_Trail1",
    "Prefabs/Ingame/UI/ClearScene/Effect/FX_LASTBLOOP_Particle1",
    "Prefabs/Ingame/UI/ClearScene/Effect/FX_LASTBLOOP_Particle2",
    "Prefabs/Ingame/UI/ClearScene/Effect/FX_BULLET_Particle1",
    "Prefabs/Ingame/UI/ClearScene/Effect/FX_BULLET_Particle2",
    "Prefabs/Ingame/UI/ClearScene/Effect/FX_LASTBLOOP_Hit1",
    "Prefabs/Effects/Common/FX_LIGHT_Particle",
    "Prefabs/Effects/InGame/Blocks/FX1_blockcross1/FX1_blockcross1_castfx1",
    "Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_blockcross1_explode1",
    "Prefabs/Effects/InGame/MissionObjects/DroneObject/FX1_Drone_charging",
    "Prefabs/Effects/InGame/Blocks/FX1_gravity1/FX1_gravity1",
    "Prefabs/Ingame/UI/ClearScene/InGameClear_Turnfx",
    "Prefabs/Ingame/UI/ClearScene/InGameClear_Moneyfx",
    "Prefabs/Effects/InGame/Blocks/FX1_blockcursor1/FX1_blockcursor1",
    "Prefabs/Ingame/UI/Event/InGameCollectEventFX",
};
} // namespace

EffectPool& EffectPool::It()
{
    static EffectPool pool;
    return pool;
}

EffectPool::EffectPool() : _pools(std::begin(PATHS), std::end(PATHS)) {}

Ref<EffectAnimation> EffectPool::Play(int inType, const Ref<SceneObject>& inParent, Vec3 inPosition,
                                      std::string_view inState, int inRotateDegree, Callback<> onEnd)
{
    const auto effect = _pools.at(inType).Get(inParent, inPosition);
    effect->Type = inType;
    effect->transform().SetLocalAngle(float(inRotateDegree));
    effect->Play(inState, std::move(onEnd));
    return effect;
}

void EffectPool::ReturnPool(EffectAnimation& inEffect)
{
    if (!inEffect.IsPlaying())
        return;
    inEffect.Clear();
    _pools[inEffect.Type].Push(inEffect);
}

void EffectPool::Preload(int inType, int inCount)
{
    constexpr float BEHIND_THE_GROUND = 500;
    if (_pools.at(inType).Preload(inCount))
        Play(inType, InGameObjectPool::It(),
             {Coordinate::ToBlockPosition(Coordinate::GetCenterIndex()), BEHIND_THE_GROUND}, "");
}

void EffectPool::Clear(bool isRestart)
{
    for (const auto& effect : Scenes::FindComponents<EffectAnimation>())
        ReturnPool(*effect);
    if (!isRestart)
        for (auto& pool : _pools)
            pool.Release();
}
