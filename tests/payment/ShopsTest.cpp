#include "events/rewards/PopupCommonReward.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "payment/PaymentManager.h"
#include "payment/PlayedShops.h"
#include "payment/PopupCashShop.h"
#include "payment/PopupCashTree.h"
#include "payment/PopupPassiveItemShop.h"
#include "payment/PopupPaymentSuccess.h"
#include "payment/PopupProductShop.h"

using ProjectExtensions::Locale;

namespace {
class Shops : public PlayedShops {
protected:
    static void OpenCashShop()
    {
        PopupManager::Instance().Show<PopupCashShop>();
        Await<PopupCashShop>();
    }
    static void BuyCell(int inCell)
    {
        TapOnTop(Text::Format("cell_{0}/BTN_buy", inCell));
        Tap("BTN_pay");
        Await<PopupPaymentSuccess>();
    }
    /// For a ticket of the row, with this product of the store.
    Json Pay(int inRow, const char* inProduct)
    {
        EXPECT_TRUE(Send(Server::payment_cash_ticket(inRow, "")));
        const Json purchase = Json()
                                  .Set("action", "PURCHASE")
                                  .Set("itemId", inProduct)
                                  .Set("extraData", Model().payment_ticket + ";normal;inapp");
        return Json(AskStore(purchase)["result"]["purchaseInfo"]).Set("ticket", Model().payment_ticket);
    }
    static bool Accept(const Json& inReceipt)
    {
        return Send(Server::payment_cash_accept(inReceipt["ticket"].Text(), "normal", "", inReceipt));
    }
};
} // namespace

TEST_F(Shops, CashIsBoughtOrNotAndEventsAreUsedUp)
{
    Start();
    const int before = Cash();
    OpenCashShop();
    Save("cash-shop");
    EXPECT_EQ(TextOnTop("TXT_eventRatio"), "1+1");
    TapOnTop("cell_1/BTN_buy");
    RunUntil([] { return bool(Scenes::FindObject("BTN_cancel")); });
    FrameLoop::Steps(40);
    Save("store-question");
    Tap("BTN_cancel");
    Await<PopupSimple>();
    TapOnTop("BTN_confirm");
    EXPECT_EQ(Cash(), before);

    BuyCell(2);
    Save("payment-success");
    TapOnTop("BTN_confirm");
    EXPECT_EQ(Cash(), before + 720);
    EXPECT_EQ(TextOnTop("cell_2/TXT_cash"), "360");
    EXPECT_EQ(TextOnTop("TXT_eventRatio"), "30");
    Save("cash-shop-bonus");
    EXPECT_FALSE(Send(Server::payment_cash_ticket(11, "")));
    FrameLoop::Steps(30);
    for (int i = 0; i < 3; ++i) {
        BuyCell(4);
        TapOnTop("BTN_confirm");
    }
    EXPECT_TRUE(OnTop("OBJ_DefaultPanel")->IsActive());
    Save("cash-shop-plain");
    EXPECT_EQ(Cash(), before + 720 + 3 * 1950);
    RunUntil([&] { return OpenOrders() == 0; });
}

TEST_F(Shops, WhoLacksCashForAnItemBuysSomeAndComesBack)
{
    Start();
    PopupManager::Instance().Show<PopupPassiveItemShop>({}, {},
                                                        {{PopupPassiveItemShop::EParam::ITEM_ID, 3011}});
    Await<PopupPassiveItemShop>();
    Save("item-shop");
    TapOnTop("card2/BTN_buy");
    Await<PopupCashShop>();
    BuyCell(3);
    TapOnTop("BTN_confirm");
    TapOnTop("BTN_close");
    Await<PopupPassiveItemShop>();
    const int before = Cash();
    TapOnTop("card2/BTN_buy");
    RunUntil([] { return PopupManager::Instance().hasNoPopup(); });
    EXPECT_EQ(Cash(), before - 420);

    PopupManager::Instance().Show<PopupProductShop>();
    Await<PopupProductShop>();
    Save("product");
    TapOnTop("_btnOK");
    EXPECT_FALSE(Popup<PopupProductShop>());
}

TEST_F(Shops, TheCashTreeBearsOnceADayUntilItsLast)
{
    Start();
    int expected = Cash() + 640;
    TapBanner(BANNER_ID_CASH_TREE);
    Await<PopupCashTree>();
    Save("cash-tree-offer");
    TapOnTop("_btnToPurchase");
    Tap("BTN_pay");
    Await<PopupCommonReward>();
    Save("common-reward");
    TapOnTop("BTN_confirm");
    Save("cash-tree-own");
    EXPECT_EQ(TextOnTop("_txtDaysLeftForGotCash"), "27");
    EXPECT_FALSE(Send(Server::payment_cash_ticket(21, "")));
    EXPECT_TRUE(Send(Server::wpayment_receive_cashtree()));
    EXPECT_EQ(Cash(), expected);

    for (const int daysAway : {0, 0, 24}) {
        SettleIn();
        host.Server().SkipTime(daysAway * 86400);
        SkipToTomorrow();
        SettleIn();
        TapBanner(BANNER_ID_CASH_TREE);
        Await<PopupCommonReward>();
        EXPECT_EQ(Popup<PopupCashTree>()->sceneObject().FindAnywhere("_purcahsed")->IsActive(), daysAway == 0)
            << "the last cash isn't followed by any";
        TapOnTop("BTN_confirm");
        EXPECT_EQ(Cash(), expected += 80);
    }
    EXPECT_TRUE(OnTop("_btnToPurchase")->IsActive());
}

