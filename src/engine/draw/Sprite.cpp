#include "engine/draw/Sprite.h"
#include "engine/files/BundledType.h"
#include "engine/files/XmlFile.h"

namespace {
using SpriteList = std::vector<Asset<Sprite>>;

// Sheets by lower-case path.
auto& SHEETS = *new std::unordered_map<std::string, SpriteList>;

std::string_view FolderOf(std::string_view inPath)
{
    const size_t end = inPath.rfind('/');
    return end == inPath.npos ? std::string_view() : inPath.substr(0, end);
}

Rect PartOf(const Texture& inTexture, const Rect& inArea)
{
    const float width = std::max(1, inTexture.Width()), height = std::max(1, inTexture.Height());
    return {inArea.x / width, inArea.y / height, inArea.width / width, inArea.height / height};
}

// A sheet's picture lies beside it.
Asset<Texture> PictureOf(const XmlFile& inSheet, std::string_view inFolder)
{
    if (!inSheet.Root())
        return nullptr;
    const std::string_view picture = inSheet.Root().attribute("texture").value();
    const std::string_view name = picture.substr(0, picture.rfind('.'));
    Asset<Texture> texture;
    if (!TextForm<Asset<Texture>>::Read(inFolder.empty() ? name : Text::Format("{0}/{1}", inFolder, name),
                                        texture))
        inSheet.Report(inSheet.Root(), Text::Format("there is no picture '{0}'", picture));
    return texture;
}

const BundledType SPRITES(".sheet", [](const BundledFile& inFile) {
    const auto sheet = XmlFile::OfText(inFile.bytes, inFile.place);
    const auto texture = PictureOf(sheet, "");
    return texture ? Sprite::ReadSheet(sheet, texture) : SpriteList();
});
} // namespace

Sprite::Sprite(Asset<Texture> inTexture, const Rect& inArea, Vec2 inPivot, float inPixelsPerUnit)
    : _texture(std::move(inTexture)), _area(inArea), _part(PartOf(*_texture, inArea)),
      _pixelsPerUnit(inPixelsPerUnit)
{
    const Vec2 size = Vec2{inArea.width, inArea.height} / inPixelsPerUnit;
    _bounds = {-size.x * inPivot.x, -size.y * inPivot.y, size.x, size.y};
}

Asset<Sprite> Sprite::Of(Asset<Texture> inTexture, Vec2 inPivot, float inPixelsPerUnit)
{
    const Rect all{0, 0, float(inTexture->Width()), float(inTexture->Height())};
    return Of(std::move(inTexture), all, inPivot, inPixelsPerUnit);
}

Asset<Sprite> Sprite::Of(Asset<Texture> inTexture, const Rect& inArea, Vec2 inPivot, float inPixelsPerUnit)
{
    return Asset<Sprite>::Make(std::move(inTexture), inArea, inPivot, inPixelsPerUnit);
}

Asset<Sprite> Sprite::Load(std::string_view inPath)
{
    const std::string_view folder = FolderOf(inPath);
    const std::string_view name = inPath.substr(folder.empty() ? 0 : folder.size() + 1);
    for (const auto& sprite : LoadSheet(folder))
        if (Text::EqualsIgnoringCase(sprite->_name, name))
            return sprite;
    return nullptr;
}

const SpriteList& Sprite::LoadSheet(std::string_view inPath)
{
    // Lists ask while they scroll: a sheet that is known costs no memory.
    static std::string key;
    key.assign(inPath);
    for (char& letter : key)
        letter += letter >= 'A' && letter <= 'Z' ? 'a' - 'A' : 0;
    const auto [place, isFresh] = SHEETS.try_emplace(key);
    SpriteList& sprites = place->second;
    if (!isFresh)
        return sprites;
    const XmlFile file(inPath, ".sheet");
    if (const auto texture = PictureOf(file, FolderOf(inPath)))
        sprites = ReadSheet(file, texture);
    for (const auto& sprite : sprites)
        sprite->_path = std::string(inPath) + "/" + sprite->_name;
    return sprites;
}

SpriteList Sprite::ReadSheet(const XmlFile& inFile, const Asset<Texture>& inTexture)
{
    SpriteList sprites;
    const float scale = inFile.Root().attribute("scale").as_float(1);
    for (const auto& element : inFile.Root().children("sprite")) {
        Rect area, border;
        Vec2 pivot{0.5f, 0.5f};
        const auto read = [&](const char* inName, auto& outValue) {
            const auto attribute = element.attribute(inName);
            return !attribute ||
                   TextForm<std::remove_reference_t<decltype(outValue)>>::Read(attribute.value(), outValue);
        };
        if (!read("rect", area) || !read("pivot", pivot) || !read("border", border) || scale <= 0 ||
            area.x < 0 || area.y < 0 || area.width <= 0 || area.height <= 0 ||
            area.x + area.width > inTexture->Width() || area.y + area.height > inTexture->Height()) {
            inFile.Report(element, Text::Format("the sprite '{0}' does not lie on its picture",
                                                element.attribute("name").value()));
            continue;
        }
        area.y = inTexture->Height() - area.y - area.height;
        auto sprite = Of(inTexture, area, pivot, scale);
        sprite->_name = element.attribute("name").value();
        sprite->_border = {border.x / scale, border.y / scale, border.width / scale, border.height / scale};
        sprites.push_back(std::move(sprite));
    }
    return sprites;
}

void Sprite::UnloadUnused()
{
    std::erase_if(SHEETS, [](const auto& inSheet) {
        const auto& sprites = inSheet.second;
        return std::all_of(sprites.begin(), sprites.end(), [](auto& each) { return each.IsLast(); });
    });
}

Asset<Texture> Sprite::Cut() const
{
    const auto part = Texture::OfSize(int(_area.width), int(_area.height));
    const auto& from = _texture->Pixels();
    std::vector<uint8_t> pixels;
    for (int line = 0; line < part->Height(); ++line) {
        const auto start = from.begin() + ((int(_area.y) + line) * _texture->Width() + int(_area.x)) * 4;
        pixels.insert(pixels.end(), start, start + part->Width() * 4);
    }
    part->SetPixels(std::move(pixels));
    return part;
}

static std::array<Vec2, 4> Corners(const Rect& inArea)
{
    const float right = inArea.x + inArea.width, top = inArea.y + inArea.height;
    return {Vec2{inArea.x, inArea.y}, {inArea.x, top}, {right, top}, {right, inArea.y}};
}

std::array<Vec2, 4> Sprite::Vertices() const
{
    return Corners(_bounds);
}

std::array<Vec2, 4> Sprite::TextureCoordinates() const
{
    return Corners(_part);
}
