/*
 * Holds the player's characters, objects and chosen skins for the client, next to two helpers that
 * search the server's records. The first call of Instance fills the lists from ServerModel, so the
 * model should be loaded by then. The skins come from the preferences instead, and SetSkinData
 * writes them back as a whole after each change.
 */
#include "server/client/local/UserDataManager.h"
#include "engine/files/Preferences.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "server/client/model/ServerModel.h"

namespace {
/// [{"group":"2"}, …]
constexpr const char* SKINS = "SKIN";
} // namespace

Json UserDataManager::UserWorldCharacter::GetNode() const
{
    return Json()
        .Set("charId", characterId)
        .Set("pos", Json().Set("x", pos.x).Set("y", pos.y).Set("z", pos.z));
}

UserDataManager& UserDataManager::Instance()
{
    static UserDataManager instance;
    // The flag is set before Init runs, so a call of Instance from within Init would not start it
    // again.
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
    // Structures that are not enabled get no entry.
    for (const auto& [id, structure] : model.structure_stat_set)
        if (structure.enable)
            _userObjectList.push_back({id});
    _userSkinList.clear();
    LoadSkinData();
}

void UserDataManager::LoadSkinData()
{
    // Nothing was chosen yet when this is empty, and the list stays as it is.
    const std::string text = Preferences::GetText(SKINS);
    if (ExtensionMethod::IsNullOrEmpty(text))
        return;
    _userSkinList.clear();
    const Json choices = Json::Parse(text, "The chosen skins");
    // A damaged list goes, or it would be reported at every start.
    if (!choices.IsArray())
        Preferences::Delete(SKINS);
    for (const Json& choice : choices.Items()) {
        // Each object of the list becomes one entry: {"group":"2"} gives group "group" with skin
        // 2. If an object has several members, the last one wins.
        UserGroupSkin& entry = _userSkinList.emplace_back();
        for (const auto& [group, skin] : choice.Members())
            entry = {group, skin.Int()};
    }
}

void UserDataManager::SetSkinData(const std::string& inGroupId, int inSkinIndex)
{
    // A group without a choice gets its entry first, so that the loop below finds at least one. If
    // the stored list named a group twice, both entries take the new skin.
    if (!std::ranges::count(_userSkinList, inGroupId, &UserGroupSkin::groupId))
        _userSkinList.push_back({inGroupId});
    for (UserGroupSkin& entry : _userSkinList)
        if (entry.groupId == inGroupId)
            entry.skinIdx = inSkinIndex;

    Json choices = Json::Array();
    for (const UserGroupSkin& choice : _userSkinList)
        choices.Add(choice.GetNode());
    Preferences::Set(SKINS, choices.ToText());
}

const ServerDatas::UserFlag*
UserFlagExtension::Get(const OrderedMap<std::string, ServerDatas::UserFlag>& inFlags, std::string_view inKey)
{
    return inFlags.Find(inKey);
}

std::vector<ServerDatas::Item>
ItemExtension::GetArray(const OrderedMap<std::string, ServerDatas::Item>& inItems, EGROUP_KEY inGroup)
{
    std::vector<ServerDatas::Item> group;
    // The division drops the remainder, so a group's number is the first of its ids and the group
    // ends before twice that number. For a group of 300, the ids 300 to 599 pass, while 299 gives
    // 0 and 600 gives 2. The group's number may not be 0.
    for (const auto& [id, item] : inItems)
        if (item.item_id / int(inGroup) == 1)
            group.push_back(item);
    return group;
}
