#pragma once
#include "engine/draw/Sprite.h"
#include "engine/interface/CanvasPart.h"

/// How a sprite fills a rectangle. SLICED stretches only what lies between its borders, and all of a sprite
/// that has none; RADIAL shows a part of it like a clock; PLAIN needs no sprite and fills the rectangle with
/// the colour.
enum class EImageKind { SLICED, SIMPLE, TILED, RADIAL, PLAIN };
template <> struct EnumNames<EImageKind> {
    static constexpr std::pair<std::string_view, EImageKind> NAMES[] = {{"sliced", EImageKind::SLICED},
                                                                        {"simple", EImageKind::SIMPLE},
                                                                        {"tiled", EImageKind::TILED},
                                                                        {"radial", EImageKind::RADIAL},
                                                                        {"plain", EImageKind::PLAIN}};
};

/// A picture on a canvas.
class Image : public Graphic {
public:
    const Asset<Sprite>& GetSprite() const { return _sprite; }
    /// None draws nothing, but still takes hits.
    void SetSprite(Asset<Sprite> inSprite) { _sprite = std::move(inSprite); }
    void SetKind(EImageKind inKind) { _kind = inKind; }

    /// The part of a radial image that is seen, clockwise from the top: 0 to 1, others are cut to that.
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float inAmount) { _fillAmount = std::clamp(inAmount, 0.f, 1.f); }

    /// Gives its rectangle the sprite's own size.
    void SetNativeSize();

    void Fields(FieldList& f) override
    {
        Graphic::Fields(f);
        f("sprite", _sprite)("kind", _kind)("fill", _fillAmount);
    }
    void Draw(Painter& inPainter, const Look& inLook) override;

private:
    Asset<Sprite> _sprite;
    EImageKind _kind = EImageKind::SLICED;
    float _fillAmount = 1;
};
