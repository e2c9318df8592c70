/*
 * Covers gully cells with their own tiles and switches the changeable ones between dry and full.
 * `Init` builds the tiles and remembers those of gullies that start without water. `FillGully`
 * starts all of these together and counts their answers; the last one calls the caller back. The
 * detection at the end works apart from this, on the ground types alone.
 */
#include "puzzle/objects/water/GullyPainter.h"
#include "base/Lists.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/WaterwayData.h"
#include "puzzle/objects/WeatherManager.h"
#include "puzzle/objects/water/FloatingObjectManager.h"
#include "puzzle/objects/water/GullyTile.h"
#include "puzzle/objects/water/WayShapePainter.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/session/StageSound.h"

void GullyPainter::Init()
{
    for (const GullyData& gully : *StageDataManager::It().StageData.GullyDataList)
        for (int index : gully.Indice) {
            const Ref<BoardTile> ground = LayerManager::It().BoardLayer->GetBoardTileAt(index);
            if (!ground)
                continue;
            const auto tile = InGameObjectPoolManager::It().GullyTiles.Get(ground->sceneObject());
            tile->Init(index, WayShapePainter::DrawStaticWay(index, gully.Indice, ground->Type),
                       EBoardTileTypeUtil::IsWaterGully(ground->Type));
            // The gully tile hangs on the ground tile and is drawn in its place.
            ground->Renderer()->SetSprite(nullptr);
            if (!gully.StartWithWater)
                _gullyTiles.push_back(tile);
        }
}

void GullyPainter::FillGully(Callback<> inCallback)
{
    // Without tiles nothing would count down, and the caller would wait for ever.
    if (_gullyTiles.empty())
        return inCallback();
    _onCallback = std::move(inCallback);
    // Set before the loop, because a tile could answer while the others are still being started.
    // With five tiles, the fifth answer ends the filling.
    _effectDisplayedCount = GetGullyIndexCount();
    for (const Ref<GullyTile>& tile : _gullyTiles)
        UpdateGully(tile, WeatherManager::It().IsRaining());
    StageSound::Play("Block_Gully_Fill");
}

void GullyPainter::UpdateGully(Ref<GullyTile> inTile, bool isRaining)
{
    const int index = inTile->Index();
    const Callback<> onDone = {this, &GullyPainter::OnDrawWater};
    // The rules get the new ground at once, before the water is seen to change.
    BoardTileManager::It().SetTypeAt(index, isRaining ? EBoardTileType::WATER_GULLY_START
                                                      : EBoardTileType::GULLY_START);
    // When it fills, the steps follow each other: the water opens, then idles, then the pad rises
    // and reports. When it drains, the pad sinks beside the water, and only the water's end effect
    // reports.
    if (isRaining)
        return inTile->DisplayWaterOpenEffect({this, [=] {
                                                   inTile->DisplayIdleEffect();
                                                   FloatingObjectManager::It().SetWet(index, onDone);
                                               }});
    FloatingObjectManager::It().SetDry(index);
    inTile->DisplayWaterEndEffect(onDone);
}

void GullyPainter::OnDrawWater()
{
    if (--_effectDisplayedCount == 0)
        _onCallback();
}

// ---- For the level editor

static void AddIndex(int inIndex, int inType, std::vector<int>& outResult)
{
    // Entered before its neighbours are visited: the result is also the record of visited cells,
    // and without it two neighbours would call each other endlessly.
    outResult.push_back(inIndex);
    std::vector<int> around;
    IndexUtil::GetCross4Indice(inIndex, around);
    // Three gully cells of one type in a row, asked from the middle, give the middle first and
    // then the outer two. A type that is no gully stops here with the one cell.
    for (int index : around)
        if (EBoardTileTypeUtil::IsGully(inType) && BoardTileManager::It().GetTypeAt(index) == inType &&
            !Lists::Has(outResult, index))
            AddIndex(index, inType, outResult);
}

std::vector<int> StaticWayFinder::Detect(int inIndex)
{
    std::vector<int> result;
    if (const int type = BoardTileManager::It().GetTypeAt(inIndex); type >= EBoardTileType::NORMAL)
        AddIndex(inIndex, type, result);
    return result;
}
