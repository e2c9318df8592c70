/*
 * Reads materials from small XML files and turns the name of a shader into a way of blending. Load
 * shares one material among all who ask for the same path while somebody holds it; bundled files
 * go straight to Read.
 */
#include "engine/draw/Material.h"
#include "base/Log.h"
#include "engine/files/BundledType.h"
#include "engine/files/XmlFile.h"

namespace {
constexpr struct {
    std::string_view name;
    EBlend blend;
} SHADERS[] = {
    {"Sprites/Default", EBlend::NORMAL},
    {"Particles/Additive", EBlend::ADD},
    {"Unlit/SimpleLight", EBlend::MULTIPLY},
};
} // namespace

Asset<Material> Material::Load(std::string_view inPath)
{
    static auto& loaded = *new std::unordered_map<std::string, std::weak_ptr<Material>>;
    // Paths that differ only in case share an entry. It holds the material weakly, so once the
    // last user lets go the file is read again.
    auto& place = loaded[Text::ToLower(inPath)];
    if (auto material = place.lock())
        return material;
    auto material = Read(XmlFile(inPath, ".material"), inPath);
    place = material.Shared();
    return material;
}

Asset<Material> Material::Read(const XmlFile& inFile, std::string_view inPath)
{
    const auto root = inFile.Root();
    if (!root)
        return nullptr;
    auto material = std::make_shared<Material>(root.attribute("shader").as_string("Sprites/Default"));
    material->_path = inPath;
    // Without a texture attribute nothing is looked up or reported. A missing picture is reported,
    // but the material is still given.
    if (const std::string_view texture = root.attribute("texture").value(); !texture.empty()) {
        material->_mainTexture = AssetSource::FindOrLoad<Texture>(texture);
        if (!material->_mainTexture)
            inFile.Report(root, Text::Format("there is no picture '{0}'", texture));
    }
    return material;
}

static const BundledType MATERIALS(".material", [](const BundledFile& inFile) {
    return Material::Read(XmlFile::OfText(inFile.bytes, inFile.place), inFile.place);
});

void Material::SetShader(std::string_view inName)
{
    // Unlike paths, names have to match in case too.
    const auto known =
        std::find_if(std::begin(SHADERS), std::end(SHADERS), [&](auto& each) { return each.name == inName; });
    if (known == std::end(SHADERS))
        Log::Warning(Text::Format("there is no shader '{0}'", inName));
    _blend = known == std::end(SHADERS) ? EBlend::NORMAL : known->blend;
}
