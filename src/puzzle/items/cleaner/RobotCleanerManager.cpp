/*
 * Turns a drag on a cleaner into a beam with a lit preview, and its release into a run.
 * DisplayTargetEffect lifts the block out of the board and holds it in _draggingBlock; from there
 * either HideTargetEffect puts it back or ShootCleaner hands it to a RobotCleaner from the pool.
 * So a shot needs an aim before it. Preview and run trace the way with the same
 * GetRemovableBlocks, which makes the lit cells those of the run for the same finger position.
 * Runs stay in _activeCleaners until OnFlyingCleanerStopped or Clear.
 */
#include "puzzle/items/cleaner/RobotCleanerManager.h"
#include "base/Lists.h"
#include "engine/Template.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/cleaner/CleanerKind.h"
#include "puzzle/items/cleaner/RobotCleaner.h"
#include "puzzle/items/cleaner/RobotCleanerTargeter.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameDimmedLayer.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/removal/SpecialBlockCreator.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/session/StageSound.h"

namespace {
// Serves as the shortest drag that counts, and as the stride along the way and to its sides.
constexpr float HALF_CELL = GameConfig::BLOCK_HALF_WIDTH;
constexpr float DEGREES_PER_RADIAN = 57.29578f, RADIANS_PER_DEGREE = 0.017453292f;

InGameDimmedLayer& Dark()
{
    return *LayerManager::It().InGameUI->InGameDimmedLayer();
}

/// The lesson takes any drag.
bool IsTooShort(Vec2 inWay)
{
    // In the lesson even a drag of length zero passes, so the code behind this check has to cope
    // with a way that has no direction.
    return inWay.Length() < HALF_CELL &&
           !IngameTutoManager::It().IsWatingFor(EIngameTutoStatus::CLEANER_DRAG_TUTO);
}

/// The board goes on around a finger that aims: the cleaner may be on its way, or gone. A pretzel holds it.
bool IsFree(const Ref<Block>& inBlock)
{
    // Asked at the pick-up, at each move of the finger and once more at the shot, since a block
    // that was free a moment ago may not be now.
    return inBlock && inBlock->Type == EBlockType::SPECIAL_CLEANER && IsCell(inBlock->Index) &&
           !inBlock->IsRemoving && !inBlock->IsSliding() &&
           !LiveBoard::It().IsSwappingBlock(inBlock->Index) && !LiveBoard::It().HasPretzelAt(inBlock->Index);
}
} // namespace

RobotCleanerManager& RobotCleanerManager::It()
{
    static RobotCleanerManager manager;
    return manager;
}

void RobotCleanerManager::Init()
{
    IsRedCleaner = InGameItemManager::It().RedCleanerActive();
    _activeCleaners.clear();
    // Made only while there is none, and used again by later calls. If the template gives nothing,
    // _targetEffect stays null and PickUp refuses every block.
    if (!_targetEffect) {
        const auto beam =
            Template::Instantiate("Prefabs/Effects/InGame/MissionObjects/ScavengerObject/CleanerTargeter",
                                  LayerManager::It().EffectLayer->sceneObject());
        if (!beam)
            return;
        _targetEffect = beam->GetComponent<RobotCleanerTargeter>();
    }
    _targetEffect->Init();
    _targetEffect->sceneObject().SetActive(false);
}

void RobotCleanerManager::Clear()
{
    EndAim();
    // The member is emptied before the walk, so a call of OnFlyingCleanerStopped that comes out of
    // ReturnToPool can't change the list being walked.
    for (const auto& cleaner : std::exchange(_activeCleaners, {}))
        if (cleaner)
            RobotCleanerFactory::ReturnToPool(cleaner);
}

// ---- Aiming

void RobotCleanerManager::DisplayTargetEffect(int inSrcIndex, Vec2 inDragPos)
{
    const Vec2 place = Coordinate::ToBlockPosition(inSrcIndex);
    // A finger that comes back to the cleaner ends the aim and puts the block back; dragging out
    // again picks it up anew.
    if (!PickUp(inSrcIndex) || IsTooShort(inDragPos - place))
        return HideTargetEffect();
    // The beam's active state marks a running aim, so sound and animation start once and not at
    // each move.
    if (!_targetEffect->sceneObject().IsActive())
        ShowBeam(place);

    // The picture of the cleaner looks down when it isn't turned.
    const float angle = GetAngle(place, inDragPos);
    _targetEffect->transform().SetLocalAngle(angle);
    // A drag to the right gives 0 degrees for the beam, and 90 for the block turns its picture
    // from down to right.
    _draggingBlock->transform().SetLocalAngle(angle + 90);
    // Only the direction decides the way, not how far the finger is. _lastAngle moves on only past
    // this check, so a slow turn adds up until it counts.
    if (std::abs(_lastAngle - angle) < 0.1f)
        return;

    // NO_ANGLE lies far outside the -180 to 180 of GetAngle, so the first move always gets here.
    // isFirst then brings up the dark even when no cell can be taken, where the two empty lists
    // would count as the same.
    const bool isFirst = std::exchange(_lastAngle, angle) == NO_ANGLE;
    const std::vector<int> cells = GetRemovableBlocks(inSrcIndex, inDragPos, angle, nullptr);
    _targetEffect->SetScaleEffect(inSrcIndex, cells);
    if (isFirst || !CheckSameList(cells, _removableIndice)) {
        _removableIndice = cells;
        DisplayRemovableBlocks(inSrcIndex, cells);
    }
}

