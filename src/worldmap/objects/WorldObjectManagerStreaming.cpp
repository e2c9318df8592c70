#include "foundation/GameServices.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/map/MapData.h"
#include "worldmap/objects/WorldObject.h"
#include "worldmap/objects/WorldObjectManager.h"

// Which things are made and switched on, by where the camera looks.

using ServerStatics::WorldStructure;

namespace {
/// What the server says of it holds over its row.
bool Stands(const WorldStructure& inRow)
{
    const auto* stat = ServerModel::Instance().structure_stat_set.Find(inRow.id);
    return stat ? stat->enable : inRow.enable_from_start;
}

int LayerOfSkin(const WorldStructure& inRow)
{
    const auto* skins = ServerModel::Instance().structure_skins_set.Find(inRow.selection_group_id);
    const auto* skin = skins ? Statics::Instance().world_structure_skin.Find(skins->usingSkinId()) : nullptr;
    return skin ? skin->layer_id : 0;
}
} // namespace

Routine WorldObjectManager::InitTile(const MapData& inMapData)
{
    isInInit = true;
    _mapData = &inMapData;
    _tileGrid.Init(inMapData.MapSize.x, inMapData.MapSize.y);
    _worldArea.AddAreaObject(inMapData.AreaData);
    co_await CreateDefaultTile(inMapData);
    SetSlicingStructureStat();
    SetEnvSlicingData(inMapData.EnvStructureList, _envStructures);
    SetEnvSlicingData(inMapData.EnvCarpetList, _envCarpets);
    isInInit = false;
}

void WorldObjectManager::SetSlicingStructureStat()
{
    if (!_mapData)
        return;
    std::vector<std::pair<std::string, Rect>> standing;
    for (const auto& [id, row] : Statics::Instance().world_structure)
        if (const BaseMapObjectData* entry = EntryOf(row); entry && Stands(row))
            standing.emplace_back(id, entry->WorldRect());
    _structureSlices.Cut(standing);
}

template <class Data>
void WorldObjectManager::SetEnvSlicingData(const std::vector<Data>& inEntries, Scenery& outScenery)
{
    outScenery.pieces.clear();
    for (const Data& entry : inEntries)
        outScenery.pieces.push_back({&entry, entry.WorldRect()});
    std::vector<std::pair<Scenery::Piece*, Rect>> pieces;
    for (Scenery::Piece& piece : outScenery.pieces)
        pieces.emplace_back(&piece, piece.rect);
    outScenery.slices.Cut(pieces);
}

void WorldObjectManager::UpdateCulling(Vec3)
{
    if (isInInit)
        return;
    const Rect view = WorldCameraController::Instance()->CameraRect(1.001f);
    UpdateStructures(view);
    UpdateEnvs(view);
    UpdateTiles(view);
}

// While a scene plays, it alone decides what stands: nothing is made, and nothing is switched off.
void WorldObjectManager::UpdateStructures(const Rect& inCameraRect)
{
    const bool isStoryPlaying = Services.IsStoryPlaying();
    const auto left = [&](const std::string& inId) {
        if (!isStoryPlaying)
            Mark(GetObject(inId), false);
    };
    _structureSlices.Pass(inCameraRect, left, [&](const std::string& inId) {
        StreamStructure(inId, inCameraRect, isStoryPlaying);
    });
    SwitchMarked();
}

void WorldObjectManager::StreamStructure(const std::string& inId, const Rect& inCameraRect,
                                         bool inIsStoryPlaying)
{
    const WorldStructure* row = Statics::Instance().world_structure.Find(inId);
    if (!row)
        return Log::Info(
            Text::Format("{0} 오브젝트는 서버에 데이터 기록 이후에 스테틱에서 삭제되었습니다.", inId));
    if (!Stands(*row))
        return;
    const BaseMapObjectData* entry = EntryOf(*row);
    if (!entry)
        return Log::Error(Text::Format("{0} 오브젝트는 맵 데이터에 존재하지 않습니다.", inId));
    const bool isInView = Overlap(entry->WorldRect(), inCameraRect);
    if (const auto object = GetObject(inId)) {
        Mark(object, inIsStoryPlaying || isInView);
    } else if (isInView && !inIsStoryPlaying) {
        const auto* stat = ServerModel::Instance().structure_stat_set.Find(inId);
        const bool hasOwn = stat && !stat->animation.empty();
        CreateObject(*row, hasOwn ? stat->animation : row->default_animation_name, LayerOfSkin(*row), {});
    }
}

void WorldObjectManager::UpdateEnvs(const Rect& inCameraRect)
{
    UpdateEnv(_envStructures, inCameraRect);
    UpdateEnv(_envCarpets, inCameraRect);
}

void WorldObjectManager::UpdateEnv(Scenery& ioScenery, const Rect& inCameraRect)
{
    const bool isStoryPlaying = Services.IsStoryPlaying();
    const auto left = [&](const Scenery::Piece* inPiece) {
        if (!isStoryPlaying)
            Mark(inPiece->object, false);
    };
    ioScenery.slices.Pass(inCameraRect, left, [&](Scenery::Piece* ioPiece) {
        const bool isInView = Overlap(ioPiece->rect, inCameraRect);
        if (!ioPiece->object && isInView)
            ioPiece->object =
                Place(ioScenery.templateName, *ioPiece->data, ioScenery.hasBlindOption, 0, IDLE_KEY);
        Mark(ioPiece->object, isInView);
    });
    SwitchMarked();
}

// A thing that has left one slice may lie in another: it is switched once, when all have had their say.
void WorldObjectManager::Mark(Ref<WorldObject> inObject, bool inIsToBeSeen)
{
    if (!inObject)
        return;
    inObject->_isToBeSeen = inIsToBeSeen;
    _marked.push_back(inObject);
}

void WorldObjectManager::SwitchMarked()
{
    for (const auto& object : _marked)
        object->sceneObject().SetActive(object->_isToBeSeen);
    _marked.clear();
}
