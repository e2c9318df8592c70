// What the settings of the game ask for: coupons, the end of an account, and the developers' resets.
#include "engine/files/Package.h"
#include "server/client/request/ServerDatas.h"
#include "server/data/records/Account.h"
#include "server/data/records/Items.h"
#include "server/data/records/Payments.h"
#include "server/data/records/Progress.h"
#include "standin/server/Leavers.h"

using namespace ServerDatas;

namespace {
// ---- Coupons

/// By their codes. They are in none of the tables, which go to every player.
const Json& Coupons()
{
    static const Json COUPONS =
        Json::Parse(Package::Read("server/coupons", ".json").value_or("{}"), "coupons");
    return COUPONS;
}

/// Each player can use a code once, and so many players as it says.
int Redeem(const PlayerCall& inCall, const std::string& inCode)
{
    const Json& coupon = Coupons()[inCode];
    if (coupon.IsNothing())
        return CouponResultID::ERROR_WRONG_NO;
    if (inCall.LocalNow() > DateTime::Parse(coupon["end"].Text()).value_or(DateTime()))
        return CouponResultID::ERROR_EXPIRED;
    Database& file = inCall.player.File();
    const auto users = file.Run("SELECT player FROM coupons WHERE code = ?", {inCode});
    if (int(users.size()) >= coupon["players"].Int() ||
        std::ranges::count(users, Database::Row{inCall.player.Player()}) > 0)
        return CouponResultID::ERROR_USED;
    file.Run("INSERT INTO coupons VALUES (?, ?)", {inCode, inCall.player.Player()});

    Reward reward;
    reward.item_ids = coupon["item_ids"].Text();
    reward.reason = "coupon";
    inCall.Give(reward.item_ids);
    inCall.player.answer.At("reward_list").Add(ToJson(reward));
    return CouponResultID::SUCCESS;
}

void UseCoupon(const PlayerCall& inCall)
{
    CouponResult result;
    result.result =
        std::to_string(Redeem(inCall, Text::ToUpper(Text::Trim(inCall.args["coupon_code"].Text()))));
    inCall.player.answer.Set("coupon_result", ToJson(result));
}

// ---- The account

// At his next log-in the player may change his mind. In a batch nobody has shown a token.
void Unregister(const PlayerCall& inCall)
{
    if (inCall.isInBatch)
        throw Refusal{ERefusal::NOT_ALLOWED, "an account ends by a request of its own"};
    auto info = inCall.player.Get<UserInfo>("user_info");
    if (info.id.empty())
        throw Refusal{ERefusal::UNKNOWN_PLAYER, "nobody has played with this account"};
    if (info.status == std::to_string(EUserStatus::BLOCKED))
        throw Refusal{ERefusal::BLOCKED, "the player is blocked"};
    info.status = std::to_string(EUserStatus::UNREGISTERED);
    inCall.player.Keep(info, "user_info");
    Leavers::Add(inCall);
}

// ---- For developers and repairs

void CheckRepair(const PlayerCall& inCall)
{
    if (!inCall.MayRepair())
        throw Refusal{ERefusal::NOT_ALLOWED, "only for developers and repairs"};
}

void AddStars(const PlayerCall& inCall)
{
    CheckRepair(inCall);
    auto attr = inCall.player.Get<UserAttr>("user_attr");
    attr.star = Sum(attr.star, inCall.args["cnt"].Long());
    inCall.player.Keep(attr, "user_attr");
}

/// One record of a set by an argument's value, or all without it.
void Forget(const PlayerCall& inCall, const char* inKind, const char* inArgument = "id")
{
    CheckRepair(inCall);
    const std::string& only = inCall.args[inArgument].Text();
    const Json records = inCall.player.ReadAll(inKind);
    for (const auto& [id, record] : records.Members())
        if (only.empty() || id == only)
            inCall.player.Remove(inKind, id);
    inCall.player.TellAll(inKind);
}

void ResetStages(const PlayerCall& inCall)
{
    Forget(inCall, "stage_set", "stage");
    if (inCall.args.Has("stage"))
        return;
    StageInfo first;
    first.current_stage = first.current_episode = 1;
    inCall.player.Keep(first, "stage_info");
}

constexpr PlayerCallRow ROWS[] = {
    {"coupon/use", UseCoupon},
    {"register/un", Unregister},
    {"etc/incstar", AddStars},
    {"stage/reset", ResetStages},
    {"mission/reset", [](const PlayerCall& inCall) { Forget(inCall, "mission_stat_set"); }},
    {"structure/reset", [](const PlayerCall& inCall) { Forget(inCall, "structure_stat_set"); }},
    {"character/reset", [](const PlayerCall& inCall) { Forget(inCall, "character_set"); }},
    {"skin/reset", [](const PlayerCall& inCall) { Forget(inCall, "structure_skins_set"); }},
};
} // namespace

constinit const std::span<const PlayerCallRow> SETTING_CALLS = ROWS;
