#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "worldmap/map/WorldArea.h"
#include "worldmap/map/WorldGrid.h"
#include "worldmap/objects/Slices.h"

class Collider;
class MapData;
class TileSetObject;
class WorldMapDimmedArea;
class WorldObject;
namespace ServerStatics {
struct WorldStructure;
}

/// For the tools: a thing to be outlined in this frame.
struct MessageDrawBlockedCells {
    const WorldObject& Object;
    ::Color Color;
};

/// Owns all that is placed in the town, its ground, and the grid to walk on. A thing is made when the camera
/// first comes near it; after that it is only switched on and off, until a scene removes it.
///
/// Its four sides have a source file each: the things, their streaming, the ground, the taps.
class WorldObjectManager : public MRVBehaviour {
public:
    static constexpr const char *IDLE_KEY = "Idle_1", *STRUCTURE_OBJECT_KEY = "StructureObject",
                                *CARPET_OBJECT_KEY = "CarpetObject";
    static constexpr float PROGRESS_BAR_DELAY_TIME = 0.1f;

    void Init(Ref<SceneObject> inContainer, Ref<SceneObject> inRoadContainer,
              Ref<SceneObject> inTileContainer, Ref<SceneObject> inPoolContainer);
    /// Lays the ground. The map has to outlive this manager's things.
    Routine InitTile(const MapData& inMapData);
    void Advancetime(float inDeltaTime);
    void Clear();

    // ---- Things, by the ids of their rows

    /// Makes it, or lets the one that stands play the animation. Calls back at that one's end; at once when
    /// there is no such thing.
    void CreateObject(const std::string& inId, const std::string& inAniId, int inLayer,
                      Callback<> inCallback);
    void CreateObject(const ServerStatics::WorldStructure& inRow, const std::string& inAniId, int inLayer,
                      Callback<> inCallback);
    void RemoveObject(const std::string& inId, const std::string& inAniId, Callback<> inCallback);
    void SkipAnimatedObject(std::string_view inId);
    /// None for what wasn't made yet, or was removed.
    Ref<WorldObject> GetObject(std::string_view inId) const;
    /// Those of a selection group, in the order of their rows.
    std::vector<Ref<WorldObject>> GetGroup(std::string_view inGroupId) const;
    /// The scenery too, by its names in the map.
    const OrderedMap<std::string, Ref<WorldObject>>& ObjectList() const { return _objectDic; }
    Ref<SceneObject> Container() const { return _container; }

    /// The things call these themselves.
    void AddWorldObject(WorldObject& inObject);
    void RemoveWorldObject(WorldObject& inObject);
    void ChangeBlockedCells(WorldObject& ioObject, std::span<const TileIndexer> inCells);
    /// Tells `UserDataManager` what stands now. It asks for that with `ObjectListAsked`, whenever somebody
    /// wants to know.
    void SaveWorldObjectList() const;
    void DrawLine() const;

    // ---- Streaming, for a rectangle of the world

    void UpdateStructures(const Rect& inCameraRect);
    void UpdateEnvs(const Rect& inCameraRect);
    /// Always for what the camera sees now.
    void UpdateTiles(const Rect&);
    void UpdateCulling(Vec3 inCameraPosition);

    // ---- The ground

    WorldGrid& Grid() { return _tileGrid; }
    GridNode* GetTile(int inX, int inY) const { return _tileGrid.At(inX, inY); }
    GridNode* FindGridNodeFromWorldPosition(Vec2 inPoint) const;
    /// The iso position of that node; all zero without one.
    Vec3 FindTileObjectFromWorldPosition(Vec2 inPoint) const;

    void OpenArea(int inAreaNumber);
    /// The last area to open for a player whose record names this one. A record may name any number, so there
    /// is a limit.
    static int LastToOpen(int inRecorded);
    /// Gives "area2" for 2.
    std::string AddOpenedAreaId(int inAreaNumber);
    /// Whether it lies in the open; a cell off the grid doesn't.
    bool CheckArea(const WorldObject& inObject) const;
    bool CheckArea(int inX, int inY) const { return GetTile(inX, inY) && GetTile(inX, inY)->isOpenArea; }
    /// The same by the areas' outlines.
    bool CheckArea(Vec2 inGridPosition, std::string& outAreaName) const;
    template <class Cell> std::string_view GetAreaName(Cell inCell) const
    {
        return _worldArea.GetAreaName(inCell);
    }
    std::span<const TileIndexer> GetAreaIndexes(std::string_view inName) const
    {
        return _worldArea.GetAreaIndexes(inName);
    }
    void GenerateDimmedArea(const MapData& inMapData);

    // ---- Taps

    void OnFirstTouchEvent(Vec2 inPoint, Ref<Collider> inTouched);
    void OnLongTapEvent(Vec2 inPoint, Ref<Collider> inTouched);
    void OnTapEvent(Vec2 inPoint, Ref<Collider> inTouched);
    void OnTouchCancelEvent() { SetLongTouchEnable(false); }
    void SetLongTouchEnable(bool inIsArmed);
    /// Unless it plays already.
    void PlayScript(const std::string& inScriptName);

protected:
    void OnCreate() override;
    void OnHide() override;

private:
    /// A kind of scenery.
    struct Scenery {
        struct Piece {
            const BaseMapObjectData* data;
            Rect rect;
            Ref<WorldObject> object;
        };
        const char* templateName;
        bool hasBlindOption;
        std::vector<Piece> pieces;
        Slices<Piece*> slices{{1000, 500}};
    };

    Ref<WorldObject> Place(std::string_view inTemplate, const BaseMapObjectData& inData,
                           bool inHasBlindOption, int inLayer, const std::string& inAniId);
    const BaseMapObjectData* EntryOf(const ServerStatics::WorldStructure& inRow) const;
    void RemoveTileObject(const std::string& inId);
    void Block(const WorldObject& inObject, int inWeight);

    void SetSlicingStructureStat();
    template <class Data> void SetEnvSlicingData(const std::vector<Data>& inEntries, Scenery& outScenery);
    void StreamStructure(const std::string& inId, const Rect& inCameraRect, bool inIsStoryPlaying);
    void UpdateEnv(Scenery& ioScenery, const Rect& inCameraRect);
    void Mark(Ref<WorldObject> inObject, bool inIsToBeSeen);
    void SwitchMarked();

    Routine CreateDefaultTile(const MapData& inMapData);

    Ref<SceneObject> _container, _roadContainer, _tileContainer;
    const MapData* _mapData = nullptr;
    bool isInInit = true;

    OrderedMap<std::string, Ref<WorldObject>> _objectDic;
    std::vector<std::string> _tileObjectIdList;
    /// Who waits for the last creation, and for the last removal.
    Callback<> _createObjectCallback, _removeObjectCallback;

    Slices<std::string> _structureSlices{{1000, 1000}};
    Scenery _envStructures{STRUCTURE_OBJECT_KEY, true}, _envCarpets{CARPET_OBJECT_KEY, false};
    std::vector<Ref<WorldObject>> _marked;

    WorldGrid _tileGrid;
    WorldArea _worldArea;
    /// Of this frame. It keeps its room, since the camera asks in each.
    WorldArea::Names _seenAreas;
    std::vector<std::string> _openedAreaIds;
    OrderedMap<std::string, Ref<TileSetObject>> _tileSetObjectDic;
    Ref<WorldMapDimmedArea> _dimmedArea;

    /// The press that may become a long one.
    bool longTouchEnable = false;
    float touchElapsedTime = 0;
    Ref<Collider> _tappedObject;
};
