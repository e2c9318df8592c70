#include "puzzle/objects/PretzelObject.h"
#include "engine/motion/Tween.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/cells/EBoardObjectType.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/session/StageSound.h"

COMPONENT(PretzelObject);

void PretzelObject::Fields(FieldList& f)
{
    f("dust", _dust)("chocolate", _chocolate)("crumbs", _crumbs);
}

namespace {
constexpr const char* LABEL_IDLE_1 = "FX1_Pretzel_0_idle1";
constexpr const char* LABEL_IDLE_2 = "FX1_Pretzel_0_idle2";
constexpr const char* LABEL_EXPLODE_1 = "FX1_Pretzel_0_explode1";
constexpr const char* LABEL_EXPLODE_2 = "FX1_Pretzel_0_explode2";

StaggerClock STAGGER(0.03f);
} // namespace

void PretzelObject::Init(int inIndex, int inType)
{
    Index = inIndex;
    Type = inType;
}

void PretzelObject::Draw()
{
    sceneObject().SetActive(true);
    GetComponent<BlockAnimatorV2>()->Animate(Type == EObstacleType::PRETZEL_LV_2 ? LABEL_IDLE_1
                                                                                 : LABEL_IDLE_2);
    _particles.Stop();
}

bool PretzelObject::GetAttacked()
{
    StageSound::Play("Block_Prezel_Remove");
    const bool isBroken = std::exchange(Type, EObstacleType::PRETZEL_LV_1) == EObstacleType::PRETZEL_LV_1;
    BlockAnimatorV2& animator = *GetComponent<BlockAnimatorV2>();
    if (isBroken)
        animator.Animate(LABEL_EXPLODE_2,
                         {this, [this] { InGameObjectPoolManager::It().Pretzels.Push(this); }});
    else
        animator.Animate(LABEL_EXPLODE_1, {this, &PretzelObject::Draw});
    _particles.Start(STAGGER, {_dust, isBroken ? _crumbs : _chocolate});
    return isBroken;
}

void PretzelObject::Sink()
{
    constexpr float SECONDS = 0.4f;
    Tween::Scale(transform(), 0, SECONDS).SetEase(EEase::IN_BACK).OnComplete(this, [this] {
        InGameObjectPoolManager::It().Pretzels.Push(this);
    });
}
