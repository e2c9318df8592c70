#pragma once
#include "base/Event.h"
#include "base/Json.h"
#include "engine/Geometry.h"
#include "server/data/records/Account.h"
#include "server/data/records/Items.h"

/// Who and what stands in the player's world, and how it looks, as this device saw it last. It begins with
/// what the server told at the log-in, so nobody may ask before. The choice of skins is kept over restarts.
class UserDataManager {
public:
    struct UserWorldCharacter {
        std::string characterId;
        Vec3 pos;
        Json GetNode() const;
        std::string ToString() const { return GetNode().ToText(); }
    };
    /// `skinIdx` is the layer that shows the skin.
    struct UserGroupSkin {
        std::string groupId;
        int skinIdx = -1;
        Json GetNode() const { return Json().Set(groupId, skinIdx); }
        std::string ToString() const { return GetNode().ToText(); }
    };
    struct UserWorldObject {
        std::string objectId;
        Json GetNode() const { return Json().Set("objectId", objectId); }
        std::string ToString() const { return GetNode().ToText(); }
    };

    static UserDataManager& Instance();
    /// From the player's records as they are now.
    void Init();
    /// The next who asks gets what the server told.
    void ResetData() { _isInited = false; }

    const std::vector<UserWorldCharacter>& UserCharacterList() const { return _userCharacterList; }
    const std::vector<UserWorldObject>& UserObjectList() const { return ObjectListAsked(), _userObjectList; }
    /// Raised when somebody asks for the list of objects: the town makes it only then.
    Event<> ObjectListAsked;
    const std::vector<UserGroupSkin>& UserSkinList() const { return _userSkinList; }

    void SetCharacterList(std::vector<UserWorldCharacter> inList) { _userCharacterList = std::move(inList); }
    void SetWorldObjectList(std::vector<UserWorldObject> inList) { _userObjectList = std::move(inList); }
    void SetSkinData(const std::string& inGroupId, int inSkinIndex);
    /// Takes the choices that the device has kept, if there are any.
    void LoadSkinData();
    /// A stage has ended; nothing here depends on stages.
    void ClearStage() {}

private:
    bool _isInited = false;
    std::vector<UserWorldCharacter> _userCharacterList;
    std::vector<UserWorldObject> _userObjectList;
    std::vector<UserGroupSkin> _userSkinList;
};

/// The names of what the game keeps at the server for a player: see `UserFlag`.
namespace UserFlagExtension {
constexpr const char *UPDATED_BY_ADMIN = "updated_by_admin",
                     *MISSION_UPDATED_BY_ADMIN = "mission_updated_by_admin",
                     *HOTTIME_ROULETTE_UPDATE_DATE = "HOTTIME_ROULETTE_UPDATE_DATE",
                     *WORLD_MAP_DATA = "WORLD_MAP_DATA", *CURRENT_APPREVIEW_COUNT = "CURRENT_APPREVIEW_COUNT";

/// Of the model's `user_flag_set`; nullptr when the player has no such flag.
const ServerDatas::UserFlag* Get(const OrderedMap<std::string, ServerDatas::UserFlag>& inFlags,
                                 std::string_view inKey);
} // namespace UserFlagExtension

namespace EUserFlag {
constexpr const char *EVENT_COLLECT_WAFFLE_REWARD_COUNT = "EVENT_COLLECT_WAFFLE_REWARD_COUNT",
                     *TODAY_INVITE_COUNT = "TODAY_INVITE_COUNT";
}

namespace ItemExtension {
/// A group holds the item ids from its key up to twice the key.
enum class EGROUP_KEY {
    PAYMENT_ITEM = 3000,
    HIDDEN_SEARCH_VESKO = 4000,
    CONTINUE = 10000,
    INFINITY_HEART = 20000,
};
std::vector<ServerDatas::Item> GetArray(const OrderedMap<std::string, ServerDatas::Item>& inItems,
                                        EGROUP_KEY inGroup);
} // namespace ItemExtension
