#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "base/Log.h"
#include "foundation/settings/GameConfig.h"

InGameResourceManager& InGameResourceManager::It()
{
    static InGameResourceManager manager;
    return manager;
}

void InGameResourceManager::LoadResources()
{
    if (GameConfig::INGAME_MAP_EDITOR && !std::exchange(_hasEditorSheet, true))
        LoadImages("TexturePack/Ingame/map_tool_sheet");
    if (std::exchange(_isReady, true))
        return;
    LoadImages("TexturePack/Ingame/BoardTiles/boardTiles");
    LoadImages("Prefabs/Effects/InGame/Blocks/FX1_texture1/FX1_blockobject1");
    LoadImages("Prefabs/Effects/InGame/Blocks/FX1_texture1/FX1_blockobject2");
    LoadImages("TexturePack/Ingame/ingame_ui", PREFIX_UI);
    LoadImages("Prefabs/Effects/InGame/FX1_waterway1/FX1_waterway1");
    LoadImages("Prefabs/Effects/InGame/MissionObjects/Things");
}

void InGameResourceManager::LoadImages(std::string_view inSheet, std::string_view inPrefix)
{
    const std::string prefix = inPrefix.empty() ? "" : std::string(inPrefix) + "_";
    for (const auto& sprite : Sprite::LoadSheet(inSheet))
        _sprites[prefix + sprite->Name()] = sprite;
}

void InGameResourceManager::LoadImage(std::string_view inPath)
{
    if (const auto sprite = Sprite::Load(inPath))
        _sprites[sprite->Name()] = sprite;
}

Asset<Sprite> InGameResourceManager::GetSprite(std::string_view inName,
                                               std::optional<std::string_view> inPrefix) const
{
    const std::string key = (inPrefix ? std::string(*inPrefix) + "_" : "") + std::string(inName);
    const auto found = _sprites.find(key);
    if (found != _sprites.end())
        return found->second;
    Log::Error(Text::Format("({0}) sprite name not exist", key));
    return nullptr;
}
