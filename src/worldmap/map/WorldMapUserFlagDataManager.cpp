#include "worldmap/map/WorldMapUserFlagDataManager.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVExtension.h"
#include "server/client/local/UserDataManager.h"
#include "server/client/model/ServerModel.h"

namespace {
constexpr const char *ACTION_POINTS = "WORLD_MAP_ACTION_POINT_DATA",
                     *CAMERA_INDEX = "WORLD_MAP_ENTERANCE_CAMERA_INDEX",
                     *OPENING_AREA_ID = "WORLD_MAP_OPENING_AREA_ID", *BGM = "WORLD_MAP_BGM";
constexpr const char *ENABLED = "enabled", *SCRIPT_NAME = "script_name";

std::optional<TileIndexer> ReadCell(std::string_view inText)
{
    const auto parts = Text::Split(inText, ',');
    if (parts.size() < 2 || !Text::ToInt(parts[0]) || !Text::ToInt(parts[1]))
        return std::nullopt;
    return TileIndexer{*Text::ToInt(parts[0]), *Text::ToInt(parts[1])};
}
} // namespace

WorldMapUserFlagDataManager& WorldMapUserFlagDataManager::Instance()
{
    static WorldMapUserFlagDataManager manager;
    return manager;
}

void WorldMapUserFlagDataManager::Init()
{
    using EKey = ServerModel::EEventListenerKey;
    const ServerModel::Listener listener(this, &WorldMapUserFlagDataManager::ReceiveEvent<EKey>);
    ServerModel::Instance().RemoveEventListener(listener);
    ServerModel::Instance().AddEventListener(listener, EKey::user_flag_set);
    Parse(false);
}

void WorldMapUserFlagDataManager::Parse(bool inEmptyNode)
{
    const auto* flag = ServerModel::Instance().user_flag_set.Find(UserFlagExtension::WORLD_MAP_DATA);
    const Json data =
        flag && !inEmptyNode ? Json::Parse(flag->value, UserFlagExtension::WORLD_MAP_DATA) : Json();
    const auto text = [&](const char* inKey, std::string inDefault) {
        return data.Has(inKey) ? data[inKey].Text() : inDefault;
    };
    _actionPointDataDic.clear();
    for (const auto& [name, point] : data[ACTION_POINTS].Members())
        if (const auto cell = ReadCell(name))
            SetActionPointData(*cell, point[SCRIPT_NAME].Text(), point[ENABLED].Bool());
    _cameraIndex = MRVExtension::ConvertToVector2(
        text(CAMERA_INDEX, Services.SystemValue("world_camera_init_index").value_or("")));
    _openingAreaId = Text::ToInt(text(OPENING_AREA_ID, "1")).value_or(0);
    _music = text(BGM, "BGM_Town@bgm");
    _isDirty = false;
}

std::string WorldMapUserFlagDataManager::ToJsonString() const
{
    Json data;
    for (const auto& [cell, point] : _actionPointDataDic)
        data.At(ACTION_POINTS)
            .At(Text::Format("{0},{1}", cell.x, cell.y))
            .Set(ENABLED, point.Enabled)
            .Set(SCRIPT_NAME, point.ScriptName);
    data.Set(CAMERA_INDEX, Text::Format("{0},{1}", _cameraIndex.x, _cameraIndex.y));
    return data.Set(OPENING_AREA_ID, _openingAreaId).Set(BGM, _music).ToText();
}

void WorldMapUserFlagDataManager::SetOpeningAreaId(int inAreaId)
{
    _openingAreaId = inAreaId;
    _isDirty = true;
}

void WorldMapUserFlagDataManager::SetCameraIndex(Vec2 inCameraIndex)
{
    _cameraIndex = inCameraIndex;
    _isDirty = true;
}

void WorldMapUserFlagDataManager::SetBGM(std::string inClipAtGroup)
{
    _music = std::move(inClipAtGroup);
    _isDirty = true;
}

void WorldMapUserFlagDataManager::SetActionPointData(TileIndexer inIndexer, std::string inScriptName,
                                                     bool inEnabled)
{
    _actionPointDataDic[inIndexer] = {inIndexer, std::move(inScriptName), inEnabled};
    _isDirty = true;
}

void WorldMapUserFlagDataManager::RemoveActionPointData(TileIndexer inIndexer)
{
    _actionPointDataDic.erase(inIndexer);
    _isDirty = true;
}

std::vector<std::string>
WorldMapUserFlagDataManager::GetEnableActionPointScriptNames(const Rect& inCameraRect) const
{
    std::vector<std::string> names;
    for (const auto& [cell, point] : _actionPointDataDic)
        if (point.Enabled && inCameraRect.Contains(ExtensionMethod::ConvertToWorldPosition(cell, 0).XY()))
            names.push_back(point.ScriptName);
    return names;
}
