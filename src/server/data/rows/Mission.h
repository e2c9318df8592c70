#pragma once
#include "server/data/rows/StaticRow.h"

namespace ServerStatics {
/// A step of the story.
struct Mission : VersionedRow {
    /// `name` is the key of a text; `group_id` holds missions together in the list.
    std::string id, name;
    /// `EMissionType`
    int type = 0;
    std::string sub_type;
    /// Seconds of a timed mission, and the price for ending it at once, as a text for `ItemIdsData`.
    int duration = 0;
    std::string time_complete_price;
    std::string group_id;
    /// The structure over which its time is shown.
    std::string time_target_world_structure_id;
    int area = 0;
    /// Ids of the missions before it, with commas; "null" for none.
    std::string prev;
    /// Its price.
    int star = 0;
    std::string icon;
    /// The story's scripts, with commas. A timed mission has one for its start and one for the time after.
    std::string script_name;
    std::string item_ids, clear_event;

    bool timeMission() const { return duration > 0; }
    std::vector<std::string> PrevMissionIds() const { return ListOf(prev); }
    std::vector<std::string> ScriptNames() const { return ListOf(script_name); }
    bool CheckCompletedPrevMission(const std::vector<std::string>& inCompletedMissionIds) const;

    /// From 1; the first whose last mission isn't cleared, and 1 again when all are.
    static int GetCurrentEpisodeId();

    void Fields(FieldList& f) override
    {
        f("id", id)("name", name)("type", type)("sub_type", sub_type)("duration", duration);
        f("time_complete_price", time_complete_price)("group_id", group_id);
        f("time_target_world_structure_id", time_target_world_structure_id)("area", area)("prev", prev);
        f("star", star)("icon", icon)("script_name", script_name)("item_ids", item_ids);
        f("clear_event", clear_event);
        ListVersion(f);
    }

private:
    static std::vector<std::string> ListOf(const std::string& inText)
    {
        return inText.empty() ? std::vector<std::string>() : Text::Split(inText, ',');
    }
};
} // namespace ServerStatics
