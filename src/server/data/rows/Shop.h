#pragma once
#include "base/DateTime.h"
#include "foundation/helpers/ItemIdsData.h"
#include "server/data/rows/StaticRow.h"

/// What there is to own and to buy. Names, titles and descriptions are keys of texts; `item_ids` are texts
/// for `ItemIdsData`.
namespace ServerStatics {
struct Item : StaticRow {
    int id = 0, type = 0, status = 0, value = 0;
    std::string name, desc;

    void Fields(FieldList& f) override
    {
        f("id", id)("name", name)("type", type)("status", status)("value", value)("desc", desc);
    }
};

/// What is offered to who failed a stage.
struct FailItemOffer : StaticRow {
    int id = 0;
    /// "{0}" in `contents` is the stage.
    std::string title, contents;
    int item_package_id = 0;
    /// In percent.
    int rate = 0;

    void Fields(FieldList& f) override
    {
        f("id", id)("title", title)("contents", contents)("item_package_id", item_package_id)("rate", rate);
    }
};

/// What so many invitations bring; the rewards follow each other by their id, from 1.
struct InviteReward : StaticRow {
    int id = 0;
    std::string item_ids;
    int invite_count = 0;

    void Fields(FieldList& f) override { f("id", id)("item_ids", item_ids)("invite_count", invite_count); }
};

struct CashItem : StaticRow {
    int id = 0, event_id = 0, shop_category = 0, order = 0, cash = 0, type = 0, count = 0, count_bonus = 0;
    std::string bg_image_path, image_path;

    void Fields(FieldList& f) override
    {
        f("id", id)("event_id", event_id)("shop_category", shop_category)("order", order)("cash", cash);
        f("type", type)("count", count)("count_bonus", count_bonus)("bg_image_path", bg_image_path);
        f("image_path", image_path);
    }
};

/// Items for the game's money.
struct ItemPackage : StaticRow {
    enum ECategory {
        NONE,
        CASH_SHOP,
        SPECIAL_OFFER,
        POPUP_INGAME_PASSIVE_ITEM,
        POPUP_INGAME_ACTIVE_ITEM,
        POPUP_HEART_SHOP,
        POPUP_KEEP_PLAYING,
        POPUP_INDUCE_EQUIP_ITEM,
        POPUP_INDUCE_BUY_ITEM,
    };
    enum EType { NORMAL = 1, PERIOD = 2, EVENT = 3 };

    int id = 0;
    std::string name, resource_name;
    int category = 0, type = 0;
    /// Its place in the shop, from 1.
    int order = 0;
    std::string tag, item_ids;
    int event_id = 0;
    int cash = 0, coin = 0;
    /// The price before a discount; 0 for none.
    int dc_original = 0, dc_percent = 0;
    std::string country, desc, condition_value;
    /// Minutes and purchases; 0 for no limit.
    int available_time = 0, available_count = 0;
    std::string started, ended;
    std::string google_c_ver, ios_c_ver;
    int google_chk = 0, ios_chk = 0, chk = 0;

    /// The first thing in it; all zero for an empty one.
    ItemIdsData FirstItem() const { return ItemIdsData(Text::Split(item_ids, ',')[0]); }
    /// nullptr when there is none.
    static const ItemPackage* GetItemPackageById(int inId);
    /// The first that holds nothing but this item; nullptr when there is none.
    static const ItemPackage* GetItemPackageByItemId(int inItemId, ECategory inCategory, EType inType);
    /// Whether it may be sold to who has bought it so often. Its minutes count from inBaseTime, in
    /// milliseconds since 1970.
    bool IsAvailableItem(DateTime inNow, double inBaseTime, int inBuyCnt) const;
    /// To this player; its minutes count from 1970.
    static bool IsAvailablePackage(int inPackageId, DateTime inNow);

    void Fields(FieldList& f) override
    {
        f("id", id)("name", name)("resource_name", resource_name)("category", category)("type", type);
        f("order", order)("tag", tag)("item_ids", item_ids)("event_id", event_id)("cash", cash)("coin", coin);
        f("dc_original", dc_original)("dc_percent", dc_percent)("country", country)("desc", desc);
        f("condition_value", condition_value)("available_time", available_time);
        f("available_count", available_count)("started", started)("ended", ended);
        f("google_c_ver", google_c_ver)("google_chk", google_chk)("ios_c_ver", ios_c_ver)("ios_chk", ios_chk);
        f("chk", chk);
    }
};

struct SpecialOfferMrv : StaticRow {
    int id = 0, permanent_sub_id = 0, payment_id = 0;
    std::string market, ver, start_at;
    int chk = 0, end_at = 0;
    std::string level_1, level_2;
    /// Of several the lowest is shown.
    int order = 0;
    int special_icon_type = 0;
    std::string title, button_text, special_img;

