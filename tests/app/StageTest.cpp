#include "PlayedStage.h"
#include "app/scenes/AppManager.h"
#include "app/services/AnalyticsManager.h"
#include "foundation/settings/MrvAttributionConfiguration.h"
#include "payment/PopupCashShop.h"
#include "payment/PopupPassiveItemShop.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/items/GameEnums.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/LastbloopController.h"
#include "puzzle/items/popups/PopupInGameExit.h"
#include "puzzle/items/popups/PopupInGameFail.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameSettingPanel.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "ui/MRVBitmapFont.h"

// The star comes once, the coins are those of the sign, and the next stage is open. A clear gives the heart
// back that the stage has cost, but for the first one.
TEST_F(PlayedStage, IsWonWhateverHappensToTheAnswer)
{
    constexpr ETrouble TROUBLES[] = {ETrouble::NONE, ETrouble::BROKEN_OFF, ETrouble::LOST,
                                     ETrouble::DECLINED};
    for (int stage = FIRST_STAGE; stage < FIRST_STAGE + 4; ++stage) {
        SCOPED_TRACE(stage);
        const int cash = model.user_attr->cash;
        InGame::IsInitialized = false;
        Tap("_btnStartStage");
        Tap("start");
        RunUntilReady();
        host.Expect(TROUBLES[stage % 4]);
        Win();
        GoHome();
        EXPECT_EQ(model.user_attr->star, stage - 1);
        EXPECT_GE(model.user_attr->cash, cash + 50);
        EXPECT_EQ(model.currentStage(), stage + 1);
        EXPECT_EQ(HeartSimulator::Instance().HeartCount(), 5);
        EXPECT_FALSE(InGameDataManager::It().HasCachedClearInfo());
    }
}

TEST_F(PlayedStage, IsLostAndTriedAgainForAHeart)
{
    Begin(FIRST_STAGE);
    const int hearts = HeartSimulator::Instance().HeartCount();
    Lose();
    GiveUp();
    InGame::IsInitialized = false;
    // The server has taken the heart, but nobody hears of it at first. The dialogs lie above the spinner.
    host.Expect(ETrouble::BROKEN_OFF);
    Tap("start");
    // What still flies to the goals of the old try changes nothing any more.
    MeetGoals();
    Tap("BTN_no");
    PassAMinute();
    Tap("BTN_confirm");
    RunUntilReady();
    EXPECT_EQ(HeartSimulator::Instance().HeartCount(), hearts - 1);
    EXPECT_EQ(InGameDataManager::It().GetStageFailCount(), 1);
    EXPECT_GT(MissionManager::It().RemainTurn(), 0);

    Lose();
    GoHome();
    EXPECT_EQ(model.currentStage(), FIRST_STAGE);
    EXPECT_EQ(HeartSimulator::Instance().HeartCount(), hearts - 1);
}

// Before the old scene goes, and when the stage is there but not yet seen.
TEST_F(PlayedStage, IsWonAlsoAfterAFailureBehindItsPostcard)
{
    for (const char* scene : {ResourceName::SCENE_WORLDMAP, ResourceName::SCENE_GAMEMAIN}) {
        const int stage = model.currentStage();
        InGame::IsInitialized = false;
        InGameStarter::Start(ResourceName::GetStageID(stage));
        RunUntil([=] { return Scenes::ActiveName() == scene; });
        host.Expect(ETrouble::LOST);
        Server::message_stat().Send();
        Tap("BTN_no");
        RunUntilReady();
        Win();
        GoHome();
        EXPECT_EQ(model.currentStage(), stage + 1);
    }
}

