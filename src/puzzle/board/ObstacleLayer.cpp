/*
 * Fills the stage with walls and pretzels from its obstacle data and hands hits, flow and sinking
 * on to the pretzel controller. Walls go to the stick controller as a whole, pretzels are made one
 * by one. `Clear` takes both away, after which `Init` can fill the layer again.
 */
#include "puzzle/board/ObstacleLayer.h"
#include "engine/interface/CanvasPart.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBoardObjectType.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/PretzelObject.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/sliding/BlockSlidingManager.h"

COMPONENT(ObstacleLayer);

void ObstacleLayer::Init()
{
    const ObstacleData& obstacles = *StageDataManager::It().StageData.ObstacleData;
    _stickController.Init(sceneObject());
    for (const auto& [index, type] : *obstacles.LightObstacles)
        CreateLightObstacle(index, type);
}

void ObstacleLayer::Clear(bool isRestart)
{
    _stickController.Clear(isRestart);
    // The old controller is destroyed before the pretzels go back to their pool.
    _pretzelController.emplace();
    InGameObjectPoolManager::It().Pretzels.Clear(sceneObject(), isRestart);
}

// ---- Pretzels

void ObstacleLayer::CreateLightObstacle(int inIndex, int inType)
{
    // Entries of another type, or with an index that is no cell, are skipped without a word.
    if (EObstacleTypeUtil::IsLightObstacle(inType) && IsCell(inIndex))
        _pretzelController->CreatePretzelObject(sceneObject(), inIndex, inType);
}

bool ObstacleLayer::CheckPretzel(Block& inBlock)
{
    const int index = inBlock.Index;
    if (!HasPretzelAt(index))
        return false;
    // The callback keeps the index and not the block: the pretzel may go later, so the block to
    // slide is looked up at that moment. A pretzel that survives the hit leaves the block where it
    // is.
    AttackPretzel(index, {this, [=](bool isRemoved) {
                              if (isRemoved)
                                  BlockSlidingManager::It().SlideBlock(
                                      LayerManager::It().BlockLayer->GetBlockAt(index));
                          }});
    BlockStableJudge::It().Look();
    return true;
}

void ObstacleLayer::AttackPretzel(int inIndex, Callback<bool> inCallback)
{
    _pretzelController->Attack(inIndex, std::move(inCallback));
}

void ObstacleLayer::FlowObstacles(int inSrcIndex, int inDstIndex, float inSeconds)
{
    _pretzelController->Flow(inSrcIndex, inDstIndex, inSeconds);
}

void ObstacleLayer::SinkRise(int inSinkingIndex, int inRisingIndex, float inSeconds)
{
    _pretzelController->SinkRise(inSinkingIndex, inRisingIndex, inSeconds);
}
