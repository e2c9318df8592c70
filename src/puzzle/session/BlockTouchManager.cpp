#include "puzzle/session/BlockTouchManager.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Canvas.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/SortingLayerName.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/cleaner/CleanerEnergyManager.h"
#include "puzzle/items/cleaner/RobotCleanerManager.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/objects/WeatherManager.h"
#include "puzzle/presentation/effects/BlockEffector.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/rules/MissionPanel.h"
#include "puzzle/session/BlockSwapManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/StageSound.h"
#include "puzzle/sliding/BlockSlidingManager.h"
#include "puzzle/testing/AutoPlayManager.h"
#include "ui/MrvTouchManager.h"

namespace {
/// How far a finger moves, along one axis, for a swipe.
constexpr float SWAPPABLE_LENGTH = 26.5f;

BlockLayer& Layer()
{
    return *LayerManager::It().BlockLayer;
}
Vec2 ToBoard(Vec2 inOnScreen)
{
    return Camera::Main()->ScreenToWorld(inOnScreen).XY();
}
Ref<Block> BlockAt(Vec2 inPoint)
{
    return Layer().GetBlockAt(Coordinate::ToIndex(inPoint));
}
/// The second tap of a double click is for the popup that the first one has closed. What the server asks lies
/// above all others.
bool IsForPopup(Vec2 inOnScreen)
{
    const auto touched = Canvas::ObjectAt(inOnScreen);
    return touched && SortingLayer(touched->GetComponentAbove<Canvas>()->SortingLayer()).Place() >=
                          SortingLayer(SortingLayerName::POPUP).Place();
}
/// None when no finger is in that phase.
const Touch* FirstTouch(ETouchPhase inPhase)
{
    const auto touches = MrvTouchManager::it().GetTouches(inPhase);
    return touches.empty() ? nullptr : &touches.front();
}
} // namespace

BlockTouchManager& BlockTouchManager::It()
{
    static BlockTouchManager manager;
    return manager;
}

void BlockTouchManager::Init()
{
    const bool isTouchable = IsTouchable;
    *this = {};
    IsTouchable = isTouchable;
}

void BlockTouchManager::Clear()
{
    if (_isShootingCleaner)
        return;
    _currTouchIndex = _prevTouchIndex = -1;
    if (LayerManager::It().BlockLayer)
        Layer().Effector().HideCursorEffect();
}

void BlockTouchManager::ClearCleanerData()
{
    _isShootingCleaner = false;
    RobotCleanerManager::It().HideTargetEffect();
    Clear();
}

void BlockTouchManager::ClearDraggingCleaner(const Block& inBlock)
{
    if (_isShootingCleaner && _touchedBlock.Get() == &inBlock)
        ClearCleanerData();
}

// ---- What may be touched

bool BlockTouchManager::CheckTouchable() const
{
    const IngameTutoManager& tutorial = IngameTutoManager::It();
    // An item that was taken along replaces a block, which mustn't be on its way then.
    const bool isItemComing = InGameFlowManager::It().CurrentStatus == EInGameFlowState::EQUIP_PASSIVE_ITEM;
    return IsTouchable && !isItemComing && !MissionManager::It().PopupOpened &&
           !BlockSlidingManager::It().IsAllStopped() && !CleanerEnergyManager::It().IsCreatingCleaner() &&
           !tutorial.IsWatingForIdle() && !InGameItemManager::It().IsEffectDisplaying() &&
           !MissionPanel::It().IsCovered() && !LayerManager::It().EffectLayer->IsShuffling &&
           FacilityManager::It().CheckTouchable() &&
           MissionManager::It().CanSwap(BlockSwapManager::It().GetSwapCount()) && tutorial.CanTouchable();
}

bool BlockTouchManager::TouchBlockRequiredNextTurn() const
{
    const int nextTurn = MissionManager::It().RemainTurn() - 1;
    return WeatherManager::It().IsWeatherChanging(nextTurn) ||
           FacilityManager::It().IsFacilityStepNotAllowingSwapInNextTurn() ||
           IngameTutoManager::It().HasTutorialAt(nextTurn);
}

// ---- The finger

ETouchResult BlockTouchManager::Detect()
{
    if (MissionManager::It().MissionCleared() || !MissionManager::It().HasMoreTimeOrTurn())
        return ETouchResult::NONE;
    if (AutoPlayManager::It().IsPlaying())
        return AutoPlayManager::It().GetAutoTouchResult();

    ETouchResult result = ETouchResult::NOT_DEFINED;
    if (const Touch* began = FirstTouch(ETouchPhase::BEGAN))
        OnTouchBegan(began->position);
    else if (const Touch* moved = FirstTouch(ETouchPhase::MOVED))
        result = OnTouchMoved(moved->position);
    else if (const Touch* ended = FirstTouch(ETouchPhase::ENDED); ended && _touchedBlock)
        result = OnTouchEnded(ended->position);
    return result == ETouchResult::NOT_DEFINED ? GetTouchResult() : result;
}

