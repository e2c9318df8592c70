#include "puzzle/presentation/background/InGameBGSpriteImporter.h"
#include "base/Text.h"
#include "engine/draw/MeshRenderer.h"

COMPONENT(InGameBGSpriteImporter);

void InGameBGSpriteImporter::InitData(int inEpisodeId)
{
    const std::string sheet =
        Text::Format("TexturePack/Ingame/BoardTiles/Episode_{0}/{1}", inEpisodeId, GetFileNameByType());
    const auto material = Asset<Material>::Make();
    material->SetMainTexture(Texture::Load(sheet));
    GetComponent<MeshRenderer>()->SetSharedMaterial(material);
    _sprites = Sprite::LoadSheet(sheet);
}

const char* InGameBGSpriteImporter::GetFileNameByType() const
{
    return _type == 1 ? "background" : _type == 0 ? "boardTile" : "";
}

Asset<Sprite> InGameBGSpriteImporter::GetSprite(std::string_view inName) const
{
    const auto found =
        std::ranges::find_if(_sprites, [=](const auto& each) { return each->Name() == inName; });
    return found == _sprites.end() ? nullptr : *found;
}

Vec2 InGameBGSpriteImporter::GetScale(std::string_view inName) const
{
    Vec2 scale = {1, 1};
    for (const SpriteInfo& info : m_SpriteInfoList)
        if (info.name == inName)
            scale = {info.scale_x, info.scale_y};
    return scale;
}

void InGameBGSpriteImporter::Sort()
{
    _isAscending = !_isAscending.value_or(false);
    std::ranges::sort(_sprites, [](const auto& lhs, const auto& rhs) {
        return Text::CompareNames(lhs->Name(), rhs->Name()) < 0;
    });
    if (!*_isAscending)
        std::ranges::reverse(_sprites);
}

const char* InGameBGSpriteImporter::GetSortSymbol() const
{
    return !_isAscending ? "" : *_isAscending ? " ▲" : " ▼";
}
