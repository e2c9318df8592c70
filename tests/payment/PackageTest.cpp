/*
 * Checks purchases with the money of the game when the server's answer gets lost or is a refusal.
 * The first test buys, loses the answer, buys the same again and watches the cash at the server.
 * The second compares the messages that follow a refusal and a broken connection.
 */
#include "payment/PlayedShops.h"
#include "payment/PopupPassiveItemShop.h"
#include "payment/PopupPaymentSuccess.h"
#include "social/PopupHeartShop.h"

namespace {
/// Somebody with money.
class Packages : public PlayedShops {
protected:
    Packages()
    {
        Start();
        host.Server().Administer(Model().user_id(),
                                 [](const PlayerCall& inCall) { inCall.Give("1:0:5000"); });
        // The gift was made at the server alone, and this call brings the new balance to the game.
        Send(Server::init_session());
    }
};
} // namespace

// He has paid, but doesn't know. More than a minute later he opens the shop again.
TEST_F(Packages, WhoBuysAgainAfterALostAnswerPaysOnce)
{
    const std::pair<std::function<void()>, const char*> SHOPS[] = {
        {[] {
             PopupManager::Instance().Show<PopupPassiveItemShop>(
                 {}, {}, {{PopupPassiveItemShop::EParam::ITEM_ID, 3011}});
             Await<PopupPassiveItemShop>();
         },
         "card1/BTN_buy"},
        {[] {
             PopupManager::Instance().Show<PopupHeartShop>();
             Await<PopupHeartShop>();
         },
         "BTN_buy"}};
    for (const auto& [open, button] : SHOPS) {
        SCOPED_TRACE(button);
        const int before = Cash();
        open();
        // Set after the shop is open, so that the trouble meets the purchase and no request made
        // on opening.
        host.Expect(ETrouble::BROKEN_OFF);
        TapOnTop(button);
        SettleIn();
        PassAMinute();
        const int after = CashAtTheServer();
        EXPECT_LT(after, before);
        open();
        TapOnTop(button);
        SettleIn();
        // The repeated purchase takes nothing more, and the game's own sum has caught up with the
        // server's.
        EXPECT_EQ(CashAtTheServer(), after);
        EXPECT_EQ(Cash(), after);
    }
}

TEST_F(Packages, OnlyARefusalIsToldAsNoPurchaseOfHearts)
{
    const auto buy = [this](const char* inTold) {
        PopupManager::Instance().Show<PopupHeartShop>();
        Await<PopupHeartShop>();
        TapOnTop("BTN_buy");
        RunUntil([=] {
            const auto dialog = Popup<PopupSimple>();
            // The text is read before the back button closes the dialog. Dialogs with another text
            // are closed too, and the wait goes on.
            const bool isTold = dialog && dialog->GetParam<std::string>("text") == inTold;
            if (dialog)
                dialog->OnAndroidBackbutton();
            return isTold;
        });
        SettleIn();
    };
    const auto setCash = [this](int inCash) {
        host.Server().Administer(Model().user_id(), [=](const PlayerCall& inCall) {
            inCall.player.Write(inCall.player.Read("user_attr").Set("cash", inCash), "user_attr");
        });
    };
    // The game isn't told of the empty purse, so the refusal has to come from the server.
    setCash(0);
    buy("POPUP_PAYMENT_FAIL_DESC");
    setCash(5000);
    Send(Server::init_session());
    host.Expect(ETrouble::BROKEN_OFF);
    buy("POPUP_HEART_SHOP_NO_ANSWER");
}
