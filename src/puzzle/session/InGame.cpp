#include "puzzle/session/InGame.h"
#include "engine/input/Input.h"
#include "foundation/iso/CameraUtil.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerHandler.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/ItemRemoveAtInfo.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/LevelCheck.h"
#include "puzzle/objects/water/FloatingObjectManager.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "puzzle/presentation/background/InGameBGController.h"
#include "puzzle/presentation/background/InGameBGPainter.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/effects/EffectPool.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGamePassedTimeManager.h"
#include "puzzle/session/MainEngine.h"

COMPONENT(InGame);

void InGame::Fields(FieldList& f)
{
    f("MainEngine", _mainEngine)("InGameUI", _inGameUI)("Background", _bgPainter)("Background",
                                                                                  _bgController);
}

void InGame::Init(Callback<> onInit)
{
    Input::SetMultiTouch(false);
    StopAllRoutines();
    StartRoutine(Co_InitDatas(std::move(onInit)));
}

// Each step finds ready what the ones before have made.
Routine InGame::Co_InitDatas(Callback<> onInit)
{
    IsInitialized = false;
    // A level that comes from a tool hasn't been checked.
    LevelCheck::Mend(StageDataManager::It().StageData);
    MissionManager::It().Init();
    StageDataManager::It().StageData.Init();
    co_await NextFrame{};
    InGameResourceManager::It().LoadResources();
    co_await NextFrame{};
    _inGameUI->Init();
    co_await NextFrame{};
    InGameObjectPoolManager::It().Init();
    co_await NextFrame{};
    GetComponent<LayerHandler>()->PreInit();
    co_await NextFrame{};
    FloatingObjectManager::It().Init();
    co_await NextFrame{};
    BoardTileManager::It().Init();
    co_await NextFrame{};
    _mainEngine->InitEngine();
    co_await NextFrame{};
    EffectPool::It().Init();
    co_await NextFrame{};
    _bgPainter->Init();
    GetComponent<LayerHandler>()->Init();
    _bgController->Init();
    co_await NextFrame{};
    InGamePassedTimeManager::It().InitStartTime();
    onInit();
}

void InGame::ProcessInitialStep()
{
    LayerManager::It().EffectLayer->DisplayIdleEffects();
    MissionManager::It().TimePaused = false;
    if (GameConfig::INGAME_MAP_EDITOR)
        return InGameItemManager::It().SetEquippedPassiveItem({});
    _initialMotionCompleteCount = 0;
    _inGameUI->SetUIButtonTouchable(false);
    _initiator.DisplayUI({this, &InGame::OnDisplayed});
}

void InGame::OnDisplayed()
{
    IsInitialized = true;
    EffectLayer& effects = *LayerManager::It().EffectLayer;
    effects.DisplayEvironmentCharacter({this, &InGame::OnInitialMotionsDisplayed});
    effects.DisplayGravityEffect();
    InGameItemManager::It().SetEquippedPassiveItem({this, [this] {
                                                        OnInitialMotionsDisplayed();
                                                        CheckTutorial();
                                                    }});
}

// The character beside the board, and the items that were put on it.
void InGame::OnInitialMotionsDisplayed()
{
    constexpr int INITIAL_MOTION_COUNT = 2;
    if (++_initialMotionCompleteCount == INITIAL_MOTION_COUNT)
        _inGameUI->SetUIButtonTouchable(true);
}

// Then the first lesson or the hint begins, and a board without a move is shuffled.
void InGame::CheckTutorial()
{
    _mainEngine->SetTouchable(true);
    _mainEngine->SetIdle(false);
    IngameTutoManager& tutorial = IngameTutoManager::It();
    if (const int id = tutorial.HasTutorial();
        id >= 0 && tutorial.LoadTutorial(id) && tutorial.IsTutorialBeginningAtFirst()) {
        LayerManager::It().EffectLayer->StopHint();
        tutorial.ShowTutorial();
        // It may ask for the axe while the character still stands beside the board.
        _inGameUI->ItemRemoveAtInfo()->SetTouchable(true);
    }
}
