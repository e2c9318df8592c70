#pragma once
#include "events/TimeEventManager.h"
#include "foundation/lifetimes/BaseController.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "worldmap/town/WorldUpdater.h"

class BubbleController;
class BubbleGuard;
class Camera;
class CharacterManager;
class FlyingAnimalManager;
class LandingPointManager;
class MapData;
class UIBanner;
class WalkingAnimalManager;
class WorldDecoManager;
class WorldMapScriptEventManager;
class WorldMapUI;
class WorldObjectManager;

/// The root of the town. The start-up makes and loads it once; it sleeps while a stage is played, and ends at
/// the next pass through the title. `README.md` beside this folder tells how it all works together.
class WorldMapManager : public MRVBehaviour, public ILobbyUpdatable {
public:
    static constexpr const char* TEMPLATE = "Prefabs/WorldMap/WorldMapManager";
    static constexpr const char *MIDNIGHT_UPDATE_KEY = "Co_MidnightUpdate",
                                *PERMANENT_EVENT = "permanent_event", *EVENTS = "events";
    enum class EState { Init, Idle, Event };

    /// None while there is no town.
    static inline Ref<WorldMapManager> Instance;
    /// The player hasn't been told the news yet.
    static inline bool isFirstFlow = false;

    WorldMapManager();
    ~WorldMapManager() override;

    /// The first load. Calls back when the town stands; when its file is damaged the player is told, and led
    /// to the title.
    void Initialize(Callback<> inCallback);
    /// One arrival, from waking up until the player has the town to himself. The scene's loader runs it.
    Routine Co_Initialize();
    /// Its cameras, and with them fingers and keys: on from an arrival until the overlay has covered the
    /// town.
    void SetSeen(bool inIsSeen);
    void Hide();

    /// Called in each frame, in the order of subscription, while the town is awake.
    WorldUpdater Updater;
    void RemoveAllUpdater() { Updater.Clear(); }

    // ---- Who lives in it; all but the last two from the first load on

    const MapData& Map() const { return *_map; }
    Ref<WorldObjectManager> ObjectManager() const { return _objectManager; }
    Ref<WorldMapScriptEventManager> ScriptEventManager() const { return _scriptEventManager; }
    Ref<::CharacterManager> CharacterManager() const;
    Ref<BubbleController> BubbleManager() const;
    Ref<WorldDecoManager> DecoManager() const;
    Ref<FlyingAnimalManager> flyingAnimalManager() const;
    Ref<WalkingAnimalManager> walkingAnimalManager() const;
    LandingPointManager& landingPointManager() const { return *_landingPointManager; }
    WorldMapUI& worldMapUI() const { return *_worldMapUI; }

    /// The characters, and the props of scenes.
    void SetInhabitantsVisible(bool inIsVisible);
    /// One of the objects that the template lists; none for another name.
    Ref<SceneObject> GetActor(std::string_view inName) const;

    Ref<Camera> mainCamera, uiCamera;
    Ref<UIBanner> uiBanner;

    // ---- Bubbles, and the HUD that they float on

    void CheckTimeMissionBubble();
    void CloseTimeMissionBubble(const std::string& inMissionId);
    void CloseAllCharacterBubbles();
    Ref<SceneObject> BubbleUITransform() const;
    std::vector<Ref<BubbleGuard>>& BubbleGuards() const;
    Vec2 ConvertWorldToCanvasPosition(Vec3 inPosition) const;
    bool IsSkinSelectionActive() const;
    /// Changes nothing: it is a `CanvasDepthChanger` that lifts a counter.
    void ShowTopHeartUIInLayer(std::string_view /*inLayerName*/) {}

    // ---- The hours of the live events

    /// Anew: which banners stand now, and when others come and go.
    void ResetTimeEvent();
    void OnResponseTimeEvent(const std::string& inType, int inId, TimeEventManager::EState inState);
    void ResetAtMidnight();
    void OnEnterLobby() override { ResetTimeEvent(); }
    void OnLeaveLobby() override {}

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void OnDestroy() override;

private:
    Routine Co_Initialize(Callback<> inCallback);
    Routine Co_PreLoadNoticeUrlImg();
    Routine Co_LoadLandscapes();
    Routine Co_MidnightUpdate();

    Ref<SceneObject> _objectContainer, _roadContainer, _tileContainer, _characterContainer,
        _objectPoolContainer, _flyingAnimalContainer, _walkingAnimalContainer;
    Ref<WorldMapUI> _worldMapUI;
    std::vector<Ref<SceneObject>> actors;

    std::unique_ptr<MapData> _map;
    Ref<WorldObjectManager> _objectManager;
    Ref<WorldMapScriptEventManager> _scriptEventManager;
    std::unique_ptr<::CharacterManager> _characterManager;
    std::unique_ptr<BubbleController> _bubbleManager;
    std::unique_ptr<WorldDecoManager> _decoManager;
    std::unique_ptr<FlyingAnimalManager> _flyingAnimalManager;
    std::unique_ptr<WalkingAnimalManager> _walkingAnimalManager;
    std::unique_ptr<LandingPointManager> _landingPointManager;
};
