#pragma once
#include "base/DateTime.h"
#include "engine/Component.h"
#include "social/messenger/KGPlayer.h"
#include "social/platform/SNS.h"

/// Loads the player's friends from the messenger into the lists of `SNS::Instance`, and brings the game
/// server's friends in line with them. Ids are those of the platform.
class KakaoFriendController : public Component {
public:
    static KakaoFriendController& Instance();
    static constexpr int REQUEST_LIMIT = 300;

    /// Asks the messenger once after each `Clear`, and again as long as something has failed. The callback
    /// also comes after a failure, and at once when there is nothing to ask, but not when `Clear` or another
    /// call ends the refresh.
    void UpdateKakaoFriends(Callback<> inOnDone = {});
    /// Ends a refresh that is under way, without its callback.
    void Clear();
    /// The player's friends have been heard of in full: who is not among them is none.
    bool HasRefreshed() const;
    /// Some are missing, and could be loaded.
    bool NeedsRefresh() const;
    /// They were refreshed after that time of the server: who is not among them was none then. Otherwise a
    /// refresh is due from now on.
    bool HasRefreshedSince(DateTime inTime);
    /// Begins to fill `noAppFriends`, which the refresh leaves out, and doesn't wait until it is done.
    Routine LoadInvitableFriends();

    const OrderedMap<std::string, KGKakaoProfile>& kakaoProfileByServiceUserId() const { return _profiles; }
    /// nullptr for who is no friend.
    const KGKakaoProfile* GetFriendKakaoProfile(std::string_view inId) const;
    SNS::User* GetKakaoFriend(std::string_view inId) const;
    /// "" for who doesn't play.
    std::string GetGameUserId(std::string_view inId) const;
    SNS::Users GetAllFriends() const;

    using Ids = std::vector<std::string>;
    static Ids GetFriendsIds(const SNS::Users& inFriends);
    /// Only ids that can be used. Sorting puts those first in the list who take messages.
    Ids GetRegisteredFriendsIds(bool inSort);
    Ids GetInvitableFriendsIds(bool inSort);
    Ids GetRecommendedInvitableFriendsIds(bool inSort);

    Json ExportToJSON() const;
    /// How many it has read.
    int ImportFromJSON(const Json& inRoot);

protected:
    /// A refresh ends with the scene that wanted it.
    void OnCreate() override;

private:
    using Profiles = std::vector<KGKakaoProfile>;

    Routine Co_UpdateKakaoFriends(Callback<> inOnDone);
    Routine Co_LoadFriends();
    Routine LoadRegisteredFriends();
    Routine LoadRecommendedInvitableFriends();
    Routine Co_LoadPages(bool inIsRecommended);
    /// The other lists stay as they are.
    void Replace(SNS::Users& outList, const Profiles& inProfiles);
    void Fail(const char* inStep, const KGResult& inResult, bool inIsAlwaysLogged);
    Routine Co_UpdateFriendList();
    Routine Co_Send(class ServerCall inCall);

    bool _needUpdateFriendSet = true;
    /// Nothing has failed in the last refresh.
    bool _isWhole = false;
    /// When the last refresh began, by the server's clock.
    DateTime _latestRefresh;
    OrderedMap<std::string, KGKakaoProfile> _profiles;
};
