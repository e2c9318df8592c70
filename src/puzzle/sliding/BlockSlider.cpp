#include "puzzle/sliding/BlockSlider.h"
#include "base/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "foundation/iso/CameraUtil.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/BlockTriggerManager.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/TriggerLayer.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockRemovalType.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/objects/WarpController.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/removal/ComboMatchManager.h"
#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/rules/BlockSlidingChecker.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/StageSound.h"
#include "puzzle/sliding/BlockSlidingManager.h"

namespace {
constexpr float DIAGONAL = 0.70710677f, TILT = 35;

/// By `EDirection`.
constexpr struct {
    Vec2 way;
    float angle;
} STEPS[] = {
    {{0, 1}, 0},  {{DIAGONAL, DIAGONAL}, -TILT},   {{1, 0}, 0},  {{DIAGONAL, -DIAGONAL}, TILT},
    {{0, -1}, 0}, {{-DIAGONAL, -DIAGONAL}, -TILT}, {{-1, 0}, 0}, {{-DIAGONAL, DIAGONAL}, TILT},
};
} // namespace

void BlockSlider::Clear()
{
    _slowDownRoutine.Stop();
    _velocity = {};
    _curIndex = _dstIndex = _bendsTurn = -1;
    _isSliding = _isFirstMove = _moveToWarp = _stopRequired = false;
    _onStopped.Clear();
}

void BlockSlider::Slide(int inFrom, int inTo, float inSpeed)
{
    if (_isSliding)
        return;
    _slowDownRoutine.Stop();
    _velocity.WarmUp(inSpeed);
    _curIndex = inFrom;
    _dstIndex = inTo;
    _movingDirection = GravityManager::GetMovingDirectionByIndex(inFrom, inTo);
    _stopRequired = false;
    _isSliding = _isFirstMove = true;
    LayerManager::It().BlockLayer->SetBlockAt(inFrom, nullptr);
    _moveToWarp = EnterWarp();
    if (IsEnteringBoard())
        _block.SetAlpha(0);
}

// Blocks come into view on the first half of their way from a spawner or a warp.
bool BlockSlider::IsEnteringBoard() const
{
    return BlockPlantManager::It().IsBlockPlantPosition(_curIndex) ||
           !BoardTileManager::It().HasTileAt(_curIndex);
}

void BlockSlider::AdvanceTime(float inDelta)
{
    if (SkipSlideTimer > 0) {
        SkipSlideTimer -= inDelta;
        return;
    }
    if (std::exchange(_isFirstMove, false))
        OnFirstMove();
    if (UpdatePosition(inDelta))
        OnArrived();
}

void BlockSlider::OnFirstMove()
{
    BlockTouchManager::It().ClearDraggingCleaner(_block);
    AskForNextBlock(true);
    _block.AnimateBlock(EBlockAnimationType::SLIDE);
}

// Below a spawner the next block starts as fast as this one, so that both fall as one column.
void BlockSlider::AskForNextBlock(bool isKeepingPace) const
{
    if (!BlockPlantManager::IsExternalPlantIndex(_curIndex))
        BlockSlidingManager::It().SlideBlockTo(
            _curIndex, isKeepingPace && BlockPlantManager::It().IsCradleIndex(_curIndex) ? GetVelocity() : 0);
}

bool BlockSlider::UpdatePosition(float inDelta)
{
    if (_movingDirection == EDirection::NONE)
        return true;
    const auto& [way, angle] = STEPS[_movingDirection];
    const Vec2 target = Coordinate::ToBlockPositionIncludingPlant(_dstIndex);
    Transform& transform = _block.transform();
    const Vec3 place = transform.LocalPosition();
    const Vec2 wayLeft = (target - place.XY()) * way;
    const float left = wayLeft.x + wayLeft.y, step = _velocity.Advance(inDelta, left);
    const bool isArrived = step >= left;
    transform.SetLocalPosition({isArrived ? target : place.XY() + way * step, place.z});
    transform.SetLocalAngle(isArrived ? 0 : angle);
    if (IsEnteringBoard())
        _block.SetAlpha(std::clamp(2 - 2 * (left - step) / GameConfig::BLOCK_HEIGHT, 0.0f, 1.0f));
    else if (_moveToWarp)
        _block.SetAlpha(std::clamp(2 * (left - step) / GameConfig::BLOCK_HEIGHT - 0.6f, 0.0f, 1.0f));
    return isArrived;
}

void BlockSlider::OnArrived()
{
    if (std::exchange(_block.ComboDirty, false))
        ComboMatchManager::It().RemoveBlockOnComboList(_block);
    _curIndex = _block.Index = _dstIndex;
    if (_moveToWarp)
        return SlideComplete(false);
    LayerManager::It().BlockLayer->SetBlockAt(_curIndex, _block);
    if (BlockTriggerManager::It().HasTriggerAt(_curIndex, _block.Type)) {
        SlideComplete(false);
        return BlockRemovalManager::It().RemoveAt(_curIndex, EBlockRemovalType::REMOVE_TRIGGER_ITEM);
    }
    if (_stopRequired)
        return OnStoppedBlock();

    const SlidingCheckerResult next = BlockSlidingChecker::Check(_curIndex);
    if (next.status == ESlidingCheckerResult::SLIDABLE)
        PassOn(next.dstIndex, next.movingDirection);
    else
        SlideComplete(next.status != ESlidingCheckerResult::NOT_SLIDABLE);
}

