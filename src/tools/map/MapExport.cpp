/*
 * Turns a checked map into the JSON tree that the game reads: first the ground, cell by cell, then
 * buildings, carpets, scenery, areas and animals. An Exporter goes through one layer after another
 * and appends entries to the lists of its one `_file`. Buildings, carpets and scenery pass through
 * Place, which joins the picture's name, the body's bounds and the properties; a building then
 * gets its blocked cells from the boxes in the size layer. What is found unusable throws MapError,
 * so the caller gets a whole file or none.
 */
#include "tools/map/MapExport.h"
#include "base/Text.h"
#include "foundation/iso/IsoConfig.h"
#include "tools/map/TiledMap.h"
#include "tools/map/WorldMapEditorRecords.h"
#include "worldmap/map/MapData.h"

namespace Tiled {
namespace {
/// Things are switched on a frame after the camera has moved, so they count as so much larger.
constexpr float EDGE_MARGIN = 50;
/// Of ground that is the same all around, so that daisies and pebbles don't repeat.
constexpr uint32_t GROUND_VARIANTS = 16;
/// The body that draws nothing, and keeps walkers out of the water.
constexpr const char* WATER_BODY = "nothing";

using Cells = std::vector<TileIndexer>;

template <class T> Json Pair(T inX, T inY)
{
    return Json::Object().Set("x", inX).Set("y", inY);
}

Json EdgeOf(Rect inBox)
{
    // The corner is rounded down and the size up: x 10.2 with width 20.5 becomes x -40 and w 121.
    return Pair(std::floor(inBox.x - EDGE_MARGIN), std::floor(inBox.y - EDGE_MARGIN))
        .Set("w", std::ceil(inBox.width + 2 * EDGE_MARGIN))
        .Set("h", std::ceil(inBox.height + 2 * EDGE_MARGIN));
}

Json NamedCells(std::string_view inNames, const Cells& inCells)
{
    return WorldMapEditorPolygon{{}, std::string(inNames), inCells}.ToJson();
}

std::string ValueOf(const PropertyCollection& inProperties, std::string_view inName)
{
    // A property that is missing and one that is empty look the same to the callers.
    const Property* property = inProperties.values.Find(inName);
    return property ? property->RawValue : "";
}

/// The point by which the editor holds an object, with the cells' middles at whole numbers.
Vec2 FootOf(const MapObject& inObject)
{
    // ScaleObject took the size off the mirrored position; adding it again gives the editor's own
    // point, whatever the size. The half goes from the bounds' cells to those of the points. With
    // 10 rows, an object held 2.5 tiles down gets 10 - 2.5 - 0.5 = 7.
    const Rect& box = inObject.Bounds;
    return {box.x + box.width - 0.5f, box.y + box.height - 0.5f};
}

TileIndexer Nearest(Vec2 inPoint)
{
    // Halves go away from zero: 2.5 is cell 3, and -0.5 is cell -1, which Place refuses.
    return {int(std::lround(inPoint.x)), int(std::lround(inPoint.y))};
}

[[noreturn]] void Fail(const MapObject& inObject, std::string_view inWhat)
{
    // The message gives the world's cell, with the axes exchanged and mirrored, not the editor's
    // pixels.
    const auto [x, y] = Nearest(FootOf(inObject));
    throw MapError(Text::Format("\"{0}\" at {1},{2} in the layer \"{3}\" {4}", inObject.Name, x, y,
                                inObject.ParentObjectLayer->Name, inWhat));
}

Vec2 ReadPair(const MapObject& inObject, const std::string& inText, char inSeparator = ',')
{
    const auto parts = Text::Split(inText, inSeparator);
    // Exactly two numbers are taken: "1.5,2" passes, "2" and "1,2,3" throw.
    if (parts.size() != 2 || !Text::ToFloat(parts[0]) || !Text::ToFloat(parts[1]))
        Fail(inObject, Text::Format("has \"{0}\" where two numbers belong", inText));
    return {*Text::ToFloat(parts[0]), *Text::ToFloat(parts[1])};
}

/// "Asleep_1:SCRIPT Idle_1:SCRIPT:PC"
Json ReadScripts(const MapObject& inObject, const std::string& inText)
{
    Json scripts = Json::Array();
    for (const std::string& one : Text::Split(inText, ' ')) {
        const auto parts = Text::Split(one, ':');
        // Without a third part the script gets "NONE", but that word can't be written out in the
        // map.
        if (parts.size() != 2 && !(parts.size() == 3 && (parts[2] == "PC" || parts[2] == "NPC")))
            Fail(inObject, Text::Format("has \"{0}\" where STATE:SCRIPT or STATE:SCRIPT:PC belongs", one));
        const auto who = FromJson<BaseMapObjectData::ECharacterType>(parts.size() == 3 ? parts[2] : "NONE");
        // The text has the state first, while the pair takes the script before the state.
        scripts.Add(BaseWorldMapEditorContainerAnimationScriptPair{"", parts[1], parts[0], who}.ToJson());
    }
    return scripts;
}

// Good for one Export: the lists in `_file` and the scenery count are not reset, so a second call
// would append everything again. The map and the bounds are held by reference and must outlive it.
class Exporter {
public:
    Exporter(const TiledMap& inMap, const BodyBounds& inBounds) : _map(inMap), _bounds(inBounds) {}

