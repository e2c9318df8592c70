#include "base/Kept.h"
#include "engine/TestFrames.h"
#include "foundation/GameServices.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "payment/PaymentManager.h"
#include "payment/store/PaymentNativeExtension.h"
#include "payment/store/StoreRecords.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"

using ServerStatics::ItemPackage, ServerStatics::Payment;

TEST(StoreRecords, WhatIsSignedCounts)
{
    const PurchaseInfo nested(Json::Parse(
        R"({"orderId":"7", "productId":"outer", "purchaseData":{"productId":"a", "developerPayload":"t;normal"}})"));
    EXPECT_EQ(nested.productId, "a");
    EXPECT_EQ(nested.ticket, "t");
    EXPECT_EQ(Json::Parse(nested.signed_data)["productId"].Text(), "a");
    const PurchaseInfo flat(Json::Parse(R"({"productId":"a", "developerPayload":"t", "signedData":"raw"})"));
    EXPECT_FALSE(flat.ticket);
    EXPECT_EQ(flat.signed_data, "raw");

    const UnfinishedPayment open(
        Json()
            .Set("orderId", "1")
            .Set("productId", "outer")
            .Set("signedData", R"({"orderId":"2","developerPayload":"t;gift;inapp"})"));
    EXPECT_EQ(open.order_id, "2");
    EXPECT_EQ(open.productId, "");
    EXPECT_EQ(open.campain, "gift");
}

using StoreBridge = TestFrames;

TEST_F(StoreBridge, EachAnswerEmptiesOnlyItsOwnSlot)
{
    PaymentResponseHandler& handler = PaymentResponseHandler::Instance();
    std::string heard;
    const auto hear = [&](const std::string& inStatus, const auto&) { heard += inStatus; };
    handler.checkingComplete = handler.purchaseComplete =
        PaymentResponseHandler::CompleteDelegate::Free(hear);
    handler.purchaseError = PaymentResponseHandler::ErrorDelegate::Free(hear);
    handler.OnPaymentResponseComplete(R"({"action":"CLEAR_HISTORY", "result":{"status":"x"}})");
    for (int twice = 0; twice < 2; ++twice) {
        handler.OnPaymentResponseError(R"({"action":"CHECK_UNFINISHED_PAYMENT", "error":{"status":"a"}})");
        handler.OnPaymentResponseError(R"({"action":"PURCHASE", "error":{"status":"b"}})");
        handler.OnPaymentResponseComplete(R"({"action":"PURCHASE", "result":{"status":"c"}})");
    }
    EXPECT_EQ(heard, "abc");
    handler.sceneObject().DestroyNow();
}

// Whoever hears that nothing was left open may ask again at once.
TEST_F(StoreBridge, ARequestMayBeMadeInTheAnswerToTheLast)
{
    struct SilentStore : PaymentPluginBase {
        void request(const PaymentCall&) override {}
    };
    auto store = std::exchange(PaymentNativeExtension::plugin, std::make_unique<SilentStore>());
    int heard = 0;
    const auto ask = [](auto inOnAnswer) {
        PaymentManager::Instance().CheckUnfinishedPayment(
            PaymentManager::UnfinishedPaymentCallback::Free(inOnAnswer));
    };
    const auto hear = [&](bool, int) { ++heard; };
    ask([&](bool inIsSettled, int inCount) {
        hear(inIsSettled, inCount);
        ask(hear);
    });
    for (const int answers : {1, 2, 2}) {
        PaymentResponseHandler::Instance().OnPaymentResponseComplete(
            R"({"action":"CHECK_UNFINISHED_PAYMENT", "result":{}})");
        FrameLoop::Step();
        EXPECT_EQ(heard, answers);
    }
    MrvSingletonManager::Remove<PaymentManager>();
    PaymentResponseHandler::Instance().sceneObject().DestroyNow();
    PaymentNativeExtension::Instance().sceneObject().DestroyNow();
    PaymentNativeExtension::plugin = std::move(store);
}

TEST(PaymentTable, EachPlaceGoesToTheRowThatGivesMost)
{
    const Kept<GameServices> services{Services};
    const Kept table{Statics::Instance().payment};
    const Kept stats{ServerModel::Instance().payment_stats_total_set};
    Json rows = Json::Array();
    for (const char* row :
         {R"({"id":1, "order":2, "count":100, "count_bonus":10})",
          R"({"id":2, "order":2, "count":90, "count_bonus":20})",
          R"({"id":3, "order":1, "count":5, "max_pay_count":1})",
          R"({"id":4, "order":1, "count":9, "event_id":101, "market_item_id":"other"})",
          R"({"id":5, "order":3, "event_id":102, "max_pay_count":2, "max_pay_count_updated":"2024-05-01"})"})
        rows.Add(Json::Parse(row).Set("market", "google").Set("category", 1));
    Statics::Instance().payment.Fill(rows);
    Services.LiveEventValues = [](int) { return std::vector<std::string>{"named"}; };
    const auto offered = [](const char* inBought) {
        for (const char* id : {"3", "5"})
            ServerModel::Instance().payment_stats_total_set[id].created = inBought;
        std::string ids;
        for (const Payment* row : Payment::GetAvailablePayment(Payment::cash, false))
            ids += std::to_string(row->id);
        return ids;
    };
    EXPECT_EQ(offered("2024-04-30 23:59:59,no date,2024-05-02 00:00:00"), "325");
    EXPECT_EQ(offered("2024-05-01 00:00:00,2024-05-02 00:00:00"), "32");
}

TEST(PaymentTable, OnlyALimitedPackageAsksForTheCountry)
{
    ItemPackage package;
    package.started = package.ended = "2024-05-01 00:00:00";
    const DateTime now(2024, 5, 1);
    EXPECT_TRUE(package.IsAvailableItem(now, 0, 9));
    EXPECT_FALSE(package.IsAvailableItem(now + 1s, 0, 0));
    package.available_count = 3;
    EXPECT_FALSE(package.IsAvailableItem(now, 0, 2));
    package.country = "KR,US";
    EXPECT_TRUE(package.IsAvailableItem(now, 0, 2));
    EXPECT_FALSE(package.IsAvailableItem(now, 0, 3));
}
