#pragma once
#include "server/data/records/Friends.h"
#include "social/platform/SNS.h"

/// Which friends can be given a heart, asked for one or invited, and in which order. It joins the game
/// server's friends with those of the platform. The records are the user model's: the next answer replaces
/// them.
namespace FriendManager {
using Friend = ServerDatas::Friend;
using Friends = std::vector<const Friend*>;
enum class ESortingType { friendly, namely };

bool IsKakaoMsgAllowedUser(std::string_view inPlatformId);
/// nullptr for none.
const SNS::User* GetKakaoUser(std::string_view inPlatformId, const SNS::Users& inList);
inline bool IsKakaoUserExist(std::string_view inPlatformId, const SNS::Users& inList)
{
    return GetKakaoUser(inPlatformId, inList);
}
const Friend* GetFriendDataBy(std::string_view inUserId);

/// First those who can be chosen now, the closest or by name; then those who can be chosen later, the soonest
/// first; last those who take no messages.
Friends GetHeartSendFriends(ESortingType inSorting);
Friends GetHeartRequestFriend(ESortingType inSorting);
/// Any friends, in the order of `GetHeartSendFriends`.
Friends InHeartSendOrder(const Friends& inFriends, ESortingType inSorting);
Friends GetKakaoInvitableFriend();
Friends GetMsgBlockFriend(ESortingType inSorting);

/// By name, or who has come furthest first.
struct Sorter {
    enum class EMsgType { heartSend, heartRequest, invite, msgBlock };
    ESortingType sortingType;
    EMsgType msgType;

    /// Whether the first comes before the second.
    bool operator()(const Friend* inA, const Friend* inB) const;
};
} // namespace FriendManager
