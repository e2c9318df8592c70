/*
 * Buys packs of coins amid lost, late and refused answers, returns to the title and changes of
 * player, and checks that what was paid for arrives once and at whoever paid. The fixture keeps
 * its own account: Step answers the dialogs, runs a frame and asks the store for open orders, and
 * an order seen for the first time adds the coins of the last purchase to its buyer. Each test
 * then brings the game home, where open orders are settled, and compares the account with the
 * server, the game and the store.
 */
#include "LongRun.h"
#include "payment/PlayedShops.h"
#include "payment/StoreCounter.h"
#include "server/data/rows/Shop.h"
#include "social/platform/SNS.h"
#include "standin/server/Chance.h"
#include <set>

namespace {
/// A player and a guest at one device, who buy packs of coins. What each pays for is kept account of.
class Orders : public PlayedShops {
protected:
    // Takes the guest and then the other player to the town, so that both have a starting balance
    // in the account. The second stays logged in.
    Orders()
    {
        host.lateSeconds = 0.1f;
        // The test has to go on when the game wants to quit, so quitting becomes a new start.
        Services.Quit = [] { LeaveForTitle(true); };
        OpenTitle();
        PassTitle(true);
        _owed[Model().user_id()] = Cash();
        ChangePlayer();
        PassTitle();
        _owed[Model().user_id()] = Cash();
    }

    /// Also as a new process.
    static void LeaveForTitle(bool inIsNewStart = false)
    {
        // Clears the flag for a new start and otherwise leaves it as it was, so a plain return
        // never sets it.
        TitleSceneMain::IsInitialized &= !inIsNewStart;
        AppManager::GoToTitle(false);
    }
    // The logout must be through before the title is opened. The flipped flag later tells Step how
    // to pass the title.
    void ChangePlayer()
    {
        _isGuest = !_isGuest;
        SNS::Instance->Logout();
        RunUntil([] { return !SNS::Instance->isLogin(); });
        LeaveForTitle();
    }
    /// Taps "buy" for one of the six packs. He pays when the store asks.
    void Buy(int inPack)
    {
        const auto& row = *ServerStatics::Payment::GetPaymentById(inPack);
        // Noted before the request, because the order may show up frames later, when somebody else
        // is logged in.
        _buyer = Model().user_id();
        _coins = row.count;
        _hasHeard = false;
        StoreCounter::Buy(row, Callback<bool>::Free([this](bool) { _hasHeard = true; }));
    }
    /// His money has gone, the receipt has got lost, and the game asks whether to try again.
    void PayInVain(int inPack)
    {
        // The troubles are met in this order: the first request is answered, and the second, with
        // the receipt, loses its answer.
        for (const ETrouble trouble : {ETrouble::NONE, ETrouble::LOST})
            host.Expect(trouble);
        Buy(inPack);
        // The condition is tested before each Step, so the dialog is still open and unanswered
        // when this returns.
        StepUntil([&] { return OpenOrders() == 1 && Popup<PopupSimple>(); });
    }
    /// A frame, in which he answers whatever he is asked.
    void Step()
    {
        if (const auto pay = Scenes::FindObject("BTN_pay"))
            pay->GetComponent<Button>()->Click();
        if (const auto popup = PopupManager::Instance().topPopup()) {
            const auto yes = popup->sceneObject().FindAnywhere("BTN_yes");
            if (yes && yes->IsActive() && saysYes())
                yes->GetComponent<Button>()->Click();
            else
                popup->OnAndroidBackbutton();
        }
        HurryThroughTitle(_isGuest);
        FrameLoop::Step();
        // Asked after each frame, as an order is listed just until it is consumed. An order may
        // stay open for many frames, but the set accepts its number once, so its coins are owed
        // once.
        const Json open = AskStore(Json().Set("action", "CHECK_UNFINISHED_PAYMENT"));
        for (const Json& order : open["result"]["purchaseInfo"].Items())
            if (_orders.insert(order["orderId"].Text()).second)
                _owed[_buyer] += _coins;
    }
    template <class F> void StepUntil(F inIsDone)
    {
        // While the condition fails, the comma operator runs a Step and still yields false, so
        // RunUntil goes on.
        RunUntil([&] { return inIsDone() || (Step(), false); });
    }
    /// From the title, or on the way there, to his town.
    void ComeHome()
    {
        // The title has to be seen first. Right after LeaveForTitle the town may still be the
        // active scene, and the second wait would end at once.
        StepUntil([] { return Scenes::ActiveName() == ResourceName::SCENE_TITLE; });
        StepUntil([] {
            return Scenes::ActiveName() == ResourceName::SCENE_WORLDMAP &&
                   !LoadingManager::Instance().IsShowing();
        });
        SettleIn();
    }
    void ExpectAllThatWasPaidFor()
    {
        // The player who isn't at the device is checked too, or coins given to the wrong one would
        // go unnoticed.
        for (const auto& [player, cash] : _owed)
            host.Server().Administer(player, [&](const PlayerCall& inCall) {
                EXPECT_EQ(inCall.player.Read("user_attr")["cash"].Int(), cash)
                    << (player == Model().user_id() ? "his own" : "the other's");
            });
        EXPECT_EQ(Cash(), _owed[Model().user_id()]);
        EXPECT_EQ(OpenOrders(), 0u);
    }
    bool HasHeard() const { return _hasHeard; }

