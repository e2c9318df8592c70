#pragma once
#include "social/platform/SNS.h"

/// The keys of users in JSON.
namespace EKakaoUserKey {
constexpr const char *Me = "me", *RegisteredFriends = "registeredFriends",
                     *InvitableFriends = "invitableFriends",
                     *RecommendedInvitableFriends = "recommendedInvitableFriends",
                     *ServiceUserId = "serviceUserId", *UserId = "userId", *PlayerId = "playerId",
                     *Nickname = "nickname", *ThumbnailImageUrl = "thumbnailImageUrl",
                     *ThumbnailUrl = "thumbnailUrl", *Carrier = "carrier",
                     *IsAllowedMessage = "isAllowedMessage", *KakaoTalkOS = "kakaoTalkOS",
                     *SupportedDevice = "supportedDevice", *CountryISO = "countryISO", *Uuid = "uuid",
                     *RemainingInviteCount = "remainingInviteCount",
                     *RemainingGroupMsgCount = "remainingGroupMsgCount";
}

/// The game's message templates at the messenger.
namespace EKakaoMsgType {
constexpr const char *INVITE = "5811", *HEART_SEND_1 = "5812", *HEART_SEND_2 = "5813",
                     *HEART_REQUEST_1 = "5814";
}

namespace Kakao::EErrorCode {
constexpr int InternalErrorException = -1, IllegalParamException = -2, BlockedException = -4,
              AccessDenied = -5, ApiLimitExceed = -10, NotRegisteredUserException = -101,
              AlreadyRegistered = -102, NotExistKakaoAccount = -103, NotExistUserPropertyKey = -201,
              NotExistAppException = -301, InvalidTokenException = -401, InvalidScope = -402,
              NotRegisteredOrigin = -403, RequiredAgeVerification = -405, LowerAgeLimit = -451,
              NotExistTalkUser = -501, NotFriend = -502, maintenance = -9798;
}

/// The player, with or without an account. What is read of him is what the messenger says now, whatever was
/// set.
class KakaoLocalUser : public SNS::User {
public:
    std::string playerId() const override;
    std::string accessToken() const override;
    std::string countryISO() const override;
    std::string carrier() const override { return ""; }

    void ImportFromJSON(const Json& inNode) override;
    /// inRoot, with him under "me".
    Json ExportToJSON(Json inRoot = {}) const override;
};

class KakaoUser : public KakaoLocalUser {
public:
    std::string id() const override;
    std::string uuid() const override;
    std::string nickname() const override;
    std::string thumbnail() const override;
    bool allowedMessage() const override;
    std::string kakaoTalkOS() const override;
    /// The messenger is asked once; from then on the game counts.
    int remainingInviteCount() const override;
    int remainingGroupMessageCount() const override;
    void DecrRemainingInviteCount(int inCount) override;

private:
    mutable std::optional<int> _localRemainingInviteCount;
};

/// Who asks a guest for what only an account has is warned in the log.
class KakaoGuestUser : public KakaoLocalUser {
public:
    std::string id() const override { return "g_" + playerId(); }
    std::string uuid() const override;
    std::string nickname() const override;
    std::string thumbnail() const override;
    bool allowedMessage() const override;
    std::string kakaoTalkOS() const override;
    int remainingInviteCount() const override;
    int remainingGroupMessageCount() const override;
};

/// A copy of a friend's profile.
class KakaoFriend : public SNS::User {
public:
    std::string carrier() const override { return ""; }
    void ImportFromJSON(const Json& inProfile) override;
    /// The friend alone, without inRoot.
    Json ExportToJSON(Json inRoot = {}) const override;
};
