/*
 * Supplies a user and his friends from the settings, as JSON in the messenger's terms. Both
 * getters read the one Instance and answer in three ways: nothing when the user is switched off,
 * an empty object when the platform isn't Kakao, and otherwise the full data. Callers have to tell
 * the first two apart.
 */
#include "tools/test/TestUser.h"
#include "base/Log.h"
#include "foundation/settings/PackageSettings.h"

void TestUser::FreindsInfo::Fields(FieldList& f)
{
    f("user_id", user_id)("profile_image_url", profile_image_url)("nickname", nickname);
    f("is_allowed_message", is_allowed_message);
}

void TestUser::Fields(FieldList& f)
{
    f("enabled", enabled)("platform", platform)("nickname", nickname)("country_iso", country_iso);
    f("profile_image_url", profile_image_url)("is_allowed_message", is_allowed_message);
    f("user_id", user_id)("playerId", playerId)("device_id", device_id);
    f("remainingInviteCount", remainingInviteCount)("remainingGroupMessageCount", remainingGroupMessageCount);
    f("app_friends_info", app_friends_info)("friends_info", friends_info)("configAssetName", configAssetName);
}

TestUser& TestUser::Instance()
{
    // Read at the first call and kept until the program ends, so settings changed later are not
    // seen.
    static TestUser user = ReadSettings<TestUser>("TestData/TestUser");
    return user;
}

std::optional<Json> TestUser::GetLocalUser()
{
    const TestUser& user = Instance();
    if (!user.enabled) {
        Log::Error(
            Text::Format("TestUser::GetLocalUser()-> {0}", " TestUser 의 Instance.enabled 가 꺼져있습니다."));
        return std::nullopt;
    }
    if (user.platform != SNS::EPlatform::KAKAO) {
        constexpr const char* NAMES[] = {"STANDALONE", "KAKAO", "FACEBOOK", "LINE"};
        // The names are looked up by the enum's number, so their order has to follow EPlatform. A
        // value beyond the four is printed as its number.
        const size_t code = size_t(user.platform);
        Log::Error(Text::Format(
            "TestUser::GetlocalUser()->정의되지 않은 플랫폼 값이 설정되어 있어요. platform : {0}",
            code < std::size(NAMES) ? NAMES[code] : std::to_string(int(user.platform))));
        return Json::Object();
    }
    // The keys differ from the field names in places: device_id goes out as uuid, and user_id as
    // serviceUserId. The message flag is the text 1 or 0, not a boolean.
    return Json().Set("me", Json()
                                .Set("serviceUserId", user.user_id)
                                .Set("playerId", user.playerId)
                                .Set("nickname", user.nickname)
                                .Set("thumbnailImageUrl", user.profile_image_url)
                                .Set("isAllowedMessage", user.is_allowed_message ? "1" : "0")
                                .Set("countryISO", user.country_iso)
                                .Set("remainingInviteCount", user.remainingInviteCount)
                                .Set("remainingGroupMsgCount", user.remainingGroupMessageCount)
                                .Set("uuid", user.device_id));
}

static Json ListOf(const std::vector<TestUser::FreindsInfo>& inFriends)
{
    Json list = Json::Array();
    // Here the message flag is written as True or False, unlike the 1 or 0 of the user himself, so
    // the two forms can't be swapped. No friends give an empty array.
    for (const auto& each : inFriends)
        list.Add(Json()
                     .Set("serviceUserId", each.user_id)
                     .Set("nickname", each.nickname)
                     .Set("isAllowedMessage", each.is_allowed_message ? "True" : "False")
                     .Set("thumbnailImageUrl", each.profile_image_url));
    return list;
}

std::optional<Json> TestUser::GetFriendsList()
{
    const TestUser& user = Instance();
    // Nothing is logged here; GetLocalUser reports the same two cases.
    if (!user.enabled)
        return std::nullopt;
    if (user.platform != SNS::EPlatform::KAKAO)
        return Json::Object();
    // friends_info holds those who can still be invited, app_friends_info those who are registered
    // already.
    return Json()
        .Set("recommendedInvitableFriends", ListOf(user.friends_info))
        .Set("registeredFriends", ListOf(user.app_friends_info));
}
