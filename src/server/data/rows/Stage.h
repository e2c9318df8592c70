#pragma once
#include "foundation/helpers/MRVCommon.h"
#include "server/data/rows/StaticRow.h"

namespace ServerStatics {
struct Stage : VersionedRow {
    int number = 0;
    /// "STAGE_12"
    std::string id;
    /// In place of the level's own number of moves; 0 for that.
    int turn = 0;
    /// Ids of items that can't be used here: "3001,3002".
    std::string not_allowed_item;
    /// The level, and the scenes of its lesson, packed as `StageFileHandler` reads them.
    std::string data, tutorial_data;

    /// nullptr when there is no such stage.
    static const Stage* GetById(std::string_view inStageId);

    void Fields(FieldList& f) override
    {
        f("number", number)("id", id)("turn", turn)("not_allowed_item", not_allowed_item);
        f("data", data)("tutorial_data", tutorial_data);
        ListVersion(f);
    }
};

// ---- The game of hidden creatures: on a grid of cells, one is looked for with a few tools

struct VeskoLevelMrv : StaticRow {
    int id = 0;
    /// The tools: "0:BOMB:3,…"
    std::string bomb;
    /// Part of the picture's name of the creature that hides.
    std::string vesko;
    std::string google_c_ver, ios_c_ver;
    int google_chk = 0, ios_chk = 0;

    const std::string& Version() const { return google_c_ver; }
    int Chunk() const { return google_chk; }
    bool vaild() const
    {
        return MRVCommon::CheckVersion(MRVCommon::CLIENT_VERSION(), google_c_ver) == google_chk;
    }

    void Fields(FieldList& f) override
    {
        f("id", id)("bomb", bomb)("vesko", vesko)("google_c_ver", google_c_ver)("google_chk", google_chk);
        f("ios_c_ver", ios_c_ver)("ios_chk", ios_chk);
    }
};

struct VeskoTypeMrv : StaticRow {
    int id = 0;
    std::string img_name;
    /// "3x2", and for each of these cells "1" when the creature lies on it.
    std::string size, data;

    void Fields(FieldList& f) override { f("id", id)("img_name", img_name)("size", size)("data", data); }
};

struct VeskoMrv : StaticRow {
    int id = 0, group = 0, group_limit = 0, percentage = 0;
    std::string item_ids;

    void Fields(FieldList& f) override
    {
        f("id", id)("group", group)("group_limit", group_limit)("item_ids", item_ids);
        f("percentage", percentage);
    }
};
} // namespace ServerStatics
