#include "engine/draw/TextLayout.h"
#include "engine/draw/FontFace.h"
#include "engine/draw/Glyphs.h"

/// Sets a text: reads its tags, shapes it, breaks it into lines and puts these into the box.
class TextSetter {
public:
    TextSetter(const TextStyle& inStyle, const Rect& inBox, TextLayout& outLayout)
        : _style(inStyle), _box(inBox), _font(*inStyle.font), _layout(outLayout)
    {
        _signs.clear();
    }

    void Set(std::string_view inText)
    {
        ReadSigns(inText);
        Shape();
        BreakLines();
        Place();
        const size_t fitting = size_t(_layout._fittingCount);
        _layout._pageEnd = fitting < _signs.size() ? _signs[fitting].firstByte : inText.size();
    }

private:
    struct Sign {
        char32_t code;
        float size;
        std::optional<Color> color;
        const Font::Face* face;
        /// With the tags that open before it.
        size_t firstByte;
        float advance = 0;
    };

    // ---- Signs and tags

    void ReadSigns(std::string_view inText)
    {
        _sizes.assign(1, _style.size);
        _colors.assign(1, std::nullopt);
        const char *const start = inText.data(), *first = start;
        while (!inText.empty()) {
            const size_t length = _style.hasTags ? ReadTag(inText) : 0;
            if (length > 0) {
                if (inText.starts_with("</"))
                    first = inText.data() + length;
                inText.remove_prefix(length);
                continue;
            }
            const char32_t code = TakeSign(inText);
            if (code != '\r')
                _signs.push_back(
                    {code, _sizes.back(), _colors.back(), &_font.FaceFor(code), size_t(first - start)});
            first = inText.data();
        }
    }

    // The length of the tag that the text begins with; 0 when it is none.
    static size_t ReadTag(std::string_view inText)
    {
        const size_t end = inText[0] == '<' ? inText.find('>') : inText.npos;
        if (end == inText.npos)
            return 0;
        const std::string_view tag = inText.substr(1, end - 1);
        const auto value = [&](std::string_view inName) {
            return tag.starts_with(inName) ? tag.substr(inName.size()) : std::string_view();
        };
        Color color;
        if (const auto size = Text::ToFloat(value("size=")))
            _sizes.push_back(*size);
        else if (TextForm<Color>::Read(value("color="), color))
            _colors.push_back(color);
        else if (tag == "/size" && _sizes.size() > 1)
            _sizes.pop_back();
        else if (tag == "/color" && _colors.size() > 1)
            _colors.pop_back();
        else
            return 0;
        return end + 1;
    }

    static char32_t TakeSign(std::string_view& ioText)
    {
        const auto byte = [&](size_t inAt) { return uint8_t(ioText[inAt]); };
        const size_t length = byte(0) < 0x80 ? 1 : byte(0) < 0xe0 ? 2 : byte(0) < 0xf0 ? 3 : 4;
        char32_t code = length == 1 ? byte(0) : byte(0) & (0xff >> (length + 1));
        size_t taken = 1;
        for (; taken < length && taken < ioText.size() && (byte(taken) & 0xc0) == 0x80; ++taken)
            code = code << 6 | (byte(taken) & 0x3f);
        const bool isWhole = taken == length && (byte(0) < 0x80 || byte(0) >= 0xc2);
        ioText.remove_prefix(taken);
        return isWhole ? code : 0xfffd;
    }

    // ---- Shapes

    void Shape()
    {
        for (size_t i = 0; i < _signs.size();) {
            size_t end = i + 1;
            while (end < _signs.size() && _signs[end].face == _signs[i].face &&
                   _signs[end].size == _signs[i].size)
                ++end;
            ShapeRun(i, end);
            i = end;
        }
    }

