/*
 * Plays the explosion of a crate that is hit or removed. `WoodEffector` takes an effect from the
 * pool, or restarts the one still playing on that cell, and pools it again at its end.
 * `WoodEffect` chooses the animation by the old level. `OnTriggered` and `OnRemoved`, registered
 * by name, then run the two callbacks, each at most once per display.
 */
#include "puzzle/objects/goals/WoodEffect.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "puzzle/board/BlockFactory.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/presentation/animation/BlockPainter.h"

COMPONENT(WoodEffect);

namespace {
constexpr const char* REMOVAL = "FX1_blockwall1_woodbox_explode1";
constexpr const char* HIT = "FX1_blockwall1_woodbox_explode2";

StaggerClock STAGGER(0.05f);
} // namespace

void WoodEffector::Display(int inIndex, int inOldType, int inNewType, Callback<> inCallback,
                           Callback<> onTriggered)
{
    auto& pool = InGameObjectPoolManager::It().WoodEffects;
    // A reference to the slot, so that the end callback can empty it. The array has a fixed size,
    // so the slot stays where it is.
    Ref<WoodEffect>& effect = _displayingEffect.at(inIndex);
    if (!effect)
        effect = pool.Get(LayerManager::It().BlockLayer->sceneObject());
    effect->Display(inIndex, inOldType, inNewType,
                    {this,
                     [=, &pool, &effect] {
                         // The slot is emptied before `inCallback` runs, so a display started from
                         // there takes an effect from the pool instead of the one just returned.
                         pool.Push(std::exchange(effect, nullptr));
                         inCallback();
                     }},
                    std::move(onTriggered));
}

void WoodEffect::Fields(FieldList& f)
{
    f("before", _mainImage)("after", _nextLevelImage)("dust", _particle)("boards", _particleBox);
}

void WoodEffect::Methods(MethodList& m)
{
    m("OnTriggered", &WoodEffect::OnTriggered)("OnRemoved", &WoodEffect::OnRemoved);
}

void WoodEffect::Display(int inIndex, int inOldType, int inNewType, Callback<> inCallback,
                         Callback<> onTriggered)
{
    _callback = std::move(inCallback);
    _triggered = std::move(onTriggered);
    transform().SetLocalPosition(BlockFactory::GetPosByIndex(inIndex));
    BlockPainter::Draw(_mainImage, inOldType);
    // The lowest level has nothing beneath it, so the crate falls apart and no next picture is
    // drawn.
    if (inOldType == EBlockType::WOOD_LV_1)
        return PlayEffect(REMOVAL);
    BlockPainter::Draw(_nextLevelImage, inNewType);
    PlayEffect(HIT);
}

void WoodEffect::DisplayForCaching(Callback<> inCallback)
{
    _callback = std::move(inCallback);
    _triggered = {};
    transform().SetLocalPosition({5000, 5000, -1000});
    PlayEffect(REMOVAL);
}

void WoodEffect::PlayEffect(std::string_view inName)
{
    GetComponent<Animator>()->Play(inName);
    _particles.Start(STAGGER, {_particle, _particleBox});
}

void WoodEffect::OnRemoved()
{
    GetComponent<Animator>()->Stop();
    _particles.Stop();
    // Taken out before it runs: the callback pools this effect, and clearing the member afterwards
    // could wipe the callback of a new display.
    std::exchange(_callback, {})();
}

void WoodEffect::Cancel()
{
    OnTriggered();
    OnRemoved();
}
