#include "worldmap/town/WorldMapManager.h"
#include "app/bundles/WorldMapAssetBundleManager.h"
#include "app/scenes/AppManager.h"
#include "crosspromo/CrossPromoReceiver.h"
#include "engine/Clock.h"
#include "engine/Scenes.h"
#include "engine/draw/Camera.h"
#include "foundation/GameServices.h"
#include "foundation/iso/CameraUtil.h"
#include "foundation/lifetimes/WaitForSignal.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/session/InGameFlowManager.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "social/mailbox/MessageBoxManager.h"
#include "storage/UrlImageLoader.h"
#include "story/missions/MissionEventManager.h"
#include "story/scenes/WorldMapScriptEventManager.h"
#include "ui/PopupManager.h"
#include "worldmap/animals/FlyingAnimalManager.h"
#include "worldmap/animals/LandingPoint.h"
#include "worldmap/animals/WalkingAnimalManager.h"
#include "worldmap/banners/UIBanner.h"
#include "worldmap/bubbles/BubbleController.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/camera/WorldTouchController.h"
#include "worldmap/characters/CharacterManager.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/map/MapData.h"
#include "worldmap/map/TownAssets.h"
#include "worldmap/map/WorldMapUserFlagDataManager.h"
#include "worldmap/objects/WorldDecoManager.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/scene/WorldMapInit.h"

COMPONENT(WorldMapManager);

WorldMapManager::WorldMapManager() = default;
WorldMapManager::~WorldMapManager() = default;

void WorldMapManager::Fields(FieldList& f)
{
    f("mainCamera", mainCamera)("uiCamera", uiCamera)("_worldMapUI", _worldMapUI)("uiBanner", uiBanner);
    f("_objectContainer", _objectContainer)("_roadContainer", _roadContainer)("_tileContainer",
                                                                              _tileContainer);
    f("_characterContainer", _characterContainer)("_objectPoolContainer", _objectPoolContainer);
    f("_flyingAnimalContainer", _flyingAnimalContainer)("_walkingAnimalContainer", _walkingAnimalContainer);
    f("actors", actors);
}

// ---- Its life

void WorldMapManager::OnCreate()
{
    Instance = this;
    CrossPromoReceiver::WorldMap = &sceneObject();
    CameraUtil::Camera = mainCamera;
    GameConfig::ProcessCameraLimit();
    PopupManager::Instance().Clear();
    MissionEventManager::Instance().Initialize();
    sceneObject().KeepAcrossScenes();
    isFirstFlow = true;
    _landingPointManager = std::make_unique<LandingPointManager>();
    Messages<MessageGoingToTitle>().Add(this, [this](auto&) { RemoveAllUpdater(); });
    Messages<MessageStageDecided>().Add(this, [](const MessageStageDecided& inStage) {
        using enum WorldMapScriptEventManager::EEnteranceEvent;
        if (inStage.isCleared)
            WorldMapScriptEventManager::RemoveEnteranceEvent(STAGE_FAILED);
        WorldMapScriptEventManager::AddEnteranceEvent(inStage.isCleared ? STAGE_CLEAR : STAGE_FAILED);
    });
    // The cameras of other scenes would show the town as well, so it sleeps there.
    Scenes::Loaded.Add(this, [this](const std::string& inScene) {
        if (inScene != ResourceName::SCENE_WORLDMAP)
            Hide();
    });
}

void WorldMapManager::OnStart()
{
    ServerModel::Instance().AddEventListener({this, [](auto) { MessageBoxManager::UpdateMessageNewIcon(); }},
                                             ServerModel::EEventListenerKey::message_stat);
    WorldTouchController::Instance()->SetTouchEnable(false);
}

void WorldMapManager::OnUpdate()
{
    Updater(Clock::Delta());
    uiCamera->SetOrthographicSize(mainCamera->OrthographicSize());
}

void WorldMapManager::SetSeen(bool inIsSeen)
{
    mainCamera->sceneObject().SetActive(inIsSeen);
    uiCamera->sceneObject().SetActive(inIsSeen);
    PopupManager::Instance().SetViewCamera(inIsSeen ? uiCamera : nullptr);
}

void WorldMapManager::Hide()
{
    if (_scriptEventManager)
        _scriptEventManager->StopIdleEvent();
    // While the town sleeps, no bubble comes to its end.
    if (_bubbleManager)
        _bubbleManager->RemoveAllCharacterBubbles();
    sceneObject().SetActive(false);
}

void WorldMapManager::OnDestroy()
{
    const auto end = [](auto& ioManager) {
        if (ioManager)
            ioManager->Clear();
        ioManager = nullptr;
    };
    end(_objectManager);
    end(_characterManager);
    end(_bubbleManager);
    end(_flyingAnimalManager);
    end(_scriptEventManager);
    end(_walkingAnimalManager);
    end(_decoManager);
    end(_map);
}

// ---- The first load

void WorldMapManager::Initialize(Callback<> inCallback)
{
    SetSeen(false);
    _worldMapUI->SetWorldMapUIEnable(false);
    StartRoutine(Co_PreLoadNoticeUrlImg());
    StartRoutine(Co_Initialize(std::move(inCallback)));
    StartRoutine(Co_LoadLandscapes());
}

