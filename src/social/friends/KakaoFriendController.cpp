#include "social/friends/KakaoFriendController.h"
#include "app/scenes/AppManager.h"
#include "base/Event.h"
#include "engine/files/Disk.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/lifetimes/Answer.h"
#include "foundation/lifetimes/KeptInstance.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "social/messenger/KGSession.h"
#include "social/platform/KakaoUsers.h"

using ExtensionMethod::IsNullOrEmpty, SNS::Users;
using Ids = KakaoFriendController::Ids;

namespace {
constexpr std::string_view NO_ID = "0";

bool HasSession(const char* inStep)
{
    if (!KGSession::isLoggedIn())
        Log::Warning(
            Text::Format("KakaoFriendController - {0} => 카카오톡 로그인이 되어 있지 않아요.", inStep));
    return KGSession::isLoggedIn();
}

std::shared_ptr<SNS::User> FriendFrom(const Json& inProfile)
{
    auto who = std::make_shared<KakaoFriend>();
    who->ImportFromJSON(inProfile);
    return who;
}

// The first of an id is the one that is found.
void Remember(const std::shared_ptr<SNS::User>& inFriend)
{
    if (auto& known = SNS::Instance->friendsByServiceUserId[inFriend->id()]; !known)
        known = inFriend;
    SNS::Instance->friends.push_back(inFriend);
}

/// The server knows a kind of friends of which the messenger has named none.
bool IsIncomplete(const ServerModel& inModel)
{
    return std::ranges::any_of(inModel.friend_set, [](const auto& inEntry) {
        const std::string& id = inEntry.first;
        const bool plays = !id.empty() && id.find_first_not_of("0123456789") == std::string::npos;
        return (plays ? SNS::Instance->hasAppFriends : SNS::Instance->noAppFriends).empty();
    });
}

Ids UsableIds(Users& ioFriends, bool inSort)
{
    if (inSort)
        std::ranges::stable_partition(ioFriends, [](auto& inFriend) { return inFriend->allowedMessage(); });
    Ids ids = KakaoFriendController::GetFriendsIds(ioFriends);
    std::erase_if(ids, [](const std::string& inId) { return inId.empty() || inId == NO_ID; });
    return ids;
}
} // namespace

KakaoFriendController& KakaoFriendController::Instance()
{
    return KeptInstance<KakaoFriendController>("(Singleton)KakaoFriendController");
}

bool KakaoFriendController::HasRefreshed() const
{
    return !_needUpdateFriendSet || SNS::Instance->isGuest();
}

bool KakaoFriendController::NeedsRefresh() const
{
    return !HasRefreshed() && KGSession::isLoggedIn();
}

bool KakaoFriendController::HasRefreshedSince(DateTime inTime)
{
    // One that lies ahead doesn't count: the server's clock has been set back since.
    _needUpdateFriendSet |= _latestRefresh < inTime || ServerModel::Instance().serverTime() < _latestRefresh;
    return HasRefreshed();
}

void KakaoFriendController::OnCreate()
{
    Messages<MessageGoingToTitle>().Add(this, [this](auto&) { Clear(); });
}

void KakaoFriendController::Clear()
{
    StopAllRoutines();
    _profiles.clear();
    _needUpdateFriendSet = true;
}

// ---- The refresh

void KakaoFriendController::UpdateKakaoFriends(Callback<> inOnDone)
{
    if (HasRefreshed())
        return inOnDone();
    StopAllRoutines();
    StartRoutine(Co_UpdateKakaoFriends(inOnDone));
}

Routine KakaoFriendController::Co_UpdateKakaoFriends(Callback<> inOnDone)
{
    _isWhole = KGSession::isLoggedIn();
    _latestRefresh = ServerModel::Instance().serverTime();
    co_await Co_LoadFriends();
    co_await Co_UpdateFriendList();
    co_await Co_Send(Server::stage_friend_stage());
    _needUpdateFriendSet = !_isWhole;
    inOnDone();
}

