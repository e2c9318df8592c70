#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ItemIdsData.h"
#include "server/data/records/Account.h"
#include "server/data/records/Progress.h"
#include "server/data/records/World.h"
#include "server/data/rows/PriceOfTime.h"
#include "standin/server/PlayerCall.h"

using namespace ServerDatas;

namespace {
const Json& RowOf(const PlayerCall& inCall, const char* inTable, std::string_view inId)
{
    const Json& row = inCall.tables.Row(inTable, inId);
    if (row.IsNothing())
        throw Refusal{ERefusal::NOT_ALLOWED, Text::Format("there is no {0} {1}", inTable, inId)};
    return row;
}

int CountOf(std::string_view inItemId)
{
    return ItemIdsData(inItemId).item_count;
}

// ---- Missions

void PayStars(const PlayerCall& inCall, int inStars)
{
    auto attr = inCall.player.Get<UserAttr>("user_attr");
    if (inStars > attr.star)
        throw Refusal{ERefusal::NO_MISSION, "not enough stars"};
    attr.star -= inStars;
    inCall.player.Keep(attr, "user_attr");
}

void KeepMission(const PlayerCall& inCall, const MissionStat& inMission)
{
    Json record = ToJson(inMission);
    if (inMission.complete_tm == LocalSeconds())
        record.Remove("complete_tm");
    inCall.player.Write(record, "mission_stat_set", inMission.id);
}

bool IsCleared(const PlayerCall& inCall, const std::string& inMission)
{
    return inCall.player.Get<MissionStat>("mission_stat_set", inMission).isClear();
}

void CheckPredecessors(const PlayerCall& inCall, const Json& inRow)
{
    for (const std::string& id : Text::Split(inRow["prev"].Text(), ','))
        if (!ExtensionMethod::IsNullOrEmpty(id) && !IsCleared(inCall, id))
            throw Refusal{ERefusal::NO_MISSION, "mission " + id + " comes first"};
}

// The price of the time that is left falls in steps, as the game shows it.
int PriceOfTime(const PlayerCall& inCall, const Json& inRow, double inSecondsLeft)
{
    return ServerStatics::PriceOfTime(CountOf(inRow["time_complete_price"].Text()),
                                      inCall.tables.Setting("mission_time_division"), inSecondsLeft,
                                      inRow["duration"].Double());
}

void StartTimedMission(const PlayerCall& inCall)
{
    const std::string& id = inCall.args["id"].Text();
    const Json& row = RowOf(inCall, "mission", id);
    auto mission = inCall.player.Get<MissionStat>("mission_stat_set", id);
    // Repeated by a game that missed the answer.
    if (mission.isClear() || mission.playingTimeMission()) {
        inCall.player.Tell("user_attr");
        return KeepMission(inCall, mission);
    }
    if (row["duration"].Int() <= 0)
        throw Refusal{ERefusal::NO_MISSION, "mission " + id + " takes no time"};
    CheckPredecessors(inCall, row);
    PayStars(inCall, row["star"].Int());
    mission.id = id;
    mission.count = inCall.Object("attr_set")["count"].Text();
    mission.tm = inCall.now;
    FromJson(Json(std::floor(inCall.now / 1000) + row["duration"].Int()), mission.complete_tm);
    KeepMission(inCall, mission);
}

void ClearMission(const PlayerCall& inCall, const std::string& inId)
{
    const Json& row = RowOf(inCall, "mission", inId);
    auto mission = inCall.player.Get<MissionStat>("mission_stat_set", inId);
    if (!mission.isClear()) {
        CheckPredecessors(inCall, row);
        if (row["duration"].Int() <= 0)
            PayStars(inCall, row["star"].Int());
        else if (!mission.playingTimeMission())
            throw Refusal{ERefusal::NO_MISSION, "mission " + inId + " has not been started"};
        const double left =
            Text::ToDouble(ToJson(mission.complete_tm).Text()).value_or(0) - inCall.now / 1000;
        if (mission.playingTimeMission() && left > 0) {
            if (!inCall.args["clear_by_pay"].Bool())
                throw Refusal{ERefusal::NO_MISSION, "mission " + inId + " takes longer"};
            inCall.Pay(PriceOfTime(inCall, row, left));
        }
        inCall.Give(row["item_ids"].Text());
        mission.id = inId;
        mission.tm = inCall.now;
        mission.clear = 1;
    }
    inCall.player.Tell("user_attr");
    KeepMission(inCall, mission);
}

void ClearMissions(const PlayerCall& inCall)
{
    for (const std::string& id : inCall.Ids("ids"))
        ClearMission(inCall, id);
}

// For a repair: it costs nothing, and gives nothing.
void MarkMissionsCleared(const PlayerCall& inCall)
{
    if (!inCall.MayRepair())
        throw Refusal{ERefusal::NOT_ALLOWED, "only a repair may do this"};
    for (const std::string& id : inCall.Ids("ids")) {
        MissionStat mission;
        mission.id = RowOf(inCall, "mission", id)["id"].Text();
        mission.tm = inCall.now;
        mission.clear = 1;
        KeepMission(inCall, mission);
    }
}

// ---- Structures and characters: the game says how each of them is now

constexpr const char *STRUCTURES = "structure_stat_set", *CHARACTERS = "character_set",
                     *SKINS = "structure_skins_set";

void SetAttributes(const PlayerCall& inCall, const char* inKind)
{
    const Json changes = inCall.Object("attr_set");
    for (const auto& [id, attributes] : changes.Members()) {
        Json record = inCall.player.Read(inKind, id);
        for (const auto& [name, value] : attributes.Members())
            record.Set(name, value.Text());
        record.Set("id", id);
        inCall.player.Write(record, inKind, id);
    }
}

// ---- Skins: one of each group is worn

using Skins = OrderedMap<std::string, StructureSkins::Data>;

void Wear(const PlayerCall& inCall, Skins& ioSkins, const std::string& inGroup, const std::string& inSkin)
{
    for (auto& [id, skin] : ioSkins)
        skin.use = id == inSkin;
    inCall.player.Keep(ioSkins, SKINS, inGroup);
}

// Begun or done by this very request.
bool HasJustDoneAMission(const PlayerCall& inCall)
{
    return std::ranges::any_of(
        inCall.player.answer["mission_stat_set"].Members(),
        [&](const auto& inMission) { return inMission.value["tm"].Double() == inCall.now; });
}

void BuySkins(const PlayerCall& inCall)
{
    for (const std::string& id : inCall.Ids("world_structure_skin_ids")) {
        const Json& row = RowOf(inCall, "world_structure_skin", id);
        const std::string& group = row["target_group_id"].Text();
        auto skins = inCall.player.Get<Skins>(SKINS, group);
        if (!skins.Has(id)) {
            // A mission that builds something gives its first skin.
            const bool isGift = (skins.empty() && HasJustDoneAMission(inCall)) || inCall.MayRepair();
            if (!inCall.isInBatch || !isGift)
                inCall.Pay(CountOf(row["price"].Text()));
            skins[id].created = skins[id].tm = Text::FromNumber(inCall.now);
        }
        Wear(inCall, skins, group, id);
    }
    // Also to a game that has missed how it paid.
    inCall.player.Tell("user_attr");
}

void ChangeSkin(const PlayerCall& inCall)
{
    const std::string& id = inCall.args["world_structure_skin_id"].Text();
    const std::string& group = RowOf(inCall, "world_structure_skin", id)["target_group_id"].Text();
    auto skins = inCall.player.Get<Skins>(SKINS, group);
    if (!skins.Has(id))
        throw Refusal{ERefusal::NOT_ALLOWED, "skin " + id + " was not bought"};
    Wear(inCall, skins, group, id);
}

constexpr PlayerCallRow ROWS[] = {
    {"mission", [](const PlayerCall& inCall) { inCall.player.TellAll("mission_stat_set"); }},
    {"mission/set", StartTimedMission},
    {"mission/clear", ClearMissions},
    {"mission/test/clear", MarkMissionsCleared},
    {"structure", [](const PlayerCall& inCall) { inCall.player.TellAll(STRUCTURES); }},
    {"structure/set", [](const PlayerCall& inCall) { SetAttributes(inCall, STRUCTURES); }},
    {"character", [](const PlayerCall& inCall) { inCall.player.TellAll(CHARACTERS); }},
    {"character/set", [](const PlayerCall& inCall) { SetAttributes(inCall, CHARACTERS); }},
    {"skin", [](const PlayerCall& inCall) { inCall.player.TellAll(SKINS); }},
    {"skin/buyskin", BuySkins},
    {"skin/changeskin", ChangeSkin},
};
} // namespace

constinit const std::span<const PlayerCallRow> WORLD_CALLS = ROWS;
