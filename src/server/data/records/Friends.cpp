/*
 * Works out from time stamps and the server's intervals what the player may now send a friend or
 * ask of him, and looks up the friend's stage, name and picture. The setters stamp the server's
 * present time, and the availability checks and remaining times measure from that stamp, so each
 * new stamp starts the wait again. Stamps are texts in milliseconds, while the interval settings
 * are in minutes.
 */
#include "server/data/records/Friends.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/helpers/TimeUtil.h"
#include "server/client/model/ServerModel.h"

using ExtensionMethod::IsNullOrEmpty, ServerDatas::Friend;

namespace {
double Minutes(std::string_view inSetting)
{
    return ExtensionMethod::DoubleValue(Services.SystemValue(inSetting).value_or(""));
}

std::string Now()
{
    return std::to_string(int64_t(Services.ServerNow()));
}

double MillisecondsSince(const Maybe<std::string>& inStamp)
{
    return Services.ServerNow() - ExtensionMethod::DoubleValue(*inStamp);
}

// An empty stamp means there is nothing to wait for. Otherwise more than the interval must have
// passed: with 60 minutes, a stamp exactly 3,600,000 ms old still gives false.
bool IsAvailable(const Maybe<std::string>& inStamp, std::string_view inInterval)
{
    return IsNullOrEmpty(*inStamp) || MillisecondsSince(inStamp) / 60'000 > Minutes(inInterval);
}

// With 60 minutes and a stamp 600,000 ms old, 3600 - 600 leaves 3000 seconds. A stamp ahead of the
// clock counts as 0 elapsed, so the wait never exceeds the interval.
TimeSpan TimeUntilAvailable(const Maybe<std::string>& inStamp, std::string_view inInterval)
{
    const int64_t elapsed = inStamp->empty() ? 0 : int64_t(MillisecondsSince(inStamp) / 1000);
    return std::chrono::seconds(int64_t(Minutes(inInterval) * 60) - std::max<int64_t>(elapsed, 0));
}
} // namespace

// The order decides: a block outranks everything, and sending goes before asking, so Request comes
// up only while the wait after a sent heart still runs.
Friend::HeartStatus Friend::GetHeartStatus() const
{
    return IsBlockMsgUser()            ? HeartStatus::Deny
           : IsAvailableHeartSend()    ? HeartStatus::Send
           : IsAvailableHeartRequest() ? HeartStatus::Request
                                       : HeartStatus::Waiting;
}

bool Friend::IsBlockMsgUser() const
{
    if (userData->msg_blocked == "1")
        return true;
    // The platform's own setting can block too; a friend whom the platform doesn't return counts
    // as not blocked.
    const auto user = Services.SocialFriend(platform_id);
    return user && !user->allowedMessage;
}

bool Friend::IsAvailableHeartSend() const
{
    return IsAvailable(heart_snd_tm, "heart_send_interval");
}
bool Friend::IsAvailableHeartRequest() const
{
    return IsAvailable(heart_rqt_tm, "heart_request_interval");
}
bool Friend::IsAvailableInvite() const
{
    return !IsNullOrEmpty(platform_id) && IsAvailable(invite_snd_tm, "invite_friend_interval");
}
TimeSpan Friend::GetTimeSpan_AvailableHeartSend() const
{
    return TimeUntilAvailable(heart_snd_tm, "heart_send_interval");
}
TimeSpan Friend::GetTimeSpan_AvailableHeartRequest() const
{
    return TimeUntilAvailable(heart_rqt_tm, "heart_request_interval");
}
TimeSpan Friend::GetTimeSpan_AvailableInviteFriend() const
{
    return TimeUntilAvailable(invite_snd_tm, "invite_friend_interval");
}

void Friend::SetSendHeartTime()
{
    heart_snd_tm.Edit() = Now();
    ++closeness_pt;
}

void Friend::SetHeartRequestTime()
{
    heart_rqt_tm.Edit() = Now();
    ++closeness_pt;
}

void Friend::SetInviteTime()
{
    inv_cv = Services.SystemValue("invite_campaign_version").value_or("");
    // The count is kept as a text, so it is read, raised and written back: "2" becomes "3".
    invite_cnt = std::to_string(ExtensionMethod::IntValue(invite_cnt) + 1);
    invite_snd_tm.Edit() = Now();
}

void Friend::SetMsgDisable(bool inIsDisabled)
{
    userData.Edit().SetStatusMsgBlock(inIsDisabled);
}

int Friend::GetStageNumber() const
{
    // Stages are looked up by platform id, not user id; without a record the friend stands at
    // stage 1.
    const FriendStage* stage = ServerModel::Instance().friend_stage_set.Find(platform_id);
    return stage ? ExtensionMethod::IntValue(stage->current_stage) : 1;
}

std::string Friend::GetNickname() const
{
    const auto user = Services.SocialFriend(platform_id);
    const std::string name = user ? user->GetNickname() : "";
    return name.empty() ? ProjectExtensions::Locale("UNKNOWN_USER_NAME") : name;
}

std::string Friend::GetProfileUrl() const
{
    const auto user = Services.SocialFriend(platform_id);
    return user ? user->thumbnail : "";
}

bool Friend::IsSleepUser() const
{
    // sess_tm is in local time, so it is compared with the local clock and not with ServerNow(),
    // after going from seconds to milliseconds. A friend without user data never counts as asleep.
    const double now = std::floor(TimeUtil::GetDateTimeNowTimeZone().UnixMilliseconds());
    return userData && now - ExtensionMethod::DoubleValue(userData->sess_tm) * 1000 >
                           Minutes("sleep_user_interval") * 60'000;
}

void Friend::EncodeToCustomData(Json& outObject) const
{
    // Adds by hand what OnlyRead() in Fields holds back from the encoder. A missing stamp goes out
    // as "0".
    const auto stampOf = [](const Maybe<std::string>& inStamp) { return inStamp ? *inStamp : "0"; };
    outObject.Set("invite_snd_tm", stampOf(invite_snd_tm));
    outObject.Set("heart_snd_tm", stampOf(heart_snd_tm)).Set("heart_rqt_tm", stampOf(heart_rqt_tm));
    outObject.Set("closeness_pt", closeness_pt);
    if (userData)
        outObject.Set("user_data", userData->EncodeAsJson());
}

void ServerDatas::Friend::Fields(FieldList& f)
{
    // The order matters: the four fields before OnlyRead() are sent by the encoder, the later ones
    // are only read.
    f("user_id", user_id)("inv_cv", inv_cv)("invite_cnt", invite_cnt)("player_id", player_id).OnlyRead();
    f("invite_snd_tm", invite_snd_tm)("heart_snd_tm", heart_snd_tm)("heart_rqt_tm", heart_rqt_tm);
    f("closeness_pt", closeness_pt)("user_data", userData)("platform_id", platform_id);
}