void BlockTouchManager::OnTouchBegan(Vec2 inPosition)
{
    const IngameTutoManager& tutorial = IngameTutoManager::It();
    const Vec2 point = ToBoard(inPosition);
    const Ref<Block> block = BlockAt(point);
    if (!block || block->IsRemoving || IsForPopup(inPosition))
        return Clear();
    _touchedBlock = block;
    _currTouchIndex = -1;
    _prevTouchIndex = block->Index;
    _prevPoint = point;
    if (block->Type == EBlockType::SPECIAL_CLEANER) {
        if (InGameItemManager::It().ActiveItem() != InGameItemManager::NO_ITEM ||
            (tutorial.IsPlaying() && !tutorial.IsWatingFor(EIngameTutoStatus::DRAG_START)))
            return Clear();
        _isShootingCleaner = true;
    }
    if (EBlockTypeUtil::IsNormalBlock(block->Type))
        StageSound::Play("Block_Select");
    if (!tutorial.IsPlaying() && EBlockTypeUtil::IsSwappableType(block->Type))
        Layer().Effector().DisplayCursorEffect(_prevTouchIndex);
}

ETouchResult BlockTouchManager::OnTouchMoved(Vec2 inPosition)
{
    const Vec2 point = ToBoard(inPosition);
    if (_isShootingCleaner) {
        _dragPoint = point;
        return ETouchResult::DRAG;
    }
    const Vec2 way = point - _prevPoint;
    if (!CheckTouchOnDrag(point) || std::max(std::abs(way.x), std::abs(way.y)) < SWAPPABLE_LENGTH)
        return ETouchResult::NOT_DEFINED;
    const int touched = _touchedBlock ? _touchedBlock->Index : -1;
    const int step = std::abs(touched - _prevTouchIndex);
    if (IsCell(touched) && IsCell(_prevTouchIndex) && (step == 1 || step == COLUMN_COUNT))
        _currTouchIndex = touched;
    else
        SetCurrTouchIndex(point);
    return ETouchResult::NOT_DEFINED;
}

ETouchResult BlockTouchManager::OnTouchEnded(Vec2 inPosition)
{
    const Vec2 point = ToBoard(inPosition);
    if (_isShootingCleaner) {
        _dragPoint = point;
        _isShootingCleaner = false;
        return ETouchResult::DRAG_END;
    }
    if (!CheckTouchOnDrag(point) || !IsCell(_prevTouchIndex) || !_touchedBlock)
        return ETouchResult::NOT_DEFINED;
    const bool isTap = _touchedBlock->Index == _prevTouchIndex;
    if (isTap && (_touchedBlock->IsSpecialBlock() ||
                  InGameItemManager::It().ActiveItem() != InGameItemManager::NO_ITEM))
        _currTouchIndex = _prevTouchIndex;
    else if (!isTap && IsCell(_touchedBlock->Index))
        SetCurrTouchIndex(point);
    return ETouchResult::NOT_DEFINED;
}

// The finger is over another block now; false over one that is on its way out.
bool BlockTouchManager::CheckTouchOnDrag(Vec2 inPoint)
{
    const Ref<Block> block = BlockAt(inPoint);
    if (block && block->IsRemoving)
        return false;
    if (block)
        _touchedBlock = block;
    return true;
}

// The neighbour in the main direction of the drag, if there is one. Ties go up and down.
void BlockTouchManager::SetCurrTouchIndex(Vec2 inPoint)
{
    if (!IsCell(_prevTouchIndex))
        return;
    const Vec2 way = inPoint - _prevPoint;
    const bool isLevel = int(std::abs(way.x)) > int(std::abs(way.y));
    const int direction = isLevel ? (way.x > 0 ? EDirection::RIGHT : EDirection::LEFT)
                                  : (way.y > 0 ? EDirection::TOP : EDirection::BOTTOM);
    if (const int neighbour = IndexUtil::GetIndexByDirection(_prevTouchIndex, direction); neighbour >= 0)
        _currTouchIndex = neighbour;
}

ETouchResult BlockTouchManager::GetTouchResult() const
{
    if (!IsCell(_currTouchIndex) || !IsCell(_prevTouchIndex))
        return ETouchResult::NONE;
    if (_currTouchIndex == _prevTouchIndex)
        return ETouchResult::TOUCH;
    return IndexUtil::IsCrossAdjacentIndex(_prevTouchIndex, _currTouchIndex) ? ETouchResult::SWAP
                                                                             : ETouchResult::NONE;
}
