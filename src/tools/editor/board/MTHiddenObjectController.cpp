/*
 * Keeps hand-hidden creatures in step in three places: the level record, the list of placed
 * objects and their markers in the scene. Placing checks bounds, ground and overlap before it
 * writes, so a refused object changes none of the three. Loading runs the other way, from the
 * record to the list and the markers, and expects the list to be empty.
 */
#include "tools/editor/board/MTHiddenObjectController.h"
#include "base/Lists.h"
#include "engine/Template.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/goals/HiddenVeskoObject.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTLogManager.h"
#include "tools/editor/board/MTCellController.h"
#include "tools/editor/panels/MTMissionTypeSettingLayer.h"

COMPONENT(MTHiddenObject);

void MTHiddenObjectController::SetObject(int inIndex, int inType, int inWidth, int inHeight)
{
    if (inType == EHiddenObjectType::NOT_DEFINED)
        RemoveObject(inIndex);
    else
        AddObject({inIndex, inType, inWidth, inHeight});
}

void MTHiddenObjectController::AddObject(const HiddenObjInfo& inObject)
{
    if (!IsOnBoard(inObject))
        return;
    StageData& level = Editor::Level();
    const std::vector<int> indice = inObject.GetOccupiedIndice();
    // One covered cell that is neither normal ground nor ice refuses the whole object.
    for (const int index : indice)
        if (const int tile = level.GetBoardDataAt(index);
            tile != EBoardTileType::NORMAL && !EBoardTileTypeUtil::IsIceTile(tile))
            return MTLogManager::It().LogError("Not supported position");
    // An overlap with a placed object is refused without a message.
    if (std::ranges::any_of(indice, [this](int index) { return Covering(index) != _placed.end(); }))
        return;

    level.HiddenObjData.AddPredefinedObj(inObject);
    level.HiddenObjData.AddHiddenObject(inObject.Type);
    DrawObject(inObject);
    MTLogManager::It().Clear();
    Editor::Goals().FollowHiddenObjects(inObject.Type);
}

void MTHiddenObjectController::RemoveObject(int inIndex)
{
    const auto found = Covering(inIndex);
    if (found == _placed.end())
        return;
    // A copy, because the erase below ends the entry, while the record and the goals still need
    // its data.
    const HiddenObjInfo object = found->info;
    found->marker->Clear();
    _placed.erase(found);
    Editor::Level().HiddenObjData.RemovePredefinedObj(object);
    Editor::Goals().FollowHiddenObjects(object.Type);
}

void MTHiddenObjectController::UpdateHiddenObject()
{
    // Appends without looking at what is listed, so a second call without Clear would list and
    // draw each object twice.
    for (const auto& [type, objects] : Editor::Level().HiddenObjData.GetPredefinedObjects())
        for (const HiddenObjInfo& object : objects)
            if (IsOnBoard(object))
                DrawObject(object);
}

void MTHiddenObjectController::Clear()
{
    for (const Placed& each : std::exchange(_placed, {}))
        each.marker->Clear();
}

bool MTHiddenObjectController::IsOnBoard(const HiddenObjInfo& inObject)
{
    // Compares the size with the room left from the corner. With 9 columns, index 16 lies in
    // column 7 and leaves 2, so a width of 2 fits and 4 does not.
    return IsCell(inObject.Index) && inObject.Width > 0 && inObject.Height > 0 &&
           inObject.Width <= COLUMN_COUNT - inObject.Index % COLUMN_COUNT &&
           inObject.Height <= ROW_COUNT - inObject.Index / COLUMN_COUNT;
}

std::vector<MTHiddenObjectController::Placed>::iterator MTHiddenObjectController::Covering(int inIndex)
{
    // The iterator holds only until the list changes.
    return std::ranges::find_if(
        _placed, [=](const Placed& each) { return Lists::Has(each.info.GetOccupiedIndice(), inIndex); });
}

void MTHiddenObjectController::DrawObject(const HiddenObjInfo& inObject)
{
    SceneObject& marker = *Template::Instantiate("Prefabs/MapTool/Cells/HiddenObject", _container);
    HiddenObjectPainter::SetPosition(marker.transform(), inObject.Index, inObject.Width, inObject.Height);
    _placed.push_back({inObject, marker.GetComponent<MTHiddenObject>()});
    MTCellController::SetLayerAlpha(Editor::Cells().BoardCellList(), MTHiddenObject::GROUND_ALPHA);
}
