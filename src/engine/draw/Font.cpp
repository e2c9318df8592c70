#include "engine/draw/Font.h"
#include "base/Log.h"
#include "engine/draw/FontFace.h"
#include "engine/files/Package.h"

FontFace* FontFace::Open(const std::string& inFile)
{
    static auto& opened = *new std::unordered_map<std::string, std::unique_ptr<FontFace>>;
    static const FT_Library library = [] {
        FT_Library made;
        FT_Init_FreeType(&made);
        return made;
    }();
    const auto [place, isFresh] = opened.try_emplace(inFile);
    if (!isFresh)
        return place->second.get();
    FT_Face face;
    if (FT_New_Face(library, inFile.c_str(), 0, &face) != 0 || !FT_IS_SCALABLE(face)) {
        Log::Error(Text::Format("{0} is no font", inFile));
        return nullptr;
    }
    hb_blob_t* blob = hb_blob_create_from_file(inFile.c_str());
    hb_face_t* shape = hb_face_create(blob, 0);
    place->second = std::make_unique<FontFace>(
        FontFace{face, hb_font_create(shape), uint16_t(opened.size()), float(hb_face_get_upem(shape))});
    hb_face_destroy(shape);
    hb_blob_destroy(blob);
    return place->second.get();
}

namespace {
// The stem of the letter l, in parts of the text's size.
float StemOf(const FontFace& inFile)
{
    if (FT_Load_Char(inFile.face, 'l', FT_LOAD_NO_SCALE) != 0)
        return 0;
    return inFile.face->glyph->metrics.width / inFile.unitsPerSize;
}

// Korean syllables have more strokes than letters: they need only a part of the weight to look alike.
constexpr float WIDENED_PART = 0.3f, MOST_WIDENED = 0.015f;
} // namespace

Asset<Font> Font::Load(std::string_view inPath)
{
    static auto& loaded = *new std::unordered_map<std::string, std::weak_ptr<Font>>;
    const std::string file = Package::PlaceOf(inPath, ".ttf");
    if (file.empty())
        return nullptr;
    auto& place = loaded[file];
    if (auto font = place.lock())
        return font;
    FontFace* own = FontFace::Open(file);
    if (!own)
        return nullptr;
    auto font = std::make_shared<Font>();
    font->_path = inPath;
    font->_faces.push_back({own, 0});
    for (const std::string& path : Package::List(inPath.substr(0, inPath.rfind('/')), ".ttf"))
        if (FontFace* other = FontFace::Open(Package::PlaceOf(path, ".ttf")); other && other != own)
            font->_faces.push_back(
                {other, std::clamp((StemOf(*own) - StemOf(*other)) / 2 * WIDENED_PART, 0.0f, MOST_WIDENED)});
    place = font;
    return font;
}

const Asset<Font>& Font::Usual()
{
    static auto& usual = *new Asset<Font>;
    if (!usual) {
        const auto paths = Package::List("Fonts", ".ttf");
        if (!paths.empty())
            usual = Load(paths.front());
    }
    return usual;
}

float Font::Ascent() const
{
    return _faces[0].file->face->ascender / _faces[0].file->unitsPerSize;
}
float Font::Descent() const
{
    return -_faces[0].file->face->descender / _faces[0].file->unitsPerSize;
}
float Font::LineHeight() const
{
    return _faces[0].file->face->height / _faces[0].file->unitsPerSize;
}

const Font::Face& Font::FaceFor(char32_t inSign) const
{
    for (const Face& face : _faces)
        if (FT_Get_Char_Index(face.file->face, inSign))
            return face;
    return _faces[0];
}
