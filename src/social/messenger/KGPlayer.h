#pragma once
#include "social/messenger/KGResult.h"

class Json;

/// Who vouches for a player.
enum class KGIdpCode { Kakao, Guest };

struct KGIdpProfile {
    /// Shows the game server who logs in. "" in the profiles of friends. Never logged.
    std::string idpAccessToken;
};
struct KGGuestProfile : KGIdpProfile {};

/// Somebody with an account at the messenger.
struct KGKakaoProfile : KGIdpProfile {
    enum EOs { Unknown, Android, iOS };
    int64_t serviceUserId = 0;
    std::string playerId, uuid, nickname, thumbnailImageUrl;
    EOs kakaoTalkOS = Unknown;
    bool isAllowedMessage = false;
    int remainingInviteCount = 0, remainingGroupMessageCount = 0;

    static KGKakaoProfile From(const Json& inProfile);
    /// Without detail only the ids.
    std::string AsJson(bool inIsDetailed) const;
    const char* OsName() const;

    /// One page of the friends who don't play yet, and how many there are in all.
    using PageCallback = KGCallback<int, const std::vector<KGKakaoProfile>&>;
    static void LoadInvitableFriendProfiles(int inOffset, int inLimit, PageCallback inCallback);
    static void LoadRecommendedInvitableFriendProfiles(int inOffset, int inLimit, PageCallback inCallback);
};

/// Somebody who plays the game.
struct KGPlayer {
    std::string playerId;
    std::variant<KGGuestProfile, KGKakaoProfile> idpProfile;

    static void LoadFriendPlayers(KGCallback<const std::vector<KGPlayer>&> inCallback);
};

namespace KGLocalPlayer {
/// Who is logged in here; a guest without ids while nobody is.
const KGPlayer& currentPlayer();
} // namespace KGLocalPlayer