void BlockSlider::PassOn(int inDstIndex, int inDirection)
{
    BlockSlidingManager& sliding = BlockSlidingManager::It();
    _dstIndex = inDstIndex;
    _movingDirection = inDirection;
    LayerManager::It().BlockLayer->SetBlockAt(_curIndex, nullptr);
    _moveToWarp = EnterWarp();
    sliding.LeaveTo(_block, _curIndex, _moveToWarp ? -1 : _dstIndex);
    AskForNextBlock(GameConfig::BLOCK_VERTICAL_DOWN_ALIGN_ENABLE);
    if (!_moveToWarp) {
        // No block runs into a slower one ahead.
        if (const Ref<Block> ahead = sliding.GetSlowMovingBlock(_dstIndex);
            ahead && ahead->Slider()->GetVelocity() < GetVelocity())
            _velocity.ResetCurrentVelocity(ahead->Slider()->GetVelocity());
        if (const float speed = sliding.GetVelocityAt(_dstIndex); speed > 0 && speed < GetVelocity())
            _velocity.ResetCurrentVelocity(speed);
    }
    sliding.SetVelocityAt(_curIndex, GetVelocity());
}

// A copy of the block comes out at the other end at once; the block itself ends behind the gate.
bool BlockSlider::EnterWarp()
{
    const int side = EDirection4Util::ConvertEDirectionToEDirection4(_movingDirection);
    const bool isEntering = FacilityManager::It().CheckWarpToSlide(_curIndex, side);
    if (isEntering || _movingDirection % 2 == 1)
        NoteBend();
    if (!isEntering)
        return false;
    const WarpController& warps = *FacilityManager::It().WarpController();
    const WarpLinkInfo destination = warps.GetDstWarpIndex(_curIndex, side);
    if (const Ref<Block> copy = warps.CreateNewBlockAtWarp(destination, _block.Type, GetVelocity())) {
        BlockSlider& slider = *copy->Slider();
        slider._bends = _bends;
        slider._bendsTurn = _bendsTurn;
    }
    LayerManager::It().TriggerLayer->DisplayWarpEffect(_curIndex, side, destination.index,
                                                       destination.direction);
    return true;
}

void BlockSlider::NoteBend()
{
    const int turn = MissionManager::It().UsedTurn;
    if (std::exchange(_bendsTurn, turn) != turn)
        _bends.reset();
    _bends.set(_curIndex);
}

bool BlockSlider::HasComeRoundTo(int inIndex) const
{
    return _bendsTurn == MissionManager::It().UsedTurn && _bends.test(inIndex);
}

void BlockSlider::SlideComplete(bool isWating)
{
    _isSliding = false;
    if (_moveToWarp) {
        BlockSlidingManager::It().RemoveBlockFromMovingWatingList(_block);
        return InGameObjectPoolManager::It().PushBlock(_block);
    }
    PlaceOnCell();
    _slowDownRoutine = _block.StartRoutine(Co_SlowDown());
    StageSound::Play(Random::Int(0, 2) ? "Block_Drop2" : "Block_Drop1");
    BlockSlidingManager::It().SlideComplete(_block, isWating);
}

// Also takes away the scale that a swap or a pad may have left.
void BlockSlider::PlaceOnCell() const
{
    Transform& transform = _block.transform();
    transform.SetLocalPosition({Coordinate::ToBlockPosition(_curIndex), transform.LocalPosition().z});
    transform.SetLocalScale(1);
}

Routine BlockSlider::Co_SlowDown()
{
    _velocity.InitSlowDownForce();
    do
        co_await NextFrame{};
    while (_velocity.SlowDown());
}

void BlockSlider::Stop(Callback<int> onStopped)
{
    _stopRequired = true;
    _onStopped.Add(std::move(onStopped));
}

void BlockSlider::OnStoppedBlock()
{
    _stopRequired = _isSliding = false;
    _velocity = {};
    BlockSlidingManager::It().OnStopped(_block);
    std::exchange(_onStopped, {})(_curIndex);
}

void BlockSlider::AdvanceTimeForWating()
{
    const SlidingCheckerResult next = BlockSlidingChecker::Check(_block.Index);
    if (next.status == ESlidingCheckerResult::WATING ||
        next.status == ESlidingCheckerResult::WATING_BY_REMOVING_BLOCK)
        return;
    BlockSlidingManager::It().RemoveWatingBlock(_block);
    if (next.status == ESlidingCheckerResult::SLIDABLE)
        BlockSlidingManager::It().SlideBlockTo(_block, next.dstIndex, GetVelocity());
}
