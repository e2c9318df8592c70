/*
 * Floods cells with sea, turns the ground beside them into shoreline, and takes the seals that the
 * water reaches. `AttackAt` starts the effect and the removal of a seal, and after a delay
 * `Spread` changes the ground. A side with a seal is attacked in turn, so the flood runs on
 * through connected seals and stops where there are none. `RemoveSeal` counts a seal once, and
 * `Dive` then leads to its removal from the board.
 */
#include "puzzle/objects/water/SealSeaController.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBlockRemovalType.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/objects/water/SealSeaTile.h"
#include "puzzle/objects/water/WayShapePainter.h"
#include "puzzle/presentation/effects/BoardEffector.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/removal/BlockRemovalManager.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"

using namespace EBoardTileType;

namespace {
bool IsSea(int inIndex)
{
    return BoardTileManager::It().GetTypeAt(inIndex) == SEAL_SEA_START;
}

bool HasSealAt(int inIndex)
{
    return LayerManager::It().BlockLayer->GetBlockTypeAt(inIndex) == EBlockType::SEAL;
}

/// For the rules and for the picture.
Ref<BoardTile> SetGround(int inIndex, int inType)
{
    BoardLayer& layer = *LayerManager::It().BoardLayer;
    // Asked for first, since the cell may have no tile yet and the next line needs one.
    layer.AddBoardTileAt(inIndex);
    layer.GetBoardTileAt(inIndex)->Type = inType;
    BoardTileManager::It().SetTypeAt(inIndex, inType);
    return layer.GetBoardTileAt(inIndex);
}
} // namespace

void SealSeaController::Init()
{
    for (int index = 0; index < CELL_COUNT; ++index)
        if (IsSea(index))
            InitSeaTile(index);
        else if (BoardTileManager::It().GetTypeAt(index) == SEAL_SHORELINE)
            SeaTileAt(index).DrawShoreline(false);
}

// ---- The flood

void SealSeaController::AttackAt(int inIndex, float inDelayTime)
{
    StageRun::Later(inDelayTime, {this, [=, this] { AttackAt(inIndex); }});
}

void SealSeaController::AttackAt(int inIndex)
{
    // Cells that can hold no block are left alone, and so is a cell with a pretzel.
    if (!BoardTileManager::It().IsBlockPlaceablePosition(inIndex) || LiveBoard::It().HasPretzelAt(inIndex))
        return;
    LayerManager::It().BoardLayer->Effector().DisplaySeaWaterEffect(inIndex);
    if (HasSealAt(inIndex))
        RemoveSeal(inIndex);
    // Until `Spread` runs, the cell keeps its old ground, so a second attack can still reach it in
    // the meantime.
    StageRun::Later(DELAY_TIME_TO_CHANGE_TILE, {this, [=, this] { Spread(inIndex); }});
}

void SealSeaController::Spread(int inIndex)
{
    ChangeToSeaTile(inIndex);
    std::vector<int> sides;
    IndexUtil::GetCross4Indice(inIndex, sides);
    // If all four sides are normal ground and one holds a seal, that one is attacked and the other
    // three become shoreline. By the time the seal's cell spreads, this one is sea and is not
    // attacked back.
    for (int side : sides)
        if (CanChangeToShoreline(side))
            HasSealAt(side) ? AttackAt(side) : ChangeToShorelineTile(side);
}

bool SealSeaController::CanChangeToShoreline(int inIndex) const
{
    // Sea and shoreline are no longer `NORMAL`, so no cell is changed twice from here and the
    // flood comes to an end.
    return BoardTileManager::It().GetTypeAt(inIndex) == NORMAL;
}

void SealSeaController::ChangeToSeaTile(int inIndex)
{
    if (!IsCell(inIndex))
        return;
    SetGround(inIndex, SEAL_SEA_START);
    InitSeaTile(inIndex);
    // The shape of a sea tile depends on the sea around it, so neighbours that are already sea
    // have to be drawn again.
    for (int neighbour : IndexUtil::GetAdjacentIndice(inIndex))
        if (IsSea(neighbour))
            InitSeaTile(neighbour);
    StageSound::Play("Block_Seal_Tile");
}

void SealSeaController::ChangeToShorelineTile(int inIndex)
{
    const Ref<BoardTile> ground = SetGround(inIndex, SEAL_SHORELINE);
    LayerManager::It().BoardLayer->Effector().DisplaySeaShorlineEffect(inIndex, {this, [=] {
                                                                                     // The cell may have been flooded during the effect.
                                                                                     // Drawing the ground then would bring back the
                                                                                     // sprite that `InitSeaTile` took away.
                                                                                     if (!IsSea(inIndex))
                                                                                         ground->Draw();
                                                                                 }});
}

void SealSeaController::InitSeaTile(int inIndex)
{
    std::vector<int> sea = IndexUtil::GetAdjacentIndice(inIndex);
    // Only the neighbours that are sea now are left, and they decide the shape.
    std::erase_if(sea, std::not_fn(IsSea));
    SeaTileAt(inIndex).DrawSea(WayShapePainter::DrawStaticWay(inIndex, sea, SEAL_SEA_START));
    LayerManager::It().BoardLayer->GetBoardTileAt(inIndex)->Renderer()->SetSprite(nullptr);
}

SealSeaTile& SealSeaController::SeaTileAt(int inIndex)
{
    // Made at first need and kept for the cell, so a shoreline tile from `Init` is used again when
    // the sea comes. The cell must have a board tile, on which it hangs.
    if (!_seaTiles[inIndex])
        _seaTiles[inIndex] = InGameObjectPoolManager::It().SealSeaTiles.Get(
            LayerManager::It().BoardLayer->GetBoardTileAt(inIndex)->sceneObject());
    return *_seaTiles[inIndex];
}

// ---- Seals

void SealSeaController::RemoveSeal(int inIndex)
{
    // Two flooded neighbours can attack the same seal before its ground changes; without this mark
    // it would count twice for the goal.
    if (_removedSealIndice.test(inIndex))
        return;
    _removedSealIndice.set(inIndex);
    // Only the data changes here. The goal panel follows in `SealBlock::Remove`, through
    // `UpdateLazyMissionUI`.
    MissionManager::It().UpdateLazyMissionData(EBlockType::SEAL);
    // The move lasts until it has dived, also when no goal waits for it.
    LayerManager::It().BlockLayer->GetBlockAt(inIndex)->IsGettingAttack = true;
    StageRun::Later(DELAY_TIME_TO_REMOVE_SEAL, {this, [=, this] { Dive(inIndex); }});
}

void SealSeaController::Dive(int inIndex)
{
    Block& seal = *LayerManager::It().BlockLayer->GetBlockAt(inIndex);
    // It dives in the effect layer, with its local place kept. The next line leaves it only x and
    // y, without the depth it had among the blocks.
    seal.sceneObject().SetParent(LayerManager::It().EffectLayer->sceneObject(), EKeep::LOCAL);
    seal.transform().SetLocalPosition(seal.transform().LocalPosition().XY());
    seal.AnimateBlock(
        EBlockAnimationType::DIVE,
        {this, [=] { BlockRemovalManager::It().RemoveAt(inIndex, EBlockRemovalType::REMOVE_SEAL); }});
    StageSound::Play("Block_Seal_Remove");
}
