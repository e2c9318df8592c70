/*
 * Keeps the register of what stands in the town, makes and removes things on request, and counts
 * for each grid cell how many of them block it. A request looks the thing up or makes it from its
 * map entry, starts an animation, and answers through a callback that is also held in a member, so
 * that OnHide can release whoever still waits. Tile covers are no objects here: only their ids are
 * kept, in a list of their own. The map has to be set before anything is made, since the entries
 * are read from it without a check.
 */
#include "worldmap/objects/WorldObjectManager.h"
#include "base/Lists.h"
#include "engine/Template.h"
#include "foundation/settings/ResourcePath.h"
#include "server/client/local/UserDataManager.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/camera/WorldTouchController.h"
#include "worldmap/ground/WorldMapDimmedArea.h"
#include "worldmap/map/MapData.h"
#include "worldmap/objects/WorldObject.h"

COMPONENT(WorldObjectManager);

using ServerStatics::WorldStructure;
using EType = WorldStructure::EType;

void WorldObjectManager::OnCreate()
{
    const auto touch = WorldTouchController::Instance();
    touch->AddTapEvent({this, &WorldObjectManager::OnTapEvent});
    touch->AddLongTapEvent({this, &WorldObjectManager::OnLongTapEvent});
    touch->AddFirstTouchEvent({this, &WorldObjectManager::OnFirstTouchEvent});
    touch->AddTouchCancelEvent({this, &WorldObjectManager::OnTouchCancelEvent});
    _dimmedArea = Template::Instantiate("Prefabs/WorldMap/WorldMapDimmedArea", sceneObject(), EKeep::WORLD)
                      ->GetComponent<WorldMapDimmedArea>();
    ServerModel::Instance().AddEventListener({this, [this](auto) { SetSlicingStructureStat(); }},
                                             ServerModel::EEventListenerKey::structure_stat_set);
    UserDataManager::Instance().ObjectListAsked.Add(this, [this] { SaveWorldObjectList(); });
}

void WorldObjectManager::Init(Ref<SceneObject> inContainer, Ref<SceneObject> inRoadContainer,
                              Ref<SceneObject> inTileContainer, Ref<SceneObject> inPoolContainer)
{
    _container = inContainer;
    _roadContainer = inRoadContainer;
    _tileContainer = inTileContainer;
    // Whatever hangs under the pool container is inactive with it.
    inPoolContainer->SetActive(false);
    // A record of 2 opens "area1" and "area2"; one of 0 or less opens none, and then CheckArea
    // counts every cell as closed. The ids have to be listed before the grid is built, because its
    // nodes take their open flag from them.
    const int last = LastToOpen(ServerModel::Instance().stage_info->current_episode);
    for (int area = 1; area <= last; ++area)
        AddOpenedAreaId(area);
    auto& moved = WorldCameraController::Instance()->OnMovePosition;
    // Removing first keeps a second Init from subscribing twice, which would cull twice at each
    // move.
    moved.Remove(this, &WorldObjectManager::UpdateCulling);
    moved.Add(this, &WorldObjectManager::UpdateCulling);
}

void WorldObjectManager::Advancetime(float inDeltaTime)
{
    // This walks the register itself, so an override of AdvanceTime that makes or removes things
    // would change it under the loop.
    for (const auto& [id, object] : _objectDic)
        object->AdvanceTime(inDeltaTime);
}

void WorldObjectManager::OnHide()
{
    // The member is emptied before the call, so a callback that asks for another thing can store
    // its own waiter without losing it. This relies on an empty Callback doing nothing when
    // called.
    std::exchange(_createObjectCallback, {})();
    std::exchange(_removeObjectCallback, {})();
}

void WorldObjectManager::Clear()
{
    isInInit = true;
    // From here until another map is set, EntryOf and Place have nothing to read from.
    _mapData = nullptr;
    _objectDic.clear();
    _tileObjectIdList.clear();
    _worldArea.Clear();
    for (Scenery* scenery : {&_envStructures, &_envCarpets}) {
        // The slices hold pointers into the pieces, so they are emptied first.
        scenery->slices.Cut({});
        scenery->pieces.clear();
    }
}

// ---- Making things

