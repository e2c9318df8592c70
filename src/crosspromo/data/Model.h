#pragma once
#include "base/DateTime.h"

namespace CrossPromotion {
constexpr int USER_PROMO_REQUEST_SUCCESS_STATUS = 1, USER_PROMO_COMPLETE_SUCCESS_STATUS = 2,
              USER_PROMO_CANCEL_STATUS = 3;

namespace Server {
/// A promotion that the player has begun.
struct UserPromo {
    void Fields(FieldList& f);
    /// The time is the server's local one. Dates that can't be read count as expired.
    bool IsExpired(DateTime inNow) const;
    bool IsPreventDuplicationPromo() const { return added == 1; }
    bool IsRunning() const { return status == USER_PROMO_REQUEST_SUCCESS_STATUS; }
    bool IsCompleted() const { return status == USER_PROMO_COMPLETE_SUCCESS_STATUS; }
    bool IsConfirmed() const { return Text::ToInt(val) == CONFIRMED; }

    /// In `val`: the player has been told of his reward.
    static constexpr int CONFIRMED = 999;

    std::string id, platform_id;
    int promo_id = 0;
    /// How often he has played.
    std::string val;
    /// One of `RequestType`.
    int type = 0;
    int status = 0;
    std::string dest_app_result;
    /// In the server's local time.
    std::string expired, created, modified;
    int added = 0;
    /// The server has yet to hear of `val`.
    bool valueChanged = false;
};

/// The player's records. An answer adds and replaces some; none is ever removed.
struct Model {
    bool Parse(const Json& inXpromoSet);

    OrderedMap<std::string, UserPromo> userPromoSet;
    /// The keys of those that had not expired at the last answer.
    OrderedMap<int, std::string> userPromoSetByXPromoID;
    /// How much he likes each of the other games.
    OrderedMap<int, float> userPromoAppWeightByAppId;
};

struct Error {
    void Fields(FieldList& f) { f("code", code)("msg", msg)("data", data)("api", api); }
    std::string code, msg, data, api;
};
} // namespace Server
} // namespace CrossPromotion