Routine KakaoFriendController::Co_LoadFriends()
{
    co_await LoadRegisteredFriends();
    co_await LoadRecommendedInvitableFriends();
    co_await NextFrame{};
    if (MrvBuildSettings::IsDev() && SNS::IsLogin() && !SNS::Instance->isGuest()) {
        const Json all = SNS::Instance->me()->ExportToJSON(ExportToJSON());
        Log::Info("[SNS] " + all.ToText());
        Disk::Write(Disk::CacheFolder() + "/sns.xml", all.ToBinary());
    }
    co_await NextFrame{};
}

Routine KakaoFriendController::LoadRegisteredFriends()
{
    if (!HasSession("LoadRegisteredFriends"))
        co_return;
    Answer answer;
    const auto take = [&](const KGResult& inResult, const std::vector<KGPlayer>& inPlayers) {
        if (!inResult.isSuccess())
            return Fail("LoadRegisteredFriends", inResult, false);
        Profiles profiles;
        for (const KGPlayer& player : inPlayers)
            profiles.push_back(std::get<KGKakaoProfile>(player.idpProfile));
        Replace(SNS::Instance->hasAppFriends, profiles);
    };
    KGPlayer::LoadFriendPlayers(answer.Yes<const KGResult&, const std::vector<KGPlayer>&>(take));
    co_await answer;
}

Routine KakaoFriendController::LoadRecommendedInvitableFriends()
{
    if (HasSession("LoadRecommendedInvitableFriends"))
        co_await Co_LoadPages(true);
    else
        co_await NextFrame{};
}

Routine KakaoFriendController::LoadInvitableFriends()
{
    if (HasSession("LoadInvitableFriends"))
        StartRoutine(Co_LoadPages(false));
    co_await NextFrame{};
}

Routine KakaoFriendController::Co_LoadPages(bool inIsRecommended)
{
    const char* step = inIsRecommended ? "RequestRecommendedInvitableFriends" : "RequestInvitableFriends";
    const auto load = inIsRecommended ? KGKakaoProfile::LoadRecommendedInvitableFriendProfiles
                                      : KGKakaoProfile::LoadInvitableFriendProfiles;
    Profiles profiles;
    for (int offset = 0, total = 1; offset < total; offset += REQUEST_LIMIT) {
        Answer answer;
        const auto take = [&](const KGResult& inResult, int inTotal, const Profiles& inPage) {
            total = inTotal;
            if (!inResult.isSuccess())
                return Fail(step, inResult, !inIsRecommended);
            profiles.insert(profiles.end(), inPage.begin(), inPage.end());
            Log::Info(
                Text::Format("KakaoFriendController - {0} => {1} of {2}", step, profiles.size(), total));
        };
        load(offset, REQUEST_LIMIT, answer.Yes<const KGResult&, int, const Profiles&>(take));
        co_await answer;
    }
    Users& list = inIsRecommended ? SNS::Instance->recommendedInvitableFriends : SNS::Instance->noAppFriends;
    // After a failure these may be only some of the friends: they don't take the place of a longer list.
    if (_isWhole || profiles.size() >= list.size())
        Replace(list, profiles);
}

void KakaoFriendController::Replace(Users& outList, const Profiles& inProfiles)
{
    outList.clear();
    for (const KGKakaoProfile& profile : inProfiles) {
        outList.push_back(FriendFrom(Json::Parse(profile.AsJson(true))));
        if (const std::string id = outList.back()->id(); !_profiles.Has(id))
            _profiles[id] = profile;
    }
    SNS::IData& lists = *SNS::Instance;
    lists.friends.clear();
    lists.friendsByServiceUserId.clear();
    for (const Users* list : {&lists.hasAppFriends, &lists.recommendedInvitableFriends, &lists.noAppFriends})
        for (const auto& who : *list)
            Remember(who);
}

void KakaoFriendController::Fail(const char* inStep, const KGResult& inResult, bool inIsAlwaysLogged)
{
    _isWhole = false;
    if (inIsAlwaysLogged || inResult.code != KGResult::NotKakaoTalkUser)
        Log::Error(Text::Format("KakaoFriendController - {0} => fail : {1}", inStep, inResult.message));
}

