#include "server/data/records/Account.h"
#include "server/data/records/Items.h"
#include "server/data/records/Progress.h"
#include "standin/server/PlayerCall.h"

using namespace ServerDatas;

namespace {
// ---- Hearts

// What the clock has given since `heart_last_changed` is counted now, and the rest of the time goes on. At
// most up to inHighest.
void AddHeartsOfTime(const PlayerCall& inCall, UserAttr& ioAttr, int inHighest)
{
    const double interval = inCall.tables.Setting("heart_time") * 1000;
    const double last = Text::ToDouble(ioAttr.heart_last_changed).value_or(0);
    const int highest = std::min(inHighest, int(inCall.tables.Setting("heart_max")));
    if (interval <= 0 || ioAttr.heart >= highest || inCall.now <= last)
        return;
    const int added =
        int(std::min(std::floor((inCall.now - last) / interval), double(highest - ioAttr.heart)));
    ioAttr.heart += added;
    ioAttr.heart_last_changed = Text::FromNumber(last + added * interval);
}

void SyncHearts(const PlayerCall& inCall)
{
    auto attr = inCall.player.Get<UserAttr>("user_attr");
    AddHeartsOfTime(inCall, attr, inCall.args["heart_new"].Int());
    inCall.player.Keep(attr, "user_attr");
}

void SpendHearts(const PlayerCall& inCall)
{
    auto attr = inCall.player.Get<UserAttr>("user_attr");
    AddHeartsOfTime(inCall, attr, INT32_MAX);
    const int count = inCall.args["count"].Int();
    if (count < 0 || count > attr.heart)
        throw Refusal{ERefusal::NOT_ENOUGH, "not enough hearts"};
    // The clock stood still while the hearts were full.
    if (inCall.args["change_heart_last"].Bool() || attr.heart >= inCall.tables.Setting("heart_max"))
        attr.heart_last_changed = Text::FromNumber(inCall.now);
    attr.heart -= count;
    inCall.player.Keep(attr, "user_attr");
}

// ---- Stages

// The game repeats the whole batch of a clear until it hears that it succeeded. So only the first clear of
// the player's stage brings something, and that of an earlier one succeeds as well.
template <class Give> void OnFirstClear(const PlayerCall& inCall, std::string Stage::*inMark, Give inGive)
{
    const std::string number = std::to_string(inCall.stageAtStart), &asked = inCall.args["stage"].Text();
    if (inCall.tables.Find("stage", "number", asked).IsNothing() ||
        inCall.args["stage"].Int() > inCall.stageAtStart)
        throw Refusal{ERefusal::NOT_ALLOWED, "the player has not come to a stage " + asked};
    auto stage = inCall.player.Get<Stage>("stage_set", number);
    if (inCall.args["stage"].Int() != inCall.stageAtStart || stage.*inMark == "1")
        return inCall.player.Tell("user_attr");
    stage.stage_num = number;
    stage.*inMark = "1";
    // Without empty fields: a player may have thousands of these records.
    inCall.player.Write(stage.EncodeAsJson(), "stage_set", number);
    auto attr = inCall.player.Get<UserAttr>("user_attr");
    inGive(attr);
    inCall.player.Keep(attr, "user_attr");
}

void ClearStage(const PlayerCall& inCall)
{
    // A win brings fifty coins, and one for each blast of the last bonus: up to 80 for a player who wins by
    // his first move. A maker's level with hundreds of moves brings no more than this.
    constexpr int MOST_COINS = 250;
    const Json attributes = inCall.Object("attr_set");
    const int coins = attributes.Has("cash") ? Text::ToInt(attributes["cash"].Text()).value_or(-1) : 0;
    if (coins < 0)
        throw Refusal{ERefusal::NOT_ALLOWED, "no stage brings such coins"};
    OnFirstClear(inCall, &Stage::star_cnt, [&](UserAttr& ioAttr) {
        ioAttr.cash = Sum(ioAttr.cash, std::min(coins, MOST_COINS));
        ioAttr.star = Sum(ioAttr.star, 1);
    });
}

void RewardClear(const PlayerCall& inCall)
{
    const int heart = inCall.args["not_offer_heart_reward"].Bool() ? 0 : 1;
    OnFirstClear(inCall, &Stage::cl_rwd_normal,
                 [&](UserAttr& ioAttr) { ioAttr.heart = Sum(ioAttr.heart, heart); });
}

void SetStageInfo(const PlayerCall& inCall)
{
    auto info = inCall.player.Get<StageInfo>("stage_info");
    const std::string& lastMissions =
        inCall.tables.Find("systems", "key", "episode_last_mission_ids")["value"].Text();
    const int episodes = int(std::ranges::count(lastMissions, ',')) + 1;
    const int stage = inCall.args["stage"].Int(),
              episode = std::clamp(inCall.args["episode"].Int(), 1, episodes);
    const bool isForced = inCall.args["force"].Bool();
    if (isForced && !inCall.MayRepair())
        throw Refusal{ERefusal::NOT_ALLOWED, "stages are only set back by a repair"};
    const auto present = inCall.player.Get<Stage>("stage_set", std::to_string(inCall.stageAtStart));
    if (!isForced && stage > inCall.stageAtStart + (present.star_cnt == "1"))
        throw Refusal{ERefusal::NOT_ALLOWED, "stages come one after the other, each for a star"};
    info.current_stage = isForced ? stage : std::max(info.current_stage, stage);
    info.current_episode = isForced ? episode : std::max(info.current_episode, episode);
    inCall.player.Keep(info, "stage_info");
}

// ---- Items

void UseItems(const PlayerCall& inCall)
{
    // The game reports again what it used in a stage when it missed the answer. Once the stage is over,
    // nothing can be refused any more.
    const bool isOver = inCall.args["stage"].Int() < inCall.player.Get<StageInfo>("stage_info").current_stage;
    const Json items = inCall.Object("items_count_set");
    for (const auto& [id, used] : items.Members()) {
        Item item = inCall.player.Get<Item>("item_set", id);
        const int count = isOver ? std::min(used.Int(), item.count) : used.Int();
        if (count < 0 || count > item.count)
            throw Refusal{ERefusal::NOT_ENOUGH, "not enough of item " + id};
        if (count == 0)
            continue;
        item.count -= count;
        inCall.player.Keep(item, "item_set", id);
    }
}

// ---- Vesko's game

// A player gets each reward once, however often he finds it; "0" says that he has found none.
void RewardVeskoGame(const PlayerCall& inCall)
{
    constexpr const char* GIVEN = "vesko_rewards_given";
    PlayerRecords books = inCall.player.Of(inCall.player.Player());
    Json rewards = Json::Array();
    for (const std::string& id : inCall.Ids("reward_ids")) {
        if (id == "0" || !books.Read(GIVEN, id).IsNothing())
            continue;
        const Json& row = inCall.tables.Row("vesko_mrv", id);
        if (row.IsNothing())
            throw Refusal{ERefusal::NOT_ALLOWED, "Vesko has no such reward: " + id};
        books.Write(Json().Set("tm", inCall.now), GIVEN, id);
        inCall.Give(row["item_ids"].Text());
        rewards.Add(Json().Set("id", id).Set("item_ids", row["item_ids"]));
    }
    inCall.player.answer.Set("vesko_reward_list", std::move(rewards));
}

constexpr PlayerCallRow ROWS[] = {
    {"userattr/heart/sync", SyncHearts},
    {"userattr/heart/decr", SpendHearts},
    {"stage/info", [](const PlayerCall& inCall) { inCall.player.Tell("stage_info"); }},
    {"stage/info/set", SetStageInfo},
    {"stage/attr/set", ClearStage},
    {"stage/reward/clear", RewardClear},
    {"item/use", UseItems},
    {"vesko/receive/reward", RewardVeskoGame},
};
} // namespace

constinit const std::span<const PlayerCallRow> STAGE_CALLS = ROWS;
