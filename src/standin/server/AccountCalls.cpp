#include "foundation/helpers/TimeUtil.h"
#include "server/client/request/ServerDatas.h"
#include "server/client/request/ServerWire.h"
#include "server/data/records/Account.h"
#include "server/data/records/Items.h"
#include "server/data/records/Payments.h"
#include "server/data/records/Progress.h"
#include "server/data/records/Service.h"
#include "server/data/rows/Shop.h"
#include "standin/messenger/Messenger.h"
#include "standin/server/Leavers.h"
#include "standin/server/LiveEvents.h"
#include "standin/server/Mailbox.h"

using namespace ServerDatas;

namespace {
// ---- Logging in

void Welcome(const PlayerCall& inCall)
{
    const std::string now = Text::FromNumber(inCall.now);
    UserInfo info;
    info.id = inCall.player.Player();
    info.platform_id = inCall.args["platform_id"].Text();
    info.player_id = inCall.args["player_id"].Text();
    info.device_id = inCall.args["device_id"].Text();
    info.status = std::to_string(EUserStatus::NORMAL);
    info.created = now;
    inCall.player.Keep(info, "user_info");

    UserAttr attr;
    attr.cash = 100;
    attr.heart = int(inCall.tables.Setting("heart_max"));
    attr.heart_last_changed = now;
    attr.level = "1";
    inCall.player.Keep(attr, "user_attr");

    UserData data;
    data.msg_blocked = data.push_disabled = data.invite_count = "0";
    inCall.player.Keep(data, "user_data");

    StageInfo stage;
    stage.current_stage = stage.current_episode = 1;
    inCall.player.Keep(stage, "stage_info");

    // An item's lesson plays only for who owns it.
    inCall.Give("3:3001:2,3:3002:2,3:3003:2,3:3011:2");

    Message gift, letter;
    gift.m_type = int(EMessageType::FIRST_GIFT_REWARD);
    gift.item_ids = "1:0:100";
    letter.m_type = int(EMessageType::DETAIL_TEXT_MSG);
    letter.title = "MESSAGE_WELCOME_TITLE";
    letter.body = "MESSAGE_WELCOME_BODY";
    for (const Message& message : {gift, letter})
        Mailbox(inCall).Deliver(message);
}

void StartSession(const PlayerCall& inCall)
{
    auto data = inCall.player.Get<UserData>("user_data");
    data.sess_tm = Text::FromNumber(std::floor(inCall.now / 1000) + double(TimeUtil::TIME_ZONE_OFFSET / 1s));
    inCall.player.Keep(data, "user_data");
    // Somebody has set this machine's clock back: no heart would come before it shows the old time again.
    auto attr = inCall.player.Get<UserAttr>("user_attr");
    if (Text::ToDouble(attr.heart_last_changed).value_or(0) > inCall.now)
        attr.heart_last_changed = Text::FromNumber(inCall.now);
    inCall.player.Keep(attr, "user_attr");
}

bool HasAccount(const PlayerCall& inCall)
{
    const std::string& id = inCall.args["platform_id"].Text();
    const auto member = Messenger(inCall.player.File()).Find(id);
    return member && member->accountId == id;
}

void LogIn(const PlayerCall& inCall)
{
    if (!inCall.player.Exists())
        Welcome(inCall);
    // A former guest has an account by now, and belongs to the first device at which he logs in with it.
    auto info = inCall.player.Get<UserInfo>("user_info");
    info.platform_id = inCall.args["platform_id"].Text();
    if (info.device_id == ServerWire::GUEST_DEVICE_ID && HasAccount(inCall))
        info.device_id = inCall.args["device_id"].Text();
    inCall.player.Keep(info, "user_info");
    StartSession(inCall);
    for (const char* kind : {"user_info", "stage_info"})
        inCall.player.Tell(kind);
    for (const char* kind : {"item_set", "payment_stats_total_set"})
        inCall.player.TellAll(kind);
    LiveEvents::TellCampaigns(inCall);
    if (inCall.args.Has("v_s"))
        inCall.player.answer.Set(
            "statics", inCall.tables.ChangedSince(inCall.Object("v_s"), inCall.args["lang"].Text()));
}

// The player goes on at this device. The game asks for tables here only when he has just said that he wants
// to keep his account.
void LogInAnew(const PlayerCall& inCall)
{
    auto info = inCall.player.Get<UserInfo>("user_info");
    if (!info.id.empty()) {
        if (info.device_id != ServerWire::GUEST_DEVICE_ID)
            info.device_id = inCall.args["device_id"].Text();
        info.player_id = inCall.args["player_id"].Text();
        if (info.status == std::to_string(EUserStatus::UNREGISTERED) && inCall.args.Has("v_s")) {
            info.status = std::to_string(EUserStatus::NORMAL);
            Leavers::Remove(inCall);
        }
        inCall.player.Keep(info, "user_info");
    }
    LogIn(inCall);
}

// The guest has got an account at the messenger.
void UpdatePlatformId(const PlayerCall& inCall)
{
    auto info = inCall.player.Get<UserInfo>("user_info");
    const std::string& id = inCall.args["platform_id"].Text();
    const auto member = Messenger(inCall.player.File()).Find(info.platform_id);
    if (inCall.args["old_platform_id"].Text() != info.platform_id || !member || id.empty() ||
        member->accountId != id || member->playerId != inCall.args["player_id"].Text() ||
        !inCall.player.PlayerWith(id).empty())
        throw Refusal{ERefusal::NOT_ALLOWED, "the account is not the one that this guest has got"};
    inCall.player.File().Run("UPDATE players SET platform_id = ? WHERE id = ?", {id, info.id});
    info.platform_id = id;
    inCall.player.Keep(info, "user_info");
}

// ---- Flags: texts that the game keeps here under names of its own

void SetFlag(const PlayerCall& inCall)
{
    const std::string& key = inCall.args["key"].Text();
    if (key.empty() || key == PlayerCall::REPAIR_FLAG)
        throw Refusal{ERefusal::NOT_ALLOWED, "no flag of the player's: " + key};
    inCall.SetFlag(key, inCall.args["value"].Text());
}

void RemoveFlags(const PlayerCall& inCall)
{
    for (const std::string& key : inCall.Ids("key_list"))
        inCall.player.Remove("user_flag_set", key);
    inCall.player.TellAll("user_flag_set");
}

// ---- The shop

void BuyPackage(const PlayerCall& inCall)
{
    const std::string& id = inCall.args["package_id"].Text();
    const Json& row = inCall.tables.Row("item_package", id);
    const int count = inCall.args["count"].Int();
    // These come only with a purchase in the store, and have no price in cash.
    const int category = row["category"].Int();
    const bool isOfTheStore = category == ServerStatics::ItemPackage::CASH_SHOP ||
                              category == ServerStatics::ItemPackage::SPECIAL_OFFER;
    if (row.IsNothing() || isOfTheStore || count < 1)
        throw Refusal{ERefusal::NOT_ALLOWED, "there is no such package: " + id};
    inCall.Pay(int64_t(row["cash"].Int()) * count);
    inCall.Give(row["item_ids"].Text(), count);

    auto status = inCall.player.Get<PackageStatus>("package_status_list", id);
    status.package_id = id;
    status.cnt = std::to_string(Sum(Text::ToInt(status.cnt).value_or(0), count));
    status.tm = Text::FromNumber(inCall.now);
    inCall.player.Keep(status, "package_status_list", id);
    inCall.player.TellList("package_status_list");
}

// ---- What else the world map asks for

void TellRouletteInterval(const PlayerCall& inCall)
{
    auto interval = inCall.player.Get<RouletteInterval>("roulette_interval");
    if (inCall.args["reset"].Bool() || interval.last_chk.empty()) {
        interval.last_chk = Text::FromNumber(inCall.now);
        interval.play_time = "0";
        inCall.player.Keep(interval, "roulette_interval");
    }
    inCall.player.Tell("roulette_interval");
}

void SetPush(const PlayerCall& inCall)
{
    auto data = inCall.player.Get<UserData>("user_data");
    data.SetPushDisabledState(inCall.args["disabled"].Bool() ? "1" : "0");
    inCall.player.Keep(data, "user_data");
}

void UpdateProfile(const PlayerCall& inCall)
{
    const std::string& id = inCall.player.Player();
    auto profile = inCall.player.Get<UserProfile>("user_profile_set", id);
    profile.DecodeFromJson(inCall.args);
    inCall.player.Keep(profile, "user_profile_set", id);
}

/// What the game reports and never asks for again.
void Accept(const PlayerCall&) {}

constexpr PlayerCallRow ROWS[] = {
    {"init", LogIn},
    {"init/re", LogInAnew},
    {"init/session", StartSession},
    {"register/updateplatformid", UpdatePlatformId},
    {"userattr", [](const PlayerCall& inCall) { inCall.player.Tell("user_attr"); }},
    {"item", [](const PlayerCall& inCall) { inCall.player.TellAll("item_set"); }},
    {"userflag", [](const PlayerCall& inCall) { inCall.player.TellAll("user_flag_set"); }},
    {"userflag/update", SetFlag},
    {"userflag/del", RemoveFlags},
    {"payment/package", BuyPackage},
    {"roulette/interval", TellRouletteInterval},
    {"register/pushtoken/disable", SetPush},
    {"register/pushtoken", Accept},
    {"userprofile/update", UpdateProfile},
    {"init/install/referrer", Accept},
    {"logs/stats", Accept},
    {"monitor/report", Accept},
};
} // namespace

constinit const std::span<const PlayerCallRow> ACCOUNT_CALLS = ROWS;
