#include "worldmap/map/MapRecords.h"

using namespace MapFile;

TileCoverData::TileCoverData(const Json& inEntry) : Name(inEntry["name"].Text())
{
    for (const Json& tile : inEntry["tiles"].Items())
        Tiles.push_back({ReadCell(tile["index"]), tile["name"].Text()});
}

CharacterRespawnAreaData::CharacterRespawnAreaData(const Json& inEntries)
{
    for (const Json& entry : inEntries.Items())
        for (const Json& name : entry["names"].Items())
            RespawnAreaList[name.Text()] = ReadNamedCells(entry["areas"]);
}

AnimalData::AnimalData(const Json& inEntry)
{
    if (inEntry.Has("type"))
        type = EWalkingAnimalType(inEntry["type"].Int());
    for (const Json& path : inEntry["paths"].Items())
        positionList.push_back({ReadCell(path["index"]), EWalkingAnimalDirection(path["direction"].Int())});
}

// No map comes near the limit; it keeps the sums of cells out of a damaged file within their type.
TileIndexer MapFile::ReadCell(const Json& inObject)
{
    constexpr int FARTHEST = 1'000'000;
    const auto read = [&](const char* inKey) {
        return std::clamp(inObject[inKey].Int(), -FARTHEST, FARTHEST);
    };
    return {read("x"), read("y")};
}

NamedCells MapFile::ReadNamedCells(const Json& inEntries)
{
    NamedCells lists;
    for (const Json& entry : inEntries.Items()) {
        std::vector<TileIndexer> cells;
        for (const Json& cell : entry["indexes"].Items())
            cells.push_back(ReadCell(cell));
        for (const Json& name : entry["names"].Items())
            lists[name.Text()] = cells;
    }
    return lists;
}
