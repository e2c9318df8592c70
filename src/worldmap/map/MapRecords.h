#pragma once
#include "base/Json.h"
#include "base/OrderedMap.h"
#include "foundation/iso/IsoConfig.h"

// What the map file says of the ground, the areas and the animals' ways.

struct Tile {
    TileIndexer Index;
    /// Of its sprite; "" is no ground.
    std::string Name;
};

struct TileRect {
    int x = 0, y = 0;
    uint32_t width = 0, height = 0;
};

struct TileCoverData {
    explicit TileCoverData(const Json& inEntry);
    std::string Name;
    std::vector<Tile> Tiles;
};

/// Lists of cells by name: the corners of areas, or what an object blocks in each of its animations.
using NamedCells = OrderedMap<std::string, std::vector<TileIndexer>>;

struct MapAreaData {
    NamedCells Areas;
};

/// By character, the areas in which he could turn up.
struct CharacterRespawnAreaData {
    CharacterRespawnAreaData() = default;
    explicit CharacterRespawnAreaData(const Json& inEntries);
    void Clear() { RespawnAreaList.clear(); }
    OrderedMap<std::string, NamedCells> RespawnAreaList;
};

enum class EWalkingAnimalType { DEER, RACCOON, UNKNOWN };
enum class EWalkingAnimalDirection { NONE, LEFT_DOWN, RIGHT_DOWN };

/// Where a kind of walking animal may come by.
struct AnimalData {
    /// All zero stands for none.
    struct Position {
        TileIndexer startingPos;
        EWalkingAnimalDirection direction = EWalkingAnimalDirection::NONE;
        friend bool operator==(const Position&, const Position&) = default;
    };
    AnimalData() = default;
    explicit AnimalData(const Json& inEntry);

    EWalkingAnimalType type = EWalkingAnimalType::UNKNOWN;
    std::vector<Position> positionList;
};

namespace MapFile {
/// {"x": 3, "y": 4}
TileIndexer ReadCell(const Json& inObject);
/// [{"names": […], "indexes": […]}, …]; of two lists of one name the later counts.
NamedCells ReadNamedCells(const Json& inEntries);
} // namespace MapFile