Routine WorldMapManager::Co_Initialize(Callback<> inCallback)
{
    PopupManager::Instance().Clear();
    _bubbleManager = std::make_unique<BubbleController>();
    _decoManager = std::make_unique<WorldDecoManager>(_objectContainer);
    _map = std::make_unique<MapData>();
    if (!_map->Initialize()) {
        Services.ShowFailure("E_NETWORK_ERROR", Callback<>::Free([] { Services.GoToTitle(); }));
        co_return;
    }
    const auto camera = WorldCameraController::Instance();
    camera->SetInitializePosition();

    _objectManager =
        SceneObject::Create("WorldObjectManager", sceneObject()).AddComponent<WorldObjectManager>();
    Updater.Add({_objectManager, &WorldObjectManager::Advancetime});
    _objectManager->Init(_objectContainer, _roadContainer, _tileContainer, _objectPoolContainer);
    co_await _objectManager->InitTile(*_map);
    // All that the camera may come to is made now; what it doesn't see goes to sleep again.
    for (const float ratio : {10.f, 1.1f}) {
        _objectManager->UpdateStructures(camera->CameraRect(ratio));
        _objectManager->UpdateEnvs(camera->CameraRect(ratio));
    }
    _objectManager->UpdateTiles(camera->CameraRect(1.1f));

    _characterManager = std::make_unique<::CharacterManager>();
    co_await _characterManager->Init(_characterContainer);
    const int last = WorldObjectManager::LastToOpen(WorldMapUserFlagDataManager::Instance().OpeningAreaId());
    for (int area = 1; area <= last; ++area)
        _objectManager->OpenArea(area);
    _flyingAnimalManager =
        std::make_unique<FlyingAnimalManager>(_flyingAnimalContainer, _objectPoolContainer);
    Updater.Add(_flyingAnimalManager.get(), &FlyingAnimalManager::AdvanceTime);
    _walkingAnimalManager =
        std::make_unique<WalkingAnimalManager>(_walkingAnimalContainer, _objectPoolContainer);
    Updater.Add(_walkingAnimalManager.get(), &WalkingAnimalManager::AdvanceTime);
    _scriptEventManager =
        SceneObject::Create("SCRIPT_EVENT_MANAGER", sceneObject()).AddComponent<WorldMapScriptEventManager>();
    inCallback();
}

// So that the news stand there whole when they open.
Routine WorldMapManager::Co_PreLoadNoticeUrlImg()
{
    for (const auto& [id, notice] : Statics::Instance().notice)
        for (const std::string& address : {notice.web_img_url, notice.image_icon})
            if (!address.empty())
                MRVFramework::UrlImageLoader::Instance().GetImage(address, {});
    co_await NextFrame{};
}

Routine WorldMapManager::Co_LoadLandscapes()
{
    constexpr const char* BUNDLE = "landscapes";
    const auto isLoaded = std::make_shared<WaitForSignal>();
    WorldMapAssetBundleManager::Instance()->LoadAllAssetsAsync({this, [=] { isLoaded->Signal(); }},
                                                               Services.AssetbundleUrl(BUNDLE));
    co_await isLoaded->Wait();
    TownAssets::Instantiate(BUNDLE, "Landscape1", sceneObject());
}

// ---- Who lives in it

Ref<CharacterManager> WorldMapManager::CharacterManager() const
{
    return _characterManager.get();
}

Ref<BubbleController> WorldMapManager::BubbleManager() const
{
    return _bubbleManager.get();
}

Ref<WorldDecoManager> WorldMapManager::DecoManager() const
{
    return _decoManager.get();
}

Ref<FlyingAnimalManager> WorldMapManager::flyingAnimalManager() const
{
    return _flyingAnimalManager.get();
}

Ref<WalkingAnimalManager> WorldMapManager::walkingAnimalManager() const
{
    return _walkingAnimalManager.get();
}

void WorldMapManager::SetInhabitantsVisible(bool inIsVisible)
{
    if (!_characterManager)
        return;
    _characterManager->SetVisible(inIsVisible);
    _decoManager->SetVisible(inIsVisible);
}

Ref<SceneObject> WorldMapManager::GetActor(std::string_view inName) const
{
    for (const auto& actor : actors)
        if (actor && actor->Name() == inName)
            return actor;
    return nullptr;
}

// ---- Bubbles

void WorldMapManager::CheckTimeMissionBubble()
{
    for (const auto& [id, mission] : ServerModel::Instance().mission_stat_set)
        if (mission.playingTimeMission())
            _bubbleManager->ShowWorldObjectBubble({}, id);
}

void WorldMapManager::CloseTimeMissionBubble(const std::string& inMissionId)
{
    _bubbleManager->CloseObjectBubble(inMissionId);
}

void WorldMapManager::CloseAllCharacterBubbles()
{
    for (const auto& [id, character] : Statics::Instance().character)
        _bubbleManager->CloseCharacterBubble(id);
}

Ref<SceneObject> WorldMapManager::BubbleUITransform() const
{
    return _worldMapUI->bubbleUI();
}

std::vector<Ref<BubbleGuard>>& WorldMapManager::BubbleGuards() const
{
    return _worldMapUI->BubbleGuards;
}

Vec2 WorldMapManager::ConvertWorldToCanvasPosition(Vec3 inPosition) const
{
    return _worldMapUI->ConvertWorldToCanvasPosition(inPosition);
}

bool WorldMapManager::IsSkinSelectionActive() const
{
    return _worldMapUI->IsSkinSelectionActive();
}
