/*
 * Lays a pooled tile over the ground of each waterway cell and later switches the rain-fed ones
 * between wet and dry. Init chooses shapes and starting water, and keeps the tiles that depend on
 * rain. DrawWaterway starts the change on these and counts down as they finish, then calls back.
 * Calls must not overlap, as they share one counter and one callback.
 */
#include "puzzle/objects/water/WaterwayPainter.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/WaterwayData.h"
#include "puzzle/level/WeatherData.h"
#include "puzzle/objects/WeatherManager.h"
#include "puzzle/objects/water/FloatingObjectManager.h"
#include "puzzle/objects/water/WaterWayTile.h"
#include "puzzle/objects/water/WayShapePainter.h"
#include "puzzle/session/StageSound.h"

void WaterwayPainter::Init()
{
    const StageData& level = StageDataManager::It().StageData;
    // A level without rainy turns is not dry by this test, so even its rain-dependent ways start
    // with water.
    const bool isDry = level.WeatherData->hasRainyTurn() && !level.WeatherData->IsRaningNow();
    for (const WaterwayData& way : *level.WaterwayDataList)
        for (int place = 0; place < int(way.Way.size()); ++place) {
            const BoardTile& ground = *LayerManager::It().BoardLayer->GetBoardTileAt(way.Way[place]);
            const auto tile = InGameObjectPoolManager::It().WaterWayTiles.Get(ground.sceneObject());
            tile->Init(way.Way[place],
                       WayShapePainter::DrawFlowingWay(place, way.Way, ground.Type, way.IsCircularWay),
                       !(way.IsDependentOnRain && isDry));
            // The way tile brings its own bed, so the ground's picture is taken away; its type was
            // needed just above to choose the shape.
            ground.Renderer()->SetSprite(nullptr);
            if (way.IsDependentOnRain)
                _waterWayTiles.push_back(tile);
        }
}

int WaterwayPainter::GetWaterwayIndexCount()
{
    // Dry ways count too, unlike in WaterwayController::GetAllFlowingBlockCount.
    int count = 0;
    for (const WaterwayData& way : *StageDataManager::It().StageData.WaterwayDataList)
        count += int(way.Way.size());
    return count;
}

void WaterwayPainter::DrawWaterway(Callback<> inCallback)
{
    if (_waterWayTiles.empty())
        return inCallback();
    _onCallback = std::move(inCallback);
    // The full count is set before the loop, because a motion that can't be played ends at once
    // and would otherwise count down from a wrong number.
    _effectDisplayedCount = int(_waterWayTiles.size());
    for (const Ref<WaterWayTile>& tile : _waterWayTiles)
        UpdateWaterWay(*tile, WeatherManager::It().IsRaining());
    StageSound::Play("Block_Gully_Fill");
}

void WaterwayPainter::UpdateWaterWay(WaterWayTile& inTile, bool isRaining)
{
    const int index = inTile.Index();
    const Callback<> onDone = {this, &WaterwayPainter::OnDrawDynamicWay};
    // When it rains, the water comes first and the pads follow; the cell is done when SetWet calls
    // back. When it dries, the pads are told first, and the cell is done when the water's closing
    // motion ends.
    if (isRaining)
        return inTile.DisplayCreateFlowingWayEffect(
            {this, [=] { FloatingObjectManager::It().SetWet(index, onDone); }});
    FloatingObjectManager::It().SetDry(index);
    inTile.DisplayFlowingWayEndEffect(onDone);
}

void WaterwayPainter::OnDrawDynamicWay()
{
    if (--_effectDisplayedCount == 0)
        _onCallback();
}
