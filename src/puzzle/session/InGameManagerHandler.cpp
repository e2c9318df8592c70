/*
 * Brings the puzzle's managers back to an empty state, as they outlive the scene and would carry
 * one run into the next. The engine is closed and the run ended first, so the managers are emptied
 * only after their driver has stopped. The flag for a restart is handed on to those managers that
 * treat it differently. InGameStarter::Restart has this run during the change of scene, while the
 * built-in board calls it directly before loading.
 */
#include "puzzle/session/InGameManagerHandler.h"
#include "engine/Scenes.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BlockTriggerManager.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/cleaner/CleanerEnergyManager.h"
#include "puzzle/items/cleaner/RobotCleanerManager.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/objects/WeatherManager.h"
#include "puzzle/objects/goals/PopcornManager.h"
#include "puzzle/objects/water/FloatingObjectManager.h"
#include "puzzle/presentation/effects/EffectPool.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/removal/ComboMatchManager.h"
#include "puzzle/removal/CrossBlockManager.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/rules/UnslidableBlockManager.h"
#include "puzzle/session/BlockSwapManager.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/InGamePassedTimeManager.h"
#include "puzzle/session/MainEngine.h"
#include "puzzle/session/MissionBlockManager.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/sliding/BlockSlidingManager.h"
#include "puzzle/testing/AutoPlayManager.h"

void InGameManagerHandler::Clear(bool isRestart)
{
    // There may be no engine in the scene; the managers are cleared all the same.
    if (const auto engine = Scenes::FindComponent<MainEngine>())
        engine->CloseEngine();
    // Must precede the clearing: steps put off with StageRun::Later, such as the opening wave,
    // reach into the managers below.
    StageRun::End();

    BlockSwapManager::It().Clear();
    MissionManager::It().Clear();
    BlockBoardManager::It().Clear();
    BlockRemovalManager::It().Clear();
    BlockSlidingManager::It().Clear();
    FloatingObjectManager::It().Clear(isRestart);
    BoardTileManager::It().Clear();
    BlockTriggerManager::It().Clear();
    BlockPlantManager::It().Clear();
    UnslidableBlockManager::It().Clear();
    CrossBlockManager::It().Clear();
    CleanerEnergyManager::It().Clear(isRestart);
    RobotCleanerManager::It().Clear();
    ComboMatchManager::It().Clear();
    MissionBlockManager::It().Clear(isRestart);
    PopcornManager::It().Clear();
    WeatherManager::It().Clear();
    IngameTutoManager::It().Clear();
    LayerManager::It().Clear(isRestart);
    EffectPool::It().Clear(isRestart);
    InGameItemManager::It().Clear(isRestart);
    // A status left at LASTBLOOP would make OfferRestart return without a popup in the next run.
    // The stored callbacks stay until Init and FailGame replace them.
    InGameFlowManager::It().ClearData();
    // Stops the idle clock and drops its callbacks, so the next run has to register them anew and
    // call InitStartTime.
    InGamePassedTimeManager::It().Clear();
    if (!isRestart)
        InGameObjectPoolManager::It().ReleaseBlockPool();
    BlockFactory::TEST_BLOCK_ID = 0;
    FacilityManager::It().Clear(isRestart);
    if (GameConfig::INGAME_TESTER)
        AutoPlayManager::It().Clear();
}
