#pragma once
#include "server/data/records/ServerRecord.h"

/// What the player bought, and what he gets for it.
namespace ServerDatas {
/// A purchase that pays out once a day for a number of days.
struct CashTree : ServerRecord {
    std::string payment_id, first_item_pkg_id, daily_item_pkg_id;
    /// The day that was paid out last; 0 when none runs.
    int day = 0, accu_day = 0;
    /// In the server's local time.
    std::string last_recv_date, start_date, end_date;
    int is_new = 0;

    /// Whether there is something to collect today.
    bool IsEnabled() const;

    void Fields(FieldList& f) override
    {
        f("payment_id", payment_id)("first_item_pkg_id", first_item_pkg_id);
        f("daily_item_pkg_id", daily_item_pkg_id)("day", day)("accu_day", accu_day);
        f("last_recv_date", last_recv_date)("start_date", start_date)("end_date", end_date)("is_new", is_new);
    }
};

struct Attend : ServerRecord {
    std::string last, times, start;

    void Fields(FieldList& f) override { f("last", last)("times", times)("start", start); }
};

namespace CouponResultID {
constexpr int SUCCESS = 200, ERROR_NOT_FOUND = 400, ERROR_WRONG_NO = 501, ERROR_USED = 502,
              ERROR_EXPIRED = 503, ERROR_PARAM = 504, ERROR_ABUSING = 505;
}

struct CouponResult : ServerRecord {
    /// `result` is a `CouponResultID`.
    std::string result, msg, reward, count, event_id;

    void Fields(FieldList& f) override
    {
        f("result", result)("msg", msg)("reward", reward)("count", count)("event_id", event_id);
    }
};

/// How often a package of the shop was bought.
struct PackageStatus : ServerRecord {
    std::string package_id, cnt, tm;

    void Fields(FieldList& f) override { f("package_id", package_id)("cnt", cnt)("tm", tm); }
};

struct PaymentStatsTotal : ServerRecord {
    /// `created` holds the dates of the latest purchases, with commas between them.
    std::string payment_id, cnt, created;

    void Fields(FieldList& f) override { f("payment_id", payment_id)("cnt", cnt)("created", created); }
};

struct PaymentLogWeek : ServerRecord {
    std::string payment_id, count, total;

    void Fields(FieldList& f) override { f("payment_id", payment_id)("count", count)("total", total); }
};

struct PaymentStatsDaily : ServerRecord {
    std::string cnt, price;

    void Fields(FieldList& f) override { f("cnt", cnt)("price", price); }
};

struct PaymentStatsMonthly : ServerRecord {
    std::string price;

    void Fields(FieldList& f) override { f("price", price); }
};

struct HigherPriceOfRecently : ServerRecord {
    std::string price;

    void Fields(FieldList& f) override { f("price", price); }
};
} // namespace ServerDatas
