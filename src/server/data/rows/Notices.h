#pragma once
#include "base/DateTime.h"
#include "server/data/records/Service.h"
#include "server/data/rows/StaticRow.h"

/// What players are told. Texts are keys.
namespace ServerStatics {
struct Notice : DeployedRow {
    enum E_NOTICE_TYPE { setting, worldmap, both };

    int id = 0, enabled = 0;
    /// Where it shows: an `E_NOTICE_TYPE`.
    int type = 0;
    std::string title, content;
    /// Codes of the countries that it is for: "KR,US". Everybody outside of Korea counts as "US".
    std::string country;
    /// The stage from which on it shows.
    int over_stage = 0;
    /// In the server's local time.
    std::string start, end;
    /// Addresses of the popup's picture and of the icon in the list.
    std::string web_img_url, image_icon;
    /// Where its button leads: a web address, or "exec://" or "xpromo://" and the id of another game.
    std::string bt_link;
    std::string btn_sub;

    /// Whether a notice shows there at that time.
    static bool CheckEvent(DateTime inNow, int inId, E_NOTICE_TYPE inType);
    /// Not on the world map again before tomorrow.
    static void RegistDontShowAgain(int inId);

    void Fields(FieldList& f) override
    {
        f("id", id)("enabled", enabled)("type", type)("title", title)("content", content)("country", country);
        f("over_stage", over_stage)("start", start)("end", end)("web_img_url", web_img_url);
        f("image_icon", image_icon)("bt_link", bt_link)("btn_sub", btn_sub);
        ListVersion(f);
    }
};

/// What all messages of a type have in common.
struct Message : StaticRow {
    /// An `EMessageType`.
    int id = 0;
    /// Days that one stays.
    int expiry_date = 0;
    /// "[sender_name]" in `msg` stands for who sent it.
    std::string title, msg, btn;
    /// The whole address of a picture.
    std::string img_link;

    void Fields(FieldList& f) override
    {
        f("id", id)("expiry_date", expiry_date)("title", title)("msg", msg)("btn", btn)("img_link", img_link);
    }

private:
    void DecodeToCustomData(const Json&) override;
};

struct EventMsg : StaticRow {
    int event_id = 0, expiry_hour = 0, expiry_date = 0, msg_template = 0;
    /// In UTC.
    std::string end_date;
    std::string title, msg, btn1, item_ids, agreement;

    void Fields(FieldList& f) override
    {
        f("event_id", event_id)("expiry_hour", expiry_hour)("expiry_date", expiry_date)("end_date", end_date);
        f("msg_template", msg_template)("title", title)("msg", msg)("btn1", btn1)("item_ids", item_ids);
        f("agreement", agreement);
    }
};

/// A picture that a popup loads from the network.
struct WebImageUrl : DeployedRow {
    int id = 0;
    /// What it is for.
    std::string group;
    std::string language, url;

    bool CheckEnabled(std::string_view inLanguage) const
    {
        return DeployedRow::CheckEnabled() && HasWord(language, inLanguage);
    }

    void Fields(FieldList& f) override
    {
        f("id", id)("group", group)("language", language)("url", url);
        ListVersion(f);
    }
};

/// A page of the credits. "[user_name]" stands for the player.
struct SettingCreator : StaticRow {
    int id = 0;
    std::string job1, name1, job2, name2, job3, name3;

    void Fields(FieldList& f) override
    {
        f("id", id)("job1", job1)("name1", name1)("job2", job2)("name2", name2)("job3", job3)("name3", name3);
    }
};

/// A window in which nobody can use the server. `start` is in its local time; the other times are minutes.
struct Maintenance : StaticRow {
    int id = 0, enabled = 0, pre_alert_time = 0, duration = 0;
    std::string msg, start;

    bool IsEnabled() const { return enabled != 0; }
    ServerDatas::Maintenance::EStatus GetStatus() const { return AsRecord().GetStatus(); }
    /// As the server would tell it to one player.
    ServerDatas::Maintenance AsRecord() const;

    void Fields(FieldList& f) override
    {
        f("id", id)("enabled", enabled)("msg", msg)("pre_alert_time", pre_alert_time)("start", start);
        f("duration", duration);
    }
};
} // namespace ServerStatics
