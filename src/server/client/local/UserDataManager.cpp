#include "server/client/local/UserDataManager.h"
#include "engine/files/Preferences.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "server/client/model/ServerModel.h"

namespace {
/// [{"group":"2"}, …]
constexpr const char* SKINS = "SKIN";
} // namespace

UserDataManager& UserDataManager::Instance()
{
    static UserDataManager instance;
    if (!std::exchange(instance._isInited, true))
        instance.Init();
    return instance;
}

void UserDataManager::Init()
{
    const ServerModel& model = ServerModel::Instance();
    _userCharacterList.clear();
    for (const auto& [id, character] : model.character_set)
        _userCharacterList.push_back({id, {}});
    _userObjectList.clear();
    for (const auto& [id, structure] : model.structure_stat_set)
        if (structure.enable)
            _userObjectList.push_back(id);
    LoadSkinData();
}

void UserDataManager::LoadSkinData()
{
    _userSkinList.clear();
    const std::string text = Preferences::GetText(SKINS);
    if (ExtensionMethod::IsNullOrEmpty(text))
        return;
    const Json choices = Json::Parse(text, "The chosen skins");
    for (const Json& choice : choices.Items())
        for (const auto& [group, skin] : choice.Members())
            _userSkinList.push_back({group, skin.Int()});
}

void UserDataManager::SetSkinData(const std::string& inGroupId, int inSkinIndex)
{
    const auto known = std::ranges::find(_userSkinList, inGroupId, &UserGroupSkin::groupId);
    if (known == _userSkinList.end())
        _userSkinList.push_back({inGroupId, inSkinIndex});
    else
        known->skinIdx = inSkinIndex;

    Json choices = Json::Array();
    for (const auto& [group, skin] : _userSkinList)
        choices.Add(Json().Set(group, skin));
    Preferences::Set(SKINS, choices.ToText());
}

std::vector<ServerDatas::Item>
ItemExtension::GetArray(const OrderedMap<std::string, ServerDatas::Item>& inItems, EGROUP_KEY inGroup)
{
    std::vector<ServerDatas::Item> group;
    for (const auto& [id, item] : inItems)
        if (item.item_id / int(inGroup) == 1)
            group.push_back(item);
    return group;
}
