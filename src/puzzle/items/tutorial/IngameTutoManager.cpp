#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "base/Log.h"
#include "engine/Template.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/tutorial/InGameTutoCharacter.h"
#include "puzzle/items/tutorial/IngameTutoSceneController.h"
#include "puzzle/items/tutorial/IngameTutorialLayer.h"
#include "puzzle/items/tutorial/PopupInGameImageTuto.h"
#include "puzzle/items/tutorial/SpecialBubbleController.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/session/StageSound.h"
#include "ui/PopupManager.h"

using namespace GameEnums::EItemType;
using enum EIngameTutoStatus;

IngameTutoManager::IngameTutoManager()
    : _specialBubbleController(std::make_unique<SpecialBubbleController>()),
      _characterController(std::make_unique<InGameTutoCharacterController>())
{
}

IngameTutoManager::~IngameTutoManager() = default;

IngameTutoManager& IngameTutoManager::It()
{
    static IngameTutoManager manager;
    return manager;
}

// ---- Which lesson, and when

// An item's lesson has the number of the stage that brings the item.
int IngameTutoManager::HasTutorial() const
{
    const int id = std::max(-1, StageDataManager::It().StageData.TutorialId);
    for (int item : {INGAME_CRABOO, INGAME_SKUNK, INGAME_RED_CLEANER})
        if (id == InGameItemManager::GetItemUnlockStage(item))
            return _isItemTutorialMode ? id : -1;
    if (id != InGameItemManager::GetItemUnlockStage(INGAME_AX) || GameConfig::IsTester())
        return id;
    // This one takes an axe from him, so it comes only once.
    const bool isReady =
        InGameItemManager::GetOwnedCount(INGAME_AX) > 0 && !InGameItemManager::IsKnown(INGAME_AX);
    return isReady ? id : -1;
}

bool IngameTutoManager::LoadTutorial(int inTutoId)
{
    if (!_sceneController)
        _sceneController = std::make_unique<IngameTutoSceneController>();
    if (_sceneController->Load(inTutoId))
        return true;
    Clear();
    return false;
}

int IngameTutoManager::BeginningTurn() const
{
    return _sceneController ? _sceneController->BeginTurn() : -1;
}

bool IngameTutoManager::IsTutorialBeginningAtFirst() const
{
    return BeginningTurn() < 0 || BeginningTurn() == StageDataManager::It().StageData.TurnCount;
}

void IngameTutoManager::ShowTutorial()
{
    if (!_sceneController)
        return Log::Error("tutorial data should be loaded first");
    if (!_tutoLayer)
        _tutoLayer = Template::Instantiate(TUTO_LAYER_PATH, LayerManager::It().EffectLayer->CanvasEffectLayer)
                         ->GetComponent<IngameTutorialLayer>();
    _sceneController->Show();
}

void IngameTutoManager::ShowCleanerImageTutorial()
{
    if (!IsPlaying() && LoadTutorial(TUTO_ID_CLEANER_POPUP_TUTO))
        ShowTutorial();
}

bool IngameTutoManager::IsPlaying() const
{
    return _sceneController && _sceneController->IsPlaying();
}

void IngameTutoManager::CloseScene(bool destroy)
{
    if (const auto layer = std::exchange(_tutoLayer, nullptr))
        layer->Close(destroy);
    _sceneController.reset();
    _characterController->Hide({_characterController.get(), &InGameTutoCharacterController::Clear});
    _specialBubbleController->Hide();
    _isWatingForIdle = false;
}

void IngameTutoManager::Clear()
{
    if (const auto layer = std::exchange(_tutoLayer, nullptr))
        layer->Close(true);
    _sceneController.reset();
    _characterController->Clear();
    _specialBubbleController->Clear();
    _isWatingForIdle = _isItemTutorialMode = false;
}

// ---- The player

void IngameTutoManager::SetStatus(EIngameTutoStatus inStatus)
{
    if (!IsPlaying())
        return;
    if (inStatus == TOUCH_SCREEN) {
        OnScreenTouched();
    } else if (inStatus == WAIT_AFTER_SWAP || inStatus == TOUCH_ITEM_AX ||
               (inStatus == ONE_CYCLE_COMPLETED && _isWatingForIdle)) {
        _isWatingForIdle = false;
        _sceneController->ShowNextScene();
    } else if (IsWatingFor(inStatus)) {
        inStatus == DRAG_START ? _sceneController->ShowNextScene() : WaitForIdle();
    }
}

void IngameTutoManager::OnScreenTouched()
{
    if (IsWatingFor(KEEP_GOING_AFTER_WAIT_BY_TOUCH)) {
        if (_isWatingForIdle || IsLockedNow())
            return;
        WaitForIdle();
        _sceneController->KeepSwapping();
    } else if (IsWatingFor(TOUCH_SCREEN)) {
        _sceneController->ShowNextScene();
    }
    StageSound::Play("UI_Next");
}

