#include "ui/MRVBitmapFont.h"
#include "base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/interface/Image.h"
#include <set>

COMPONENT(MRVBitmapFont);

// Of two pictures with one name only the first is ever shown.
static void ReportDoubles(std::string_view inSheet)
{
    std::set<std::string_view> names;
    for (const auto& sprite : Sprite::LoadSheet(inSheet))
        if (!names.insert(sprite->Name()).second)
            Log::Info(Text::Format("{0} - same key error.", sprite->Name()));
}

void MRVBitmapFont::Fields(FieldList& f)
{
    f("sprites", _spriteList)("sheet", _textSpritePath);
    f("prefix", _prefix)("text", _text)("align", _alignment)("color", _tintColor);
    f("letter_spacing", _letterSpacing)("space", _spaceBarSpace);
    f("sorting_layer", _sortingLayerName)("sorting_order", _sortingOrder)("material", _material);
}

void MRVBitmapFont::OnCreate()
{
    _characterList.clear();
    for (size_t i = 0; i < sceneObject().ChildCount(); ++i)
        _characterList.push_back(sceneObject().Child(i));
    if (_spriteList.empty() && !_textSpritePath.empty())
        ReportDoubles(_textSpritePath);
    ProcessText();
}

void MRVBitmapFont::SetTextResources(std::string_view inSheet)
{
    _spriteList.clear();
    _textSpritePath = inSheet;
    ReportDoubles(_textSpritePath);
    ProcessText();
}

// ---- Laying it out

namespace {
template <class F> void ForEachCharacter(std::string_view inText, F inCall)
{
    for (size_t from = 0, to; from < inText.size(); from = to) {
        for (to = from + 1; to < inText.size() && (inText[to] & 0xc0) == 0x80;)
            ++to;
        inCall(inText.substr(from, to - from));
    }
}
} // namespace

void MRVBitmapFont::ProcessText()
{
    const auto advanceOf = [this](const Asset<Sprite>& inGlyph) {
        return (inGlyph ? inGlyph->Size().x : _spaceBarSpace) + _letterSpacing;
    };
    _textWidth = 0;
    ForEachCharacter(_text,
                     [&](std::string_view inCharacter) { _textWidth += advanceOf(GlyphOf(inCharacter)); });

    float x = -_textWidth * float(_alignment) / 2;
    size_t shown = 0;
    _leftPosX = _rightPosX = 0;
    ForEachCharacter(_text, [&](std::string_view inCharacter) {
        const auto glyph = GlyphOf(inCharacter);
        if (glyph) {
            const float from = x + _letterSpacing;
            ShowGlyph(shown, glyph, from + glyph->Size().x / 2);
            _leftPosX = shown++ == 0 ? from : _leftPosX;
            _rightPosX = from + glyph->Size().x;
        }
        x += advanceOf(glyph);
    });
    for (; shown < _characterList.size(); ++shown)
        _characterList[shown]->SetActive(false);
}

Asset<Sprite> MRVBitmapFont::GlyphOf(std::string_view inCharacter) const
{
    using Sprites = std::span<const Asset<Sprite>>;
    for (const auto& sprite :
         _spriteList.empty() ? Sprites(Sprite::LoadSheet(_textSpritePath)) : Sprites(_spriteList)) {
        const std::string_view name = sprite ? std::string_view(sprite->Name()) : "";
        if (name.size() == _prefix.size() + inCharacter.size() && name.starts_with(_prefix) &&
            name.ends_with(inCharacter))
            return sprite;
    }
    return nullptr;
}

void MRVBitmapFont::ShowGlyph(size_t inNumber, const Asset<Sprite>& inSprite, float inMiddle)
{
    const bool isOnCanvas = transform().AsRect();
    if (inNumber == _characterList.size())
        _characterList.push_back(isOnCanvas ? SceneObject::CreateRect("", &sceneObject())
                                            : SceneObject::Create("", &sceneObject()));
    SceneObject& glyph = *_characterList[inNumber];
    glyph.SetName(inSprite->Name());
    glyph.SetActive(true);
    if (isOnCanvas) {
        Image& image = *glyph.GetOrAddComponent<Image>();
        image.SetSprite(inSprite);
        image.SetColor(_tintColor);
        image.SetTakesHits(false);
        image.SetNativeSize();
    } else {
        SpriteRenderer& renderer = *glyph.GetOrAddComponent<SpriteRenderer>();
        renderer.SetSprite(inSprite);
        renderer.SetColor(_tintColor);
        renderer.SetSortingLayer(_sortingLayerName);
        renderer.SetSortingOrder(_sortingOrder);
        renderer.SetSharedMaterial(_material);
    }
    glyph.transform().SetLocalPosition({inMiddle, 0});
}
