#pragma once
#include "base/DateTime.h"
#include "server/data/records/ServerRecord.h"

/// What the server says about itself.
namespace ServerDatas {
/// A window in which the server can't be used. `start` is in its local time; the other times are minutes.
struct Maintenance : ServerRecord {
    enum class EStatus { NONE, PRE_ALERT, MAINTENANCE };

    std::string id, enabled, msg, pre_alert_time, start, duration;

    bool IsEnabled() const;
    /// `NONE` for what can't be read.
    EStatus GetStatus() const;
    static EStatus CheckStatus(DateTime inStart, double inDuration, double inPreAlertTime);

    void Fields(FieldList& f) override
    {
        f("id", id)("enabled", enabled)("msg", msg)("pre_alert_time", pre_alert_time)("start", start);
        f("duration", duration);
    }
};

// ---- Kept as they come; the game has no use for them yet

struct GameRsc : ServerRecord {
    std::string id, url, crc;

    void Fields(FieldList& f) override { f("id", id)("url", url)("crc", crc); }
};

struct GameStatus : ServerRecord {
    std::string ok, play;

    void Fields(FieldList& f) override { f("ok", ok)("play", play); }
};

struct Mreport : ServerRecord {
    std::string dev_name, log_name, message;

    void Fields(FieldList& f) override { f("dev_name", dev_name)("log_name", log_name)("message", message); }
};

struct OfflineHistory : ServerRecord {
    std::string timestamp, status;

    void Fields(FieldList& f) override { f("timestamp", timestamp)("status", status); }
};

struct PlatformType : ServerRecord {
    std::string code;

    void Fields(FieldList& f) override { f("code", code); }
};

struct PlayerRemoveResp : ServerRecord {
    std::string success, http_code;

    void Fields(FieldList& f) override { f("success", success)("http_code", http_code); }
};

struct ReportResult : ServerRecord {
    std::string result;

    void Fields(FieldList& f) override { f("result", result); }
};

struct RouletteInterval : ServerRecord {
    std::string play_time, last_chk, today;

    void Fields(FieldList& f) override { f("play_time", play_time)("last_chk", last_chk)("today", today); }
};

struct SlotInfo : ServerRecord {
    std::string status, slot_num, animal_friends_id, tm, mktm;

    void Fields(FieldList& f) override
    {
        f("status", status)("slot_num", slot_num)("animal_friends_id", animal_friends_id)("tm", tm);
        f("mktm", mktm);
    }
};

struct Todo : ServerRecord {
    std::string id, title, data;

    void Fields(FieldList& f) override { f("id", id)("title", title)("data", data); }
};
} // namespace ServerDatas