void WorldObjectManager::CreateObject(const std::string& inId, const std::string& inAniId, int inLayer,
                                      Callback<> inCallback)
{
    if (const WorldStructure* row = Statics::Instance().world_structure.Find(inId))
        return CreateObject(*row, inAniId, inLayer, std::move(inCallback));
    // An unknown id still answers, so a scene that waits for it goes on. The held callback of an
    // earlier creation isn't touched.
    inCallback();
    Log::Error("WorldStructure : " + inId);
}

void WorldObjectManager::CreateObject(const WorldStructure& inRow, const std::string& inAniId, int inLayer,
                                      Callback<> inCallback)
{
    _createObjectCallback = inCallback;
    // The flag is ignored: the caller goes on whether the animation ended or another took its
    // place. The member is cleared before the call, so OnHide doesn't answer a second time.
    const Callback<bool> done(this, [=, this](bool) {
        _createObjectCallback = {};
        inCallback();
    });
    // A tile cover leaves its id in the list, once. It and every type but Structure and Carpet
    // then answer at once, without an object.
    const EType type = inRow.type();
    if (type == EType::TileCover && Lists::Has(_tileObjectIdList, inRow.id))
        Log::Info(Text::Format("이미 생성된tile Object입니다. id : {0}", inRow.id));
    else if (type == EType::TileCover)
        _tileObjectIdList.push_back(inRow.id);
    if (type != EType::Structure && type != EType::Carpet)
        return done(true);

    // One that stands may have been switched off by the streaming, so it is switched on before it
    // plays.
    auto object = GetObject(inRow.id);
    if (object)
        object->sceneObject().SetActive(true);
    else if (const BaseMapObjectData* entry = EntryOf(inRow))
        object = Place(inRow.resource_name, *entry, type == EType::Structure, inLayer, inAniId);
    else
        Log::Error("(Data)structure 데이터에 값이 없음 : " + inRow.id);
    // Place gives SetObject an empty callback, so the animation is asked for again here with the
    // real one. Without an entry or a usable prefab there is no object, and the caller is answered
    // directly.
    object ? object->ChangeAnimation(inAniId, inLayer, done) : done(true);
}

Ref<WorldObject> WorldObjectManager::Place(std::string_view inTemplate, const BaseMapObjectData& inData,
                                           bool inHasBlindOption, int inLayer, const std::string& inAniId)
{
    const auto made = Template::Instantiate(
        ResourcePath::GetPath(EResourceType::PREFAB, ESceneType::WORLD_MAP, inTemplate), _container);
    const auto object = made ? made->GetComponent<WorldObject>() : nullptr;
    if (!object)
        return nullptr;
    // It is placed all the same. Block passes over cells that have no node, and CheckArea reports
    // such a place as closed.
    if (!_mapData->Holds(inData.Index))
        Log::Warning(
            Text::Format("{0} stands off the map, at {1},{2}", inData.Name, inData.Index.x, inData.Index.y));
    // The entry's name becomes the id, so for a structure it has to equal the row's id, or
    // GetObject won't find it. CheckArea comes last because it needs the position, which is known
    // only once the entry is set.
    object->Init(*this, inData.Name, inHasBlindOption);
    object->SetObject({}, inData, inLayer, inAniId);
    object->CheckArea(CheckArea(*object));
    return object;
}

const BaseMapObjectData* WorldObjectManager::EntryOf(const WorldStructure& inRow) const
{
    const EType type = inRow.type();
    if (type == EType::Carpet)
        return _mapData->CarpetList.Find(inRow.id);
    return type == EType::Structure ? _mapData->StructureList.Find(inRow.id) : nullptr;
}

// ---- Removing them

