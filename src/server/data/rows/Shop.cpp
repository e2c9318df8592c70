/*
 * Answers what can be offered and what the player has already paid for. Rows come as pointers from
 * the tables in `Statics`, the player's side from `ServerModel`: package counts in
 * `package_status_list`, store purchases in `payment_stats_total_set`. `GetAvailablePayment`
 * brings the two together: it takes a category's rows for the current market, drops those whose
 * event or purchase limit forbids them, and keeps one for each place. The sums at the end join
 * each purchase record to its `Payment` row by id to learn the price.
 */
#include "server/data/rows/Shop.h"
#include "base/Lists.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/model/ServerModel.h"
#include "server/data/records/ServerDate.h"
#include "server/data/statics/Statics.h"
#include <map>

using ExtensionMethod::IntValue;
using namespace ServerStatics;

// ---- Packages and offers

const ItemPackage* ItemPackage::GetItemPackageById(int inId)
{
    return Statics::Instance().item_package.Find(inId);
}

const ItemPackage* ItemPackage::GetItemPackageByItemId(int inItemId, ECategory inCategory, EType inType)
{
    // The texts of `item_ids` are parsed anew for each package looked at. A bundle that holds the
    // item among others never matches, because the list must have exactly one entry.
    return Statics::Instance().item_package.First([=](const ItemPackage& inPackage) {
        const auto items = ItemIdsData::ParseItemIDs(inPackage.item_ids);
        return items.size() == 1 && items[0].item_subId == inItemId && inPackage.category == inCategory &&
               inPackage.type == inType;
    });
}

bool ItemPackage::IsAvailableItem(DateTime inNow, double inBaseTime, int inBuyCnt) const
{
    // Both dates must be readable: a package with an empty or broken `started` or `ended` is not
    // sold at all.
    const auto from = ServerDate(started), to = ServerDate(ended);
    if (!from || !to || !MRVCommon::CheckEnableDate(inNow, *from, *to))
        return false;
    if (available_count == 0 && available_time == 0)
        return true;
    if (available_count > 0 && inBuyCnt >= available_count)
        return false;
    // The last moment still counts, as the comparison is strict: with `available_time` 30 and a
    // base of 12:00 it can be sold at 12:30:00, but not after.
    if (available_time > 0 && DateTime::FromUnixMilliseconds(inBaseTime) + available_time * 1min < inNow)
        return false;
    // Everywhere but in Korea the package must list "US", which so stands for the rest of the
    // world.
    return country.find(MRVCommon::countryKey() == "KR" ? "KR" : "US") != country.npos;
}

bool ItemPackage::IsAvailablePackage(int inPackageId, DateTime inNow)
{
    // Stays 0 for a package without a status, so one never bought passes the count limit. Were
    // there several statuses for it, the last would decide.
    int bought = 0;
    for (const auto& status : ServerModel::Instance().package_status_list)
        if (IntValue(status.package_id) == inPackageId)
            bought = IntValue(status.cnt);
    const ItemPackage* package = GetItemPackageById(inPackageId);
    return package && package->IsAvailableItem(inNow, 0, bought);
}

std::vector<const SpecialOfferMrv*> SpecialOfferMrv::ToList()
{
    return Statics::Instance().special_offer_mrv.All([](auto&) { return true; });
}

std::vector<const SpecialOfferMrv*> SpecialOfferMrv::GetOfferBySubId(int inSubId)
{
    return Statics::Instance().special_offer_mrv.All(
        [=](auto& inRow) { return inRow.permanent_sub_id == inSubId; });
}

// ---- What the store sells

const Payment* Payment::GetPaymentById(int inId)
{
    return Statics::Instance().payment.Find(inId);
}

Payment::Rows Payment::GetListByShopCategory(std::string_view inMarketId, Category inShopCategory)
{
    return Statics::Instance().payment.All(
        [=](auto& inRow) { return inRow.market == inMarketId && inRow.category == inShopCategory; });
}

Payment::Rows Payment::GetListByShopCategory(Category inShopCategory)
{
    return GetListByShopCategory(MRVCommon::currentMarketId(), inShopCategory);
}

Payment::Rows Payment::GetListByStandardId(std::string_view inMarketId, int inStandardId)
{
    return Statics::Instance().payment.All(
        [=](auto& inRow) { return inRow.market == inMarketId && inRow.standard_id == inStandardId; });
}

std::vector<std::string> Payment::GetProductIdListByMarket(std::string_view inMarketId)
{
    std::vector<std::string> ids;
    // The ids are compared after the suffix is added, so rows that share a product give one entry,
    // in the order of the table.
    for (const auto& [id, row] : Statics::Instance().payment)
        if (row.market == inMarketId)
            Lists::AddOnce(ids, ConvertToDeployMaretItemId(row.market_item_id));
    return ids;
}

// The id under which the store is asked for the product. `PaymentManager` buys it with a suffix in every
// build but the players' own, so also in some that ask without one.
std::string Payment::ConvertToDeployMaretItemId(const std::string& inMarketItemId)
{
    // With the level "DEV" on Google, "gem_1" is asked for as "gem_1.dev".
    const bool hasSuffix =
        MrvPaymentSettings::AndroidMarket() == MrvPaymentSettings::GOOGLE &&
        (MrvBuildSettings::Deploy() == MrvBuildSettings::DEV || MrvBuildSettings::IsStage());
    return hasSuffix ? inMarketItemId + "." + Text::ToLower(MrvBuildSettings::REFINED_DEPLOY_LEVEL())
                     : inMarketItemId;
}

