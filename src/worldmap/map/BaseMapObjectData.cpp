#include "worldmap/map/BaseMapObjectData.h"
#include "foundation/helpers/MRVCommon.h"

namespace {
Vec2 ReadPoint(const Json& inObject)
{
    return {inObject["x"].Float(), inObject["y"].Float()};
}
} // namespace

BaseMapObjectData::BaseMapObjectData(const Json& inEntry)
    : Name(inEntry["name"].Text()), AssetbundleName(inEntry["assetbundle_name"].Text()),
      Index(MapFile::ReadCell(inEntry["index"])), DepthIndex(MapFile::ReadCell(inEntry["depth_index"])),
      DetailPosition(ReadPoint(inEntry["detail_position"])),
      MissionUIPosition(ReadPoint(inEntry["mission_ui_position"])),
      Interactable(inEntry["interactable"].Bool()), Areas(MapFile::ReadNamedCells(inEntry["areas"])),
      IsIgnoreLandingPoint(inEntry["isIgnoreLandingPoint"].Bool()),
      LoadingPriority(inEntry["loading_priority"].Int()), _resourceName(inEntry["resource_name"].Text())
{
    if (inEntry.Has("destination_position"))
        DestPosition = ReadPoint(inEntry["destination_position"]) + Vec2{float(Index.x), float(Index.y)};
    const Json& edge = inEntry["edge"];
    Edge = {edge["x"].Float(), edge["y"].Float(), edge["w"].Float(), edge["h"].Float()};
    for (const Json& script : inEntry["scripts"].Items()) {
        const std::string& animation = script["animation_name"].Text();
        ScriptData[animation] = {animation, script["script_name"].Text(), script["popup_name"].Text(),
                                 FromJson<ECharacterType>(script["with_character_type"])};
    }
}

std::string BaseMapObjectData::ResourceName() const
{
    return MRVCommon::IsSDMode() ? _resourceName + POSTFIX_SD : _resourceName;
}

Rect BaseMapObjectData::WorldRect() const
{
    return Matrix{.at = ExtensionMethod::ConvertToWorldPosition(Index, 0) + DetailPosition}.Around(Edge);
}
