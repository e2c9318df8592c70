#pragma once
#include "engine/draw/TextLayout.h"
#include "engine/interface/CanvasPart.h"

/// A text on a canvas.
class Label : public Graphic {
public:
    Label() : Graphic(false) {}

    const std::string& GetText() const { return _text; }
    void SetText(std::string_view inText);
    const TextStyle& Style() const { return _style; }
    void SetStyle(const TextStyle& inStyle);
    void SetFontSize(float inSize);

    /// On one line for each line break of the text.
    float PreferredWidth() const { return Layout().PreferredWidth(); }
    /// Of all lines at the present width.
    float PreferredHeight() const { return Layout().PreferredHeight(); }
    /// Characters that are seen, without tags, and how many of them fit the rectangle.
    int CharacterCount() const { return Layout().CharacterCount(); }
    int FittingCharacterCount() const { return Layout().FittingCharacterCount(); }

    /// For texts that type themselves: only the first inCount characters are drawn.
    void SetVisibleCharacters(int inCount) { _visibleCharacters = inCount; }
    static constexpr int ALL = INT32_MAX;

    void Fields(FieldList& f) override;
    void Draw(Painter& inPainter, const Look& inLook) override;

    /// How the text stands in the rectangle now.
    const TextLayout& Layout() const;

private:
    std::string _text;
    TextStyle _style;
    int _visibleCharacters = ALL;

    mutable TextLayout _layout;
    mutable Rect _layoutBox{0, 0, -1, -1};
};
