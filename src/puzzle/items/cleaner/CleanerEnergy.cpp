#include "puzzle/items/cleaner/CleanerEnergy.h"
#include "engine/motion/Tween.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/cleaner/CleanerKind.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"

COMPONENT(CleanerEnergy);

static constexpr float DEPTH = -10;

void CleanerEnergy::DisplayEffect(Vec3 inPos, Callback<> onArrived)
{
    sceneObject().SetParent(LayerManager::It().EffectLayer->sceneObject(), EKeep::LOCAL);
    transform().SetLocalPosition({inPos.XY(), DEPTH});
    const Vec2 gauge = LayerManager::It().InGameUI->GetComboGaugePos().XY();
    AnimateTrail();
    Tween::LocalMove(transform(), inPos.XY() + Vec2{-50, 100}, 0.4f)
        .SetEase(EEase::LINEAR)
        .OnComplete(this, [=, this] { JumpToGauge(gauge, onArrived); });
}

void CleanerEnergy::JumpToGauge(Vec2 inGauge, Callback<> onArrived)
{
    StageSound::Play(CleanerKind::Current().chargeSound);
    Tween::LocalMove(transform(), {inGauge, DEPTH}, 0.6f).Jump(30).OnComplete(this, [=, this] {
        StopTrail();
        onArrived();
    });
}

void CleanerEnergy::AnimateTrail()
{
    sceneObject().SetActive(true);
    if (const auto animator = GetComponent<BlockAnimatorV2>()) {
        animator->Clear();
        animator->Animate(CleanerKind::Current().orbState);
    }
}

// What it has left behind takes a while to fade.
void CleanerEnergy::StopTrail()
{
    StageRun::Later(0.8f, {this, [this] {
                               if (const auto animator = GetComponent<BlockAnimatorV2>())
                                   animator->Clear();
                               InGameObjectPoolManager::It().ComboEnergyFactory.PushGaugeEnergy(this);
                           }});
}

void CleanerEnergy::OnHide()
{
    Tween::KillAll(transform());
}
