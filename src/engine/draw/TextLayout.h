#pragma once
#include "engine/draw/Font.h"
#include "engine/draw/Painter.h"

enum class ETextAlign {
    UPPER_LEFT,
    UPPER_CENTER,
    UPPER_RIGHT,
    MIDDLE_LEFT,
    MIDDLE_CENTER,
    MIDDLE_RIGHT,
    LOWER_LEFT,
    LOWER_CENTER,
    LOWER_RIGHT,
};
template <> struct EnumNames<ETextAlign> {
    static constexpr std::pair<std::string_view, ETextAlign> NAMES[] = {
        {"upper_left", ETextAlign::UPPER_LEFT},   {"upper", ETextAlign::UPPER_CENTER},
        {"upper_right", ETextAlign::UPPER_RIGHT}, {"left", ETextAlign::MIDDLE_LEFT},
        {"center", ETextAlign::MIDDLE_CENTER},    {"right", ETextAlign::MIDDLE_RIGHT},
        {"lower_left", ETextAlign::LOWER_LEFT},   {"lower", ETextAlign::LOWER_CENTER},
        {"lower_right", ETextAlign::LOWER_RIGHT}};
};

/// How a text looks. All lengths are units.
struct TextStyle {
    /// None is the game's usual one.
    Asset<Font> font;
    float size = 24;
    ETextAlign align = ETextAlign::MIDDLE_CENTER;
    /// Times the font's own line height.
    float lineSpacing = 1;
    /// Breaks lines at the width of the box.
    bool wraps = true;
    /// Leaves out the lines that don't fit the height of the box.
    bool cuts = false;
    /// Understands <color=#RRGGBB> and <size=30>, each up to its </color> or </size>.
    bool hasTags = true;

    /// A rim of this width around the letters, and a copy of them below, this far away.
    float rim = 0;
    Color rimColor{0, 0, 0, 1};
    Vec2 shadow;
    Color shadowColor{0, 0, 0, 0.5f};

    friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

/// A text broken into lines within a box. Works out the same without a window; set it again when the text,
/// the style or the box changes, and keep it otherwise.
class TextLayout {
public:
    TextLayout() = default;
    /// The box's lower left corner and size are in the units that Draw's matrix turns into the world's.
    TextLayout(std::string_view inText, const TextStyle& inStyle, const Rect& inBox);
    void Set(std::string_view inText, const TextStyle& inStyle, const Rect& inBox);

    /// What it takes when only its line breaks end lines, and what all lines take within the box.
    float PreferredWidth() const { return _preferredWidth; }
    float PreferredHeight() const { return _preferredHeight; }
    int LineCount() const { return int(_lines.size()); }
    /// All but tags: a Korean syllable is one, and so is a line break.
    int CharacterCount() const { return int(_carets.size()) - 1; }
    /// How many of them lie on lines that fit the height of the box.
    int FittingCharacterCount() const { return _fittingCount; }
    /// The byte of the text at which the next page begins; its length when all fits. Tags that end something
    /// stay on this page, those that begin something go with the next.
    size_t PageEnd() const { return _pageEnd; }

    /// What a tag colours, the rim and the shadow take only the colour's alpha. inVisible is how many
    /// characters are drawn, for texts that type themselves.
    void Draw(Painter& inPainter, const Matrix& inSpace, Color inColor = {}, int inVisible = INT32_MAX) const;

    /// For input fields: the foot of the caret before a character, and the character nearest to a point.
    Vec2 CaretAt(int inCharacter) const;
    int CharacterAt(Vec2 inPoint) const;
    /// Of the line that a character stands on.
    float LineHeightAt(int inCharacter) const;

private:
    friend class TextSetter;
    struct Glyph {
        const Font::Face* face;
        uint32_t index;
        int character;
        float size;
        Vec2 at;
        /// Of its tag.
        std::optional<Color> color;
    };
    struct Line {
        int firstCharacter;
        float width, height, foot;
    };
    const Line& LineOf(int inCharacter) const;

    TextStyle _style;
    std::vector<Glyph> _glyphs;
    std::vector<Line> _lines;
    /// Before each character, and after the last.
    std::vector<float> _carets{0};
    float _preferredWidth = 0, _preferredHeight = 0;
    int _fittingCount = 0;
    size_t _pageEnd = 0;
};
