/*
 * Binds the renderer to which the way tiles give the water's sprite.
 */
#include "puzzle/objects/water/WaterwayAnimationObject.h"
#include "engine/draw/SpriteRenderer.h"

COMPONENT(WaterwayAnimationObject);

void WaterwayAnimationObject::Fields(FieldList& f)
{
    f("flood", _renderer);
}
