#pragma once
#include "engine/Asset.h"

class SceneObject;
class Sprite;

/// What the town takes from the bundles that were downloaded, by their ids in the server's table. None when
/// the row, the bundle or the asset is missing.
namespace TownAssets {
Asset<Sprite> GetSprite(std::string_view inBundleId, std::string_view inName);
Asset<SceneObject> GetTemplate(std::string_view inBundleId, std::string_view inName);
/// A copy of the template.
Ref<SceneObject> Instantiate(std::string_view inBundleId, std::string_view inName, Ref<SceneObject> inParent);
} // namespace TownAssets
