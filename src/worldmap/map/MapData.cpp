#include "worldmap/map/MapData.h"
#include "base/Log.h"
#include "base/Random.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include "foundation/helpers/MRVMath.h"
#include "foundation/iso/CameraUtil.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/ResourcePath.h"
#include "server/data/statics/Statics.h"

using MapFile::ReadCell;

namespace {
template <class Data> void ReadByName(const Json& inEntries, OrderedMap<std::string, Data>& outList)
{
    for (const Json& entry : inEntries.Items()) {
        const std::string& name = entry["name"].Text();
        if (outList.Has(name))
            Log::Info(name);
        else
            outList[name] = Data(entry);
    }
}
} // namespace

Json MapData::Read(std::string_view inText, std::string_view inSource)
{
    const auto bytes = Text::FromBase64(inText);
    return bytes ? Json::FromBinary(*bytes, inSource, MOST_MEMORY) : Json();
}

bool MapData::Initialize()
{
    const auto* row = DataUrlExtension::Get(Statics::Instance().data_url, DataUrlExtension::TILED);
    const auto downloaded = row ? Disk::Read(DataUrlExtension::GetFullPath(*row)) : std::nullopt;
    const std::string path =
        downloaded ? DataUrlExtension::GetFullPath(*row) : ResourcePath::WORLDMAP_TILED_JSON_TEXT;
    if (!Initialize(Read(downloaded ? *downloaded : Package::Read(path, ".txt").value_or(""), path))) {
        Log::Error(Text::Format("{0} is no map of the town", path));
        if (downloaded)
            std::remove(path.c_str());
        return false;
    }
    GameConfig::ProcessCameraLimit();
    return true;
}

bool MapData::Initialize(const Json& inRoot)
{
    Clear();
    const TileIndexer size = ReadCell(inRoot["map_size"]);
    if (std::min(size.x, size.y) < 2 || std::max(size.x, size.y) > LONGEST_SIDE)
        return false;
    MapSize = size;
    GameConfig::WORLD_TILE_ROW_COUNT = size.x;
    GameConfig::WORLD_TILE_COL_COUNT = size.y;
    GameConfig::TILE_WIDTH = int(IsoConfig::Instance().TILE_SIZE.x);
    GameConfig::TILE_HEIGHT = int(IsoConfig::Instance().TILE_SIZE.y);

    _tiles.resize(size.x * size.y);
    for (const Json& entry : inRoot["tiles"].Items())
        if (const TileIndexer cell = ReadCell(entry["index"]); entry.Has("index") && Holds(cell))
            _tiles[cell.x * size.y + cell.y] = Tile{cell, entry["name"].Text()};
    ReadByName(inRoot["carpets"], CarpetList);
    ReadByName(inRoot["structures"], StructureList);
    for (const Json& entry : inRoot["env_structures"].Items())
        EnvStructureList.emplace_back(entry);
    for (const Json& entry : inRoot["env_carpets"].Items())
        EnvCarpetList.emplace_back(entry);
    AreaData.Areas = MapFile::ReadNamedCells(inRoot["areas"]);
    RespawnData = CharacterRespawnAreaData(inRoot["character_respawn_areas"]);
    for (const Json& entry : inRoot["animals"].Items()) {
        const ::AnimalData animal(entry);
        AnimalData[animal.type] = animal;
    }
    return true;
}

const Tile* MapData::BaseTiles(TileIndexer inCell) const
{
    if (!Holds(inCell))
        return nullptr;
    const auto& tile = _tiles[inCell.x * MapSize.y + inCell.y];
    return tile ? &*tile : nullptr;
}

::AnimalData::Position MapData::GetRandomPosition(EWalkingAnimalType inType) const
{
    const ::AnimalData* animal = AnimalData.Find(inType);
    if (!animal || animal->positionList.empty())
        return {};
    return animal->positionList[Random::Int(0, int(animal->positionList.size()))];
}

// ---- Polygons

namespace {
Vec2 InCells(TileIndexer inCell)
{
    return {float(inCell.x), float(inCell.y)};
}
Vec2 InWorld(TileIndexer inCell)
{
    return ExtensionMethod::ConvertToWorldPosition(inCell, 0).XY();
}

// Inside is what has an odd number of edges above it.
bool IsInside(std::span<const TileIndexer> inPolygon, Vec2 p, Vec2 (*inPlace)(TileIndexer))
{
    const auto isBetween = [](float inValue, float inA, float inB) {
        return std::min(inA, inB) <= inValue && inValue <= std::max(inA, inB);
    };
    bool isInside = false;
    Vec2 from = inPolygon.empty() ? Vec2() : inPlace(inPolygon.back());
    for (const TileIndexer corner : inPolygon) {
        const Vec2 to = inPlace(corner);
        if ((p.x == to.x && p.x == from.x && isBetween(p.y, to.y, from.y)) ||
            (p.y == to.y && p.y == from.y && isBetween(p.x, to.x, from.x)))
            return true;
        const auto [left, right] = from.x < to.x ? std::pair(from, to) : std::pair(to, from);
        if ((to.x < p.x) == (p.x <= from.x) &&
            (right.x - left.x) * (p.y - left.y) < (p.x - left.x) * (right.y - left.y))
            isInside = !isInside;
        from = to;
    }
    return isInside;
}
} // namespace

bool MapData::IsInPoint(std::span<const TileIndexer> inPolygon, Vec2 inPoint)
{
    return IsInside(inPolygon, inPoint, InCells);
}

bool MapData::IsInWorldPoint(std::span<const TileIndexer> inPolygon, Vec2 inPoint)
{
    return IsInside(inPolygon, inPoint, InWorld);
}

bool MapData::CheckIntersection(std::span<const TileIndexer> inPolygon, Vec2 inLineBegin, Vec2 inLineEnd)
{
    for (size_t i = 0; i < inPolygon.size(); ++i)
        if (MRVMath::HasIntersectPoint(inLineBegin, inLineEnd, InWorld(inPolygon[i]),
                                       InWorld(inPolygon[(i + 1) % inPolygon.size()])))
            return true;
    return false;
}
