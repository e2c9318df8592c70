/*
 * Turns the editor's records into JSON entries, with cells written through one shared helper.
 */
#include "tools/map/WorldMapEditorRecords.h"

namespace {
Json CellOf(TileIndexer inCell)
{
    return Json::Object().Set("x", inCell.x).Set("y", inCell.y);
}
} // namespace

Json BaseWorldMapEditorContainerAnimationScriptPair::ToJson() const
{
    return Json::Object()
        .Set("popup_name", _popupName)
        .Set("script_name", _scriptName)
        .Set("animation_name", _animationName)
        .Set("with_character_type", NameOf(_withCharacterType));
}

Json WorldMapEditorPolygon::ToJson() const
{
    Json cells = Json::Array();
    for (const TileIndexer cell : indexList)
        cells.Add(CellOf(cell));
    // "Idle_1,Idle_2" becomes two names. The cells keep the order of indexList.
    return Json::Object().Set("names", Json::ArrayOf(Text::Split(_areaNames, ','))).Set("indexes", cells);
}

Json WorldMapEditorPolygonDirection::ToJson() const
{
    // The direction goes out as the enum's number, so reordering its values would change what is
    // written.
    return Json::Object().Set("index", CellOf(index)).Set("direction", int(_direction));
}
