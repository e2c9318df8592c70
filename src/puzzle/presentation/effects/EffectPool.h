#pragma once
#include "puzzle/board/TemplatePool.h"
#include "puzzle/presentation/effects/EInGameEffect.h"
#include "puzzle/presentation/effects/EffectAnimation.h"

namespace InGameEffectPath {
/// The template of an `EInGameEffect`; "" for other numbers.
const char* GetPath(int inType);
} // namespace InGameEffectPath

/// The short effects of the board. They come back by themselves at their end, and outlive a restart.
///
///     EffectPool::It().Play(EInGameEffect::BLOCK_SETTLE, sceneObject(), position, "FX1_blocksettle1");
class EffectPool {
public:
    static EffectPool& It();

    /// A stage is being set up.
    void Init() { InGameObjectPool::It(); }

    /// At a place on the parent, turned counter-clockwise. The state is that of its machine. None, and a log
    /// line, for what is no effect.
    Ref<EffectAnimation> Play(int inType, const Ref<SceneObject>& inParent, Vec3 inPosition,
                              std::string_view inState, int inRotateDegree = 0, Callback<> onEnd = {},
                              Callback<> onEvent = {});
    /// One that is inactive and not started, for who drives it himself.
    Ref<EffectAnimation> GetEffect(int inType);
    /// Both end it without its callback.
    void ReturnPool(Ref<EffectAnimation> inEffect);
    void DestroyEffect(Ref<EffectAnimation> inEffect);

    /// So many of them wait. A new one may be shown once where nobody sees it, so that its pictures are
    /// ready.
    void Preload(int inType, int inCount, bool inDisplayForCaching = true);
    /// The end of a stage.
    void Clear(bool isRestart);
    /// All that wait.
    void DestroyAll();

private:
    EffectPool();
    Ref<EffectAnimation> Take(int inType, const Ref<SceneObject>& inParent, Vec3 inPosition);

    std::vector<TemplatePool<EffectAnimation>> _pools;
};
