#pragma once
#include "engine/motion/Tween.h"
#include "foundation/lifetimes/DelayedCall.h"
#include "server/data/rows/World.h"
#include "worldmap/map/BaseMapObjectData.h"

class Animator;
class Hashtable;
class IsoTransform;
class LandingPoint;
class SpriteRenderer;
class StationaryAnimal;
class WorldObjectManager;

/// One thing that is placed in the town. It stands where its entry of the map says, takes its body from the
/// bundle "world_object", and blocks the cells that the entry names for the animation that it plays.
///
/// A layer is a skin: on layer 2 the animation "Idle_1" is the body's state "Idle_1_2".
class WorldObject : public MRVBehaviour {
public:
    static constexpr const char *ANIM_IDLE = "Idle_1", *TOGGLE_KEY = "T_";
    static std::string ConvertAnimationId(const std::string& inId, int inLayer);

    // ---- Its life, which is the manager's business

    virtual void Init(const std::string& inId);
    /// inIsBlindOptionEnabled: it is darker while its area is closed.
    virtual void Init(WorldObjectManager& inManager, const std::string& inId, bool inIsBlindOptionEnabled);
    /// Places and builds it. The entry has to outlive it.
    void SetObject(Callback<bool> inCallback, const BaseMapObjectData& inData, int inLayer,
                   std::string inAniId);
    void BuildObject();
    /// Takes its body away; it can be built again.
    void DestroyObject();
    virtual void AdvanceTime(float) {}
    virtual void Dispose();
    void RegisterLandingPoint();
    void UnregisterLandingPoint();

    // ---- Animations

    /// Calls back once: with true at its end, with false when another of these has taken its place. The cells
    /// that it blocks stay as they are.
    virtual void ChangeAnimation(std::string inAniId, int inLayer, Callback<bool> inCallback);
    /// Blocks the cells of that animation from now on.
    virtual void ChangeAnimation(std::string inAniId, int inLayer);
    /// Fades out when it has no such animation.
    virtual void AnimatedRemove(std::string inAniId, Callback<bool> inCallback);
    /// Calls back now whoever waits for one of these, as at its end.
    virtual void SkipAnimated() { std::exchange(OnEndAnimate, {})(true); }
    bool AnimatorIsPlaying(std::string_view inState) const;
    const std::string& CurrentAniId() const { return _currentAniId; }
    int CurrentLayer() const { return _currentLayer; }
    /// Slides to an iso position. The cells that it blocks don't move with it.
    virtual void ForceMove(Vec3 inPosition, std::string inAniId, float inSeconds, Callback<> inCallback);
    virtual void SkipForceMove() { moveTween.Complete(); }

    // ---- Taps

    /// While the player chooses skins, only those that have some react; he isn't led anywhere then.
    void ClickObject();
    /// Whether the player has any for its group.
    bool HasSkins() const;
    void PlayClickAnimation();
    /// Between an animation and its "T_" form, if it has one.
    void SwitchToggle();
    /// What its entry says of a tap in the present animation.
    const std::string& GetCurrentPopupName() const { return CurrentScript().PopupName; }
    const std::string& GetCurrentScriptName() const { return CurrentScript().ScriptName; }
    BaseMapObjectData::ECharacterType GetTargetCharacterType() const { return CurrentScript().CharacterType; }
    bool CheckPlayingInterableAnimation() const;
    void StartMission(int inAreaId, const std::string& inMissionId);
    void ShowTimeMissionInfo(const std::string& inMissionId);

    // ---- Where and what it is

    const std::string& Id() const { return _id; }
    /// Its row; nullptr for scenery.
    const ServerStatics::WorldStructure* Data() const;
    /// nullptr until it is placed.
    const BaseMapObjectData* MapObjectData() const { return _data; }
    std::string GetObjectName() const { return _data ? _data->Name : ""; }
    TileIndexer GridPos() const { return _data ? _data->Index : TileIndexer(); }
    /// Counted from that cell.
    std::span<const TileIndexer> BlockedAreaIndexList() const { return _blocked; }
    Vec2 Size() const { return _size; }
    void SetSize(Vec2 inCells);
    /// An iso position; the next two are in the world: where its bubble floats, and what the camera looks at.
    Vec3 Position() const;
    Vec3 uiPosition() const { return transform().Position() + MissionUIPosition; }
    Vec3 CameraPivotPos() const { return (_child ? _child : _clickBody)->transform().Position(); }
    virtual int SortingLayer() const { return _sortingOrder; }

    void CheckArea(bool inIsOpen);
    bool Opened() const { return _isOpened; }
    /// Switches it on or off by whether the camera sees it; the second only builds it.
    void OnMoveCamera(Vec3 inPosition);
    void CheckDirectBuild(Vec3 inPosition);
    /// For the tools: its outline, if it blocks cells.
    void DrawGLLine() const;

    void Fields(FieldList& f) override;

protected:
    void OnShow() override;

private:
    friend class WorldObjectManager;

    void Play();
    void WaitForEnd();
    void StopWaiting();
    void CheckEnd(float);
    void FadeOut();
    void SetAlpha(float inAlpha);
    bool IsInView() const;
    bool HandleTimeMission();
    void OnTimeMissionInfoClosed(const Hashtable& inResult);
    const BaseMapObjectData::BaseMapObjectDataScript& CurrentScript() const;

    /// The body hangs in the second, which a tap makes swell, and that in the first.
    Ref<SceneObject> _detailPositionBody, _clickBody;
    Ref<IsoTransform> _isoTransform;
    int _sortingOrder = 0;

    Ref<WorldObjectManager> _manager;
    std::string _id;
    const BaseMapObjectData* _data = nullptr;
    std::span<const TileIndexer> _blocked;
    Vec2 _size;
    Vec3 MissionUIPosition;
    bool _blindOptionEnabled = false, _isOpened = false;
    /// What the manager's pass over the view has found so far.
    bool _isToBeSeen = false;

    Ref<SceneObject> _child;
    Ref<Animator> _animator;
    std::vector<Ref<SpriteRenderer>> spriteList;
    std::vector<Ref<LandingPoint>> landingPoints;
    Ref<StationaryAnimal> _nonFlyingObject;

    std::string _currentAniId;
    int _currentLayer = 0;
    Callback<bool> OnEndAnimate;
    DelayedCallObject _waitStart;
    Tween moveTween, _clickSequence, _fade;
};

/// What stands up from the ground.
class StructureObject : public WorldObject {
public:
    int SortingLayer() const override;
};

/// What lies flat on it.
class CarpetObject : public WorldObject {
public:
    int SortingLayer() const override;
};

class MovableObject : public WorldObject {};
