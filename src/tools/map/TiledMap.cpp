/*
 * Loads a map from a file or the package and builds its tile sets, its layers and an index of
 * tiles by global id. The grid's size comes first, then the sets, then the layers, which are given
 * this map while it is being filled. The index points into tiles that TileSetList owns. An error
 * thrown midway leaves the map partly filled.
 */
#include "tools/map/TiledMap.h"
#include "base/Text.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/ResourcePath.h"

namespace Tiled {
void TiledMap::Initialize(const std::string& inPath)
{
    auto text = Disk::Read(inPath);
    // Names the source that is really read, for MapPath and for the parser.
    _mapPath = text ? inPath : ResourcePath::WORLDMAP_TILED_JSON_TEXT;
    if (!text)
        text = Package::Read(_mapPath, ".json");
    Initialize(Json::Parse(text.value_or(""), _mapPath));
}

void TiledMap::Initialize(const Json& inRoot)
{
    // Objects are scaled by the grid's size, so that comes first.
    GameConfig::WORLD_TILE_COL_COUNT = Width = inRoot["width"].Int();
    GameConfig::WORLD_TILE_ROW_COUNT = Height = inRoot["height"].Int();
    GameConfig::TILE_WIDTH = TileWidth = inRoot["tilewidth"].Int();
    GameConfig::TILE_HEIGHT = TileHeight = inRoot["tileheight"].Int();
    Version = inRoot["version"].Int();
    // The products are made in 64 bits, so that a large map can't overflow an int.
    MaxPosition = {float(int64_t(Width) * TileWidth) * 0.5f, float(int64_t(Height) * TileHeight)};

    // What points to tiles goes before the sets that own them.
    LayerList.clear();
    Tiles.clear();
    TileSetList.clear();
    for (const Json& node : inRoot["tilesets"].Items())
        AddTileSet(node);
    int depth = 0;
    for (const Json& node : inRoot["layers"].Items()) {
        // Layers of every kind are counted, from 1: in the order tile, object, tile the tile
        // layers get 1 and 3.
        ++depth;
        if (node["type"].Text() == "tilelayer")
            AddLayer(std::make_unique<TileLayer>(node, *this, depth));
        else if (node["type"].Text() == "objectgroup")
            AddLayer(std::make_unique<MapObjectLayer>(node, *this));
    }
}

void TiledMap::AddTileSet(const Json& inNode)
{
    // The pointers stay valid as more sets are added: each set has its own allocation, and a
    // std::map doesn't move its elements.
    for (const auto& [id, tile] : TileSetList.emplace_back(std::make_unique<TileSet>(inNode, 1))->Tiles)
        if (!Tiles.emplace(id, &tile).second)
            throw MapError(Text::Format("Two tile sets have the id {0}", id));
}

void TiledMap::AddLayer(std::unique_ptr<Layer> inLayer)
{
    // A new name gets an empty place; one already filled means a duplicate.
    auto& place = LayerList[inLayer->Name];
    if (place)
        throw MapError(Text::Format("Two layers have the name \"{0}\"", inLayer->Name));
    place = std::move(inLayer);
}

bool TiledMap::IsTileObject(const Layer& inLayer)
{
    const std::string& name = inLayer.Name;
    return name != kAREA && name != kBUILDING && name != kBUILDING_SIZE && name != kDEFAULT &&
           dynamic_cast<const TileLayer*>(&inLayer);
}

const Tile* TiledMap::FindTile(uint32_t inGlobalId) const
{
    // Only collections of single pictures put tiles in the index, so an id from a set with one
    // `Image` gives nullptr.
    const auto found = Tiles.find(int(inGlobalId & SpriteEffects::ID_BITS));
    return found == Tiles.end() ? nullptr : found->second;
}
} // namespace Tiled