    // Gives each sign its width, and the glyphs their places along one endless line.
    void ShapeRun(size_t inBegin, size_t inEnd)
    {
        static hb_buffer_t* const buffer = hb_buffer_create();
        hb_buffer_clear_contents(buffer);
        for (size_t i = inBegin; i < inEnd; ++i)
            hb_buffer_add(buffer, _signs[i].code == '\n' ? U' ' : _signs[i].code, uint32_t(i));
        hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
        hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
        hb_buffer_guess_segment_properties(buffer);
        const FontFace& face = *_signs[inBegin].face->file;
        hb_shape(face.shaper, buffer, nullptr, 0);

        unsigned count;
        const auto* infos = hb_buffer_get_glyph_infos(buffer, &count);
        const auto* places = hb_buffer_get_glyph_positions(buffer, &count);
        const float scale = _signs[inBegin].size / face.unitsPerSize;
        for (unsigned i = 0; i < count; ++i) {
            Sign& sign = _signs[infos[i].cluster];
            _layout._glyphs.push_back(
                {_signs[inBegin].face, infos[i].codepoint, int(infos[i].cluster), sign.size,
                 Vec2{sign.advance + places[i].x_offset * scale, places[i].y_offset * scale}, sign.color});
            sign.advance += places[i].x_advance * scale;
        }
    }

    // ---- Lines

    void BreakLines()
    {
        const float width = _style.wraps ? _box.width + SLACK : std::numeric_limits<float>::max();
        size_t begin = 0, lastBreak = 0;
        float reached = 0, paragraph = 0;
        for (size_t i = 0; i < _signs.size(); ++i) {
            const Sign& sign = _signs[i];
            if (sign.code == '\n') {
                AddLine(begin, i);
                begin = lastBreak = i + 1;
                reached = paragraph = 0;
                continue;
            }
            paragraph += sign.advance;
            if (sign.code == ' ') {
                // Blanks at the end of a line hang over the border.
                reached += sign.advance;
                lastBreak = i + 1;
                continue;
            }
            _layout._preferredWidth = std::max(_layout._preferredWidth, paragraph);
            if (reached + sign.advance > width && i > begin) {
                // A word that is too long for any line is broken where this line ends.
                const size_t next = lastBreak > begin ? lastBreak : i;
                AddLine(begin, next);
                begin = lastBreak = next;
                reached = 0;
                for (size_t k = begin; k < i; ++k)
                    reached += _signs[k].advance;
            }
            reached += sign.advance;
        }
        AddLine(begin, _signs.size());
    }

    void AddLine(size_t inBegin, size_t inEnd)
    {
        size_t seen = inEnd;
        while (seen > inBegin && _signs[seen - 1].code == ' ')
            --seen;
        float width = 0, size = inBegin == inEnd ? _style.size : 0;
        for (size_t i = inBegin; i < inEnd; ++i) {
            width += i < seen ? _signs[i].advance : 0;
            size = std::max(size, _signs[i].size);
        }
        _layout._lines.push_back({int(inBegin), width, size * _font.LineHeight() * _style.lineSpacing, 0});
    }

    // ---- Places

    void Place()
    {
        auto& lines = _layout._lines;
        size_t fitting = 0;
        float height = 0, fittingHeight = 0;
        for (const auto& line : lines) {
            height += line.height;
            if (height <= _box.height + SLACK && fitting == size_t(&line - lines.data())) {
                ++fitting;
                fittingHeight = height;
            }
        }
        _layout._preferredHeight = height;
        _layout._fittingCount = fitting < lines.size() ? lines[fitting].firstCharacter : int(_signs.size());
        if (_style.cuts) {
            height = fittingHeight;
            std::erase_if(_layout._glyphs,
                          [&](auto& each) { return each.character >= _layout._fittingCount; });
        }

        // 0, 1 and 2 are the upper, middle and lower row, and left, center and right in it.
        const int row = int(_style.align) / 3, column = int(_style.align) % 3;
        float top = _box.y + _box.height - (_box.height - height) * float(row) / 2;
        _origins.resize(_signs.size());
        _layout._carets.assign(1, 0);
        for (size_t i = 0; i < lines.size(); ++i) {
            auto& line = lines[i];
            top -= line.height;
            line.foot = top;
            float x = _box.x + (_box.width - line.width) * float(column) / 2;
            const size_t end = i + 1 < lines.size() ? lines[i + 1].firstCharacter : _signs.size();
            _layout._carets.back() = x;
            for (size_t k = line.firstCharacter; k < end; ++k) {
                _origins[k] = {x, line.foot + BaseLine(line.height)};
                x += _signs[k].code == '\n' ? 0 : _signs[k].advance;
                _layout._carets.push_back(x);
            }
        }
        for (auto& glyph : _layout._glyphs)
            glyph.at = glyph.at + _origins[glyph.character];
    }