    // Asked when a dialog offers an active "yes"; on false the dialog is closed with the back
    // button.
    std::function<bool()> saysYes = [] { return true; };

private:
    std::map<std::string, int> _owed;
    std::set<std::string> _orders;
    std::string _buyer;
    int _coins = 0;
    bool _isGuest = true, _hasHeard = false;
};
} // namespace

TEST_F(Orders, WhatAReturnToTheTitleCutsShortArrivesThere)
{
    PayInVain(1);
    LeaveForTitle();
    ComeHome();
    ExpectAllThatWasPaidFor();
    Buy(1);
    StepUntil([&] { return HasHeard(); });
    FrameLoop::Steps(30);
    ExpectAllThatWasPaidFor();
}

TEST_F(Orders, ComeToWhoeverHasPaid)
{
    PayInVain(1);
    // The order is settled while the guest is at the device, but the coins belong to the player
    // before him.
    ChangePlayer();
    ComeHome();
    ExpectAllThatWasPaidFor();
}

// The player has gone on at another device meanwhile.
TEST_F(Orders, OutliveARecoveryThatLeadsToTheTitle)
{
    PayInVain(1);
    for (const ETrouble trouble : {ETrouble::NONE, ETrouble::LOST})
        host.ExpectStore(trouble, "GET_PRODUCT_INFO");
    LeaveForTitle(true);
    // The device is changed at the server while the title is in this step, so the recovery under
    // way is met by it.
    StepUntil([] {
        const auto title = Scenes::FindComponent<TitleSceneMain>();
        return title && title->StepName() == "PROC_UPDATE_INAPP_PRODUCTS";
    });
    host.Server().Administer(Model().user_id(), [&](const PlayerCall& inCall) {
        inCall.player.Write(inCall.player.Read("user_info").Set("device_id", "another"), "user_info");
    });
    ComeHome();
    Buy(2);
    StepUntil([&] { return HasHeard(); });
    LeaveForTitle();
    ComeHome();
    ExpectAllThatWasPaidFor();
}

TEST_F(Orders, ArriveOnceThroughAllTroubles)
{
    constexpr ETrouble TROUBLES[] = {ETrouble::LOST, ETrouble::LATE, ETrouble::BROKEN_OFF, ETrouble::DECLINED,
                                     ETrouble::SPOILED};
    for (int seed = 0; seed < Rounds(5, 200) && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Chance chance(seed);
        // Two draws in three bring no trouble, so about 20 of the 30 requests pass undisturbed.
        // The others get one of the five.
        const auto draw = [&] { return chance.Below(3) ? ETrouble::NONE : TROUBLES[chance.Below(5)]; };
        saysYes = [&] { return chance.Below(3) > 0; };
        for (int request = 0; request < 30; ++request)
            host.Expect(draw());
        for (const char* action :
             {"PURCHASE", "CHECK_UNFINISHED_PAYMENT", "GET_PRODUCT_INFO", "CLEAR_HISTORY"})
            for (int twice = 0; twice < 2; ++twice)
                host.ExpectStore(draw(), action);
        for (int purchase = 0; purchase < 2; ++purchase) {
            Buy(1 + int(chance.Below(6)));
            // Without troubles it takes eight frames.
            if (chance.Below(3) == 0)
                StepUntil([&] { return HasHeard(); });
            else
                for (int64_t frames = chance.Below(12); frames > 0; --frames)
                    Step();
            // 0 changes the player, 1 returns as a new process, and 2 returns within the same one.
            const int64_t way = chance.Below(3);
            way == 0 ? ChangePlayer() : LeaveForTitle(way == 1);
            ComeHome();
        }
        // Troubles that weren't met yet would disturb the last recovery. Without them, one more
        // return settles whatever is still open.
        host.ForgetTroubles();
        LeaveForTitle();
        ComeHome();
        ExpectAllThatWasPaidFor();
    }
}
