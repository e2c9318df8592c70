#include "puzzle/presentation/effects/EffectPool.h"
#include "base/Log.h"
#include "engine/Scenes.h"
#include "puzzle/cells/Coordinate.h"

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

const char* InGameEffectPath::GetPath(int inType)
{
    return size_t(inType) < std::size(PATHS) ? PATHS[inType] : "";
}

EffectPool& EffectPool::It()
{
    static EffectPool pool;
    return pool;
}

EffectPool::EffectPool() : _pools(std::begin(PATHS), std::end(PATHS)) {}

Ref<EffectAnimation> EffectPool::Play(int inType, const Ref<SceneObject>& inParent, Vec3 inPosition,
                                      std::string_view inState, int inRotateDegree, Callback<> onEnd,
                                      Callback<> onEvent)
{
    const auto effect = Take(inType, inParent, inPosition);
    if (!effect)
        return nullptr;
    effect->callback = std::move(onEnd);
    effect->onEvent = std::move(onEvent);
    effect->transform().SetLocalAngle(float(inRotateDegree));
    effect->SetStateName(inState);
    return effect;
}

Ref<EffectAnimation> EffectPool::GetEffect(int inType)
{
    const auto effect = Take(inType, InGameObjectPool::It().Effects, {});
    if (effect)
        effect->sceneObject().SetActive(false);
    return effect;
}

Ref<EffectAnimation> EffectPool::Take(int inType, const Ref<SceneObject>& inParent, Vec3 inPosition)
{
    if (size_t(inType) >= _pools.size()) {
        Log::Warning("Not defined type");
        return nullptr;
    }
    const auto effect = _pools[inType].Get(inParent, inPosition);
    if (!effect) {
        Log::Error(Text::Format("Effect doesn't have EffectAnimation - prefab path : {0}", PATHS[inType]));
        return nullptr;
    }
    effect->Type = inType;
    effect->_isOut = true;
    return effect;
}

void EffectPool::ReturnPool(Ref<EffectAnimation> inEffect)
{
    if (!inEffect || !std::exchange(inEffect->_isOut, false))
        return;
    inEffect->Clear();
    _pools[inEffect->Type].Push(inEffect);
}

void EffectPool::DestroyEffect(Ref<EffectAnimation> inEffect)
{
    if (!inEffect)
        return;
    inEffect->_isOut = false;
    inEffect->Clear();
    inEffect->sceneObject().Destroy();
}

void EffectPool::Preload(int inType, int inCount, bool inDisplayForCaching)
{
    constexpr float BEHIND_THE_GROUND = 500;
    if (size_t(inType) < _pools.size() && _pools[inType].Preload(inCount) && inDisplayForCaching)
        Play(inType, InGameObjectPool::It().Effects,
             {Coordinate::ToBlockPosition(Coordinate::GetCenterIndex()), BEHIND_THE_GROUND}, "");
}

void EffectPool::Clear(bool isRestart)
{
    for (const auto& effect : Scenes::FindComponents<EffectAnimation>())
        ReturnPool(effect);
    if (!isRestart)
        DestroyAll();
}

void EffectPool::DestroyAll()
{
    for (auto& pool : _pools)
        pool.Release();
}