    Json Export()
    {
        // The world's x runs along the editor's rows, so the height comes first: a map 20 wide and
        // 30 high has the size x 30, y 20.
        _file.Set("map_size", Pair(_map.Height, _map.Width));
        AddGround();
        ForEach(TiledMap::kBUILDING, [&](const MapObject& inObject) {
            // Set comes after Place, so the boxes of the size layer replace any "areas" that a
            // "blocks" property gave the building.
            _file.At("structures").Add(Place(inObject).Set("areas", BlockedBy(inObject)));
        });
        ForEach("carpets", [&](const MapObject& inObject) { _file.At("carpets").Add(Place(inObject)); });
        ForEach("scenery", [&](const MapObject& inObject) { AddScenery("env_structures", Place(inObject)); });
        ForEach("flat scenery",
                [&](const MapObject& inObject) { AddScenery("env_carpets", Place(inObject)); });
        ForEach(TiledMap::kAREA, [&](const MapObject& inObject) { AddArea(inObject); });
        AddAnimals();
        return _file;
    }

private:
    void ForEach(std::string_view inLayer, const std::function<void(const MapObject&)>& inCall) const
    {
        // A layer that is absent or of another kind is passed over, which makes "carpets", both
        // sceneries and "animals" optional. Objects of one name come together, and the numbers of
        // the scenery follow that order.
        if (const auto* layer = _map.FindLayer<MapObjectLayer>(inLayer))
            for (const auto& [name, objects] : layer->namedObjects)
                std::ranges::for_each(objects, inCall);
    }

    void AddGround()
    {
        const TileLayer& layer = *_map.DefaultTileLayer();
        // GroundAt works out its index from the map's size, so a layer of another size would give
        // wrong cells or reach past the end. The layer's pointer isn't tested, as CheckMap reports
        // when there is none.
        if (layer.Width != _map.Width || layer.Height != _map.Height)
            throw MapError("the layer \"Default\" is not as large as the map");
        Cells water;
        for (int x = 0; x < _map.Height; ++x)
            for (int y = 0; y < _map.Width; ++y) {
                _file.At("tiles").Add(Json::Object().Set("index", Pair(x, y)).Set("name", GroundName(x, y)));
                // On ground tiles "blocks" is a yes or no, unlike the size that it holds on placed
                // things. The cells are gathered so that one entry can block them all.
                if (Json(ValueOf(GroundAt(x, y), "blocks")).Bool())
                    water.push_back({x, y});
            }
        const float across = float(_map.Width + _map.Height);
        // The box takes in the whole map, since the entry stands for water anywhere on it. With 20
        // by 30 cells of 64 by 32 pixels, `across` is 50 and the box is x -1600, y 0, 3200 by
        // 1600, before EdgeOf widens it.
        const Rect all{-across * _map.TileWidth / 2, 0, across * _map.TileWidth, across * _map.TileHeight};
        AddScenery("env_carpets", Json::Object()
                                      .Set("resource_name", WATER_BODY)
                                      .Set("edge", EdgeOf(all))
                                      .Set("areas", Json::Array().Add(NamedCells("Idle_1", water))));
    }

    /// A cell's picture shows the rims towards its neighbours, so its name has the letters of all nine.
    std::string GroundName(int inX, int inY) const
    {
        // The letters go row by row with x running fastest, so the cell's own letter is the fifth.
        // The pictures must be named in this same order.
        std::string name;
        for (int y = inY - 1; y <= inY + 1; ++y)
            for (int x = inX - 1; x <= inX + 1; ++x)
                name += ValueOf(GroundAt(x, y), "letter");
        // name[0] exists because GroundAt throws unless a cell has exactly one letter. Nine equal
        // letters get a number behind them, from 0 to 15.
        if (name.find_first_not_of(name[0]) != name.npos)
            return name;
        // The number depends on the cell alone, so another export gives the same ground; cell 0,0
        // gets 0. The products wrap at 32 bits, which is defined for unsigned numbers. The shift
        // drops the low bits, which mix least in a multiplication.
        const uint32_t mixed = (uint32_t(inX) * 73856093u ^ uint32_t(inY) * 19349663u) * 2654435761u;
        return Text::Format("{0}_{1}", name, int((mixed >> 20) % GROUND_VARIANTS));
    }

