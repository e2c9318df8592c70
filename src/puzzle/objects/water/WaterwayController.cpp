/*
 * Moves the contents of the flowing ways on by one cell and reports when the step is over.
 * Proccess counts the cells of these ways, then orders the moves of the board, block and obstacle
 * layers along each path. The layers answer through OnObjectMoved, which counts per layer against
 * that number. When the three counts are full, the cells touched go to FacilityManager. A step
 * without flowing cells goes to the callback from Init instead, so that has to be set first.
 */
#include "puzzle/objects/water/WaterwayController.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/WaterwayData.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/objects/WeatherManager.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/rules/UnslidableBlockManager.h"
#include "puzzle/session/MissionBlockManager.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"

namespace {
const std::vector<WaterwayData>& Ways()
{
    return *StageDataManager::It().StageData.WaterwayDataList;
}

// The default turn is read anew at each call, so without an argument this asks about the present
// turn.
bool Flows(const WaterwayData& inWay, int inRemainTurn = MissionManager::It().RemainTurn())
{
    return !inWay.IsDependentOnRain || WeatherManager::It().IsRainingOn(inRemainTurn);
}
} // namespace

void WaterwayController::Proccess()
{
    _movedCount = {};
    _updatedIndice.clear();
    // The target covers the flowing ways together, so early reports from one way can't end the
    // step while others are still to be started.
    _flowingObjectCount = GetAllFlowingBlockCount();
    if (_flowingObjectCount == 0)
        return _checkObjectStepFunc();

    // An empty ring reports all its moves at once, so the tables come first.
    for (const WaterwayData& way : Ways()) {
        if (!Flows(way))
            continue;
        // The cells are added before the moves of their way, because the last report may come from
        // within those moves and hands this list on.
        _updatedIndice.insert(_updatedIndice.end(), way.Way.begin(), way.Way.end());
        UnslidableBlockManager::It().FlowBlocks(way.Way);
        if (BushBunnyController* bunnies = MissionBlockManager::It().BushBunnyController())
            bunnies->Flow(way.Way, way.IsCircularWay);
        way.IsCircularWay ? CirculateBlocks(way.Way) : FlowBlocks(way.Way);
    }
    StageSound::Play("Block_Water_Move");
}

void WaterwayController::CirculateBlocks(const std::vector<int>& inPath)
{
    // In a ring of cells 4, 5 and 6 the moves are 4 to 5, 5 to 6 and 6 to 4. The move into 5 is
    // ordered before 5 has been told to empty, so a layer must cope with a target that is still
    // held.
    for (size_t i = 0; i < inPath.size(); ++i)
        Flow(inPath[i], inPath[(i + 1) % inPath.size()]);
}

void WaterwayController::FlowBlocks(const std::vector<int>& inPath)
{
    // The last cell gives up its contents first, before the cell behind it flows in. A path of n
    // cells has n - 1 flows, and this sink and rise is the nth move, so each layer's count can
    // reach the number of cells.
    SinkRiseBlock(inPath.back(), inPath.front());
    LayerManager::It().BoardLayer->SinkRise(inPath.back(), inPath.front(), SINKING_TIME);
    LayerManager::It().ObstacleLayer->SinkRise(inPath.back(), inPath.front(), SINKING_TIME);
    for (size_t i = 0; i + 1 < inPath.size(); ++i)
        Flow(inPath[i], inPath[i + 1]);
}

void WaterwayController::Flow(int inSrcIndex, int inDstIndex)
{
    const LayerManager& layers = LayerManager::It();
    layers.BoardLayer->MoveFloatingObject(inSrcIndex, inDstIndex, MOVING_SPEED);
    layers.BlockLayer->FlowBlock(inSrcIndex, inDstIndex, MOVING_SPEED);
    layers.ObstacleLayer->FlowObstacles(inSrcIndex, inDstIndex, MOVING_SPEED);
}

void WaterwayController::SinkRiseBlock(int inSinkingIndex, int inRisingIndex)
{
    const Ref<BlockLayer> layer = LayerManager::It().BlockLayer;
    const Ref<Block> block = layer->GetBlockAt(inSinkingIndex);
    const Callback<> onRisen = {this, [=, this] {
                                    if (block)
                                        block->Index = inRisingIndex;
                                    layer->SetBlockAt(inRisingIndex, block);
                                    OnObjectMoved(EInGameLayerType::BLOCK);
                                }};
    if (!block) {
        // An empty end cell still reports, and after the full 0.35 seconds. The delay also keeps
        // the null from being written to the first cell while that cell's own block is yet to be
        // sent on.
        StageRun::Later(MOVING_SPEED, onRisen);
        return;
    }
    layer->SetBlockAt(inSinkingIndex, nullptr);
    // Sinking takes 0.105 seconds and rising the other 0.245, so the block arrives together with
    // those that flow. It is moved to the first cell in between, while it is sunk, and the layer
    // learns of its new place when it has risen.
    block->Sink(SINKING_TIME,
                {this, [=] {
                     block->transform().SetLocalPosition(Coordinate::ToBlockPosition(inRisingIndex));
                     block->Rise(MOVING_SPEED - SINKING_TIME, onRisen);
                 }});
}

void WaterwayController::OnObjectMoved(int inType)
{
    // Equality lets a layer ask for the end once, on its last report. A layer outside the table
    // makes at() throw.
    if (++_movedCount.at(inType) == _flowingObjectCount)
        OnLayerMoveComplete();
}

void WaterwayController::OnLayerMoveComplete()
{
    using namespace EInGameLayerType;
    // The first two layers to finish fail this test, and the third passes it. With 5 flowing cells
    // that is after 5 reports from each.
    if (std::min({_movedCount[BOARD], _movedCount[BLOCK], _movedCount[OBSTACLE]}) >= _flowingObjectCount)
        FacilityManager::It().OnFacilityWorked(_updatedIndice);
}

bool WaterwayController::HasFlowableWaterway() const
{
    return HasFlowableWaterway(MissionManager::It().RemainTurn());
}

bool WaterwayController::HasFlowableWaterway(int inRemainTurn) const
{
    return std::ranges::any_of(Ways(), [=](const WaterwayData& way) { return Flows(way, inRemainTurn); });
}

int WaterwayController::GetAllFlowingBlockCount() const
{
    // Cells are counted whether they hold a block or not, since empty ones report too.
    int count = 0;
    for (const WaterwayData& way : Ways())
        count += Flows(way) ? int(way.Way.size()) : 0;
    return count;
}
