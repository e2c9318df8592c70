#pragma once
#include "worldmap/map/MapRecords.h"

/// Says which of the map's areas lie where. Where two overlap, the first of the file counts; "" is no area.
class WorldArea {
public:
    /// They are the map's own names, and hold as long as that does.
    using Names = std::vector<std::string_view>;

    void AddAreaObject(const MapAreaData& inData) { _data = &inData; }
    void Clear() { _data = nullptr; }

    /// The point counts in cells.
    std::string_view GetAreaName(Vec2 inPoint) const;
    std::string_view GetAreaName(TileIndexer inCell) const
    {
        return GetAreaName(Vec2{float(inCell.x), float(inCell.y)});
    }
    std::string_view GetAreaNameWithWorldPoint(Vec2 inPoint) const;
    /// Its corners; none for a name that the map lacks.
    std::span<const TileIndexer> GetAreaIndexes(std::string_view inName) const;

    /// Adds those that have a corner in a rectangle of the world.
    void OverlapedAreaNames(const Rect& inRect, Names& ioNames) const;
    /// Adds those whose edges a line in the world crosses.
    void GetIntersectionAreaNames(Vec2 inBegin, Vec2 inEnd, Names& ioNames) const;

private:
    const NamedCells& Areas() const;

    const MapAreaData* _data = nullptr;
};