bool RobotCleanerManager::PickUp(int inIndex)
{
    // While a block is held, another cell isn't picked up: the answer is false, and the caller
    // ends the aim first.
    if (_draggingBlock)
        return IsFree(_draggingBlock) && _draggingBlock->Index == inIndex;
    const Ref<Block> block = LayerManager::It().BlockLayer->GetBlockAt(inIndex);
    if (!IsFree(block) || !_targetEffect)
        return false;
    _draggingBlock = block;
    // HideTargetEffect undoes this change of parent and place; whoever ends an aim without a shot
    // has to go through it.
    block->sceneObject().SetParent(LayerManager::It().EffectLayer->sceneObject(), EKeep::LOCAL);
    block->transform().SetLocalPosition(Coordinate::ToBlockPosition(inIndex));
    return true;
}

// Over the dark, and under what is lifted above it.
void RobotCleanerManager::ShowBeam(Vec2 inPlace)
{
    StageSound::Play(CleanerKind::Current().aimSound);
    _targetEffect->transform().SetPosition({inPlace, Dark().GetDimmedLayerZPos() - 5});
    _targetEffect->sceneObject().SetActive(true);
    _draggingBlock->AnimateBlock(EBlockAnimationType::CLEANER_TARGETING);
}

void RobotCleanerManager::DisplayRemovableBlocks(int inCleanerIndex, const std::vector<int>& inBlocks) const
{
    Dark().ShowCleanerDimmedLayer(inBlocks);
    // The traced way leaves out the cell that it starts from, so the cleaner's own cell is added
    // by itself.
    Dark().AddBlockAt(inCleanerIndex, true);
}

void RobotCleanerManager::HideTargetEffect()
{
    Dark().Close();
    // A block that has lost its cell or is being removed has no place to go back to, and is only
    // let go by EndAim.
    if (const Ref<Block> block = _draggingBlock; block && IsCell(block->Index) && !block->IsRemoving) {
        block->AnimateBlock(EBlockAnimationType::IDLE);
        block->sceneObject().SetParent(LayerManager::It().BlockLayer->sceneObject(), EKeep::LOCAL);
        block->transform().SetLocalPosition(
            {Coordinate::ToBlockPosition(block->Index), SpecialBlockCreator::CLEANER_POS_Z});
        block->transform().SetLocalAngle(0);
    }
    EndAim();
}

void RobotCleanerManager::EndAim()
{
    // Shared by Clear, HideTargetEffect and ShootCleaner. It leaves the block where it is, because
    // after a shot the block belongs to the run.
    _lastAngle = NO_ANGLE;
    _removableIndice.clear();
    _draggingBlock = nullptr;
    if (_targetEffect)
        _targetEffect->sceneObject().SetActive(false);
    SoundManager::Instance().StopClip(CleanerKind::Current().aimSound, "sfx_ui");
}

bool RobotCleanerManager::ShootCleaner(int inSrcIndex, Vec2 inPos)
{
    Dark().Close();
    const Vec2 way = inPos - Coordinate::ToBlockPosition(inSrcIndex);
    // Without an aim _draggingBlock is null and IsFree says no. The aim itself is left as it is on
    // false; only the dark is closed by then.
    if (IsTooShort(way) || !IsFree(_draggingBlock) || _draggingBlock->Index != inSrcIndex)
        return false;

    const Ref<RobotCleaner> cleaner = RobotCleanerFactory::GetObject();
    // A way of length zero, which the lesson lets through, stays zero instead of being divided by
    // its length.
    cleaner->Init(_draggingBlock, way == Vec2() ? way : way / way.Length());
    cleaner->Run(GetCleanerRemovalInfo(inSrcIndex, inPos));
    _activeCleanerOriginIndex = inSrcIndex;
    _activeCleaners.push_back(cleaner);
    EndAim();
    return true;
}

// ---- Its way

CleanerRemovalInfo RobotCleanerManager::GetCleanerRemovalInfo(int inSrc, Vec2 inPos) const
{
    CleanerRemovalInfo info;
    // Only the record is wanted here, with the point at which each cell goes; the returned list is
    // dropped.
    GetRemovableBlocks(inSrc, inPos, GetAngle(Coordinate::ToBlockPosition(inSrc), inPos), &info);
    return info;
}

