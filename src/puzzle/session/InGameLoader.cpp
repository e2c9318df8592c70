#include "puzzle/session/InGameLoader.h"
#include "app/scenes/LoadingManager.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/StageData.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/MissionManager.h"
#include "ui/SoundManager.h"

COMPONENT(InGameLoader);

void InGameLoader::OnStart()
{
    // The scene was opened by itself.
    if (MissionManager::It().StageId.empty()) {
        GameConfig::GAME_MAIN_TESTER = true;
        StageDataManager::It().InitStageForTest();
    }
    GetComponent<InGame>()->Init({this, &InGameLoader::OnInit});
}

void InGameLoader::OnInit()
{
    LoadingManager::Instance().Hiding();
    SoundManager::Instance().StopGroup("bgm");
    SoundManager::Instance().Play("BGM_Ingame", "bgm");
    GetComponent<InGame>()->ProcessInitialStep();
}
