#pragma once
#include "worldmap/map/BaseMapObjectData.h"

/// The town as its file lays it out: ground, things, areas. Read once; what the player has changed is in the
/// user model.
class MapData {
public:
    /// What a map may have: cells along a side, and memory in place of `Json::MOST_MEMORY`. One of 400 by 400
    /// cells takes 408 million bytes when all of them are water, and less otherwise.
    static constexpr int LONGEST_SIDE = 1024;
    static constexpr int64_t MOST_MEMORY = 450'000'000;
    /// What the text of a map's file holds. Nothing when it is damaged or too large.
    static Json Read(std::string_view inText, std::string_view inSource);
    /// Reads the downloaded file, or the package's when there is none, and lets the camera know the size.
    /// False, with a line in the log, when it is damaged; a downloaded one is deleted then, so that the next
    /// start fetches it again.
    bool Initialize();
    /// False when the size is that of no map.
    bool Initialize(const Json& inRoot);
    void Clear() { *this = {}; }

    /// nullptr where the file has no tile.
    const Tile* BaseTiles(TileIndexer inCell) const;
    bool Holds(TileIndexer inCell) const
    {
        return inCell.x >= 0 && inCell.y >= 0 && inCell.x < MapSize.x && inCell.y < MapSize.y;
    }
    /// One of the places where such an animal may come by; all zero when there is none.
    ::AnimalData::Position GetRandomPosition(EWalkingAnimalType inType) const;

    // A polygon is given by its corner cells. Its level and upright edges belong to it.

    /// The point counts in cells.
    static bool IsInPoint(std::span<const TileIndexer> inPolygon, Vec2 inPoint);
    static bool IsInWorldPoint(std::span<const TileIndexer> inPolygon, Vec2 inPoint);
    /// Whether a line in the world crosses one of its edges.
    static bool CheckIntersection(std::span<const TileIndexer> inPolygon, Vec2 inLineBegin, Vec2 inLineEnd);

    TileIndexer MapSize;
    OrderedMap<std::string, CarpetData> CarpetList;
    OrderedMap<std::string, StructureData> StructureList;
    /// The scenery.
    std::vector<EnvStructureData> EnvStructureList;
    std::vector<EnvCarpetData> EnvCarpetList;
    MapAreaData AreaData;
    CharacterRespawnAreaData RespawnData;
    OrderedMap<EWalkingAnimalType, ::AnimalData> AnimalData;

private:
    std::vector<std::optional<Tile>> _tiles;
};
