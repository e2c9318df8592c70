#pragma once
#include "base/DateTime.h"

/// The rows of the promotion server's tables.
namespace CrossPromotion::Static {
/// One of the maker's games.
struct App {
    void Fields(FieldList& f);

    int id = 0;
    /// In capitals it is a part of the keys of texts.
    std::string name, default_msg, req_url;
    /// Its pages in the stores, and the address that starts it where there is no Android.
    std::string google_url, apple_url, onestore_url, exec_url;
    std::string packageId, onestore_packageId, cash_img_url, heart_img_url;
    int special_offer_enabled = 0, enabled = 0;
};

/// How often one game tells of another.
struct AppFrequency {
    void Fields(FieldList& f);

    int id = 0, app_id = 0;
    /// -1: of none.
    int target_app_id = 0;
    int value = 0;
    /// The row counts where `Manager::CompareVersion(version)` gives `version_compare`.
    std::string version;
    int version_compare = 0;
    /// For the shop and for the popup at leaving, where a promotion has no picture of its own.
    std::string banner_1, banner_2;
};

/// A promotion: who does something in the game `dest_app_id` is rewarded in the game `src_app_id`.
struct Xpromo {
    void Fields(FieldList& f);
    /// Never on iOS.
    bool IsAvailable(DateTime inNow) const;
    bool IsAvailableWithIOS(DateTime inNow) const;

    int id = 0;
    std::string name, desc;
    int src_app_id = 0, dest_app_id = 0;
    /// Keys of what each of the two games says when it is completed.
    std::string src_description_2, dest_description_2;
    int expire_time = 0;
    /// Above 0 for a daily promotion, whose record expires.
    int expire_day = 0;
    std::string reward_key, reward_value;
    /// What has to be done, one of `RequiredKey`: to which stage, or how often.
    std::string rqre_key;
    int rqre_value = 0, enabled = 0;
    std::string reward_icon, banner_url, banner_text, banner_btn;
    /// UTC, both included.
    std::string started, ended;
    std::string google_c_ver, ios_c_ver;
    int google_chk = 0, ios_chk = 0;
};

/// How much a completed promotion says about the player's liking for a game.
struct AppWeights {
    void Fields(FieldList& f);
    /// "install", "tutorial" or "daily"
    static std::string_view GetAppWeightType(const Xpromo& inXp);

    int id = 0, app_id = 0;
    std::string type;
    float weight = 0;
};

/// The picture of a promotion, or of a special offer, at one `BannerInfo::Position`.
struct Banner {
    void Fields(FieldList& f);

    int id = 0, promo_id = 0, position = 0;
    std::string url;
    int sp_offer_id = 0;
};

/// What the server's error codes mean.
struct ErrorMsgs {
    void Fields(FieldList& f);

    int code = 0;
    std::string msg;
    int type = 0;
};

/// A better reward for a limited time.
struct SpecialOffer {
    void Fields(FieldList& f);
    enum ECondition { PROMO_COMPLETED = 1, UP_TO_STAGE };
    bool IsAvailable(DateTime inNow) const;
    /// None when `reward_item_ids` names no amount.
    std::optional<std::string> RewardAmount() const;

    int id = 0, src_app_id = 0, dest_app_id = 0;
    /// Below 1 for none.
    int related_xpromo_id = 0;
    /// One of `ECondition`, or no condition.
    int condition_type = 0;
    int condition_value = 0, type = 0;
    /// "1:0:500": the last number is the amount.
    std::string reward_item_ids;
    std::string reward_key;
    /// UTC, both included.
    std::string started, ended;
    /// 1: it shows the time that is left.
    int timer = 0;
    int badge_label = 0;
    std::string speech_bubble, banner_url, reward_icon, app_icon, banner_text, link_url;
    std::string google_c_ver, ios_c_ver;
    int google_chk = 0, ios_chk = 0;
};

/// A setting.
struct Systems {
    void Fields(FieldList& f);
    int intValue() const { return Text::ToInt(value).value_or(0); }

    std::string key, value;
};

/// What the player reads.
struct UiText {
    void Fields(FieldList& f);

    std::string id, text;
};

/// Where a game stands in the popup of another.
struct XpromoOrder {
    void Fields(FieldList& f);

    int src_app_id = 0, dest_app_id = 0;
    /// Promotions, as "1,2,3".
    std::string xpromo_id_order;
    int order = 0;
};
} // namespace CrossPromotion::Static