Routine KakaoFriendController::Co_UpdateFriendList()
{
    ServerModel& model = ServerModel::Instance();
    Ids added = GetFriendsIds(GetAllFriends()), removed;
    if (!model.LoadFriendSetFromFile()) {
        Log::Info(Text::Format("Co_UpdateFriendList - allFriendsIds.Length  :  {0}", added.size()));
        model.AllowUpdateTime();
    } else {
        if (IsIncomplete(model))
            co_return;
        std::erase_if(added, [&](const std::string& inId) { return !IsNullOrEmpty(GetGameUserId(inId)); });
        // After a load that has failed, somebody who is missing may still be a friend.
        for (const auto& [id, who] : model.friend_set)
            if (_isWhole && !GetKakaoFriend(id))
                removed.push_back(id);
        if (added.empty() && removed.empty())
            co_return;
        Log::Info("[FRIEND] Added SNS friend(s) : " + Text::Join(added, ","));
        Log::Info("[FRIEND] Removed SNS friend(s) : " + Text::Join(removed, ","));
    }
    co_await Co_Send(Server::friend_list_update(added, removed, "all"));
    if (!_isWhole || removed.empty())
        co_return;
    for (const std::string& id : removed)
        model.friend_set.Remove(id);
    model.OnUpdateFriendSet();
}

Routine KakaoFriendController::Co_Send(ServerCall inCall)
{
    bool isSuccess = false;
    co_await inCall.Co_Send(isSuccess);
    _isWhole &= isSuccess;
}

// ---- Who is there

const KGKakaoProfile* KakaoFriendController::GetFriendKakaoProfile(std::string_view inId) const
{
    return _profiles.Find(inId);
}

SNS::User* KakaoFriendController::GetKakaoFriend(std::string_view inId) const
{
    const auto* known = SNS::Instance ? SNS::Instance->friendsByServiceUserId.Find(inId) : nullptr;
    return known ? known->get() : nullptr;
}

std::string KakaoFriendController::GetGameUserId(std::string_view inId) const
{
    const ServerDatas::Friend* who = ServerModel::Instance().friend_set.Find(inId);
    return who ? who->user_id : "";
}

Users KakaoFriendController::GetAllFriends() const
{
    Users all;
    if (SNS::Instance)
        for (const auto& [id, who] : SNS::Instance->friendsByServiceUserId)
            all.push_back(who);
    Log::Info(Text::Format("[KakaoFriendController - GetAllFriends() count]{0}", all.size()));
    return all;
}

Ids KakaoFriendController::GetFriendsIds(const Users& inFriends)
{
    Ids ids;
    for (const auto& who : inFriends)
        ids.push_back(who->id());
    return ids;
}

Ids KakaoFriendController::GetRegisteredFriendsIds(bool inSort)
{
    return UsableIds(SNS::Instance->hasAppFriends, inSort);
}
Ids KakaoFriendController::GetInvitableFriendsIds(bool inSort)
{
    return UsableIds(SNS::Instance->noAppFriends, inSort);
}
Ids KakaoFriendController::GetRecommendedInvitableFriendsIds(bool inSort)
{
    return UsableIds(SNS::Instance->recommendedInvitableFriends, inSort);
}

// ---- As JSON

Json KakaoFriendController::ExportToJSON() const
{
    const auto listOf = [](const Users& inFriends) {
        Json list = Json::Array();
        for (const auto& who : inFriends)
            if (who->id() != NO_ID)
                list.Add(who->ExportToJSON());
        return list;
    };
    return Json()
        .Set(EKakaoUserKey::RegisteredFriends, listOf(SNS::Instance->hasAppFriends))
        .Set(EKakaoUserKey::InvitableFriends, listOf(SNS::Instance->noAppFriends))
        .Set(EKakaoUserKey::RecommendedInvitableFriends, listOf(SNS::Instance->recommendedInvitableFriends));
}

int KakaoFriendController::ImportFromJSON(const Json& inRoot)
{
    int count = 0;
    for (const bool isRegistered : {true, false})
        for (const Json& profile : inRoot[isRegistered ? EKakaoUserKey::RegisteredFriends
                                                       : EKakaoUserKey::RecommendedInvitableFriends]
                                       .Items()) {
            const auto who = FriendFrom(profile);
            ++count;
            if (who->id() != NO_ID)
                Remember(who);
            if (!isRegistered)
                SNS::Instance->recommendedInvitableFriends.push_back(who);
            else if (who->id() != NO_ID)
                SNS::Instance->hasAppFriends.push_back(who);
            else
                ++count;
        }
    return count;
}
