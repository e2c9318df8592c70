#pragma once
#include "engine/SceneObject.h"

namespace EInGameEffect {
enum : int { CAN_BLOCK_CAST = 23, CAN_BLOCK_EXPLOSION = 24 };
}

/// Short effects, by their numbers. Not built yet: none is shown.
class EffectPool {
public:
    static EffectPool& It()
    {
        static EffectPool pool;
        return pool;
    }

    void Init() {}
    void Clear(bool /*isRestart*/) {}
    /// At a place on the parent; the state is that of its animation.
    void Play(int /*inEffect*/, const SceneObject& /*inParent*/, Vec3 /*inPosition*/,
              std::string_view /*inState*/)
    {
    }
};