void WorldObjectManager::RemoveObject(const std::string& inId, const std::string& inAniId,
                                      Callback<> inCallback)
{
    _removeObjectCallback = inCallback;
    const auto done = [=, this] {
        _removeObjectCallback = {};
        inCallback();
    };
    const auto object = GetObject(inId);
    // No object means a tile cover or something that was never made; both answer at once.
    if (!object) {
        if (Lists::Has(_tileObjectIdList, inId))
            RemoveTileObject(inId);
        return done();
    }
    const auto remove = [=](bool inIsOver) {
        // Another animation has taken the place of the one with which it was to go: the thing stays, or
        // another removal deals with it.
        if (!inIsOver)
            return done();
        // One that is already on its way out isn't disposed of and destroyed a second time.
        if (object->sceneObject().IsLeaving())
            return;
        object->Dispose();
        object->sceneObject().Destroy();
        // Else the next move of the camera would bring it back, before the server has heard of it.
        if (WorldStructure* row = Statics::Instance().world_structure.Find(object->Id()))
            row->enable_from_start = false;
        done();
    };
    object->AnimatedRemove(inAniId, {&*object, remove});
}

void WorldObjectManager::RemoveTileObject(const std::string& inId)
{
    // Each cell that carries this cover gets its tile from the map back. CreateDefaultTile stores
    // nodes only where the map has a tile, which is why the pointer is used unchecked.
    _tileGrid.ForEach([&](GridNode* inNode, int inX, int inY) {
        if (inNode && inNode->tileId == inId)
            inNode->tile = *_mapData->BaseTiles({inX, inY});
    });
    std::erase(_tileObjectIdList, inId);
}

// ---- Who is there

void WorldObjectManager::SkipAnimatedObject(std::string_view inId)
{
    // This runs the waiting callback now, so a creation answers, or a removal really removes,
    // without the rest of the animation.
    if (const auto object = GetObject(inId))
        object->SkipAnimated();
}

Ref<WorldObject> WorldObjectManager::GetObject(std::string_view inId) const
{
    const auto* object = _objectDic.Find(inId);
    return object ? *object : nullptr;
}

std::vector<Ref<WorldObject>> WorldObjectManager::GetGroup(std::string_view inGroupId) const
{
    // It goes by the rows, so scenery, which has none, is never in a group.
    std::vector<Ref<WorldObject>> group;
    for (const auto& [id, row] : Statics::Instance().world_structure)
        if (row.selection_group_id == inGroupId && GetObject(id))
            group.push_back(GetObject(id));
    return group;
}

void WorldObjectManager::AddWorldObject(WorldObject& inObject)
{
    // Of two things with the same id the later one takes the entry, but each still blocks its own
    // cells.
    _objectDic[inObject.Id()] = inObject;
    Block(inObject, 1);
}

void WorldObjectManager::RemoveWorldObject(WorldObject& inObject)
{
    // The entry may belong to a later thing of the same id and then has to stay. The cells are
    // released either way, to match the one Block of AddWorldObject.
    if (GetObject(inObject.Id()).Get() == &inObject)
        _objectDic.Remove(inObject.Id());
    Block(inObject, -1);
}

// The object keeps its place in the list, which others may be walking.
void WorldObjectManager::ChangeBlockedCells(WorldObject& ioObject, std::span<const TileIndexer> inCells)
{
    // The old cells have to be released while the object still names them; after the swap the new
    // ones would be lowered and the old ones stay blocked.
    Block(ioObject, -1);
    ioObject._blocked = inCells;
    Block(ioObject, 1);
}

void WorldObjectManager::Block(const WorldObject& inObject, int inWeight)
{
    for (const TileIndexer offset : inObject.BlockedAreaIndexList())
        if (GridNode* node = _tileGrid.At(inObject.GridPos() + offset)) {
            // The weight is a count: with two things on a cell it is 2, and when one goes it is 1
            // and still blocked. Only at 0, and with ground, can it be walked on again.
            node->blockingWeight = std::max(node->blockingWeight + inWeight, 0);
            node->walkable = node->blockingWeight == 0 && node->HasGround();
        }
}

void WorldObjectManager::SaveWorldObjectList() const
{
    // Things that are switched off count as placed too.
    std::vector<UserDataManager::UserWorldObject> placed;
    for (const auto& [id, object] : _objectDic)
        placed.push_back({id});
    for (const std::string& id : _tileObjectIdList)
        placed.push_back({id});
    UserDataManager::Instance().SetWorldObjectList(std::move(placed));
}

void WorldObjectManager::DrawLine() const
{
    for (const auto& [id, object] : _objectDic)
        object->DrawGLLine();
}