TEST_F(Shops, ATreeThatIsPaidForStandsAlsoWhenTheNextQuestionGetsLost)
{
    Start();
    TapBanner(BANNER_ID_CASH_TREE);
    Await<PopupCashTree>();
    TapOnTop("_btnToPurchase");
    RunUntil([] { return bool(Scenes::FindObject("BTN_pay")); });
    for (const ETrouble trouble : {ETrouble::NONE, ETrouble::LOST})
        host.Expect(trouble);
    Tap("BTN_pay");
    Tap("BTN_no");
    Await<PopupCommonReward>();
    TapOnTop("BTN_confirm");
    EXPECT_EQ(TextOnTop("_txtDaysLeftForGotCash"), "27");
}

TEST_F(Shops, ATreeWhoseAnswerCantBeReadSaysWhatIsWrong)
{
    Start();
    host.Server().Administer(Model().user_id(), [](const PlayerCall& inCall) {
        ServerDatas::CashTree tree;
        tree.day = 1;
        tree.start_date = tree.last_recv_date = (inCall.LocalNow() - 24h).ToText();
        tree.end_date = (inCall.LocalNow() + 240h).ToText();
        inCall.player.Keep(tree, "cash_tree");
    });
    Send(Server::wpayment_cashtree_info());
    host.Expect(ETrouble::SPOILED);
    PopupManager::Instance().Show<PopupCashTree>();
    for (const char* dialog : {"the question whether to try again", "the tree's own"}) {
        RunUntil([] { return bool(Popup<PopupSimple>()); });
        const auto shown = Popup<PopupSimple>();
        EXPECT_TRUE(shown->GetParam<std::string>("text").starts_with(Locale("E_LOCAL_TIMEOUT"))) << dialog;
        RunUntil([&] { return !shown || (shown->OnAndroidBackbutton(), false); });
    }
}

TEST_F(Shops, WhatWasPaidForArrivesOnceAtTheNextStart)
{
    Start();
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"the store's answer breaks off", [&] { host.ExpectStore(ETrouble::BROKEN_OFF, "PURCHASE"); }},
        {"the receipt is lost", [&] { host.Expect(ETrouble::LOST); }},
        {"the server is busy", [&] { host.Expect(ETrouble::DECLINED); }},
        {"the server's answer breaks off", [&] { host.Expect(ETrouble::BROKEN_OFF); }},
        {"the order isn't consumed", [&] { host.ExpectStore(ETrouble::LOST, "CLEAR_HISTORY"); }},
    };
    for (const auto& [what, trouble] : cases) {
        const int before = Cash();
        OpenCashShop();
        TapOnTop("cell_1/BTN_buy");
        RunUntil([] { return bool(Scenes::FindObject("BTN_pay")); });
        trouble();
        Tap("BTN_pay");
        RunUntil([] { return Popup<PopupSimple>() || Popup<PopupPaymentSuccess>(); });
        SettleIn();
        EXPECT_EQ(OpenOrders(), 1u) << what;
        Restart();
        EXPECT_EQ(Cash(), before + 120) << what;
        EXPECT_EQ(OpenOrders(), 0u) << what;
    }
}

TEST_F(Shops, WithoutATicketOrTheStoresListsNothingIsLost)
{
    Start();
    const int before = Cash();
    for (const bool isTheServers : {true, false}) {
        isTheServers ? host.Expect(ETrouble::BROKEN_OFF)
                     : host.ExpectStore(ETrouble::LOST, "GET_PRODUCT_INFO");
        OpenCashShop();
        TapOnTop("cell_1/BTN_buy");
        RunUntil([] { return bool(Popup<PopupSimple>()); });
        SettleIn();
        EXPECT_EQ(OpenOrders(), 0u);
    }
    Pay(1, "coins_1");
    for (const char* action : {"GET_PRODUCT_INFO", "CHECK_UNFINISHED_PAYMENT"}) {
        host.ExpectStore(ETrouble::BROKEN_OFF, action);
        Restart();
        EXPECT_EQ(Cash(), before) << action;
    }
    Restart();
    EXPECT_EQ(Cash(), before + 120);
    EXPECT_EQ(OpenOrders(), 0u);
}

