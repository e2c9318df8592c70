#pragma once
#include "server/data/records/ServerRecord.h"

/// Who the player is and what he owns.
namespace ServerDatas {
struct UserInfo : ServerRecord {
    /// `id` is the player's at the game server, the other two those of the messenger platform. `status` is an
    /// `EUserStatus`.
    std::string platform_id, id, device_id, status, created, player_id;

    /// As he calls himself on the messenger platform.
    std::string GetNickname() const;

    void Fields(FieldList& f) override
    {
        f("platform_id", platform_id)("id", id)("device_id", device_id)("status", status);
        f("created", created)("player_id", player_id);
    }
};

struct UserPlatform : ServerRecord {
    std::string user_id, platform, platform_id;

    void Fields(FieldList& f) override
    {
        f("user_id", user_id)("platform", platform)("platform_id", platform_id);
    }
};

struct UserProfile : ServerRecord {
    std::string name, img_url, img_url_ex, img_visible, changed_cnt, gender, etc, flag;

    void Fields(FieldList& f) override
    {
        f("name", name)("img_url", img_url)("img_url_ex", img_url_ex)("img_visible", img_visible);
        f("changed_cnt", changed_cnt)("gender", gender)("etc", etc)("flag", flag);
    }
};

struct UserAttr : ServerRecord {
    /// `cash` is the game's money; nothing costs `coin`. `heart` is the count at `heart_last_changed`, in
    /// milliseconds since 1970: the heart clock knows the present one.
    int coin = 0, cash = 0, heart = 0, star = 0;
    std::string heart_last_changed, level, exp, win, lose, tie, pay_count, pay_total, last_paid, updated;

    /// The present one.
    int GetHeart() const;

    void Fields(FieldList& f) override
    {
        f("coin", coin)("cash", cash)("heart", heart)("heart_last_changed", heart_last_changed);
        f("level", level)("exp", exp)("win", win)("lose", lose)("tie", tie)("pay_count", pay_count);
        f("pay_total", pay_total)("last_paid", last_paid)("updated", updated)("star", star);
    }
};

struct UserData : ServerRecord {
    /// `msg_blocked` and `push_disabled` are "1" for yes; `sess_tm` is in seconds since 1970, in the server's
    /// local time.
    std::string sess_tm, msg_blocked, gift_bogo_cv, bogo_cv, attend_type, invite_count, push_disabled;

    void SetStatusMsgBlock(bool inIsBlocked) { msg_blocked = inIsBlocked ? "1" : "0"; }
    void SetPushDisabledState(std::string_view inState) { push_disabled = inState; }

    void Fields(FieldList& f) override
    {
        f("sess_tm", sess_tm)("msg_blocked", msg_blocked)("gift_bogo_cv", gift_bogo_cv)("bogo_cv", bogo_cv);
        f("attend_type", attend_type)("invite_count", invite_count)("push_disabled", push_disabled);
    }
};

/// A value that the game keeps at the server under a name of its own.
struct UserFlag : ServerRecord {
    std::string key, value, updated;

    /// nullptr when the player has no such flag.
    static const UserFlag* GetFlag(std::string_view inKey);
    /// As a number or a text; 0 or "" when the player has no such flag.
    template <class T>
    requires(!std::same_as<T, bool>) static T Get(std::string_view inKey)
    {
        const UserFlag* flag = GetFlag(inKey);
        return flag ? FromJson<T>(flag->value) : T();
    }

    void Fields(FieldList& f) override { f("key", key)("value", value)("updated", updated); }
};

/// A stage as the device notes it; no record of the server. Never below 1.
class UserCurrentStage {
public:
    explicit UserCurrentStage(int inStage) : _level(inStage) {}
    explicit UserCurrentStage(const Json& inNode) : _level(inNode["stageLevel"].Int()) {}

    int StageLevel() const { return std::max(_level, 1); }
    void SetStageLevel(int inStage) { _level = inStage; }
    Json GetNode() const { return Json().Set("stageLevel", std::to_string(StageLevel())); }

private:
    int _level;
};

// ---- What the player agreed to

struct AgreePerDevice : ServerRecord {
    std::string device_id, access_right_tm, created;

    void Fields(FieldList& f) override
    {
        f("device_id", device_id)("access_right_tm", access_right_tm)("created", created);
    }
};

struct AgreePerUser : ServerRecord {
    std::string personal_info_tm, terms_of_use_tm, created;

    void Fields(FieldList& f) override
    {
        f("personal_info_tm", personal_info_tm)("terms_of_use_tm", terms_of_use_tm)("created", created);
    }
};

// ---- Another account that exists beside the one in use

struct ExistUser : ServerRecord {
    std::string platform_id, id, device_id, status, created;

    void Fields(FieldList& f) override
    {
        f("platform_id", platform_id)("id", id)("device_id", device_id)("status", status)("created", created);
    }
};

struct ExistAttr : ServerRecord {
    std::string coin, heart, heart_last_changed, level, exp, win, lose, tie, play_count, pay_total, last_paid,
        updated, cash;

    void Fields(FieldList& f) override
    {
        f("coin", coin)("heart", heart)("heart_last_changed", heart_last_changed)("level", level)("exp", exp);
        f("win", win)("lose", lose)("tie", tie)("play_count", play_count)("pay_total", pay_total);
        f("last_paid", last_paid)("updated", updated)("cash", cash);
    }
};

struct ExistItem : ServerRecord {
    std::string count, item_id;

    void Fields(FieldList& f) override { f("count", count)("item_id", item_id); }
};

struct ExistStage : ServerRecord {
    std::string current_stage, current_episode;

    void Fields(FieldList& f) override
    {
        f("current_stage", current_stage)("current_episode", current_episode);
    }
};
} // namespace ServerDatas
