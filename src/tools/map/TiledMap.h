#pragma once
#include "tools/map/Layer.h"

namespace Tiled {
/// Reading a map gives the world's grid its size (`GameConfig`), and throws `MapError` when it can't be used.
class TiledMap {
public:
    static constexpr const char *kAREA = "Area", *kBUILDING = "building", *kBUILDING_SIZE = "building size",
                                *kDEFAULT = "Default", *kCHARACTER_POSITION = "CharacterPosition";

    TiledMap() = default;
    TiledMap(const TiledMap&) = delete;

    void Initialize(const Json& inRoot);
    /// The package's map when there is no such file.
    void Initialize(const std::string& inPath);
    const std::string& MapPath() const { return _mapPath; }

    // nullptr when there is no layer of that name and kind.
    template <class Kind> const Kind* FindLayer(std::string_view inName) const
    {
        const auto* layer = LayerList.Find(inName);
        return layer ? dynamic_cast<const Kind*>(layer->get()) : nullptr;
    }
    const TileLayer* DefaultTileLayer() const { return FindLayer<TileLayer>(kDEFAULT); }
    const MapObjectLayer* BuildingLayer() const { return FindLayer<MapObjectLayer>(kBUILDING); }
    const MapObjectLayer* SizeLayer() const { return FindLayer<MapObjectLayer>(kBUILDING_SIZE); }
    const MapObjectLayer* AreaLayer() const { return FindLayer<MapObjectLayer>(kAREA); }
    const MapObjectLayer* CharPosLayer() const { return FindLayer<MapObjectLayer>(kCHARACTER_POSITION); }

    /// Whether the layer stands for a tile cover.
    static bool IsTileObject(const Layer& inLayer);
    /// The id may have its flags. nullptr when no set has it.
    const Tile* FindTile(uint32_t inGlobalId) const;

    int Height = 0, Width = 0, Version = 0, TileWidth = 0, TileHeight = 0;
    Vec2 MaxPosition;
    OrderedMap<std::string, std::unique_ptr<Layer>> LayerList;
    std::vector<std::unique_ptr<TileSet>> TileSetList;
    /// Of all sets, by global id.
    std::map<int, const Tile*> Tiles;

private:
    void AddTileSet(const Json& inNode);
    void AddLayer(std::unique_ptr<Layer> inLayer);

    std::string _mapPath;
};
} // namespace Tiled