    static std::vector<const SpecialOfferMrv*> ToList();
    /// Those of one permanent event.
    static std::vector<const SpecialOfferMrv*> GetOfferBySubId(int inSubId);

    void Fields(FieldList& f) override
    {
        f("id", id)("permanent_sub_id", permanent_sub_id)("payment_id", payment_id)("market", market);
        f("ver", ver)("chk", chk)("start_at", start_at)("end_at", end_at)("level_1", level_1);
        f("level_2", level_2)("order", order)("special_icon_type", special_icon_type)("title", title);
        f("button_text", button_text)("special_img", special_img);
    }
};

struct SpecialShopMrv : StaticRow {
    int id = 0, payment_id = 0;
    std::string market, ver, condition_value, started, ended;
    int chk = 0, offer_type = 0;
    std::string item_name, level_1, level_2;
    int order = 0, limit_show_time = 0, payment_count = 0;
    std::string shop_img;

    void Fields(FieldList& f) override
    {
        f("id", id)("payment_id", payment_id)("market", market)("ver", ver)("chk", chk);
        f("condition_value", condition_value)("started", started)("ended", ended)("offer_type", offer_type);
        f("item_name", item_name)("level_1", level_1)("level_2", level_2)("order", order);
        f("limit_show_time", limit_show_time)("payment_count", payment_count)("shop_img", shop_img);
    }
};

/// What is sold for real money.
struct Payment : StaticRow {
    enum Category { none, cash, gift, banner, onlyPopup, limited, starter };

    int id = 0;
    /// One store.
    std::string market;
    /// The store's id of it, without the kind of build.
    std::string market_item_id;
    int standard_id = 0;
    /// The condition of the live event that it needs; 0 for none.
    int event_id = 0;
    int type = 0, category = 0, order = 0;
    std::string name;
    int price = 0, won = 0;
    float price_KR = 0, price_US = 0;
    /// The money that it gives.
    int count = 0, count_bonus = 0, dc_count = 0;
    int bonus_type = 0, bonus_percent = 0;
    float original_price = 0;
    int dc_price_percent = 0, item_package_id = 0;
    /// How often it can be bought since the date in `max_pay_count_updated`; 0 for no limit.
    int max_pay_count = 0;
    std::string max_pay_count_updated, price_symbol, description;

    using Rows = std::vector<const Payment*>;
    /// nullptr when there is none.
    static const Payment* GetPaymentById(int inId);
    static Rows GetListByShopCategory(std::string_view inMarketId, Category inShopCategory);
    static Rows GetListByShopCategory(Category inShopCategory);
    static Rows GetListByStandardId(std::string_view inMarketId, int inStandardId);
    /// What the store is asked about, each once.
    static std::vector<std::string> GetProductIdListByMarket(std::string_view inMarketId);
    static std::string ConvertToDeployMaretItemId(const std::string& inMarketItemId);

    /// What a shop offers now: for each place the row that gives most, by their places.
    static Rows GetAvailablePayment(Category inCategory, bool isEventItemOnly);
    /// Whether a live event of that condition runs for the product.
    static bool CheckEvent(int inEventConditionType, const std::string& inMarketItemId);
    /// Whether the player is still below the row's limit.
    static bool CheckPaymentCount(const Payment& inPayment);

    // What the player has bought so far. A value is a sum of `price`.
    static int GetPaymentCountSince(int inPaymentId, const std::string& inDay);
    static int GetPaymentCount(int inPaymentId);
    static int GetTotalPaymentCount();
    static int GetPaymentValue(int inPaymentId);
    static int GetTotalPaymentValue();
    static int GetBestPaymentValue();
    /// The first moment of all when he never paid as much.
    static DateTime GetLastestPaymentTimeFromValueOver(int inValue);

    void Fields(FieldList& f) override
    {
        f("id", id)("market", market)("market_item_id", market_item_id)("standard_id", standard_id);
        f("event_id", event_id)("type", type)("category", category)("order", order)("name", name);
        f("price", price)("won", won)("price_KR", price_KR)("price_US", price_US)("count", count);
        f("count_bonus", count_bonus)("dc_count", dc_count)("bonus_type", bonus_type);
        f("bonus_percent", bonus_percent)("original_price", original_price);
        f("dc_price_percent", dc_price_percent)("item_package_id", item_package_id);
        f("max_pay_count", max_pay_count)("max_pay_count_updated", max_pay_count_updated);
        f("price_symbol", price_symbol)("description", description);
    }
};
} // namespace ServerStatics
