#pragma once
#include "base/Fields.h"
#include "social/platform/SNS.h"

/// A made-up player and his friends, "TestData/TestUser" in the package, told as the messenger would tell
/// them.
struct TestUser {
    struct FreindsInfo {
        std::string user_id, profile_image_url, nickname;
        bool is_allowed_message = false;

        void Fields(FieldList& f);
    };

    /// Read at the first call. Without the file it isn't enabled.
    static TestUser& Instance();
    /// Both give none while it isn't enabled, and an empty object for any platform but the messenger.
    static std::optional<Json> GetLocalUser();
    static std::optional<Json> GetFriendsList();
    /// The package can't be written.
    static void Save() {}

    void Fields(FieldList& f);

    bool enabled = false;
    SNS::EPlatform platform = SNS::EPlatform::STANDALONE;
    std::string nickname, country_iso, profile_image_url;
    bool is_allowed_message = false;
    std::string user_id, playerId, device_id, remainingInviteCount, remainingGroupMessageCount;
    /// Those who play, and those who can be invited.
    std::vector<FreindsInfo> app_friends_info, friends_info;
    std::string configAssetName;
};
