#include "puzzle/items/tutorial/IngameTutoSceneController.h"
#include "base/Lists.h"
#include "base/Log.h"
#include "engine/Scenes.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/ItemRemoveAtInfo.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/items/tutorial/IngameTutorialSceneImporter.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/effects/HintEffector.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/MainEngine.h"
#include "puzzle/session/StageRun.h"
#include "server/client/model/ServerModel.h"
#include "server/data/rows/Stage.h"

/// The lesson of the stage that the player has come to. It is made for that stage's board: who plays an
/// earlier one again gets none.
static std::string_view PackedLesson()
{
    const std::string id = ResourceName::GetStageID(ServerModel::Instance().currentStage());
    const auto* stage = id == MissionManager::It().StageId ? ServerStatics::Stage::GetById(id) : nullptr;
    return stage ? stage->tutorial_data : std::string_view();
}

bool IngameTutoSceneController::Load(int inTutorialId)
{
    IngameTutorialSceneImporter importer;
    if (GameConfig::INGAME_TESTER || inTutorialId == IngameTutoManager::TUTO_ID_CLEANER_POPUP_TUTO)
        _sceneDatas = importer.Import(inTutorialId);
    else if (const std::string_view packed = PackedLesson(); !packed.empty())
        _sceneDatas = importer.ImportByCompressedData(packed);
    else
        return _isPlaying = false;
    _curSceneIndex = 0;
    _beginTurn = importer.BeginTurn();
    return !_sceneDatas.empty();
}

void IngameTutoSceneController::Show()
{
    _isPlaying = CurrentSceneData();
    if (_isPlaying)
        ShowScene(*CurrentSceneData());
}

// A lesson whose last scene has shown no move is followed by a hint at once.
void IngameTutoSceneController::Close()
{
    if (const auto* scene = CurrentSceneData(); scene && !scene->AutoClose && !scene->HintInfo)
        LayerManager::It().EffectLayer->GetComponent<HintEffector>()->DisplayHintEffect();
    Clear();
    IngameTutoManager::It().CloseScene(true);
}

void IngameTutoSceneController::Clear()
{
    _sceneDatas.clear();
    _curSceneIndex = 0;
}

// ---- From scene to scene

const IngameTutoSceneData* IngameTutoSceneController::CurrentSceneData() const
{
    return _curSceneIndex < _sceneDatas.size() ? &_sceneDatas[_curSceneIndex] : nullptr;
}

// The timers of a scene run on when it is left early.
void IngameTutoSceneController::ShowScene(const IngameTutoSceneData& inScene)
{
    IngameTutoManager& manager = IngameTutoManager::It();
    if (inScene.IsInfoPopupScene())
        manager.ShowInfoPopup();
    inScene.DimmedRequired ? manager.ShowDimmedLayer(inScene.PunchData, inScene.IsConnectedDimmed)
                           : manager.HideDimmed();
    if (inScene.NormalBubble)
        manager.ShowNormalBubble(*inScene.NormalBubble);
    inScene.SpecialBubble ? ShowSpecialBubble(*inScene.SpecialBubble) : manager.HideSpecialBubble();
    inScene.CharacterData ? manager.ShowCharacter(*inScene.CharacterData) : manager.HideCharacter();
    inScene.FingerData ? manager.ShowFinger(*inScene.FingerData) : manager.HideFinger();
    manager.DoPredefinedProcess(inScene.PredefinedProcess);
    DisplayHintBlock(inScene.HintInfo, true);
    SetBlockPunchScale(inScene.BlockPunchScale);

    if (inScene.AutoClose)
        return Close();
    if (inScene.Delay > 0)
        StageRun::Later(inScene.Delay, {this, &IngameTutoSceneController::ShowNextScene});
    if (inScene.TransitionLockingTime > 0) {
        _sceneTransitionable = false;
        StageRun::Later(inScene.TransitionLockingTime, {this, [this] { _sceneTransitionable = true; }});
    }
}