void IngameTutoManager::WaitForIdle()
{
    HideAll();
    _characterController->Rest();
    _isWatingForIdle = true;
}

bool IngameTutoManager::IsWatingFor(EIngameTutoStatus inStatus) const
{
    return IsPlaying() && _sceneController->IsSceneTransitionTrigger(inStatus);
}

bool IngameTutoManager::IsTouchableIndex(int inIndex) const
{
    return !IsPlaying() || _sceneController->IsTouchableIndex(inIndex);
}

bool IngameTutoManager::CheckSwapTutoValid(int inLhsIndex, int inRhsIndex) const
{
    return !IsPlaying() || ((IsWatingFor(SWAP_MATCHED) || IsWatingFor(WAIT_AFTER_SWAP)) &&
                            IsTouchableIndex(inLhsIndex) && IsTouchableIndex(inRhsIndex));
}

bool IngameTutoManager::CanTouchable() const
{
    return !IsPlaying() ||
           (!IsLockedNow() && !HasOpeningBubble() && !_characterController->HasMovingCharacter());
}

bool IngameTutoManager::HasOpeningBubble() const
{
    return _tutoLayer && (_specialBubbleController->HasOpeningBubble() || _tutoLayer->HasOpeningBubble());
}

bool IngameTutoManager::IsLockedNow() const
{
    return _sceneController && !_sceneController->SceneTransitionable();
}

// ---- The scenes

const IngameTutoSceneData* IngameTutoManager::CurrentSceneData() const
{
    return _sceneController ? _sceneController->CurrentSceneData() : nullptr;
}

void IngameTutoManager::ShowPreviousScene()
{
    if (_sceneController)
        _sceneController->ShowPreviousScene();
}

void IngameTutoManager::SetNextPopupScene()
{
    if (_sceneController)
        _sceneController->SetNextPopupScene();
}

bool IngameTutoManager::IsNextScenePopup() const
{
    return _sceneController && _sceneController->IsNextScenePopup();
}

const InGameTutoImagePopupData* IngameTutoManager::GetImagePopupData() const
{
    const IngameTutoSceneData* scene = CurrentSceneData();
    return scene && scene->ImagePopupData ? &*scene->ImagePopupData : nullptr;
}

void IngameTutoManager::SetTutoHintBlock()
{
    if (_sceneController)
        _sceneController->SetHintBlock();
}

// ---- Their parts

void IngameTutoManager::ShowDimmedLayer(const std::vector<InGameTutoPunchInfoData>& inHoles,
                                        bool isConnectedDimmed)
{
    _tutoLayer->ShowDimmedLayer(inHoles, isConnectedDimmed);
}

void IngameTutoManager::ShowNormalBubble(const InGameTutoNormalBubbleData& inData)
{
    _tutoLayer->ShowNormalBubble(inData);
}

void IngameTutoManager::ShowFinger(const InGameTutoFingerData& inData)
{
    _tutoLayer->ShowFinger(inData.Index, inData.Label);
}

void IngameTutoManager::HideDimmed()
{
    _tutoLayer->HideDimmedLayer();
}

void IngameTutoManager::HideBubbleLayer()
{
    _tutoLayer->HideBubble();
}

void IngameTutoManager::HideFinger()
{
    _tutoLayer->HideFinger();
}

void IngameTutoManager::HideAll()
{
    HideDimmed();
    HideBubbleLayer();
    HideFinger();
}

void IngameTutoManager::ShowSpecialBubble(const InGameTutoSpecialBubbleData& inData)
{
    _specialBubbleController->Show(inData);
}

void IngameTutoManager::HideSpecialBubble()
{
    _specialBubbleController->Hide();
}

void IngameTutoManager::ShowCharacter(const InGameTutoCharacterData& inData)
{
    _characterController->Show(inData.Type, inData.Label);
}

void IngameTutoManager::HideCharacter()
{
    _characterController->Hide({});
}

void IngameTutoManager::ShowInfoPopup()
{
    PopupManager::Instance().Show<PopupInGameImageTuto>({}, {this, &IngameTutoManager::OnInfoPopupClosed});
}

// When the popup was closed by its cross, the lesson has ended already, and there is no next scene.
void IngameTutoManager::OnInfoPopupClosed(const Hashtable& inParam)
{
    _isWatingForIdle = false;
    if (!inParam.Has(PopupInGameImageTuto::CLOSED_BY))
        CloseScene(false);
    else if (_sceneController)
        _sceneController->ShowNextScene();
}

void IngameTutoManager::DoPredefinedProcess(const std::vector<int>& inIds)
{
    for (int id : inIds)
        InGameTutoPredefinedProcessor::Process(id, {});
}