Payment::Rows Payment::GetAvailablePayment(Category inCategory, bool isEventItemOnly)
{
    // A negative `event_id` is offered in either mode, 0 only when `isEventItemOnly` is false. A
    // positive one needs its live event, and only there is the purchase limit looked at.
    const auto isOffered = [=](const Payment& inRow) {
        if (inRow.event_id <= 0)
            return inRow.event_id < 0 || !isEventItemOnly;
        // The test for a limit below 1 has to come first: `CheckPaymentCount` would find 0
        // purchases not below a limit of 0 and refuse a row that has no limit.
        return CheckEvent(inRow.event_id, inRow.market_item_id) &&
               (inRow.max_pay_count < 1 || CheckPaymentCount(inRow));
    };
    // Sorted by `order`, which gives the result its sequence without another sort.
    std::map<int, const Payment*> places;
    for (const Payment* row : GetListByShopCategory(inCategory)) {
        if (!isOffered(*row))
            continue;
        // The lookup creates an empty place holding nullptr, hence the test of `held`. Rows not
        // offered must be skipped before it, or a nullptr would end up in the result.
        const Payment*& held = places[row->order];
        // The bonus counts too, and on a tie the later row wins: 100 + 20 is replaced by a
        // following 110 + 10.
        if (!held || row->count + row->count_bonus >= held->count + held->count_bonus)
            held = row;
    }
    Rows rows;
    for (const auto& [order, row] : places)
        rows.push_back(row);
    return rows;
}

bool Payment::CheckEvent(int inEventConditionType, const std::string& inMarketItemId)
{
    // The live event lists market item ids as they stand in the table, without the build's suffix.
    // For the cash bonus, or when no product is named, one value of whatever kind is enough.
    const auto products = Services.LiveEventValues(inEventConditionType);
    const bool isAnyEnough = inEventConditionType == int(EEventCondition::INAPP_CASH_BONUS) ||
                             ExtensionMethod::IsNullOrEmpty(inMarketItemId);
    return isAnyEnough ? !products.empty() : Lists::Has(products, inMarketItemId);
}

bool Payment::CheckPaymentCount(const Payment& inPayment)
{
    // Counts dated purchases, not `cnt`, since the limit starts anew when `max_pay_count_updated`
    // moves on.
    return GetPaymentCountSince(inPayment.id, inPayment.max_pay_count_updated) < inPayment.max_pay_count;
}

// ---- What the player has bought

namespace {
// The records are keyed by the payment's id written as text, so a lookup needs `std::to_string`.
const auto& Purchases()
{
    return ServerModel::Instance().payment_stats_total_set;
}

/// When the player has bought it, as far as the dates can be read.
std::vector<DateTime> DatesOf(const ServerDatas::PaymentStatsTotal& inStats)
{
    // Pieces that don't parse are left out, so there can be fewer dates than `cnt` says.
    std::vector<DateTime> dates;
    for (const std::string& text : Text::Split(inStats.created, ','))
        if (const auto date = DateTime::Parse(Text::Trim(text)))
            dates.push_back(*date);
    return dates;
}
} // namespace

int Payment::GetPaymentCountSince(int inPaymentId, const std::string& inDay)
{
    const auto* stats = Purchases().Find(std::to_string(inPaymentId));
    if (!stats)
        return 0;
    // An empty or unreadable day falls back to the default `DateTime`, the earliest one, so that
    // all dated purchases count. One made exactly at `since` counts as well.
    const DateTime since = ServerDate(inDay).value_or(DateTime());
    return int(std::ranges::count_if(DatesOf(*stats), [=](DateTime inDate) { return inDate >= since; }));
}

int Payment::GetPaymentCount(int inPaymentId)
{
    const auto* stats = Purchases().Find(std::to_string(inPaymentId));
    return stats ? IntValue(stats->cnt) : 0;
}

int Payment::GetTotalPaymentCount()
{
    int count = 0;
    for (const auto& [key, stats] : Purchases())
        count += IntValue(stats.cnt);
    return count;
}

int Payment::GetPaymentValue(int inPaymentId)
{
    const Payment* row = GetPaymentById(inPaymentId);
    return row ? row->price : 0;
}

// Two purchases at 100 and one at 500 give 700. A product whose row is gone from the table adds 0,
// as `GetPaymentValue` finds no price for it.
int Payment::GetTotalPaymentValue()
{
    int value = 0;
    for (const auto& [key, stats] : Purchases())
        value += IntValue(stats.cnt) * GetPaymentValue(IntValue(stats.payment_id));
    return value;
}

int Payment::GetBestPaymentValue()
{
    int best = 0;
    // Only prices are compared; how often something was bought plays no part.
    for (const auto& [key, stats] : Purchases())
        best = std::max(best, GetPaymentValue(IntValue(stats.payment_id)));
    return best;
}

DateTime Payment::GetLastestPaymentTimeFromValueOver(int inValue)
{
    DateTime latest;
    // With `inValue` at 0 or below, purchases whose row is gone count too, because their price is
    // taken as 0.
    for (const auto& [key, stats] : Purchases())
        if (GetPaymentValue(IntValue(stats.payment_id)) >= inValue)
            for (const DateTime date : DatesOf(stats))
                latest = std::max(latest, date);
    return latest;
}
