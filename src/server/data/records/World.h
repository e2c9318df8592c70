#pragma once
#include "engine/Geometry.h"
#include "server/data/records/ServerRecord.h"

/// The state of the player's world.
namespace ServerDatas {
struct StructureStat : ServerRecord {
    std::string id, current_skin, status, tm;
    /// Whether it is shown.
    bool enable = false;
    /// Played in place of its usual one; "" for that.
    std::string animation;

    void Fields(FieldList& f) override
    {
        f("id", id)("current_skin", current_skin)("status", status)("tm", tm).OnlyRead();
        f("enable", enable)("animation", animation);
    }
};

/// The skins that the player has of one group.
struct StructureSkins : ServerRecord {
    struct Data {
        std::string tm, created;
        /// 1 when the skin is worn.
        int use = 0;

        void Fields(FieldList& f);
    };

    std::string id, tm;
    /// By skin id. In an answer, every member of the record is one: `ToJson(data)`.
    OrderedMap<std::string, Data> data;

    /// The skin that is worn; "" for none.
    std::string usingSkinId() const;
    bool hasSkin() const { return !data.empty(); }
    bool HasSkin(std::string_view inSkinId) const { return data.Has(inSkinId); }

    void Fields(FieldList& f) override;

private:
    void DecodeToCustomData(const Json& inObject) override;
};

/// Where a character of the world is, and what it does there.
struct Character : ServerRecord {
    std::string id, current_skin, status, tm;
    /// Its cell: "12,7".
    std::string index;
    /// Whether it stays at its cell, and whether it is there at all.
    bool Fixed = false, Visible = false;
    /// `Direction` is the name of an `ECharacterDirection`. "" for the usual ones.
    std::string Direction, Animation;

    Vec2 Index() const;

    void Fields(FieldList& f) override
    {
        f("id", id)("current_skin", current_skin)("status", status)("tm", tm).OnlyRead();
        f("index", index)("fixed", Fixed)("visible", Visible)("direction", Direction)("animation", Animation);
    }
};

struct Album : ServerRecord {
    int id = 0;
    /// A list of numbers.
    Json item_ids;
    std::string rwd;

    std::vector<int> userItem() const { return FromJson<std::vector<int>>(item_ids); }

    void Fields(FieldList& f) override { f("id", id)("item_ids", item_ids)("rwd", rwd); }
};

struct Episode : ServerRecord {
    std::string friends, invite_count, modified, complete, unlock_start_tm, unlock_method, complete_tm;

    void Fields(FieldList& f) override
    {
        f("friends", friends)("invite_count", invite_count)("modified", modified)("complete", complete);
        f("unlock_start_tm", unlock_start_tm)("unlock_method", unlock_method)("complete_tm", complete_tm);
    }
};

/// What a character of the world sent the player.
struct Parcel : ServerRecord {
    /// Ends in "_" and the time at which it was sent.
    std::string id;
    int npc_id = 0;
    std::string status;
    double updated = 0;

    double created() const;

    void Fields(FieldList& f) override
    {
        f("id", id)("npc_id", npc_id)("status", status)("updated", updated);
    }
};

struct ParcelStat : ServerRecord {
    /// A list of numbers: who sent the parcels that were opened.
    Json opened_npc;
    int total_cnt = 0, unread_cnt = 0;

    std::vector<int> openedNpc() const { return FromJson<std::vector<int>>(opened_npc); }

    void Fields(FieldList& f) override
    {
        f("opened_npc", opened_npc)("total_cnt", total_cnt)("unread_cnt", unread_cnt);
    }

private:
    // The list is always that of the last answer.
    void DecodeToCustomData(const Json& inObject) override { opened_npc = inObject["opened_npc"]; }
};
} // namespace ServerDatas
