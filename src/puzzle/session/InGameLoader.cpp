#include "puzzle/session/InGameLoader.h"
#include "engine/sound/SoundSource.h"
#include "foundation/GameConfig.h"
#include "puzzle/board/StageData.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/MissionManager.h"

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
    GetComponent<SoundSource>()->Play();
    GetComponent<InGame>()->ProcessInitialStep();
}