    /// Beyond its border the map goes on as it ends.
    const PropertyCollection& GroundAt(int inX, int inY) const
    {
        const int x = std::clamp(inX, 0, _map.Height - 1), y = std::clamp(inY, 0, _map.Width - 1);
        // The layer's rows and columns are counted from the far end, to match the mirrored axes of
        // ScaleObject. In a map 3 wide and 2 high, cell 0,0 is entry (2 - 1 - 0) * 3 + 3 - 1 - 0 =
        // 5, the last, and cell 1,2 is entry 0.
        const Tile* tile =
            _map.DefaultTileLayer()->Tiles[(_map.Height - 1 - x) * _map.Width + _map.Width - 1 - y];
        // One letter for each cell keeps the names of GroundName at nine. The message names the
        // clamped cell, which is the one to mend in the editor.
        if (!tile || ValueOf(tile->Properties, "letter").size() != 1)
            throw MapError(Text::Format("the cell {0},{1} in the layer \"Default\" has no ground", x, y));
        return tile->Properties;
    }

    /// The body of a thing has the name of its picture.
    Json Place(const MapObject& inObject) const
    {
        const Tile* tile = _map.FindTile(inObject.GID);
        if (!tile)
            Fail(inObject, "has no picture");
        // "Trees/oak" gives "oak", so pictures with the same file name in different folders share
        // a body.
        const std::string body = Text::Split(tile->SpritePath, '/').back();
        const auto bounds = _bounds(body);
        if (!bounds)
            Fail(inObject, Text::Format("has no body \"{0}\"", body));
        const Vec2 foot = FootOf(inObject);
        const auto [x, y] = Nearest(foot);
        if (x < 0 || y < 0 || x >= _map.Height || y >= _map.Width)
            Fail(inObject, "stands outside the map");
        // What rounding took away, up to half a cell each way; it is kept as "detail_position" so
        // that the thing stays where the editor shows it.
        const Vec2 off = foot - Vec2{float(x), float(y)};

        Json entry = Json::Object().Set("name", inObject.Name).Set("resource_name", body);
        entry.Set("index", Pair(x, y)).Set("edge", EdgeOf(*bounds));
        // The isometric projection of the rest into pixels: with tiles of 64 by 32, a rest of
        // 0.25,-0.25 is 16 to the right and 0 down.
        entry.Set("detail_position", Pair(std::round((off.x - off.y) * _map.TileWidth / 2),
                                          std::round((off.x + off.y) * _map.TileHeight / 2)));
        // The tile's properties come first, so that the object's own, set later, win over them.
        for (const auto& properties : {tile->Properties, inObject.Properties.value_or(PropertyCollection())})
            for (const auto& [name, property] : properties.values)
                SetProperty(entry, inObject, property);
        return entry;
    }

    static void SetProperty(Json& ioEntry, const MapObject& inObject, const Property& inProperty)
    {
        // A name that isn't listed stops the export, so that a misspelt property doesn't vanish
        // unseen. That includes "letter" and "direction", which belong to ground and animals.
        const auto& [name, value] = inProperty;
        if (name == "interactable" || name == "isIgnoreLandingPoint") {
            ioEntry.Set(name, inProperty.AsBool());
        } else if (name == "depth_index" || name == "mission_ui_position" || name == "destination_position") {
            const Vec2 point = ReadPair(inObject, value);
            ioEntry.Set(name, Pair(point.x, point.y));
        } else if (name == "scripts") {
            ioEntry.Set(name, ReadScripts(inObject, value));
        } else if (name == "blocks") {
            const Vec2 size = ReadPair(inObject, value, 'x');
            // The box is centred on the thing's cell: "3x2" reaches from -1.5 to 1.5 and from -1
            // to 1, which blocks x -1, 0, 1 and y -1, 0. An even size leans to the lower side.
            const Rect box{-size.x / 2, -size.y / 2, size.x, size.y};
            ioEntry.Set("areas", Json::Array().Add(NamedCells("Idle_1", CellsIn(box))));
        } else {
            Fail(inObject, Text::Format("has a property \"{0}\" that means nothing", name));
        }
    }

