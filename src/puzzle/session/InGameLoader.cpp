/*
 * Sets up the stage when its scene starts and lets play begin once everything awaited has
 * reported. The set-up and the film, if there is one, both end in OpenWhenReady, in whichever
 * order they finish.
 */
#include "puzzle/session/InGameLoader.h"
#include "app/scenes/LoadingManager.h"
#include "engine/Template.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/items/cleaner/CleanerGaugeUI.h"
#include "puzzle/items/cleaner/CleanerOpeningEffect.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGame.h"
#include "ui/PopupManager.h"
#include "ui/sound/SoundManager.h"

COMPONENT(InGameLoader);

void InGameLoader::OnStart()
{
    PopupManager::Instance().Clear();
    // The scene was opened by itself.
    if (MissionManager::It().StageId.empty()) {
        GameConfig::GAME_MAIN_TESTER = true;
        StageDataManager::It().InitStageForTest();
    }
    if (MissionManager::It().TrimmedStageId() == CleanerGaugeUI::CLEANER_TUTO_STAGE)
        if (const auto screen = Template::Instantiate(CLEANER_OPENING_EFFECT_PATH)) {
            _hasFilm = true;
            // Raised before the film or the set-up can report: the first of them brings 2 down to
            // 1, the second opens the stage. If the film's screen can't be made, the count stays 1
            // and the set-up alone opens it.
            ++_awaitedCount;
            screen->GetComponent<CleanerOpeningEffect>()->PlayVideo({this, &InGameLoader::OpenWhenReady});
        }
    GetComponent<InGame>()->Init({this, &InGameLoader::OnInit});
}

void InGameLoader::OnInit()
{
    LoadingManager::Instance().Hiding();
    SoundManager::Instance().StopGroup("bgm");
    // A film keeps the stage's music from starting here.
    if (!_hasFilm)
        SoundManager::Instance().Play("BGM_Ingame", "bgm");
    OpenWhenReady();
}

void InGameLoader::OpenWhenReady()
{
    if (--_awaitedCount == 0)
        GetComponent<InGame>()->ProcessInitialStep();
}
