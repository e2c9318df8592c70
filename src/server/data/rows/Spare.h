/*
 * Declares plain rows, which name their columns in `Fields`, and album entries, which have no
 * field list and instead give their key to an `SDictionary`.
 */
#pragma once
#include "server/data/rows/StaticRow.h"
#include "server/data/statics/SDictionary.h"

/// Rows that the server knows, and sends no table of so far.
namespace ServerStatics {
struct Area : StaticRow {
    int id = 0;
    std::string script_path, area_intro;

    void Fields(FieldList& f) override { f("id", id)("script_path", script_path)("area_intro", area_intro); }
};

struct Npc : StaticRow {
    std::string id, name;

    void Fields(FieldList& f) override { f("id", id)("name", name); }
};

struct Task : StaticRow {
    std::string id, name, stage_list;
    int next_quest_id = 0, bubble_type = 0;

    // Separated by colons, not by commas as other lists are: "a:b" gives "a" and "b". The list is
    // built anew on each call.
    std::vector<std::string> stageList() const { return Text::Split(stage_list, ':'); }

    void Fields(FieldList& f) override
    {
        f("id", id)("name", name)("stage_list", stage_list)("next_quest_id", next_quest_id);
        f("bubble_type", bubble_type);
    }
};

struct AlbumRow : ISData<int> {
    int id = 0, value = 0;

    // Has to agree with the `int` key of the dictionaries below.
    int GetKey() const override { return id; }
};
// Separate types keep items and photos from being mixed up, though their fields are the same.
struct AlbumItem : AlbumRow {};
struct AlbumPhoto : AlbumRow {};
using AlbumItemDic = SDictionary<int, AlbumItem>;
using AlbumPhotoDic = SDictionary<int, AlbumPhoto>;
} // namespace ServerStatics
