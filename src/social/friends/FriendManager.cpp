#include "social/friends/FriendManager.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/MRVCommon.h"
#include "server/client/model/ServerModel.h"
#include <unordered_set>

using namespace FriendManager;
using ExtensionMethod::IsNullOrEmpty;

namespace {
/// Korean names come first.
struct Name {
    Name() = default;
    explicit Name(const Friend& inFriend)
        : text(inFriend.GetNickname()), isKorean(MRVCommon::IsKorean(Text::ToUtf16(text)[0]))
    {
    }
    bool operator<(const Name& inOther) const
    {
        return isKorean != inOther.isKorean ? isKorean : Text::CompareNames(text, inOther.text) < 0;
    }

    std::string text;
    bool isKorean = false;
};

/// A friend's place is worked out before sorting: the clock moves meanwhile.
struct Place {
    enum { AVAILABLE, WAITING, BLOCKING } group = AVAILABLE;
    int64_t rank = 0;
    Name name;
    const Friend* who = nullptr;

    bool operator<(const Place& inOther) const
    {
        return std::tie(group, rank, name) < std::tie(inOther.group, inOther.rank, inOther.name);
    }
};

template <class F> Friends Sorted(const Friends& inFriends, F inFindPlace)
{
    std::vector<Place> places;
    places.reserve(inFriends.size());
    for (const Friend* who : inFriends) {
        Place& place = places.emplace_back(Place{.who = who});
        if (who->IsBlockMsgUser())
            place.group = Place::BLOCKING;
        else
            inFindPlace(*who, place);
    }
    std::stable_sort(places.begin(), places.end());
    Friends sorted;
    for (const Place& place : places)
        sorted.push_back(place.who);
    return sorted;
}

Friends InHeartOrder(const Friends& inFriends, ESortingType inSorting, bool (Friend::*inIsAvailable)() const,
                     TimeSpan (Friend::*inTimeLeft)() const)
{
    return Sorted(inFriends, [&](const Friend& inFriend, Place& outPlace) {
        if (!(inFriend.*inIsAvailable)()) {
            outPlace.group = Place::WAITING;
            outPlace.rank = (inFriend.*inTimeLeft)().count();
        } else if (inSorting == ESortingType::friendly) {
            outPlace.rank = -inFriend.GetClosenessPt();
        } else {
            outPlace.name = Name(inFriend);
        }
    });
}

/// Those whom both the server and the platform know to play.
Friends Playing()
{
    std::unordered_set<std::string> registered;
    for (const auto& who : SNS::Instance->hasAppFriends)
        registered.insert(who->id());
    Friends friends;
    for (const auto& [userId, platformId] : ServerModel::Instance().friend_set_by_user_id())
        if (const Friend* who = GetFriendDataBy(userId);
            who && !IsNullOrEmpty(platformId) && registered.contains(platformId))
            friends.push_back(who);
    return friends;
}
} // namespace

bool FriendManager::IsKakaoMsgAllowedUser(std::string_view inPlatformId)
{
    const SNS::User* who = GetKakaoUser(inPlatformId, SNS::Instance->hasAppFriends);
    return who && who->allowedMessage();
}

const SNS::User* FriendManager::GetKakaoUser(std::string_view inPlatformId, const SNS::Users& inList)
{
    const auto found = std::ranges::find(inList, inPlatformId, &SNS::User::id);
    return found == inList.end() ? nullptr : found->get();
}

const Friend* FriendManager::GetFriendDataBy(std::string_view inUserId)
{
    return ServerModel::Instance().FriendByUserId(inUserId);
}

Friends FriendManager::GetHeartSendFriends(ESortingType inSorting)
{
    return InHeartSendOrder(Playing(), inSorting);
}

Friends FriendManager::InHeartSendOrder(const Friends& inFriends, ESortingType inSorting)
{
    return InHeartOrder(inFriends, inSorting, &Friend::IsAvailableHeartSend,
                        &Friend::GetTimeSpan_AvailableHeartSend);
}

Friends FriendManager::GetHeartRequestFriend(ESortingType inSorting)
{
    return InHeartOrder(Playing(), inSorting, &Friend::IsAvailableHeartRequest,
                        &Friend::GetTimeSpan_AvailableHeartRequest);
}

Friends FriendManager::GetKakaoInvitableFriend()
{
    Friends friends;
    std::unordered_set<const Friend*> taken;
    for (const auto& recommended : SNS::Instance->recommendedInvitableFriends) {
        const std::string id = recommended->id();
        if (IsNullOrEmpty(id) || id == "0")
            continue;
        const Friend* who = ServerModel::Instance().friend_set.Find(id);
        if (!who)
            Log::Error(Text::Format("[FRIEND_INVTIATION_CONTROLLER] invalid uuid - {0}", id));
        else if (taken.insert(who).second)
            friends.push_back(who);
    }
    return Sorted(friends, [](const Friend& inFriend, Place& outPlace) {
        outPlace.group = inFriend.IsAvailableInvite() ? Place::AVAILABLE : Place::WAITING;
    });
}

Friends FriendManager::GetMsgBlockFriend(ESortingType inSorting)
{
    Friends friends = Playing();
    std::erase_if(friends, std::not_fn(&Friend::IsBlockMsgUser));
    std::ranges::stable_sort(friends, Sorter{inSorting, Sorter::EMsgType::msgBlock});
    return friends;
}

bool Sorter::operator()(const Friend* inA, const Friend* inB) const
{
    if (sortingType == ESortingType::namely)
        return Name(*inA) < Name(*inB);
    return sortingType == ESortingType::friendly && inA->GetStageNumber() > inB->GetStageNumber();
}