TEST_F(PlayedStage, ShowsThePlayersCoinsWhereHeIsAskedForThem)
{
    PopupManager& popups = PopupManager::Instance();
    const auto shown = [] {
        const auto counter = Scenes::FindObject("InGameUI")->FindAnywhere("Coins");
        return counter->IsActive() ? counter->GetComponentBelow<MRVBitmapFont>()->text() : "none";
    };
    const auto owned = [&] { return std::to_string(model.user_attr->cash); };
    Begin(FIRST_STAGE);
    EXPECT_EQ(shown(), "none");
    Lose();
    EXPECT_EQ(shown(), owned());
    Tap("BTN_buy");
    RunUntil([&] { return popups.hasNoPopup(); });
    EXPECT_EQ(shown(), "none");

    // He can't pay for axes any more, and comes back from the shop for coins.
    popups.Show<PopupPassiveItemShop>(
        {}, {}, {{PopupPassiveItemShop::EParam::ITEM_ID, int(GameEnums::EItemType::INGAME_AX)}});
    FrameLoop::Steps(30);
    EXPECT_EQ(shown(), owned());
    Tap("BTN_buy");
    RunUntil([&] { return popups.GetPopup<PopupCashShop>(); });
    FrameLoop::Steps(30);
    EXPECT_EQ(shown(), "none");
    const std::string before = owned();
    Server::stage_attr_set(FIRST_STAGE, Json().Set("cash", "50").Set("star_cnt", "1")).Send();
    RunUntil([&] { return owned() != before; });
    popups.OnAndroidBackButton();
    RunUntil([&] { return popups.GetPopup<PopupPassiveItemShop>(); });
    EXPECT_EQ(shown(), owned());
}

// The server has taken each, but the answers got lost.
TEST_F(PlayedStage, TakesAnAxeOnceHoweverItEnds)
{
    using GameEnums::EItemType::INGAME_AX;
    constexpr void (*ENDS[])() = {
        [] {
            Lose();
            Tap("BTN_buy");
            RunUntil([] { return PopupManager::Instance().hasNoPopup(); });
            MissionManager::It().MoveToWorldMap(false);
        },
        [] {
            Lose();
            GiveUp();
        },
        [] { Win(); },
        [] {
            AppManager::GoToTitle(false);
            PassTitle();
        },
    };
    SkipTo(7);
    Server::payment_package(201, "1", 1).Send();
    RunUntil([] { return InGameItemManager::GetOwnedCount(INGAME_AX) >= 3; });
    for (const auto& end : ENDS) {
        SCOPED_TRACE(&end - ENDS);
        const int axes = InGameItemManager::GetOwnedCount(INGAME_AX);
        Begin(model.currentStage());
        host.Expect(ETrouble::BROKEN_OFF);
        InGameItemManager::It().DisplayClickBloop(40, {});
        Tap("BTN_no");
        RunUntil([=] { return InGameItemManager::GetOwnedCount(INGAME_AX) == axes - 1; });
        PassAMinute();
        end();
        GoHome();
        EXPECT_EQ(InGameDataManager::It().GetUsedAxItemCount(), 0);
        EXPECT_EQ(InGameItemManager::GetOwnedCount(INGAME_AX), axes - 1);
    }
}

TEST_F(PlayedStage, BringsTheCoinsThatWereCountedAlsoAfterAReturnToTheTitle)
{
    const int cash = model.user_attr->cash;
    int coins = 0;
    const auto count = [&] {
        if (const auto& effects = LayerManager::It().EffectLayer)
            coins = effects->GetLastBloopCollectedCashCount();
        return coins;
    };
    Begin(FIRST_STAGE);
    Win();
    RunUntil([&] { return count() > LastbloopController::DEFAULT_BONUS_COIN_COUNT + 5; });
    AppManager::GoToTitle(false);
    RunUntil([&] { return count(), Scenes::ActiveName() == ResourceName::SCENE_TITLE; });
    PassTitle();
    EXPECT_EQ(model.user_attr->cash, cash + coins);
}

// The server throws the player out in the moment in which he leaves for the town.
TEST_F(PlayedStage, LeadsToTheTitleWhenBothComeTogether)
{
    Begin(FIRST_STAGE);
    AppManager::GoToTitle(false);
    MissionManager::It().MoveToWorldMap(true);
    RunUntilIn(ResourceName::SCENE_TITLE);
}

