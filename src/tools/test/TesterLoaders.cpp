#include "app/scenes/LoadingManager.h"
#include "app/scenes/SceneParam.h"
#include "app/startup/StartUp.h"
#include "base/Log.h"
#include "engine/Scenes.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/InGameStarter.h"
#include "server/client/model/ServerModel.h"
#include "server/client/request/ServerRequestManager.h"
#include "server/data/statics/Statics.h"
#include "social/platform/SNS.h"
#include "tools/test/InGameTesterUI.h"
#include "ui/PopupManager.h"

namespace {
/// As a guest who is known by his device, without the messenger. Gives the versions of the device's tables.
std::string BeginStandAlone()
{
    const std::string versions = StartUp::LoadLocalTables();
    ServerRequestManager::Instance().Initialize(Statics::Instance(), ServerModel::Instance());
    SNS::SetPlatform(SNS::EPlatform::STANDALONE);
    SNS::Instance->Initialize();
    SNS::Instance->LoginAsGuest();
    return versions;
}

Routine LoginGameServiceServer(std::string inVersions)
{
    Log::Info("[INIT_STEP] LoginGameServiceServer...");
    co_await StartUp::LoginToGameServiceServer(inVersions, false);
}

/// Hides the picker until the tester has logged in.
class IngameTesterLoadingLayer : public MRVBehaviour {};
COMPONENT(IngameTesterLoadingLayer);

/// The scene "InGameTester": starts the app by a short way of its own, and shows the picker, also to who
/// comes back from a stage.
class InGameTesterLoader : public MRVBehaviour {
public:
    void Fields(FieldList& f) override { f("_loadingLayer", _loadingLayer); }

protected:
    void OnStart() override
    {
        GameConfig::INGAME_TESTER = true;
        if (SceneParamManager::Instance().GetParam().defaultParam == SceneParam::NONE)
            StartRoutine(Co_InitializeApp());
        else
            ShowPicker();
    }

private:
    Routine Co_InitializeApp()
    {
        co_await LoginGameServiceServer(BeginStandAlone());
        // Only now: the addresses that the device remembers may be those of a server that has moved.
        co_await StartUp::Co_DownloadDataFiles();
        co_await StartUp::LoadLocaleFromRemote(Statics::Instance().locale.GetUrl());
        co_await StartUp::Co_DownloadBundles();
        StartUp::ProcSaveLocalData();
        co_await StartUp::Co_LoadSounds();
        ShowPicker();
    }

    void ShowPicker()
    {
        _loadingLayer->sceneObject().SetActive(false);
        Scenes::FindComponent<InGameTesterUI>()->Init();
    }

    Ref<IngameTesterLoadingLayer> _loadingLayer;
};
COMPONENT(InGameTesterLoader);

/// The scene "FXTester": plays the stage that holds every special block, and never leaves it.
class FXTesterStaticLoader : public MRVBehaviour {
public:
    void Fields(FieldList& f) override { f("inGame", inGame); }

protected:
    void OnStart() override
    {
        GameConfig::GAME_MAIN_TESTER = true;
        StartRoutine(Co_Load());
    }

private:
    Routine Co_Load()
    {
        constexpr const char* STAGE_ID = "FX_TEST";
        co_await LoginGameServiceServer(BeginStandAlone());
        PopupManager::Instance().CloseAll(false);
        MissionManager::It().StageId = STAGE_ID;
        if (!InGameStarter::Load(STAGE_ID))
            co_return Log::Error(Text::Format("The table of stages has no {0}", STAGE_ID));
        inGame->Init({this, [this] {
                          LoadingManager::Instance().Hiding();
                          inGame->ProcessInitialStep();
                      }});
    }

    Ref<InGame> inGame;
};
COMPONENT(FXTesterStaticLoader);
} // namespace
