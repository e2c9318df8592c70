#pragma once
#include "engine/draw/Sprite.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Material;

/// A short text of pictures, one for each character: counters, prices, scores. The sheet holds several styles
/// of them; "white_7" is the 7 of the style "white_". Made for "Sprites/Numbers", where "c" is the comma
/// between thousands, "d" the colon of a clock and "f" stands for "full".
///
/// On a canvas the characters are images, elsewhere sprites. The text begins, ends or has its middle at the
/// object's place.
class MRVBitmapFont : public MRVBehaviour {
public:
    enum EAlignment { LEFT, CENTER, RIGHT };

    const std::string& text() const { return _text; }
    /// Costs nothing when it is the same, so a counter can say it in every frame.
    void SetText(std::string_view inText) { Set(_text, inText); }
    void SetPrefix(std::string_view inPrefix) { Set(_prefix, inPrefix); }
    void SetTextResources(std::string_view inSheet);
    void SetAlignment(EAlignment inAlignment) { Set(_alignment, inAlignment); }
    void SetTintColor(Color inColor) { Set(_tintColor, inColor); }
    void SetLetterSpacing(float inSpacing) { Set(_letterSpacing, inSpacing); }
    void SetSpaceBarSpace(float inSpace) { Set(_spaceBarSpace, inSpace); }

    const std::string& prefix() const { return _prefix; }
    EAlignment alignment() const { return _alignment; }
    Color tintColor() const { return _tintColor; }
    float letterSpacing() const { return _letterSpacing; }
    float spaceBarSpace() const { return _spaceBarSpace; }

    float GetTextWidth() const { return _textWidth; }
    /// Where the first character begins and the last one ends, in the world.
    float leftPosX() const { return transform().ToWorld({_leftPosX, 0}).x; }
    float rightPosX() const { return transform().ToWorld({_rightPosX, 0}).x; }

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;

private:
    template <class Field, class Value> void Set(Field& outField, const Value& inValue)
    {
        if (outField == inValue)
            return;
        outField = inValue;
        ProcessText();
    }
    Asset<Sprite> GlyphOf(std::string_view inCharacter) const;
    void ProcessText();
    void ShowGlyph(size_t inNumber, const Asset<Sprite>& inSprite, float inMiddle);

    /// Pictures of any sheets; without them, those of the one sheet count.
    std::vector<Asset<Sprite>> _spriteList;
    std::string _textSpritePath, _prefix, _text;
    EAlignment _alignment = RIGHT;
    Color _tintColor;
    /// After each character, and for one without a picture.
    float _letterSpacing = 1, _spaceBarSpace = 10;
    /// Of sprites.
    std::string _sortingLayerName = "Default";
    int _sortingOrder = 0;
    Asset<Material> _material;

    /// The first ones show the text, the others wait.
    std::vector<Ref<SceneObject>> _characterList;
    float _textWidth = 0, _leftPosX = 0, _rightPosX = 0;
};

template <> struct EnumNames<MRVBitmapFont::EAlignment> {
    static constexpr std::pair<std::string_view, MRVBitmapFont::EAlignment> NAMES[] = {
        {"left", MRVBitmapFont::LEFT}, {"center", MRVBitmapFont::CENTER}, {"right", MRVBitmapFont::RIGHT}};
};