void IngameTutoSceneController::ShowNextScene()
{
    if (!_sceneTransitionable)
        return;
    if (_curSceneIndex + 1 >= _sceneDatas.size())
        return Close();
    ClearPreviousScene();
    ShowScene(_sceneDatas[++_curSceneIndex]);
}

void IngameTutoSceneController::ShowPreviousScene()
{
    _curSceneIndex -= _curSceneIndex > 0;
    ClearPreviousScene();
    ShowScene(_sceneDatas.at(_curSceneIndex));
}

void IngameTutoSceneController::ClearPreviousScene()
{
    IngameTutoManager& manager = IngameTutoManager::It();
    manager.HideBubbleLayer();
    manager.HideFinger();
    manager.HideCharacter();
}

void IngameTutoSceneController::SetNextPopupScene()
{
    if (_curSceneIndex + 1 >= _sceneDatas.size())
        return Close();
    ++_curSceneIndex;
}

bool IngameTutoSceneController::IsNextScenePopup() const
{
    return _curSceneIndex + 1 < _sceneDatas.size() && _sceneDatas[_curSceneIndex + 1].IsInfoPopupScene();
}

// ---- The current scene

bool IngameTutoSceneController::IsTouchableIndex(int inIndex) const
{
    const std::vector<int>& touchable = _sceneDatas.at(_curSceneIndex).TouchableIndice;
    return (touchable.size() == 1 && touchable[0] == -1) || Lists::Has(touchable, inIndex);
}

bool IngameTutoSceneController::IsSceneTransitionTrigger(EIngameTutoStatus inId) const
{
    return Lists::Has(_sceneDatas.at(_curSceneIndex).SceneTransitionTrigger, int(inId));
}

void IngameTutoSceneController::KeepSwapping()
{
    const std::vector<int>& cells = _sceneDatas.at(_curSceneIndex).SwappedIndice;
    if (cells.size() >= 2)
        return Scenes::FindComponent<MainEngine>()->KeepSwappingByTutorial(cells[0], cells[1]);
    Log::Warning("A scene of a lesson has no two cells in \"swapped_index\": the lesson ends");
    Close();
    // The match that was held back is found by the judge's sweep.
    BlockStableJudge::It().Look();
}

void IngameTutoSceneController::SetHintBlock()
{
    DisplayHintBlock(_sceneDatas.at(_curSceneIndex).HintInfo, false);
}

void IngameTutoSceneController::DisplayHintBlock(const std::optional<HintInfo>& inHintInfo, bool isShown)
{
    EffectLayer& effects = *LayerManager::It().EffectLayer;
    if (!inHintInfo)
        return effects.StopHint();
    BlockBoardManager::It().HintFinder.SetHintInfo(*inHintInfo, true);
    if (isShown)
        effects.StartHint();
}

void IngameTutoSceneController::SetBlockPunchScale(const std::vector<InGameTutoBlockPunchScale>& inPulses)
{
    if (inPulses.empty())
        for (const Tween pulse : std::exchange(_pulses, {}))
            pulse.Kill();
    for (const auto& pulse : inPulses) {
        if (const Ref<Block> block = LayerManager::It().BlockLayer->GetBlockAt(pulse.Index))
            _pulses.push_back(Tween::Scale(block->transform(), pulse.Scale, 0.5f).Relative().Yoyo());
        else
            Log::Warning(Text::Format("A lesson wants the block of cell {0} to pulse, and there is none",
                                      pulse.Index));
    }
}

void IngameTutoSceneController::ShowSpecialBubble(const InGameTutoSpecialBubbleData& inData)
{
    IngameTutoManager::It().ShowSpecialBubble(inData);
}

// ---- What else a scene has done

void InGameTutoPredefinedProcessor::Process(int inId, Callback<> onDone)
{
    if (inId == EPredefinedProcess::UNLOCK_ITEM_AX)
        DoUnlockItemAxProcess(std::move(onDone));
}

void InGameTutoPredefinedProcessor::DoUnlockItemAxProcess(Callback<> onDone)
{
    LayerManager::It().InGameUI->ItemRemoveAtInfo()->RemoveCover(std::move(onDone));
}
