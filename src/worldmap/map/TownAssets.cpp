#include "worldmap/map/TownAssets.h"
#include "app/bundles/WorldMapAssetBundleManager.h"
#include "engine/draw/Sprite.h"
#include "foundation/GameServices.h"

Asset<Sprite> TownAssets::GetSprite(std::string_view inBundleId, std::string_view inName)
{
    return WorldMapAssetBundleManager::Instance()->GetObject<Sprite>(Services.AssetbundleUrl(inBundleId),
                                                                     inName);
}

Asset<SceneObject> TownAssets::GetTemplate(std::string_view inBundleId, std::string_view inName)
{
    return WorldMapAssetBundleManager::Instance()->GetObject<SceneObject>(Services.AssetbundleUrl(inBundleId),
                                                                          inName);
}

Ref<SceneObject> TownAssets::Instantiate(std::string_view inBundleId, std::string_view inName,
                                         Ref<SceneObject> inParent)
{
    const auto original = GetTemplate(inBundleId, inName);
    return original ? &original->Copy(inParent) : nullptr;
}
