/*
 * Plays one swipe on a pooled pointer: made visible and opaque again, it fades and moves for the
 * same time.
 */
#include "puzzle/testing/InGameTesterTouchPointer.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/TemplatePool.h"

COMPONENT(InGameTesterTouchPointer);

void InGameTesterTouchPointer::MoveTo(float inX, float inY, TemplatePool<InGameTesterTouchPointer>& ioPool)
{
    constexpr float TWEEN_TIME = 0.3f;
    SpriteRenderer& picture = *GetComponent<SpriteRenderer>();
    sceneObject().SetActive(true);
    picture.SetAlpha(1);
    Tween::Fade(picture, 0, TWEEN_TIME);
    // The pool is held by reference, so it must outlive the move.
    Tween::LocalMove(transform(), {inX, inY, 0}, TWEEN_TIME).OnComplete(this, [&] { ioPool.Push(this); });
}
