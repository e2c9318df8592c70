/*
 * Keeps the list of pads and finds them by cell. `Init` fills the list from the level and `Clear`
 * gives it back to the pool. Waterways move pads through `Drift`, and `ArriveAt` writes the new
 * cell only when the pad gets there. Dry channels sink their pads and wet ones raise them, but a
 * sunk pad stays in the list, so that it can be found again.
 */
#include "puzzle/objects/water/FloatingObjectManager.h"
#include "base/Lists.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBoardObjectType.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/WaterwayData.h"
#include "puzzle/level/WeatherData.h"
#include "puzzle/objects/FacilityManager.h"
#include "puzzle/objects/water/Drift.h"
#include "puzzle/objects/water/FloatingObject.h"
#include "puzzle/objects/water/WaterwayController.h"

FloatingObjectManager& FloatingObjectManager::It()
{
    static FloatingObjectManager manager;
    return manager;
}

bool FloatingObjectManager::StartsDry(const StageData& inLevel, int inIndex)
{
    // Rain at the level's turn count fills every channel, so it is asked before the kind of
    // channel.
    if (inLevel.WeatherData->IsRainingOn(inLevel.TurnCount))
        return false;
    // A waterway is decided here and is not looked up among the gullies. It is dry only if it
    // depends on rain and the level has a rainy turn; otherwise no rain would ever fill it.
    if (const WaterwayData* way = inLevel.GetWaterwayData(inIndex))
        return way->IsDependentOnRain && inLevel.WeatherData->hasRainyTurn();
    return EBoardTileTypeUtil::IsGully(inLevel.GetBoardDataAt(inIndex)) &&
           std::ranges::none_of(*inLevel.GullyDataList, [=](const GullyData& gully) {
               // One gully that starts with water and lists the cell is enough to make it wet.
               return gully.StartWithWater && Lists::Has(gully.Indice, inIndex);
           });
}

void FloatingObjectManager::Init()
{
    const StageData& level = StageDataManager::It().StageData;
    _floatingObjects.clear();
    for (const auto& [index, type] : *level.FloatingData) {
        if (type < EFloatingObjectType::WATER_LEAF)
            continue;
        const Ref<FloatingObject> pad = _floatingObjects.emplace_back(CreateFloatingObjectAt(index, type));
        // `IsEmptyAt` finds the pad through the list and reads `Sinked`, so the pad has to be
        // listed and marked before its visibility is set.
        pad->Sinked = StartsDry(level, index);
        pad->sceneObject().SetActive(!IsEmptyAt(index));
    }
}

Ref<FloatingObject> FloatingObjectManager::CreateFloatingObjectAt(int inIndex, int inType)
{
    const auto pad = InGameObjectPoolManager::It().FloatingObjects.Get(
        LayerManager::It().BoardLayer->FloatingObjectContainer(),
        {Coordinate::ToBlockPosition(inIndex), Drift::DEPTH});
    // The new pad is not entered in `_floatingObjects`; `Init` does that itself, and other callers
    // get a pad that the lookups by cell do not find.
    pad->Init(inIndex, inType);
    pad->Draw();
    return pad;
}

void FloatingObjectManager::Clear(bool isRestart)
{
    auto& pool = InGameObjectPoolManager::It().FloatingObjects;
    // The list is emptied first, so no lookup finds a pad that is already back in the pool.
    for (const Ref<FloatingObject>& pad : std::exchange(_floatingObjects, {}))
        pool.Push(pad);
    if (!isRestart)
        pool.Release();
}

Ref<FloatingObject> FloatingObjectManager::GetFloatingObjectAt(int inIndex) const
{
    for (const Ref<FloatingObject>& pad : _floatingObjects)
        if (pad->Index == inIndex)
            return pad;
    return nullptr;
}

int FloatingObjectManager::GetTypeAt(int inIndex) const
{
    const Ref<FloatingObject> pad = GetFloatingObjectAt(inIndex);
    return pad ? pad->Type : -1;
}

bool FloatingObjectManager::IsEmptyAt(int inIndex) const
{
    const Ref<FloatingObject> pad = GetFloatingObjectAt(inIndex);
    // A pad that is sunk or of an empty type counts like no pad at all.
    return IsCell(inIndex) && (!pad || pad->Sinked || EFloatingObjectTypeUtil::IsEmptyType(pad->Type));
}

// ---- On a waterway

void FloatingObjectManager::MoveFloatingObject(int inSrcIndex, int inDstIndex, float inSeconds)
{
    const Ref<FloatingObject> pad = GetFloatingObjectAt(inSrcIndex);
    // A pad going from cell 10 to 11 is still found at 10, with `IsMoving` set, until it arrives.
    if (pad)
        pad->IsMoving = true;
    Drift::Flow(pad, {Coordinate::ToBlockPosition(inDstIndex), Drift::DEPTH}, inSeconds,
                ArriveAt(pad, inDstIndex));
}

void FloatingObjectManager::SinkRiseFloatingObject(int inSinkingIndex, int inRisingIndex, float inSeconds)
{
    const Ref<FloatingObject> pad = GetFloatingObjectAt(inSinkingIndex);
    Drift::SinkRise(pad, inRisingIndex, inSeconds, ArriveAt(pad, inRisingIndex));
}

Callback<> FloatingObjectManager::ArriveAt(Ref<FloatingObject> inPad, int inIndex)
{
    return {this, [=] {
                // The pad itself is captured, not looked up again, because by then another pad may
                // answer to the old cell. The controller is told in either case, so a move without
                // a pad also counts as finished.
                if (inPad) {
                    inPad->Index = inIndex;
                    inPad->IsMoving = false;
                }
                FacilityManager::It().WaterwayController()->OnObjectMoved(EInGameLayerType::BOARD);
            }};
}

// ---- The water goes, and comes back

void FloatingObjectManager::SetDry(int inIndex)
{
    if (!IsEmptyAt(inIndex))
        GetFloatingObjectAt(inIndex)->Sink({this, [=] {
                                                // Obstacle and block go under at the trigger of the
                                                // "Close" animation, while the pad is still visible.
                                                LayerManager::It().ObstacleLayer->Sink(inIndex);
                                                LayerManager::It().BlockLayer->Sink(inIndex);
                                            }});
}

void FloatingObjectManager::SetWet(int inIndex, Callback<> inCallback)
{
    const Ref<FloatingObject> pad = GetFloatingObjectAt(inIndex);
    if (pad && EFloatingObjectTypeUtil::HasAnimator(pad->Type))
        pad->Rise(std::move(inCallback));
    else
        inCallback();
}
