/*
 * Fills a layer with pooled signs and warp gates and hands them back at the end of a stage. The
 * gates are also kept in a list, through which a warp effect finds the two ends to play; the signs
 * are not, and go back because they lie below the layer. Init adds to that list without emptying
 * it, so Clear has to come between two calls.
 */
#include "puzzle/board/TriggerLayer.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BlockTriggerManager.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/level/FacilityData.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/WarpObject.h"
#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/rules/GravityManager.h"

COMPONENT(BlockTrigger);
COMPONENT(TriggerLayer);

void BlockTrigger::Init(int inIndex, int inType)
{
    Index = inIndex;
    Type = inType;
}

void BlockTrigger::Draw()
{
    GetComponent<AnimationObject>()->Play(ANIMATION_LABEL_PLAY);
}

void TriggerLayer::Init()
{
    for (const auto& [index, type] : BlockTriggerManager::It().TriggerDatas())
        CreateTriggerAt(index, type);
    InitWarps();
}

// On the side of the cell to which blocks fall, and facing that way; in its middle where they come to rest.
void TriggerLayer::CreateTriggerAt(int inIndex, int inType)
{
    constexpr float DEPTH = 90, HALF = GameConfig::BLOCK_HALF_HEIGHT;
    // By `EDirection4`, after the one for all other gravities.
    constexpr struct {
        Vec2 shift;
        float angle;
    } PLACES[] = {{{0, 0}, 0}, {{0, HALF}, 180}, {{HALF, 0}, 90}, {{0, -HALF}, 0}, {{-HALF, 0}, -90}};
    // A main gravity picks the entry after its side: BOTTOM is 4, becomes 2 and takes entry 3,
    // half a cell down at angle 0. Diagonals and NONE become -1 and take entry 0, the middle.
    const auto [shift, angle] = PLACES[1 + EDirection4Util::ConvertEDirectionToEDirection4(
                                               GravityManager::It().GetGravityAt(inIndex))];
    const auto sign = InGameObjectPoolManager::It().Signs.Get(
        sceneObject(), {Coordinate::ToBlockPosition(inIndex) + shift, DEPTH});
    sign->transform().SetLocalAngle(angle);
    sign->Init(inIndex, inType);
    sign->Draw();
}

void TriggerLayer::InitWarps()
{
    for (const WarpData& warp : StageDataManager::It().StageData.FacilityData->WarpDatas()) {
        CreateWarpAt(warp.SrcIndex, warp.SrcDirection, true);
        CreateWarpAt(warp.DstIndex, warp.DstDirection, false);
    }
}

void TriggerLayer::CreateWarpAt(int inIndex, int inDirection, bool isSrcWarp)
{
    _warps.emplace_back(InGameObjectPoolManager::It().Warps.Get(sceneObject()))
        ->Init(inIndex, inDirection, isSrcWarp);
}

void TriggerLayer::DisplayWarpEffect(int inSrcIndex, int inSrcSide, int inDstIndex, int inDstSide)
{
    DisplayWarpEffect(inSrcIndex, inSrcSide);
    DisplayWarpEffect(inDstIndex, inDstSide);
}

void TriggerLayer::DisplayWarpEffect(int inIndex, int inDirection)
{
    // Index and side must both agree, as one cell can have gates on several sides. The first match
    // ends the search; without one nothing plays.
    for (const Ref<WarpObject>& gate : _warps)
        if (gate->Index() == inIndex && gate->Direction() == inDirection)
            return gate->DisplayWarpAnimation();
}

void TriggerLayer::Clear(bool isRestart)
{
    // Drops the references before the pools take the gates back, so that no later effect plays on
    // a waiting one.
    _warps.clear();
    InGameObjectPoolManager::It().Warps.Clear(sceneObject(), isRestart);
    InGameObjectPoolManager::It().Signs.Clear(sceneObject(), isRestart);
}