// The last blocks were still falling when he wanted to leave.
TEST_F(PlayedStage, IsWonAlsoWhileThePlayerIsLeaving)
{
    Begin(FIRST_STAGE);
    InGameFlowManager::It().ProcessFailStep();
    FrameLoop::Steps(30);
    EXPECT_TRUE(PopupManager::Instance().GetPopup<PopupInGameRestart>());
    Win();
    RunUntilIn(ResourceName::SCENE_WORLDMAP);
    EXPECT_EQ(model.user_attr->star, 1);
}

// The last blocks have fallen behind the question whether he leaves, which he may just have answered. What
// the server asks has nothing to do with it.
TEST_F(PlayedStage, IsLostWithoutAnotherQuestionToWhoWasLeaving)
{
    PopupManager& popups = PopupManager::Instance();
    SkipTo(3);
    Begin(3);
    for (const char* answer : {"", "BTN_quit"}) {
        SCOPED_TRACE(answer);
        LayerManager::It().InGameUI->SettingPanel()->OnEndBtnClicked();
        FrameLoop::Steps(30);
        if (*answer)
            Scenes::FindObject(answer)->GetComponent<Button>()->Click();
        Lose();
        EXPECT_TRUE(popups.displayedPopupCount() == 1 && popups.GetPopup<PopupInGameFail>());
        Tap("BTN_buy");
        RunUntil([&] { return popups.hasNoPopup(); });
    }

    LayerManager::It().InGameUI->SettingPanel()->OnEndBtnClicked();
    host.Expect(ETrouble::LOST);
    Server::message_stat().Send();
    RunUntil([&] { return popups.GetPopup<PopupSimple>(); });
    Lose();
    EXPECT_TRUE(popups.GetPopup<PopupSimple>());
    EXPECT_FALSE(popups.GetPopup<PopupInGameExit>());
}

// The last goal has fallen, but blocks still do. A new try would cost a heart, and who has none would go
// home.
TEST_F(PlayedStage, IsWonAlsoByWhoGivesUpAMomentTooEarly)
{
    const auto settle = [] {
        FrameLoop::Steps(30);
        BlockStableJudge::It().Look();
        GoHome();
    };
    Begin(FIRST_STAGE);
    InGameFlowManager::It().ProcessFailStep();
    FrameLoop::Steps(30);
    MeetGoals();
    Tap("start");
    settle();
    EXPECT_EQ(model.currentStage(), FIRST_STAGE + 1);

    Begin(FIRST_STAGE + 1);
    const auto& hearts = HeartSimulator::Instance();
    Server::userAttr_heart_decr(hearts.HeartCount(), true).Send();
    RunUntil([&] { return hearts.HeartCount() == 0; });
    MeetGoals();
    InGameFlowManager::It().ProcessFailStep();
    settle();
    EXPECT_EQ(model.currentStage(), FIRST_STAGE + 2);
}

TEST_F(PlayedStage, LeadsHomeWhoHasNoHeartForAnotherTry)
{
    Begin(FIRST_STAGE);
    const auto& hearts = HeartSimulator::Instance();
    Server::userAttr_heart_decr(hearts.HeartCount(), true).Send();
    RunUntil([&] { return hearts.HeartCount() == 0; });
    InGameFlowManager::It().ProcessFailStep();
    RunUntil([] {
        EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupInGameRestart>());
        return HasFailure() || Scenes::ActiveName() == ResourceName::SCENE_WORLDMAP;
    });
}