TEST_F(Shops, PurchasesThatBeginDuringAnotherOrAtItsEndAreAnsweredToo)
{
    Start();
    std::string ended;
    const auto buy = [](int inRow, auto inOnEnd) {
        PaymentManager::Instance().Purchase(PaymentManager::PaymentCallback::Free(inOnEnd),
                                            PaymentManager::Campaign::normal, inRow, "unknown", false, 0);
    };
    const auto hear = [&](bool, int inRow) { ended += std::to_string(inRow); };
    buy(998, [&](bool inIsSuccess, int inRow) {
        hear(inIsSuccess, inRow);
        buy(999, hear);
    });
    buy(997, hear);
    RunUntil([&] {
        if (const auto dialog = Popup<PopupSimple>())
            dialog->OnAndroidBackbutton();
        return ended == "998999997";
    });
}

// The tables of a log-in hold two weeks.
TEST_F(Shops, AtTheEndOfItsEventTheOpenShopGoesOnWithTheNextOrWithout)
{
    Start();
    OpenCashShop();
    for (const bool hasNext : {true, false}) {
        host.Server().SkipTime(7 * 86400);
        Send(Server::userflag());
        FrameLoop::Steps(130);
        EXPECT_EQ(OnTop("OBJ_EventPanel")->IsActive(), hasNext);
        EXPECT_EQ(TextOnTop("cell_2/TXT_cash"), hasNext ? "720" : "360");
    }
}

TEST_F(Shops, AnOrderOutlivesARecoveryThatGetsNoAnswer)
{
    Start();
    const int before = Cash();
    Pay(1, "coins_1");
    Pay(6, "coins_3");
    const auto recover = [&] {
        const auto heard = std::make_shared<std::optional<std::pair<bool, int>>>();
        PaymentManager::Instance().CheckUnfinishedPayment(Callback<bool, int>::Free(
            [=](bool inIsSettled, int inCount) { *heard = std::pair(inIsSettled, inCount); }));
        RunUntil([&] {
            if (const auto dialog = Popup<PopupSimple>())
                dialog->OnAndroidBackbutton();
            return heard->has_value();
        });
        return heard->value_or(std::pair(false, -1));
    };
    // The later is sent first, and refused.
    host.Expect(ETrouble::NONE);
    host.Expect(ETrouble::LOST);
    EXPECT_EQ(recover(), std::pair(false, 2));
    EXPECT_EQ(Cash(), before);
    EXPECT_EQ(recover(), std::pair(true, 2));
    EXPECT_EQ(Cash(), before + 120);
    EXPECT_EQ(recover(), std::pair(false, 0));
}

TEST_F(Shops, OnlyAnHonestReceiptGivesAndOnlyOnce)
{
    Start();
    const int before = Cash();
    const Json cheap = Pay(1, "coins_1.dev"), cheapForDear = Pay(6, "coins_2"), dear = Pay(6, "coins_6");
    const auto with = [](Json inReceipt, const char* inKey, const Json& inValue) {
        return inReceipt.Set(inKey, inValue);
    };
    EXPECT_FALSE(Accept(cheapForDear));
    EXPECT_FALSE(Accept(with(cheapForDear, "signedData",
                             Text::Replace(cheapForDear["signedData"].Text(), "coins_2", "coins_6"))));
    EXPECT_FALSE(Accept(with(cheap, "ticket", dear["ticket"])));
    EXPECT_FALSE(Accept(with(dear, "signature", cheap["signature"])));
    const auto setBuyer = [&](const Json& inReceipt, const char* inPlayer) {
        host.Server().Administer("", [&](const PlayerCall& inCall) {
            const std::string& ticket = inReceipt["ticket"].Text();
            inCall.player.Write(inCall.player.Read("payment_tickets", ticket).Set("player", inPlayer),
                                "payment_tickets", ticket);
        });
    };
    setBuyer(dear, "another");
    EXPECT_TRUE(Accept(dear)) << "another player gets it";
    const Json left = Pay(1, "coins_1");
    setBuyer(left, "");
    EXPECT_TRUE(Accept(left));
    EXPECT_EQ(Cash(), before + 120) << "its buyer was forgotten";
    EXPECT_FALSE(Send(Server::payment_package(501, "1", 1))) << "the tree's first day is free";
    // He has bought so many that the record of their dates is full.
    host.Server().Administer(Model().user_id(), [](const PlayerCall& inCall) {
        std::string dates = "2024-05-01 00:00:00";
        while (dates.size() < 99'920)
            dates += ",2024-05-01 00:00:00";
        inCall.player.Write(Json().Set("created", dates), "payment_stats_total_set", "1");
    });
    EXPECT_TRUE(Accept(cheap));
    // As the other market sends it.
    EXPECT_TRUE(Accept(with(cheap, "signedData", Json::Parse(cheap["signedData"].Text()))));
    EXPECT_EQ(Cash(), before + 240);
}
