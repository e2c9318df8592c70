#include "../KillableTest.h"
#include "LongRun.h"
#include "base/Log.h"
#include "payment/PlayedShops.h"
#include "payment/PopupCashShop.h"
#include <thread>

namespace {
using ETrouble = GameServerHost::ETrouble;

/// Where a life ends: with a line of the log, or while an answer is held back that the store or the server
/// has kept in its books already.
struct Death {
    const char* where;
    bool hasPaid;
    const char* line = nullptr;
    enum { NOBODY, STORE, SERVER } holdsBack = NOBODY;
    /// The line comes while the order of the life before is settled; this one buys nothing.
    bool isInRecovery = false;
};
constexpr Death DEATHS[] = {
    {"the store has the money", true, nullptr, Death::STORE},
    {"the recovery has found the order", false, "CheckUnfinishedPayment{", Death::NOBODY, true},
    {"the recovery hasn't consumed it", false, "[PAYMENT] OnServerAccept (", Death::NOBODY, true},
    {"the server has given", true, nullptr, Death::SERVER},
    {"the ticket is asked for", false, "[PAYMENT] RequestPurchase"},
    {"the ticket has come", false, "[PAYMENT] OnResponsedPaymentTicket"},
    {"the store is asked", false, "[PAYMENT] Purchase ["},
    {"the receipt has come", true, "[PAYMENT] Bought!"},
    {"the order isn't consumed", true, "[PAYMENT] OnServerAccept ("},
    {"the purchase is over", true, "[PAYMENT] CompletedPayment"},
};

/// What a life has found when it came to its town.
struct Found {
    int cash;
    size_t openOrders;
};

class KilledPurchase : public PlayedShops {
protected:
    /// Says so, and stands still for the kill.
    static void AwaitKill()
    {
        EXPECT_EQ(write(KillableTest::REPORTS, "!", 1), 1);
        for (;;)
            pause();
    }
    static void EndAtLine(std::string_view inStart)
    {
        Log::SetHandler([=](ELogType, std::string_view inLine) {
            if (inLine.starts_with(inStart))
                AwaitKill();
        });
    }
};
} // namespace

// Only for the test below.
TEST_F(KilledPurchase, DISABLED_OneLife)
{
    const Death& death = DEATHS[std::stoi(std::getenv("DEATH"))];
    if (death.isInRecovery)
        EndAtLine(death.line);
    OpenTitle();
    RunUntil([] {
        if (const auto told = Popup<PopupSimple>())
            told->OnAndroidBackbutton();
        HurryThroughTitle();
        return TitleSceneMain::IsInitialized;
    });
    PassTitle();
    const Found found = {Cash(), OpenOrders()};
    EXPECT_EQ(write(KillableTest::REPORTS, &found, sizeof found), ssize_t(sizeof found));

    if (death.line)
        EndAtLine(death.line);
    PopupManager::Instance().Show<PopupCashShop>();
    Await<PopupCashShop>();
    TapOnTop("cell_1/BTN_buy");
    RunUntil([] { return bool(Scenes::FindObject("BTN_pay")); });
    if (death.holdsBack == Death::STORE)
        host.ExpectStore(ETrouble::LATE, "PURCHASE");
    else if (death.holdsBack == Death::SERVER)
        host.Expect(ETrouble::LATE);
    // Beside the frames, which wait for answers.
    const std::jthread watcher([&] {
        while (death.holdsBack != Death::NOBODY)
            if (death.holdsBack == Death::STORE ? OpenOrders() > 0 : CashAtTheServer() > found.cash)
                AwaitKill();
            else
                usleep(5000);
    });
    Tap("BTN_pay");
    RunUntil([] { return false; });
}

TEST(Killed, AtEveryStepOfAPurchaseWhatWasPaidForArrivesOnce)
{
    const std::filesystem::path home = Disk::DataFolder() + "/killed-purchase";
    std::filesystem::create_directories(home);
    std::optional<int> owed;
    const char* before = "nothing was bought";
    // One life more sees what the last death has left.
    for (int life = 0; life <= Rounds(4, std::size(DEATHS)); ++life) {
        SCOPED_TRACE(before);
        const size_t number = life % std::size(DEATHS);
        const Death& death = DEATHS[number];
        setenv("DEATH", std::to_string(number).c_str(), true);
        const KillableTest game("KilledPurchase.DISABLED_OneLife", home);
        if (Found found = {}; !death.isInRecovery) {
            EXPECT_EQ(read(game.reports, &found, sizeof found), ssize_t(sizeof found));
            EXPECT_EQ(found.cash, owed.value_or(found.cash));
            EXPECT_EQ(found.openOrders, 0u);
            owed = found.cash + (death.hasPaid ? 120 : 0);
        }
        char sign = 0;
        EXPECT_EQ(read(game.reports, &sign, 1), 1);
        EXPECT_EQ(sign, '!') << death.where;
        game.Kill();
        before = death.where;
    }
}
