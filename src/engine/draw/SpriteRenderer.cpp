#include "engine/draw/SpriteRenderer.h"
#include "engine/SceneObject.h"

COMPONENT(SpriteRenderer);

Rect SpriteRenderer::Bounds() const
{
    return transform().World().Around(_sprite ? _sprite->Bounds() : Rect());
}

void SpriteRenderer::Draw(Painter& inPainter)
{
    if (_sprite && _color.a > 0)
        inPainter.Draw(*_sprite, transform().World(), _color);
}
