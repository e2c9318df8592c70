#pragma once
#include "base/Json.h"
#include "engine/Geometry.h"

namespace Tiled {
class TiledMap;

/// The box around what a body draws; none when there is no body of that name.
using BodyBounds = std::function<std::optional<Rect>(const std::string& inBody)>;

/// The map as the game's `MapData` reads it. assets/Town/README.md tells what layers and properties mean.
/// The map must have passed `CheckMap`; what else is wrong with it throws `MapError`.
Json ExportMap(const TiledMap& inMap, const BodyBounds& inBounds);
} // namespace Tiled
