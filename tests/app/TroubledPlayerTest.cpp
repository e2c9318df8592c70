#include "LongRun.h"
#include "PlayedStage.h"
#include "engine/interface/Label.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/popups/PopupInGameFail.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/session/InGameFlowManager.h"
#include "server/client/api/Server.h"
#include "tools/test/OrdinaryPlayer.h"

namespace {
/// Plays with a server in trouble, and keeps his own account of what he owns.
class TroubledPlayer : public PlayedStage {
protected:
    TroubledPlayer()
    {
        // They would add gifts to his account.
        host.Server().SetTable("events", "[]");
        // Every tenth request is refused, late, done without an answer, or lost.
        constexpr ETrouble TROUBLES[] = {ETrouble::DECLINED, ETrouble::LATE, ETrouble::BROKEN_OFF,
                                         ETrouble::LOST};
        for (int request = 1; request <= 2000; ++request)
            host.Expect(request % 10 ? ETrouble::NONE : TROUBLES[request / 10 % 4]);
        host.lateSeconds = 0.1f;
        Show(284, 160);
    }

    /// By ordinary moves, and as many tries as it takes.
    void WinStage()
    {
        EnterNextStage();
        --hearts;
        while (!InGameFlowManager::It().IsLastbloop() && !HasFailure()) {
            if (PopupManager::Instance().GetPopup<PopupInGameFail>())
                Continue();
            else
                OrdinaryPlayer::MakeMove();
            GoOnUntil([] {
                return InGameFlowManager::It().IsLastbloop() ||
                       PopupManager::Instance().GetPopup<PopupInGameFail>() || OrdinaryPlayer::IsAsked();
            });
        }
        int coins = 0;
        GoOnUntil([&] {
            if (const auto& effects = LayerManager::It().EffectLayer)
                coins = effects->GetLastBloopCollectedCashCount();
            return IsHome();
        });
        ++stars;
        cash += coins;
        ++hearts;
    }

    int stars = 0, cash = model.user_attr->cash, hearts = model.user_attr->heart;

private:
    /// Buys more moves, or waits for another heart and begins anew.
    void Continue()
    {
        FrameLoop::Steps(30);
        const int price = *Text::ToInt(Scenes::FindObject("BTN_buy/price")->GetComponent<Label>()->GetText());
        if (price <= cash) {
            Tap("BTN_buy");
            cash -= price;
            return GoOnUntil([] { return !PopupManager::Instance().GetPopup<PopupInGameFail>(); });
        }
        host.Server().SkipTime(1800);
        Server::stage_info().Send();
        GoOnUntil([&] { return HeartSimulator::Instance().HeartCount() > hearts; });
        InGame::IsInitialized = false;
        // An offer may come before the question whether to try again.
        GoOnUntil([] {
            FrameLoop::Steps(30);
            if (PopupManager::Instance().GetPopup<PopupInGameRestart>())
                return true;
            PopupManager::Instance().OnAndroidBackButton();
            return false;
        });
        GoOnUntil([] {
            if (PopupManager::Instance().GetPopup<PopupInGameRestart>())
                Tap("start");
            return InGame::IsInitialized;
        });
        // He isn't that good, and the test has to end.
        MissionManager::It().SetRemainTurn(60);
    }
};
} // namespace

TEST_F(TroubledPlayer, ComesThroughAllStagesWithNothingLost)
{
    for (int stage = FIRST_STAGE; stage <= Rounds(8, 20) && !HasFailure(); ++stage) {
        SCOPED_TRACE(stage);
        WinStage();
        EXPECT_EQ(model.currentStage(), stage + 1);
        EXPECT_EQ(model.user_attr->star, stars);
        EXPECT_EQ(model.user_attr->cash, cash);
        EXPECT_EQ(HeartSimulator::Instance().HeartCount(), hearts);
    }
}
