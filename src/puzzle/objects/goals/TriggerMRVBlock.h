#pragma once
#include "puzzle/board/Block.h"
#include "puzzle/presentation/animation/ObjectAniController.h"

/// The pictures that a bear is made of: those of its waiting, and those of its joy.
class TriggerMRVBlockEffectHelper : public MRVBehaviour {
public:
    /// The three bears share their blocks, so each life draws them anew.
    void Draw(int inType);
    void SetAlpha(float inAlpha);

    void Fields(FieldList& f) override;

private:
    std::array<Ref<SpriteRenderer>, 12> _renderers;
};

/// A bear that wants to reach a sign. `BlockTriggerManager` says when one comes and where it is home.
class TriggerMRVBlock : public Block {
public:
    void Init(int inIndex, int inType) override;
    void ReInit(int inIndex, int inType) override;
    void SetAlpha(float inAlpha) override { _effectHelper->SetAlpha(inAlpha); }
    void OnArrivedAtUI() override;

private:
    Ref<TriggerMRVBlockEffectHelper> _effectHelper;
};

class TriggerMRVAniController : public ObjectAniController {
public:
    static constexpr const char* STATENAME_PREFIX = "FX1_Signbox_0_";

    TriggerMRVAniController(SceneObject& inBlock, int inType);
    /// JUMP is only heard, and never calls back.
    void Animate(int inAnimationType, Callback<> onComplete = {}, Callback<> onTriggered = {}) override;
    using ObjectAniController::Animate;
    void Clear() override;
};
