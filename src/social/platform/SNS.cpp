#include "social/platform/SNS.h"
#include "engine/Device.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "social/platform/SNSKakao.h"
#include "social/platform/StandAlone.h"

namespace {
const char* PlatformName()
{
    constexpr const char* NAMES[] = {"STANDALONE", "KAKAO", "FACEBOOK", "LINE"};
    return NAMES[int(SNS::platform)];
}

GameServices::SocialUser Describe(const SNS::User& inUser, bool inIsGuest)
{
    GameServices::SocialUser user{inUser.id(), inUser.playerId(), inUser.uuid(), inUser.accessToken(),
                                  inUser.carrier()};
    // A guest of the messenger goes by his id, and is not to be asked for more.
    user.nickname = inIsGuest ? user.id : inUser.nickname();
    if (!inIsGuest) {
        user.thumbnail = inUser.thumbnail();
        user.allowedMessage = inUser.allowedMessage();
    }
    return user;
}
} // namespace

void SNS::SetPlatform(EPlatform inPlatform)
{
    platform = inPlatform;
    Log::Info(Text::Format("[SNS] Set platform: {0}", PlatformName()));
    if (platform == EPlatform::STANDALONE)
        Instance = std::make_unique<StandAlone>(Device::UniqueId());
    else if (platform == EPlatform::KAKAO)
        Instance = std::make_unique<SNSKakao>();
}

void SNS::AnswerServices()
{
    using Described = std::optional<GameServices::SocialUser>;
    Services.SocialPlatform = PlatformName;
    Services.CountryCode = [] { return IsLogin() ? Instance->me()->countryISO() : ""; };
    Services.IsGuest = [] { return Instance ? std::optional(Instance->isGuest()) : std::nullopt; };
    Services.SignedInUser = [] {
        return IsLogin() ? Describe(*Instance->me(), Instance->isGuest() && SNSKakao::Current())
                         : Described();
    };
    Services.SocialFriend = [](std::string_view inId) {
        const auto* known = Instance ? Instance->friendsByServiceUserId.Find(inId) : nullptr;
        return known ? Describe(**known, false) : Described();
    };
    Services.MuteMovieSound = [](bool inIsMute) {
        if (SNSKakao* messenger = SNSKakao::Current())
            messenger->MuteMovieSound(inIsMute);
    };
}

std::string SNS::User::GetNickname() const
{
    const GameServices::SocialUser user{.nickname = nickname()};
    return ExtensionMethod::IsNullOrEmpty(user.nickname) ? "UNKNOWN_USER_NAME" : user.GetNickname();
}

void SNS::User::DecrRemainingInviteCount(int inCount)
{
    set_remainingInviteCount(remainingInviteCount() - std::abs(inCount));
}

void SNS::User::ImportFromJSON(const Json& inNode)
{
    if (!inNode.Has("me"))
        return;
    const Json& me = inNode["me"];
    set_id(me["id"].Text());
    set_playerId(me["player_id"].Text());
    set_nickname(me["nickname"].Text());
    set_thumbnail(me["thumbnail"].Text());
    set_carrier(me["carrier"].Text());
    set_allowedMessage(me["allowedMessage"].Bool());
    set_supportedDevice(me["supportedDevice"].Bool());
}

Json SNS::User::ExportToJSON(Json) const
{
    return Json::Object();
}
