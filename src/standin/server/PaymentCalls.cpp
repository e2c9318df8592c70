#include "server/data/records/Items.h"
#include "server/data/records/Payments.h"
#include "standin/server/LiveEvents.h"
#include "standin/store/TestStore.h"

using namespace ServerDatas;

namespace {
constexpr const char *STATS = "payment_stats_total_set", *TREE = "cash_tree";
constexpr int TREE_STANDARD_ID = 7;

/// Tickets with their owners, and the orders that were accepted: a receipt may come from another player of
/// the same device.
PlayerRecords Books(const PlayerCall& inCall)
{
    return inCall.player.Of("");
}

DateTime DateOf(const std::string& inText)
{
    return DateTime::Parse(inText).value_or(DateTime());
}

std::string ItemsOf(const PlayerCall& inCall, const std::string& inPackageId)
{
    return inCall.tables.Row("item_package", inPackageId)["item_ids"].Text();
}

// ---- The cash tree. Its days are those of the calendar: one that is left out is gone

bool WasCollectedToday(const PlayerCall& inCall, const CashTree& inTree)
{
    return DateOf(inTree.last_recv_date) >= inCall.LocalNow().Midnight();
}

bool HasMoreToGive(const PlayerCall& inCall, const CashTree& inTree)
{
    return inCall.LocalNow().Midnight() + (WasCollectedToday(inCall, inTree) ? 24h : 0h) <
           DateOf(inTree.end_date);
}

void Harvest(const PlayerCall& inCall, CashTree inTree, const std::string& inPackageId)
{
    inTree.day = int((inCall.LocalNow() - DateOf(inTree.start_date).Midnight()) / 24h) + 1;
    inTree.is_new = ++inTree.accu_day == 1;
    inTree.last_recv_date = inCall.LocalNow().ToText();
    inCall.player.Keep(inTree, TREE);
    Reward reward;
    reward.item_ids = ItemsOf(inCall, inPackageId);
    reward.reason = TREE;
    inCall.Give(reward.item_ids);
    inCall.player.answer.At("reward_list").Add(ToJson(reward));
}

void Plant(const PlayerCall& inCall, const Json& inRow)
{
    CashTree tree;
    tree.payment_id = inRow["id"].Text();
    tree.first_item_pkg_id = inRow["item_package_id"].Text();
    tree.daily_item_pkg_id = inRow["daily_item_pkg_id"].Text();
    tree.start_date = inCall.LocalNow().ToText();
    tree.end_date =
        (inCall.LocalNow().Midnight() + int(inCall.tables.Setting("cash_tree_offer_days")) * 24h).ToText();
    Harvest(inCall, tree, tree.first_item_pkg_id);
}

// Who asks again on one day has missed the answer: he hears how it stands.
void CollectFromTree(const PlayerCall& inCall)
{
    const auto tree = inCall.player.Get<CashTree>(TREE);
    if (WasCollectedToday(inCall, tree)) {
        inCall.player.Tell(TREE);
        inCall.player.Tell("user_attr");
    } else if (HasMoreToGive(inCall, tree))
        Harvest(inCall, tree, tree.daily_item_pkg_id);
    else
        throw Refusal{ERefusal::EVENT_OVER, "the player has no cash tree"};
}

// ---- A purchase

bool IsOnOffer(const PlayerCall& inCall, const Json& inRow)
{
    if (inRow["standard_id"].Int() == TREE_STANDARD_ID)
        return !HasMoreToGive(inCall, inCall.player.Get<CashTree>(TREE));
    if (inRow["event_id"].Int() < 1)
        return true;
    const int limit = inRow["max_pay_count"].Int();
    const bool isRunning = std::ranges::any_of(LiveEvents::Open(inCall), [&](const Json* inEvent) {
        return (*inEvent)["condition_type"].Int() == inRow["event_id"].Int();
    });
    return isRunning && (limit < 1 || LiveEvents::PurchasesSince(
                                          inCall, inRow, inRow["max_pay_count_updated"].Text()) < limit);
}

void GiveTicket(const PlayerCall& inCall)
{
    const Json& row = inCall.tables.Row("payment", inCall.args["payment_id"].Text());
    if (row.IsNothing() || !IsOnOffer(inCall, row) || !inCall.args["gift_target_id"].Text().empty())
        throw Refusal{ERefusal::NOT_ALLOWED, "that is not on offer"};
    const std::string ticket = FreshId();
    Books(inCall).Write(Json().Set("payment_id", row["id"]).Set("player", inCall.player.Player()),
                        "payment_tickets", ticket);
    inCall.player.answer.Set("payment_ticket", ticket);
}

void Deliver(const PlayerCall& inCall, const Json& inRow)
{
    inCall.Give(Text::Format("1:0:{0}", inRow["count"].Int() + inRow["count_bonus"].Int()));
    if (inRow["standard_id"].Int() == TREE_STANDARD_ID)
        Plant(inCall, inRow);
    else
        inCall.Give(ItemsOf(inCall, inRow["item_package_id"].Text()));

    auto stats = inCall.player.Get<PaymentStatsTotal>(STATS, inRow["id"].Text());
    stats.payment_id = inRow["id"].Text();
    stats.cnt = std::to_string(Text::ToInt(stats.cnt).value_or(0) + 1);
    stats.created += (stats.created.empty() ? "" : ",") + inCall.LocalNow().ToText();
    // Offers count only the latest purchases, and 5,000 dates would find no room in a record.
    if (stats.created.size() > 80'000)
        stats.created.erase(0, stats.created.find(',') + 1);
    inCall.player.Keep(stats, STATS, stats.payment_id);
}

// Only what the store has signed counts. What is paid for is given, also when its offer has ended since.
void AcceptReceipt(const PlayerCall& inCall)
{
    const Json receipt = inCall.Object("purchase_data");
    const Json& sent = receipt["signedData"];
    const std::string data = sent.IsObject() ? sent.ToText() : sent.Text();
    if (!TestStore(inCall.player.File(), inCall.tables).HasSigned(data, receipt["signature"].Text()))
        throw Refusal{ERefusal::NOT_ALLOWED, "the store hasn't signed this receipt"};
    const Json order = Json::Parse(data, "a receipt");
    const std::string& id = inCall.args["payment_ticket"].Text();
    const Json ticket = Books(inCall).Read("payment_tickets", id);
    const Json& row = inCall.tables.Row("payment", ticket["payment_id"].Text());
    if (row.IsNothing() || !order["developerPayload"].Text().starts_with(id + ";"))
        throw Refusal{ERefusal::NOT_ALLOWED, "the receipt is for no ticket"};
    if (TestStore::PlainId(order["productId"].Text()) != row["market_item_id"].Text())
        throw Refusal{ERefusal::NOT_ALLOWED, "the receipt is for another product"};

    if (Books(inCall).Read("payment_orders", order["orderId"].Text()).IsNothing()) {
        Books(inCall).Write(Json().Set("ticket", id), "payment_orders", order["orderId"].Text());
        // Who has left for good since he paid is nobody there. The device is still his.
        const std::string& buyer = ticket["player"].Text();
        PlayerRecords owner = inCall.player.Of(buyer);
        Deliver(buyer.empty() || buyer == inCall.player.Player() ? inCall : inCall.For(owner), row);
    }
    inCall.player.Tell("user_attr");
    inCall.player.TellAll(STATS);
}

constexpr PlayerCallRow ROWS[] = {
    {"wpayment/cash/ticket", GiveTicket},
    {"payment/cash/accept", AcceptReceipt},
    {"wpayment/cashtree/info", [](const PlayerCall& inCall) { inCall.player.Tell(TREE); }},
    {"wpayment/receive/cashtree", CollectFromTree},
};
} // namespace

constinit const std::span<const PlayerCallRow> PAYMENT_CALLS = ROWS;
