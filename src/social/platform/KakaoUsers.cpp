#include "social/platform/KakaoUsers.h"
#include "base/Log.h"
#include "base/Text.h"
#include "foundation/helpers/MRVCommon.h"
#include "social/messenger/KGSession.h"

using namespace EKakaoUserKey;

namespace {
/// The first seven characters that the game can show.
std::string FilterNickname(std::string_view inNickname)
{
    // In UTF-16 the limit counts units instead of bytes. Unshowable units go before the cut and so
    // don't use up the seven: "Alexandra" becomes "Alexand", and a name with nothing left becomes
    // "...".
    std::u16string name = Text::ToUtf16(inNickname);
    std::erase_if(name, [](char16_t inUnit) { return !MRVCommon::IsValidCharacter(inUnit); });
    return name.empty() ? "..." : Text::FromUtf16(name.substr(0, 7));
}

const KGKakaoProfile& Profile()
{
    // Static, so that the returned reference stays valid. For a guest the getters then read id 0,
    // empty texts and "Unknown".
    static const KGKakaoProfile NOBODY;
    const auto* profile = std::get_if<KGKakaoProfile>(&KGLocalPlayer::currentPlayer().idpProfile);
    return profile ? *profile : NOBODY;
}

// The game writes its own flags as "1" and "0".
bool Flag(const Json& inValue)
{
    // "0" is ruled out by its text first, so it reads as false whatever Bool() makes of a text.
    return inValue.Text() != "0" && inValue.Bool();
}

// Leaves the player id and the nickname to the callers, which read the id from different keys and
// treat the name differently.
void ImportProfile(const Json& inProfile, SNS::User& outUser)
{
    outUser.set_id(inProfile[ServiceUserId].Text());
    outUser.set_thumbnail(inProfile[ThumbnailImageUrl].Text());
    outUser.set_carrier(inProfile[Carrier].Text());
    outUser.set_allowedMessage(Flag(inProfile[IsAllowedMessage]));
    outUser.set_supportedDevice(Flag(inProfile[SupportedDevice]));
    outUser.set_countryISO(inProfile[CountryISO].Text());
    outUser.set_uuid(inProfile[Uuid].Text());
    // Cleared whatever the JSON holds, so no token from before survives an import.
    outUser.set_accessToken("");
}

// Reads through virtual getters: for the player this writes what the messenger says now, not what
// an import has set. For a guest it therefore also logs the warnings for nickname, thumbnail and
// allowedMessage.
Json ExportProfile(const SNS::User& inUser)
{
    Json profile = Json().Set(Uuid, inUser.uuid()).Set(PlayerId, inUser.playerId());
    profile.Set(ServiceUserId, inUser.id()).Set(Nickname, inUser.nickname());
    profile.Set(ThumbnailImageUrl, inUser.thumbnail()).Set(IsAllowedMessage, int(inUser.allowedMessage()));
    return profile.Set(KakaoTalkOS, inUser.kakaoTalkOS()).Set(CountryISO, inUser.countryISO());
}

template <class T> T Warned(T inValue, const char* inAskedFor, const char* inWarning)
{
    Log::Warning(Text::Format("KakaoGuestUser::{0}()-> 게스트 유저는 {1}", inAskedFor, inWarning));
    return inValue;
}
constexpr const char* NO_QUOTA = "쿼터 잔량을 물어볼 수 없습니다";
} // namespace

// ---- The player

std::string KakaoLocalUser::playerId() const
{
    return KGLocalPlayer::currentPlayer().playerId;
}
std::string KakaoLocalUser::accessToken() const
{
    // Works for guest and account alike, as both alternatives derive from KGIdpProfile.
    return std::visit([](const KGIdpProfile& inProfile) { return inProfile.idpAccessToken; },
                      KGLocalPlayer::currentPlayer().idpProfile);
}
std::string KakaoLocalUser::countryISO() const
{
    return KGSystem::countryCode();
}

