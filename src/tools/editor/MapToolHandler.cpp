#include "tools/editor/MapToolHandler.h"
#include "base/Log.h"
#include "engine/Device.h"
#include "engine/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/interface/Label.h"
#include "foundation/lifetimes/SceneObjectManager.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGame.h"
#include "server/client/model/ServerModel.h"
#include "server/client/request/ServerCall.h"
#include "server/client/request/ServerRequestManager.h"
#include "server/data/statics/Statics.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTLogManager.h"
#include "tools/editor/MTMenuTab.h"
#include "tools/editor/board/MTBoardHandler.h"
#include "tools/editor/panels/MTSettingLayer.h"

COMPONENT(MapToolHandler);

void MapToolHandler::Fields(FieldList& f)
{
    f("MaptoolBoard", mtBoardHandler)("InGame", inGame)("Camera", _camera)("Waiting", _waiting);
}

void MapToolHandler::OnCreate()
{
    GameConfig::INGAME_MAP_EDITOR = true;
    GameConfig::GAME_MAIN_TESTER = false;
    MissionManager::It().StageId = "MAP_TOOL";
    StartRoutine(Co_InitializeApp());
}

void MapToolHandler::OnUpdate()
{
    // The whole desk is seen on every screen, and a unit of it is one of the board.
    constexpr float DESK_WIDTH = 1600;
    const float aspect = std::min(_camera->Aspect(), Screen::DESIGN.x / Screen::DESIGN.y);
    _camera->SetOrthographicSize(DESK_WIDTH / aspect / 2);

    if (_isReady && Input::IsReleased(EKey::F5) && !Editor::IsAsking())
        Editor::Menu().OnPlayBtnClicked();
}

// ---- The start

Routine MapToolHandler::Co_InitializeApp()
{
    const std::string versions = Statics::Instance().GetLocalSavedVersions();
    ServerRequestManager::Instance().Initialize(Statics::Instance(), ServerModel::Instance());
    co_await LoginGameServiceServer(versions, false);
    Init();
    MTLayerManager::It().MTSettingLayer->SetDefaultMissionType();
    _waiting->SetActive(false);
    _isReady = true;
}

Routine MapToolHandler::LoginGameServiceServer(std::string inStaticsVersions, bool reInit)
{
    Log::Info("[INIT_STEP] LoginGameServiceServer...");
    _isLoginToGameServiceServer = false;
    InitForMaptool({this, &MapToolHandler::OnInitializedServer}, inStaticsVersions, reInit);
    co_await Until([this] { return _isLoginToGameServiceServer; });
}

void MapToolHandler::InitForMaptool(Callback<bool> inCallback, const std::string& inLocalSavedVersion,
                                    bool reinit)
{
    ServerCall(reinit ? EServerMethod::INIT_RE : EServerMethod::INIT)
        .AddParam("v_s", inLocalSavedVersion.empty() ? "{\"0\":0}" : inLocalSavedVersion)
        .AddParam("v_a", "9.9.9")
        .AddParam("os", ServerWire::TOOL_OS)
        .AddParam("device_id", Device::UniqueId())
        .Send(std::move(inCallback));
}

// ---- The board

void MapToolHandler::Init()
{
    Input::SetMultiTouch(false);
    StageDataManager::It().InitStageForMaptool();
    InGameResourceManager::It().LoadResources();
    InGameObjectPoolManager::It().InitForEditor();
    BoardTileManager::It().Init();
    mtBoardHandler->Init();
    MTLogManager::It().Init(GameObjectManager::it().GetObject("LogText")->GetComponent<Label>());
}

void MapToolHandler::Clear()
{
    StageDataManager::It().Clear();
    mtBoardHandler->Clear();
}

void MapToolHandler::Reset()
{
    Clear();
    Init();
}

void MapToolHandler::UpdateBoard()
{
    mtBoardHandler->UpdateBoard();
}

void MapToolHandler::ResetBoard(int inKind)
{
    mtBoardHandler->ResetBoard(inKind);
}

// The old one may be the caller.
void MapToolHandler::RenewPuzzle()
{
    inGame->sceneObject().SetActive(false);
    inGame->sceneObject().Destroy();
    inGame = Template::Instantiate("Prefabs/MapTool/InGame", sceneObject())->GetComponent<InGame>();
}