// The way is followed half a cell at a time. Cells beside it go when the cleaner gets to the next point.
std::vector<int> RobotCleanerManager::GetRemovableBlocks(int inSrcIndex, Vec2 inPos, float inDegree,
                                                         CleanerRemovalInfo* outRemovalInfo) const
{
    Vec2 point = Coordinate::ToBlockPosition(inSrcIndex);
    // Without a direction there is no way, and the next line would divide by zero.
    if (inPos == point)
        return {};
    const Vec2 step = (inPos - point) / (inPos - point).Length() * HALF_CELL;
    const float left = (inDegree + 90) * RADIANS_PER_DEGREE, right = (90 - inDegree) * RADIANS_PER_DEGREE;
    // Unit vectors square to the way. At 0 degrees they are (0, 1) and (0, -1), at 90 degrees (-1,
    // 0) and (1, 0).
    const Vec2 sides[] = {{std::cos(left), std::sin(left)}, {std::cos(right), -std::sin(right)}};

    // visited starts with the cleaner's cell so that the sides never take it. added holds side
    // cells until the middle enters its next cell.
    std::vector<int> result, visited = {inSrcIndex}, added;
    for (int previous = inSrcIndex;;) {
        point = point + step;
        // The sides are swept at each point, even when the middle is still in the same cell, so
        // this has to come before the check for a new cell.
        if (IsRedCleaner)
            for (const Vec2 side : sides)
                CheckRemovableBlockByRedCleaner(point, side, visited, result, added);
        const int index = Coordinate::ToIndex(point);
        if (index == std::exchange(previous, index))
            continue;
        // The only way out of the loop, so GetTypeAt has to answer 0 once a point is off the
        // board.
        if (!IsFlyableIndex(index))
            break;
        visited.push_back(index);
        // The middle cell goes in without a look at visited. On a slanting way the sides may have
        // taken it before, and then it is listed twice.
        result.push_back(index);
        if (outRemovalInfo) {
            outRemovalInfo->Add(point, index);
            outRemovalInfo->Add(point, std::exchange(added, {}));
        }
    }
    // Side cells found after the last new cell, up to the point where the ground ended, would
    // otherwise be in the result but missing from the run.
    if (outRemovalInfo && !added.empty())
        outRemovalInfo->Add(point, added);
    return result;
}

void RobotCleanerManager::CheckRemovableBlockByRedCleaner(Vec2 inNext, Vec2 inSide,
                                                          std::vector<int>& ioOldIndice,
                                                          std::vector<int>& ioResult,
                                                          std::vector<int>& ioAddedIndice)
{
    const int middle = Coordinate::ToIndex(inNext);
    // The level editor takes any range, and no cell is further away than this.
    constexpr float FURTHEST = (ROW_COUNT + COLUMN_COUNT) * 2 * HALF_CELL;
    // A range of 150 gives 75 to each side. If half a cell is 33, the loop looks at 0, 33 and 66;
    // at 0 it finds the middle cell, which is left to the caller.
    const float end = std::min(std::trunc(RobotCleaner::RED_CLEANER_REMOVAL_RANGE / 2), FURTHEST);
    for (float reach = 0; reach < end; reach += HALF_CELL) {
        const int index = Coordinate::ToIndex(inNext + inSide * reach);
        // The three lists grow together: the first keeps a cell from being taken again, the second
        // is the whole way, the third waits for its point.
        if (index != middle && IsFlyableIndex(index) && !Lists::Has(ioOldIndice, index))
            for (auto* list : {&ioOldIndice, &ioResult, &ioAddedIndice})
                list->push_back(index);
    }
}

float RobotCleanerManager::GetAngle(Vec2 inStart, Vec2 inEnd)
{
    return std::atan2(inEnd.y - inStart.y, inEnd.x - inStart.x) * DEGREES_PER_RADIAN;
}

bool RobotCleanerManager::IsFlyableIndex(int inIndex)
{
    // Only the ground counts; blocks that stand in the way don't stop a cleaner.
    return BoardTileManager::It().GetTypeAt(inIndex) != 0;
}

bool RobotCleanerManager::CheckSameList(const std::vector<int>& inA, const std::vector<int>& inB)
{
    // The order doesn't matter: {3, 5} matches {5, 3}.
    return inA.size() == inB.size() &&
           std::ranges::all_of(inA, [&](int inIndex) { return Lists::Has(inB, inIndex); });
}

// ---- Those that were sent off

bool RobotCleanerManager::IsFlyingRobotCleaner(const Block& inBlock) const
{
    return std::ranges::any_of(_activeCleaners, [&](const auto& inCleaner) {
        return inCleaner && inCleaner->TargetBlock().Get() == &inBlock;
    });
}

void RobotCleanerManager::OnFlyingCleanerStopped(RobotCleaner& inCleaner)
{
    // For a cleaner that Clear has already taken out it finds nothing and changes nothing.
    std::erase(_activeCleaners, Ref<RobotCleaner>(inCleaner));
}
