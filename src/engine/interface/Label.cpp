#include "engine/interface/Label.h"
#include "engine/draw/Painter.h"

COMPONENT(Label);

namespace {
constexpr Rect NO_BOX{0, 0, -1, -1};
}

void Label::Fields(FieldList& f)
{
    Graphic::Fields(f);
    f("text", _text)("font", _style.font)("size", _style.size)("align", _style.align)("line_spacing",
                                                                                      _style.lineSpacing)(
        "wraps", _style.wraps)("cuts", _style.cuts)("tags", _style.hasTags)("rim", _style.rim)(
        "rim_color", _style.rimColor)("shadow", _style.shadow)("shadow_color", _style.shadowColor);
}

void Label::SetText(std::string_view inText)
{
    if (inText == _text)
        return;
    _text = inText;
    _layoutBox = NO_BOX;
}

void Label::SetStyle(const TextStyle& inStyle)
{
    if (inStyle == _style)
        return;
    _style = inStyle;
    _layoutBox = NO_BOX;
}

void Label::SetFontSize(float inSize)
{
    TextStyle style = _style;
    style.size = inSize;
    SetStyle(style);
}

const TextLayout& Label::Layout() const
{
    const Rect box = sceneObject().rectTransform().Bounds();
    if (box != _layoutBox) {
        _layout.Set(_text, _style, box);
        _layoutBox = box;
    }
    return _layout;
}

void Label::Draw(Painter& inPainter, const Look& inLook)
{
    if (!_text.empty())
        Layout().Draw(inPainter, inLook.Space(transform()), GetColor(), _visibleCharacters);
}
