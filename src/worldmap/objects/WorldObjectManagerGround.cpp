/*
 * Builds the grid of ground nodes from the map, gives each area its own tile set, and tracks which
 * areas are open. Openness is held twice, as a list of area ids and as a flag on each node: the
 * list decides the flags when the grid is built, and OpenArea later brings both up to date.
 * Objects are judged by the flag of their cell, and the dimming is made anew from the grid. As the
 * camera moves, only the tile sets of areas in sight stay switched on.
 */
#include "base/Lists.h"
#include "engine/Template.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/ground/TileSetObject.h"
#include "worldmap/ground/WorldMapDimmedArea.h"
#include "worldmap/map/MapData.h"
#include "worldmap/objects/WorldObject.h"
#include "worldmap/objects/WorldObjectManager.h"

// The ground under the things, and which of it is open.

Routine WorldObjectManager::CreateDefaultTile(const MapData& inMapData)
{
    constexpr int MOVEMENT_PENALTY = 10;
    OrderedMap<std::string, std::vector<GridNode*>> nodesByArea;
    std::string area;
    for (TileIndexer cell; cell.x < inMapData.MapSize.x; ++cell.x)
        for (cell.y = 0; cell.y < inMapData.MapSize.y; ++cell.y) {
            const Tile* tile = inMapData.BaseTiles(cell);
            // Such a cell gets no node, and later lookups treat it as closed.
            if (!tile)
                continue;
            // The node's address is kept in the lists by area, so nodes must not move within the
            // grid afterwards.
            GridNode& node =
                _tileGrid.Store({!tile->Name.empty(), ExtensionMethod::ConvertToIsoPosition(cell), cell.x,
                                 cell.y, MOVEMENT_PENALTY});
            node.tile = *tile;
            // This call also fills in the area's name, so it has to come before the two uses
            // below. With no area opened yet the name is empty for every cell, and all nodes would
            // fall into one group.
            node.isOpenArea = CheckArea(Vec2{float(cell.x), float(cell.y)}, area);
            _tileGrid.AddGridNodeInArea(area, node);
            nodesByArea[area].push_back(&node);
        }
    // The map is held by reference across these waits, so it has to outlive the routine.
    co_await NextFrame{};
    for (const auto& [name, nodes] : nodesByArea) {
        const auto ground = Template::Instantiate("Prefabs/WorldMap/TileSet", _container, EKeep::WORLD)
                                ->GetComponent<TileSetObject>();
        co_await ground->GenerateTileSet(name, nodes, {});
        // It is listed only when finished, so UpdateTiles doesn't switch a half-made one.
        _tileSetObjectDic[name] = ground;
    }
    GenerateDimmedArea(inMapData);
}

// An area is in sight when it holds a corner of the view, crosses its edge, or has a corner in it.
void WorldObjectManager::UpdateTiles(const Rect&)
{
    const Rect view = WorldCameraController::Instance()->CameraRect(1);
    // The corners go round the view, so that neighbours make an edge; the loop below closes the
    // ring with 3 and 0.
    const Vec2 corners[] = {{view.x, view.y + view.height},
                            {view.x + view.width, view.y + view.height},
                            {view.x + view.width, view.y},
                            {view.x, view.y}};
    _seenAreas.clear();
    for (const Vec2 corner : corners)
        if (const std::string_view name = _worldArea.GetAreaNameWithWorldPoint(corner); !name.empty())
            Lists::AddOnce(_seenAreas, name);
    for (size_t i = 0; i < 4; ++i)
        _worldArea.GetIntersectionAreaNames(corners[i], corners[(i + 1) % 4], _seenAreas);
    // An area that lies wholly inside the view touches neither its corners nor its edges and would
    // be missed without this.
    _worldArea.OverlapedAreaNames(view, _seenAreas);
    for (const auto& [name, ground] : _tileSetObjectDic)
        ground->sceneObject().SetActive(Lists::Has(_seenAreas, name));
}

GridNode* WorldObjectManager::FindGridNodeFromWorldPosition(Vec2 inPoint) const
{
    // The grid is searched in ground coordinates, so the world point is converted first.
    return _tileGrid.NodeFromWorldPoint(IsoConfig::Instance().ToGround(inPoint));
}

Vec3 WorldObjectManager::FindTileObjectFromWorldPosition(Vec2 inPoint) const
{
    const GridNode* node = FindGridNodeFromWorldPosition(inPoint);
    return node ? node->worldIsoPosition : Vec3();
}

// ---- Open and closed

void WorldObjectManager::OpenArea(int inAreaNumber)
{
    // The id is listed even when the grid has no such nodes, so a grid built later finds the area
    // open.
    const auto* nodes = _tileGrid.GetGridNodeInArea(AddOpenedAreaId(inAreaNumber));
    if (!nodes)
        return;
    bool wasClosed = false;
    // Every node is set, and the old flags tell whether anything changed; opening an open area
    // again doesn't rebuild the dimming.
    for (GridNode* node : *nodes)
        wasClosed |= !std::exchange(node->isOpenArea, true);
    if (wasClosed)
        GenerateDimmedArea(*_mapData);
    // The objects read the flags of their cells, so this has to follow the loop that sets them.
    for (const auto& [id, object] : _objectDic)
        object->CheckArea(CheckArea(*object));
    // Pieces of scenery may share a name, and then only one of them is listed there.
    for (const Scenery* scenery : {&_envStructures, &_envCarpets})
        for (const Scenery::Piece& piece : scenery->pieces)
            if (piece.object)
                piece.object->CheckArea(CheckArea(*piece.object));
}

int WorldObjectManager::LastToOpen(int inRecorded)
{
    // Our town has two.
    constexpr int MOST_AREAS = 100;
    if (inRecorded > MOST_AREAS)
        Log::Error(
            Text::Format("The player's record opens {0} areas, more than {1}", inRecorded, MOST_AREAS));
    // A record of 250 gives 100; zero and negative numbers pass through, and the loop in Init then
    // opens nothing.
    return std::min(inRecorded, MOST_AREAS);
}

std::string WorldObjectManager::AddOpenedAreaId(int inAreaNumber)
{
    const std::string id = Text::Format("area{0}", inAreaNumber);
    Lists::AddOnce(_openedAreaIds, id);
    return id;
}

bool WorldObjectManager::CheckArea(const WorldObject& inObject) const
{
    return CheckArea(inObject.GridPos().x, inObject.GridPos().y);
}

bool WorldObjectManager::CheckArea(Vec2 inGridPosition, std::string& outAreaName) const
{
    outAreaName = _openedAreaIds.empty() ? "" : GetAreaName(inGridPosition);
    // Once any area is open, a cell outside all outlines counts as open too. With only "area1"
    // listed, a cell of "area2" is closed.
    return !_openedAreaIds.empty() && (outAreaName.empty() || Lists::Has(_openedAreaIds, outAreaName));
}

void WorldObjectManager::GenerateDimmedArea(const MapData& inMapData)
{
    _dimmedArea->GenerateDimmedArea(inMapData, _tileGrid);
}
