#pragma once
#include "puzzle/presentation/animation/AnimationObject.h"

class SpriteRenderer;

/// The water of a channel's cell while it comes, runs and goes.
class WaterwayAnimationObject : public AnimationObject {
public:
    /// The water that comes and goes; its tile gives it the shape.
    Ref<SpriteRenderer> Renderer() const { return _renderer; }

    void Fields(FieldList& f) override;

private:
    Ref<SpriteRenderer> _renderer;
};
