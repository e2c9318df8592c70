#pragma once
#include "engine/draw/Renderer.h"

/// Shows a sprite at its object's place.
class SpriteRenderer : public Renderer {
public:
    const Asset<Sprite>& GetSprite() const { return _sprite; }
    /// None draws nothing.
    void SetSprite(Asset<Sprite> inSprite) { _sprite = std::move(inSprite); }
    Color GetColor() const { return _color; }
    void SetColor(Color inColor) { _color = inColor; }
    float Alpha() const { return _color.a; }
    void SetAlpha(float inAlpha) { _color.a = inAlpha; }

    Rect Bounds() const override;
    void Fields(FieldList& f) override
    {
        Renderer::Fields(f);
        f("sprite", _sprite)("color", _color);
    }

protected:
    void Draw(Painter& inPainter) override;

private:
    Asset<Sprite> _sprite;
    Color _color;
};
