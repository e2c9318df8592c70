#pragma once
#include "puzzle/board/TemplatePool.h"
#include "puzzle/presentation/effects/EInGameEffect.h"
#include "puzzle/presentation/effects/EffectAnimation.h"

/// The short effects of the board. They come back by themselves at their end, and outlive a restart.
///
///     EffectPool::It().Play(EInGameEffect::BLOCK_SETTLE, sceneObject(), position, "FX1_blocksettle1");
class EffectPool {
public:
    static EffectPool& It();

    /// At a place on the parent, turned counter-clockwise. The state is that of its machine.
    Ref<EffectAnimation> Play(int inType, const Ref<SceneObject>& inParent, Vec3 inPosition,
                              std::string_view inState, int inRotateDegree = 0, Callback<> onEnd = {});
    /// Ends it without its callback.
    void ReturnPool(EffectAnimation& inEffect);
    /// So many of them wait. New ones are shown once where nobody sees it, so that their pictures are ready.
    void Preload(int inType, int inCount);
    /// The end of a stage.
    void Clear(bool isRestart);

private:
    EffectPool();

    std::vector<TemplatePool<EffectAnimation>> _pools;
};
