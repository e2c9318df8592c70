/*
 * Turns the messenger's JSON into profiles and players, and profiles back into JSON. The loading
 * calls go through MessengerLine and pass each entry under "profiles" to KGKakaoProfile::From
 * before they call back. The current player isn't kept here but in MessengerLine, which replaces
 * him when an answer carries a session.
 */
#include "social/messenger/KGPlayer.h"
#include "social/messenger/MessengerLine.h"

namespace {
// Indexed by EOs, so the order must follow that enum. From also compares the messenger's names
// with these.
constexpr const char* OS_NAMES[] = {"Unknown", "Android", "iOS"};

void LoadPage(const char* inCall, int inOffset, int inLimit, KGKakaoProfile::PageCallback inCallback)
{
    // The callback is captured by copy, since the answer comes after LoadPage has returned.
    MessengerLine::Instance().Ask(inCall, Json().Set("offset", inOffset).Set("limit", inLimit),
                                  [=](const KGResult& inResult, const Json& inAnswer) {
                                      std::vector<KGKakaoProfile> profiles;
                                      for (const Json& profile : inAnswer["profiles"].Items())
                                          profiles.push_back(KGKakaoProfile::From(profile));
                                      // Runs after a failure too, so the receiver must look at
                                      // inResult first. The profiles live only until this lambda
                                      // returns; whoever needs them longer must copy them.
                                      inCallback(inResult, inAnswer["total"].Int(), profiles);
                                  });
}
} // namespace

// Leaves idpAccessToken empty: MessengerLine fills it in for the logged-in player.
KGKakaoProfile KGKakaoProfile::From(const Json& inProfile)
{
    KGKakaoProfile profile;
    profile.serviceUserId = inProfile["serviceUserId"].Long();
    profile.playerId = inProfile["userId"].Text();
    profile.uuid = inProfile["uuid"].Text();
    profile.nickname = inProfile["nickname"].Text();
    profile.thumbnailImageUrl = inProfile["thumbnailImageUrl"].Text();
    // "iOS" matches OS_NAMES[2] and sets iOS; a name that matches neither leaves the default,
    // Unknown.
    for (const EOs os : {Android, iOS})
        if (inProfile["kakaoTalkOS"].Text() == OS_NAMES[os])
            profile.kakaoTalkOS = os;
    profile.isAllowedMessage = inProfile["isAllowedMessage"].Bool();
    profile.remainingInviteCount = inProfile["remainingInviteCount"].Int();
    profile.remainingGroupMessageCount = inProfile["remainingGroupMsgCount"].Int();
    return profile;
}

std::string KGKakaoProfile::AsJson(bool inIsDetailed) const
{
    // Uses the keys that From reads. The remaining counts are left out of both forms.
    Json profile = Json().Set("serviceUserId", serviceUserId).Set("userId", playerId).Set("uuid", uuid);
    if (inIsDetailed) {
        profile.Set("nickname", nickname).Set("thumbnailImageUrl", thumbnailImageUrl);
        profile.Set("kakaoTalkOS", OsName()).Set("isAllowedMessage", isAllowedMessage);
    }
    return profile.ToText();
}

const char* KGKakaoProfile::OsName() const
{
    return OS_NAMES[kakaoTalkOS];
}

void KGKakaoProfile::LoadInvitableFriendProfiles(int inOffset, int inLimit, PageCallback inCallback)
{
    LoadPage("invitable", inOffset, inLimit, inCallback);
}

void KGKakaoProfile::LoadRecommendedInvitableFriendProfiles(int inOffset, int inLimit,
                                                            PageCallback inCallback)
{
    LoadPage("recommended", inOffset, inLimit, inCallback);
}

void KGPlayer::LoadFriendPlayers(KGCallback<const std::vector<KGPlayer>&> inCallback)
{
    MessengerLine::Instance().Ask("friends", {}, [=](const KGResult& inResult, const Json& inAnswer) {
        std::vector<KGPlayer> players;
        // The same "userId" ends up twice, as the player's id and as the playerId inside his
        // profile.
        for (const Json& profile : inAnswer["profiles"].Items())
            players.push_back({profile["userId"].Text(), KGKakaoProfile::From(profile)});
        inCallback(inResult, players);
    });
}

const KGPlayer& KGLocalPlayer::currentPlayer()
{
    // A reference to a member that the next session overwrites: copy what has to outlast it.
    return MessengerLine::Instance().player;
}