// The way back from the item shop leads to the popup for another try, which nobody needs any more.
TEST_F(PlayedStage, IsCelebratedInPeaceWhenItIsWonBehindTheItemShop)
{
    Begin(FIRST_STAGE);
    InGameFlowManager::It().ProcessFailStep();
    FrameLoop::Steps(30);
    PopupManager& popups = PopupManager::Instance();
    PopupPassiveItemShop::ReserveBefore<PopupInGameRestart>(GameEnums::EItemType::INGAME_AX, {}, {});
    popups.topPopup()->SetParam(PopupInGameRestart::CLOSED_BY, true);
    popups.topPopup()->Close();
    RunUntil([&] { return popups.topPopup().As<PopupPassiveItemShop>(); });
    FrameLoop::Steps(30);
    Win();
    RunUntil([&] {
        EXPECT_FALSE(popups.GetPopup<PopupInGameRestart>());
        return HasFailure() || Scenes::ActiveName() == ResourceName::SCENE_WORLDMAP;
    });
}

// The panel with the way out was open, and folds while the celebration begins.
TEST_F(PlayedStage, IsNotLeftByATapThatComesAfterTheLastGoal)
{
    SkipTo(3);
    Begin(3);
    Tap("gear");
    Win();
    RunUntil([] { return InGameFlowManager::It().IsLastbloop(); });
    Tap("_btnEnd");
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}

// A rocket lies below the button with which he closes it.
TEST_F(PlayedStage, TakesNoMoveForADoubleClickOnAPopup)
{
    Begin(3);
    const auto close = [](std::string_view inButton) {
        RunUntil([] {
            return !PopupManager::Instance().hasNoPopup() && !InGameItemManager::It().IsEffectDisplaying();
        });
        FrameLoop::Steps(60);
        const auto button = Scenes::FindObject(inButton);
        const Vec2 place = button->GetComponentAbove<Canvas>()->PixelsOf(button->rectTransform()).Center();
        const int cell = Coordinate::ToIndex(Camera::Main()->ScreenToWorld(place).XY());
        LayerManager::It().BlockLayer->ChangeBlock(cell, EBlockType::SPECIAL_MATCH_4_V);
        const int moves = MissionManager::It().RemainTurn();
        DoubleClick(inButton);
        EXPECT_TRUE(PopupManager::Instance().hasNoPopup()) << inButton;
        EXPECT_EQ(MissionManager::It().RemainTurn(), moves) << inButton;
    };
    Scenes::FindComponent<InGameSettingPanel>()->OnEndBtnClicked();
    close("BTN_continue");
    // An axe that got lost on its way to the server.
    host.Expect(ETrouble::LOST);
    InGameItemManager::It().DisplayClickBloop(40, {});
    close("BTN_no");
}

TEST_F(PlayedStage, IsFollowedByTheAttributionService)
{
    static std::vector<std::string> heard;
    struct Service : AttributionService {
        void Start(const Settings&) override {}
        void Send(const std::string& inEvent, const std::string& inData) override
        {
            heard.push_back(inEvent + inData);
        }
    };
    AttributionService::Current = std::make_unique<Service>();
    Begin(FIRST_STAGE);
    Lose();
    GiveUp();
    InGame::IsInitialized = false;
    Tap("start");
    RunUntilReady();
    Win();
    GoHome();
    AnalyticsManager::HeartShop(AnalyticsManager::Path::START);
    AttributionService::Current = nullptr;
    EXPECT_EQ(heard,
              (std::vector<std::string>{"Level_2_Start", "Level_2_Fail", "Level_2_Retry", "Level_2_Clear",
                                        R"(HeartShop{"path":"START", "level":"1"})"}));
}

TEST_F(PlayedStage, PicturesFromTheFirstMoveToTheStar)
{
    constexpr struct {
        const char* name;
        float after;
    } MOMENTS[] = {{"stage-won", 1.6f}, {"stage-bonus", 3}, {"stage-star", 14}, {"stage-counted", 4.3f}};
    SkipTo(3);
    Begin(3);
    Save("stage");
    Tap("gear");
    Save("stage-settings");
    Tap("_btnEnd");
    Save("stage-exit");
    Tap("BTN_continue");
    Win();
    for (const auto& moment : MOMENTS) {
        FrameLoop::Steps(int(moment.after * 60));
        Save(moment.name);
    }
    GoHome();
    Begin(3);
    Lose();
    Save("stage-lost");
    GiveUp();
    Save("stage-again");
}