    // The letters stand in the middle of their line.
    float BaseLine(float inLineHeight) const
    {
        const float letters = inLineHeight / (_font.LineHeight() * _style.lineSpacing);
        return (inLineHeight - letters * (_font.Ascent() + _font.Descent())) / 2 + letters * _font.Descent();
    }

    // Lengths that were measured before, such as a preferred width, fit.
    static constexpr float SLACK = 0.01f;

    const TextStyle& _style;
    const Rect& _box;
    const Font& _font;
    TextLayout& _layout;

    // These keep their room from text to text: a clock asks for no memory each time that it moves on.
    static inline std::vector<Sign> _signs;
    /// Of the tags that are open, the outermost first.
    static inline std::vector<float> _sizes;
    static inline std::vector<std::optional<Color>> _colors;
    static inline std::vector<Vec2> _origins;
};

TextLayout::TextLayout(std::string_view inText, const TextStyle& inStyle, const Rect& inBox)
{
    Set(inText, inStyle, inBox);
}

void TextLayout::Set(std::string_view inText, const TextStyle& inStyle, const Rect& inBox)
{
    _style = inStyle;
    _glyphs.clear();
    _lines.clear();
    _carets.assign(1, 0);
    _preferredWidth = _preferredHeight = 0;
    _fittingCount = 0;
    _pageEnd = 0;
    if (!_style.font)
        _style.font = Font::Usual();
    if (_style.font)
        TextSetter(_style, inBox, *this).Set(inText);
}

void TextLayout::Draw(Painter& inPainter, const Matrix& inSpace, Color inColor, int inVisible) const
{
    const Vec2 x = inSpace.x.XY(), y = inSpace.y.XY();
    const float pixels = inPainter.PixelsPerUnit() * std::sqrt(std::abs(x.x * y.y - x.y * y.x));
    const auto draw = [&](float inRim, Vec2 inOffset, const Color* inBehind) {
        for (const Glyph& glyph : _glyphs) {
            if (glyph.character >= inVisible)
                return;
            const auto& picture = Glyphs::Find(*glyph.face->file, glyph.index, glyph.size * pixels,
                                               inRim / glyph.size + glyph.face->widening);
            if (!picture.texture)
                continue;
            Color color = inBehind ? *inBehind : glyph.color.value_or(inColor);
            if (inBehind || glyph.color)
                color.a *= inColor.a;
            const Vec2 at = glyph.at + inOffset;
            inPainter.Quad(inSpace,
                           {at.x + picture.area.x * glyph.size, at.y + picture.area.y * glyph.size,
                            picture.area.width * glyph.size, picture.area.height * glyph.size},
                           picture.texture, picture.part, color);
        }
    };
    if (_style.shadow != Vec2())
        draw(_style.rim, _style.shadow, &_style.shadowColor);
    if (_style.rim > 0)
        draw(_style.rim, {}, &_style.rimColor);
    draw(0, {}, nullptr);
}

const TextLayout::Line& TextLayout::LineOf(int inCharacter) const
{
    size_t line = _lines.size() - 1;
    while (line > 0 && _lines[line].firstCharacter > inCharacter)
        --line;
    return _lines[line];
}

Vec2 TextLayout::CaretAt(int inCharacter) const
{
    return _lines.empty() ? Vec2() : Vec2{_carets.at(inCharacter), LineOf(inCharacter).foot};
}

float TextLayout::LineHeightAt(int inCharacter) const
{
    return _lines.empty() ? 0 : LineOf(inCharacter).height;
}

int TextLayout::CharacterAt(Vec2 inPoint) const
{
    if (_lines.empty())
        return 0;
    size_t line = 0;
    while (line + 1 < _lines.size() && inPoint.y < _lines[line].foot)
        ++line;
    const int end = line + 1 < _lines.size() ? _lines[line + 1].firstCharacter - 1 : CharacterCount();
    int nearest = _lines[line].firstCharacter;
    for (int i = nearest; i <= end; ++i)
        if (std::abs(_carets[i] - inPoint.x) < std::abs(_carets[nearest] - inPoint.x))
            nearest = i;
    return nearest;
}