void KakaoLocalUser::ImportFromJSON(const Json& inNode)
{
    // Without "me" the user stays as he is instead of being overwritten with empty values.
    if (!inNode.Has(Me))
        return;
    const Json& me = inNode[Me];
    ImportProfile(me, *this);
    set_playerId(me[PlayerId].Text());
    set_nickname(me[Nickname].Text());
    set_remainingInviteCount(me[RemainingInviteCount].Int());
    set_remainingGroupMessageCount(me[RemainingGroupMsgCount].Int());
}

Json KakaoLocalUser::ExportToJSON(Json inRoot) const
{
    Json me = ExportProfile(*this).Set(RemainingInviteCount, remainingInviteCount());
    return inRoot.Set(Me, me.Set(RemainingGroupMsgCount, remainingGroupMessageCount()));
}

// ---- With an account

std::string KakaoUser::id() const
{
    return std::to_string(Profile().serviceUserId);
}
std::string KakaoUser::uuid() const
{
    // The device id stands in for a missing uuid, the same value that a guest has.
    return Profile().uuid.empty() ? KGSystem::deviceId() : Profile().uuid;
}
std::string KakaoUser::nickname() const
{
    return FilterNickname(Profile().nickname);
}
std::string KakaoUser::thumbnail() const
{
    return Profile().thumbnailImageUrl;
}
bool KakaoUser::allowedMessage() const
{
    return Profile().isAllowedMessage;
}
std::string KakaoUser::kakaoTalkOS() const
{
    return Profile().OsName();
}
int KakaoUser::remainingInviteCount() const
{
    // Filled at the first question and kept from then on, so a later profile doesn't change it.
    // The field is mutable because this getter is const.
    if (!_localRemainingInviteCount)
        _localRemainingInviteCount = Profile().remainingInviteCount;
    return *_localRemainingInviteCount;
}
int KakaoUser::remainingGroupMessageCount() const
{
    return Profile().remainingGroupMessageCount;
}
void KakaoUser::DecrRemainingInviteCount(int inCount)
{
    // The getter on the right fills the count first if nobody has asked yet. Through abs the sign
    // of inCount doesn't matter: from 20, both 1 and -1 leave 19.
    _localRemainingInviteCount = remainingInviteCount() - std::abs(inCount);
}

// ---- As a guest

std::string KakaoGuestUser::uuid() const
{
    return KGSystem::deviceId();
}
std::string KakaoGuestUser::nickname() const
{
    // Gives the id, "g_" and the player id, so that a caller has something to show.
    return Warned(id(), "nickname", "닉네임을 호출해서는 안 됩니다");
}
std::string KakaoGuestUser::thumbnail() const
{
    return Warned("", "thumbnail", "프로필 사진이 없습니다");
}
bool KakaoGuestUser::allowedMessage() const
{
    return Warned(false, "allowedMessage", "메시지 호출 유무를 물어서는 안 됩니다");
}
std::string KakaoGuestUser::kakaoTalkOS() const
{
    // Comes from the device and needs no account, hence no warning.
    return KGSystem::osName();
}
int KakaoGuestUser::remainingInviteCount() const
{
    return Warned(0, "remainingInviteCount", NO_QUOTA);
}
int KakaoGuestUser::remainingGroupMessageCount() const
{
    return Warned(0, "remainingGroupMessageCount", NO_QUOTA);
}

// ---- A friend

void KakaoFriend::ImportFromJSON(const Json& inProfile)
{
    ImportProfile(inProfile, *this);
    // A friend's id is read from "userId", the player's own from "playerId".
    set_playerId(inProfile[UserId].Text());
    // Filtered once at import, since the stored copy is what gets read later; KakaoUser filters at
    // each call instead.
    set_nickname(FilterNickname(inProfile[Nickname].Text()));
    set_kakaoTalkOS(inProfile[KakaoTalkOS].Text());
}

Json KakaoFriend::ExportToJSON(Json) const
{
    return ExportProfile(*this);
}