    /// The boxes of its name; the type of one may name the states in which it counts.
    Json BlockedBy(const MapObject& inBuilding) const
    {
        const auto [x, y] = Nearest(FootOf(inBuilding));
        std::map<std::string, Cells> byStates;
        bool isNear = false;
        // Find is used without a test, because CheckMap reports each building without a box. Every
        // box of the name counts for every building of that name.
        for (const MapObject& size : *_map.SizeLayer()->namedObjects.Find(inBuilding.Name)) {
            // Cells are relative to the building's own, and the half puts their middles at whole
            // numbers. For a building in cell 10, a box from 9 with width 3 starts at -1.5 and
            // blocks -1, 0 and 1.
            const Rect box{size.Bounds.x - 0.5f - x, size.Bounds.y - 0.5f - y, size.Bounds.width,
                           size.Bounds.height};
            // One box within a cell of the building is enough; the others may lie further off.
            // This catches a building that was moved without its box.
            isNear |= Rect{box.x - 1, box.y - 1, box.width + 2, box.height + 2}.Contains({0, 0});
            // Boxes for the same states join in one list, where a cell that lies in two of them
            // appears twice.
            std::ranges::copy(CellsIn(box),
                              std::back_inserter(byStates[size.Type.empty() ? "Idle_1" : size.Type]));
        }
        if (!isNear)
            Fail(inBuilding, "stands away from its box in \"building size\": move both");
        Json areas = Json::Array();
        for (const auto& [states, cells] : byStates)
            areas.Add(NamedCells(states, cells));
        return areas;
    }

    /// The cells whose middle lies in the box.
    static Cells CellsIn(Rect inBox)
    {
        Cells cells;
        // The lower side belongs to the box and the upper doesn't, so boxes side by side share no
        // cell. From -1 with width 2 come -1 and 0; a width of 0 gives none.
        for (int x = int(std::ceil(inBox.x)); float(x) < inBox.x + inBox.width; ++x)
            for (int y = int(std::ceil(inBox.y)); float(y) < inBox.y + inBox.height; ++y)
                cells.push_back({x, y});
        return cells;
    }

    /// The game knows its objects by name, so each needs one of its own.
    void AddScenery(std::string_view inList, Json inEntry)
    {
        // Replaces the object's own name. One count serves both scenery lists, so a number is not
        // given twice; the water comes first and is "nothing#1".
        inEntry.Set("name", Text::Format("{0}#{1}", inEntry["resource_name"].Text(), ++_sceneryCount));
        _file.At(inList).Add(std::move(inEntry));
    }

    void AddArea(const MapObject& inObject)
    {
        if (inObject.ObjType != ObjectType::Polygon)
            Fail(inObject, "is no polygon");
        Cells corners;
        // Corners are rounded to whole cells, so an area drawn between cells moves to the nearest
        // ones.
        std::ranges::transform(inObject.Points, std::back_inserter(corners), Nearest);
        _file.At("areas").Add(NamedCells(inObject.Name, corners));
    }

    void AddAnimals()
    {
        // The place in this list is written as the "type", deer 0 and raccoon 1, so a new kind
        // belongs at the end.
        constexpr const char* KINDS[] = {"deer", "raccoon"};
        std::map<int, Json> paths;
        ForEach("animals", [&](const MapObject& inObject) {
            const auto* kind = std::find(std::begin(KINDS), std::end(KINDS), inObject.Name);
            if (kind == std::end(KINDS))
                Fail(inObject, "is neither \"deer\" nor \"raccoon\"");
            const Json direction = ValueOf(inObject.Properties.value_or(PropertyCollection()), "direction");
            paths[int(kind - KINDS)].Add(WorldMapEditorPolygonDirection{
                {}, Nearest(FootOf(inObject)), EWalkingAnimalDirection(direction.Int())}
                                             .ToJson());
        });
        // A kind without animals gets no entry.
        for (const auto& [kind, list] : paths)
            _file.At("animals").Add(Json::Object().Set("type", kind).Set("paths", list));
    }

    const TiledMap& _map;
    const BodyBounds& _bounds;
    Json _file;
    int _sceneryCount = 0;
};
} // namespace

Json ExportMap(const TiledMap& inMap, const BodyBounds& inBounds)
{
    Json file = Exporter(inMap, inBounds).Export();
    // The memory is that of the finished tree, so the export runs in full before a town can be
    // refused for it.
    if (file.Memory() > MapData::MOST_MEMORY || std::max(inMap.Width, inMap.Height) > MapData::LONGEST_SIDE)
        throw MapError(Text::Format("The game can't read a town of {0} by {1} cells: that is too large",
                                    inMap.Width, inMap.Height));
    return file;
}
} // namespace Tiled
