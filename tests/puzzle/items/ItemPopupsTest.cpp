#include "../../app/PlayedGame.h"
#include "app/popups/PopupSimple.h"
#include "app/scenes/AppManager.h"
#include "base/HeardLog.h"
#include "engine/interface/Label.h"
#include "foundation/settings/GameConfig.h"
#include "payment/PopupCashShop.h"
#include "payment/PopupPassiveItemShop.h"
#include "puzzle/Finger.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/ItemRemoveAtInfo.h"
#include "puzzle/items/popups/InduceItemPurchaseController.h"
#include "puzzle/items/popups/PopupInGameExit.h"
#include "puzzle/items/popups/PopupInGameFail.h"
#include "puzzle/items/popups/PopupInGameInduce.h"
#include "puzzle/items/popups/PopupInGameRestart.h"
#include "puzzle/items/popups/PopupInGameStart.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/StageFileExporter.h"
#include "puzzle/presentation/hud/InGameSettingPanel.h"
#include "puzzle/presentation/hud/InGameTopUI.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/InGameStarter.h"
#include "server/client/api/Server.h"
#include "server/data/statics/Statics.h"
#include "social/PopupHeartShop.h"
#include "social/platform/SNS.h"
#include "ui/MRVBitmapFont.h"
#include "ui/PopupManager.h"
#include "ui/sound/SoundManager.h"

using namespace GameEnums::EItemType;

namespace {
/// A player who has come to stage 17, has used up his items, and has some money.
class ItemPopups : public PlayedGame {
protected:
    explicit ItemPopups(int inStage = 17)
    {
        Start();
        Json gifts;
        for (int item : {INGAME_CRABOO, INGAME_SKUNK, INGAME_RED_CLEANER, INGAME_AX})
            gifts.Set(std::to_string(item), InGameItemManager::GetOwnedCount(item));
        Send(Server::item_use(1, gifts));
        SkipTo(inStage);
    }
    static void Send(const ServerCall& inCall)
    {
        std::optional<bool> isSuccess;
        inCall.Send(Callback<bool>::Free([&](bool inIsSuccess) { isSuccess = inIsSuccess; }));
        RunUntil([&] { return isSuccess.has_value(); });
        EXPECT_TRUE(*isSuccess);
    }
    template <class T> static bool IsOpen() { return bool(PopupManager::Instance().GetPopup<T>()); }
    /// Opens the popup with these parameters, and waits until it stands still.
    template <class T> void Open(const Hashtable& inParam = {})
    {
        PopupManager::Instance().Show<T>(
            {}, Callback<const Hashtable&>::Free([this](const Hashtable& inAnswer) { answer = inAnswer; }),
            inParam);
        RunUntil([] { return IsOpen<T>(); });
        FrameLoop::Steps(30);
    }
    void OpenFail()
    {
        Open<PopupInGameFail>({{PopupInGameFail::EParam::I_STAGE_ID, 17},
                               {PopupInGameFail::EParam::B_KEY_KEEP_PLAYABLE, true}});
    }

    /// The server has heard of it, but the answer gets lost.
    void LoseAnAxe()
    {
        const int before = InGameDataManager::It().GetUsedAxItemCount();
        const ServerCall use = Server::item_use(17, Json().Set(std::to_string(INGAME_AX), "1"));
        host.Expect(GameServerHost::ETrouble::BROKEN_OFF);
        use.Send(Callback<bool>::Free([=](bool) { InGameDataManager::It().AddUsedAxItemCount(use); }));
        Tap("BTN_no");
        RunUntil([=] { return InGameDataManager::It().GetUsedAxItemCount() > before; });
    }
    void PlayWithUnreportedAxes()
    {
        Send(Server::payment_package(201, "1", 1));
        InGameStarter::Start("STAGE_14");
        RunUntilIn(ResourceName::SCENE_GAMEMAIN);
        RunUntil([] { return InGame::IsInitialized && BlockStableJudge::It().IsStable(); });
        FrameLoop::Steps(300);
        LoseAnAxe();
        LoseAnAxe();
    }

    static int Cash() { return ServerModel::Instance().user_attr->cash; }
    const Hashtable START = {{PopupInGameStart::EParam::STAGE_ID, "STAGE_17"}};
    Hashtable answer;
};

struct EarlyItems : ItemPopups {
    EarlyItems() : ItemPopups(6) {}
};
} // namespace

// From the shop back to the popup, into the stage, and onto the board.
TEST_F(ItemPopups, AStageCostsAHeartAndWhatIsTakenAlong)
{
    Open<PopupInGameStart>(START);
    Tap("item1");
    EXPECT_TRUE(IsOpen<PopupPassiveItemShop>());
    Save("items-shop");
    const int cash = Cash();
    Tap("BTN_buy");
    RunUntil([] { return IsOpen<PopupInGameStart>(); });
    EXPECT_EQ(Cash(), cash - 90);
    EXPECT_EQ(InGameItemManager::GetOwnedCount(INGAME_CRABOO), 3);
    FrameLoop::Steps(30);

    Tap("item1");
    Save("items-start");
    Scenes::FindObject("start")->GetComponent<Button>()->Click();
    EXPECT_TRUE(Services.IsLoading()) << "the answer may take a while";
    RunUntilIn(ResourceName::SCENE_GAMEMAIN);
    EXPECT_EQ(InGameItemManager::GetOwnedCount(INGAME_CRABOO), 2);
    EXPECT_EQ(ServerModel::Instance().user_attr->heart, 4);
    RunUntil([] { return !InGameItemManager::It().HasEquippedPassiveItem(); });
    FrameLoop::Steps(40);
    Save("items-craboo");
    Show(400, 900);
    const auto shade = Scenes::FindObject("shade");
    EXPECT_GE(shade->GetComponentAbove<Canvas>()->PixelsOf(shade->rectTransform()).height, 900);
}

TEST_F(ItemPopups, AnAxeThatIsBoughtIsArmedAtOnce)
{
    InGameStarter::Start("STAGE_13");
    RunUntilIn(ResourceName::SCENE_GAMEMAIN);
    const auto button = LayerManager::It().InGameUI->ItemRemoveAtInfo();
    RunUntil([&] { return button->IsTouchable() && BlockStableJudge::CheckStable(true); });
    Tap("AxButton");
    EXPECT_TRUE(IsOpen<PopupPassiveItemShop>());
    Tap("BTN_buy");
    RunUntil([] { return !IsOpen<PopupPassiveItemShop>(); });
    FrameLoop::Steps(30);
    Save("items-armed");
    EXPECT_EQ(InGameItemManager::It().ActiveItem(), INGAME_AX);
    Tap("AxButton");
    EXPECT_EQ(InGameItemManager::It().ActiveItem(), InGameItemManager::NO_ITEM);
}

// Out of moves: five more, then another try with something bought for it, then home.
TEST_F(ItemPopups, ALostStageGoesOnOrBeginsAgain)
{
    const auto lose = [] {
        RunUntil([] { return BlockTouchManager::It().IsTouchable && BlockStableJudge::CheckStable(true); });
        MissionManager::It().SetRemainTurn(0);
        BlockStableJudge::It().Look();
        RunUntil([] { return IsOpen<PopupInGameFail>(); });
        FrameLoop::Steps(30);
    };
    InGameItemManager::SetKnown(INGAME_SKUNK);
    InGameStarter::Start("STAGE_17");
    RunUntilIn(ResourceName::SCENE_GAMEMAIN);
    lose();
    Save("items-lost");
    Tap("BTN_buy");
    RunUntil([] { return !IsOpen<PopupInGameFail>(); });
    EXPECT_EQ(MissionManager::It().RemainTurn(), 5);

    lose();
    const auto green = [] { return Screen::Pixels()[1]; };
    const int dark = green();
    Scenes::FindObject("BTN_close")->GetComponent<Button>()->Click();
    for (int frame = 0; frame < 30; ++frame, FrameLoop::Step())
        EXPECT_LT(green(), dark * 1.3f) << "the corner of the stage flashes between two popups";
    EXPECT_TRUE(IsOpen<PopupInGameRestart>());
    Tap("item2");
    Tap("BTN_buy");
    RunUntil([] { return IsOpen<PopupInGameRestart>(); });
    FrameLoop::Steps(30);
    Tap("item2");
    Save("items-restart");
    const int hearts = ServerModel::Instance().user_attr->heart;
    Tap("start");
    RunUntil([=] { return ServerModel::Instance().user_attr->heart == hearts - 1; });
    RunUntilIn(ResourceName::SCENE_GAMEMAIN);
    RunUntil([] { return InGameItemManager::It().GetItemUsedCount(INGAME_SKUNK) == 1; });

    RunUntil([] { return InGame::IsInitialized && BlockTouchManager::It().IsTouchable; });
    FrameLoop::Steps(200);
    LayerManager::It().InGameUI->SettingPanel()->OnEndBtnClicked();
    FrameLoop::Steps(30);
    Save("items-exit");
    Tap("BTN_quit");
    RunUntil([] { return IsOpen<PopupInGameRestart>(); });
    FrameLoop::Steps(30);
    Tap("BTN_close");
    RunUntilIn(ResourceName::SCENE_WORLDMAP);
}

TEST_F(ItemPopups, WhoHasNoHeartIsLedToTheShopAndBack)
{
    Send(Server::userAttr_heart_decr(5, true));
    Open<PopupInGameStart>(START);
    const auto clip = SoundManager::Instance().Play("UI_Heart_Short", "sfx_ui")->Clip();
    Scenes::FindObject("start")->GetComponent<Button>()->Click();
    for (const auto& source : Scenes::FindComponents<SoundSource>())
        EXPECT_FALSE(source->IsPlaying() && source->Clip() == clip) << "it is stopped, and not played";
    RunUntil([] { return IsOpen<PopupHeartShop>(); });
    FrameLoop::Steps(30);
    Tap("BTN_close");
    RunUntil([] { return IsOpen<PopupInGameStart>(); });
    FrameLoop::Steps(30);
    Tap("start");
    RunUntil([] { return IsOpen<PopupHeartShop>(); });
    FrameLoop::Steps(30);
    Tap("BTN_buy");
    RunUntil([] { return !IsOpen<PopupHeartShop>(); });
    EXPECT_EQ(ServerModel::Instance().user_attr->heart, 5);
}

TEST_F(ItemPopups, EachContinueCostsMoreThanTheOneBefore)
{
    MissionManager::It().StageId = "STAGE_17";
    InGameItemManager::It().Init();
    Send(Server::payment_package(201, "1", 1));
    LoseAnAxe();
    for (int price : {90, 140, 190, 240}) {
        const int cash = Cash();
        OpenFail();
        Tap("BTN_buy");
        RunUntil([] { return !IsOpen<PopupInGameFail>(); });
        EXPECT_EQ(Cash(), cash - price);
        EXPECT_EQ(answer.Get<std::string>(PopupInGameFail::PARAM_KEY_CLICK_BUTTON),
                  PopupInGameFail::PARAM_KEY_CLICK_YES);
    }
    // The server was told of the axe again, and took it once.
    EXPECT_EQ(InGameItemManager::GetOwnedCount(INGAME_AX), 2);

    // The money is gone.
    OpenFail();
    Tap("BTN_buy");
    RunUntil([] { return IsOpen<PopupCashShop>(); });
    FrameLoop::Steps(30);
    PopupManager::Instance().OnAndroidBackButton();
    RunUntil([] { return !IsOpen<PopupCashShop>(); });
    EXPECT_TRUE(IsOpen<PopupInGameFail>());
}

// What the server hasn't heard of in his own game is still to be reported.
TEST_F(ItemPopups, WhoTriesAStageOutGoesOnForNothing)
{
    Send(Server::payment_package(201, "1", 1));
    LoseAnAxe();
    const int cash = Cash();
    OpenFail();
    const Kept<bool> tester{GameConfig::INGAME_TESTER};
    GameConfig::INGAME_TESTER = true;
    Tap("BTN_buy");
    RunUntil([] { return !IsOpen<PopupInGameFail>(); });
    EXPECT_EQ(answer.Get<std::string>(PopupInGameFail::PARAM_KEY_CLICK_BUTTON),
              PopupInGameFail::PARAM_KEY_CLICK_YES);
    EXPECT_EQ(Cash(), cash);
    EXPECT_EQ(InGameDataManager::It().GetUsedAxItemCount(), 1);
}

// The busy spinner shows meanwhile. It must not keep him from the question.
TEST_F(ItemPopups, WhoBuysWhileTheServerIsAwayCanTryAgain)
{
    MissionManager::It().StageId = "STAGE_17";
    InGameItemManager::It().Init();
    OpenFail();
    host.Expect(GameServerHost::ETrouble::LOST);
    Tap("BTN_buy");
    Tap("BTN_yes");
    RunUntil([] { return !IsOpen<PopupInGameFail>(); });
}

// The server has sold them, but the answer gets lost, and the player doesn't want to wait for another.
TEST_F(ItemPopups, WhoBuysMovesAgainAfterALostAnswerPaysOnce)
{
    MissionManager::It().StageId = "STAGE_17";
    InGameItemManager::It().Init();
    const int cash = Cash();
    OpenFail();
    host.Expect(GameServerHost::ETrouble::BROKEN_OFF);
    Tap("BTN_buy");
    Tap("BTN_no");
    RunUntil([] { return IsOpen<PopupSimple>(); });
    FrameLoop::Steps(30);
    // He gives up, tries again, and is out of moves again.
    PopupManager::Instance().Clear();
    PassAMinute();
    OpenFail();
    Tap("BTN_buy");
    RunUntil([] { return !IsOpen<PopupInGameFail>(); });
    EXPECT_EQ(Cash(), cash - 90);
}

// The first purchase never reached the server, which sells the moves only now: at the price of then, though
// this is another try.
TEST_F(ItemPopups, WhoBuysMovesThatGotLostPaysThePriceThatHeReads)
{
    MissionManager::It().StageId = "STAGE_17";
    InGameItemManager::It().Init();
    InGameItemManager::It().UseItem(INGAME_PLUS_TURN);
    OpenFail();
    host.Expect(GameServerHost::ETrouble::LOST);
    Tap("BTN_buy");
    Tap("BTN_no");
    PopupManager::Instance().Clear();
    InGameItemManager::It().Init();
    const int cash = Cash();
    OpenFail();
    const std::string price = Scenes::FindObject("BTN_buy/price")->GetComponent<Label>()->GetText();
    Tap("BTN_buy");
    RunUntil([] { return !IsOpen<PopupInGameFail>(); });
    EXPECT_EQ(std::to_string(cash - Cash()), price);
}

// He wants another try, and the back key comes while the popup is closing.
TEST_F(ItemPopups, WhoHasAnsweredStaysWithIt)
{
    InGameStarter::Load("STAGE_17");
    Open<PopupInGameRestart>();
    Scenes::FindObject("start")->GetComponent<Button>()->Click();
    PopupManager::Instance().OnAndroidBackButton();
    RunUntil([] { return !IsOpen<PopupInGameRestart>(); });
    EXPECT_TRUE(answer.Get<bool>(PopupInGameRestart::PARAM_KEY_CLICK_BUTTON));
}

TEST_F(ItemPopups, AnItemIsOfferedAfterEveryThirdFailure)
{
    MissionManager::It().StageId = "STAGE_17";
    Statics::Instance().fail_item_offer[1].rate = 100;
    std::vector<int> offeredAfter;
    for (int failure = 1; failure <= 7; ++failure) {
        InGameDataManager::It().OnStageFailed();
        InduceItemPurchaseController offer;
        if (!offer.InducePopupRequired())
            continue;
        offeredAfter.push_back(failure);
        offer.OpenPopup({});
        FrameLoop::Steps(30);
        Save("items-offer");
        Tap("BTN_buy");
        RunUntil([] { return !IsOpen<PopupInGameInduce>(); });
    }
    EXPECT_EQ(offeredAfter, (std::vector<int>{3, 6}));
    EXPECT_TRUE(InGameItemManager::It().IsEquipped(INGAME_CRABOO));
    InGameItemManager::It().UnequipPassiveItem(INGAME_CRABOO);
}

// He changes his mind meanwhile, but the server has taken what he had chosen first.
TEST_F(ItemPopups, AStageWhoseAnswerGotLostIsPaidOnceAndWithWhatWasTakenAlongThen)
{
    Open<PopupInGameStart>(START);
    Tap("item1");
    Tap("BTN_buy");
    RunUntil([] { return IsOpen<PopupInGameStart>(); });
    FrameLoop::Steps(30);
    Tap("item1");
    host.Expect(GameServerHost::ETrouble::BROKEN_OFF);
    Tap("start");
    Tap("BTN_no");
    FrameLoop::Steps(30);
    Tap("item1");
    EXPECT_FALSE(InGameItemManager::It().IsEquipped(INGAME_CRABOO));
    PassAMinute();
    Tap("start");
    RunUntilIn(ResourceName::SCENE_GAMEMAIN);
    EXPECT_EQ(ServerModel::Instance().user_attr->heart, 4);
    EXPECT_EQ(InGameItemManager::GetOwnedCount(INGAME_CRABOO), 2);
    RunUntil([] { return InGameItemManager::It().GetItemUsedCount(INGAME_CRABOO) == 1; });
}

// The answer gets lost, and so does the next request; then the server declines once. Each time the player
// taps the start button anew.
TEST_F(ItemPopups, AStageThatTheServerMissedCostsOneHeart)
{
    using ETrouble = GameServerHost::ETrouble;
    for (const ETrouble trouble : {ETrouble::BROKEN_OFF, ETrouble::LOST, ETrouble::DECLINED})
        host.Expect(trouble);
    Open<PopupInGameStart>(START);
    RunUntil([] {
        if (IsOpen<PopupSimple>())
            Tap(Scenes::FindObject("BTN_no")->IsActive() ? "BTN_no" : "BTN_confirm");
        else if (IsOpen<PopupInGameStart>())
            Tap("start");
        return Scenes::ActiveName() == ResourceName::SCENE_GAMEMAIN;
    });
    EXPECT_EQ(ServerModel::Instance().user_attr->heart, 4);
}

TEST_F(ItemPopups, ALevelOfAnotherSizeCostsNoHeart)
{
    StageData::Set(12, 12);
    GameConfig::INGAME_MAP_EDITOR = true;
    const std::string large = StageFileExporter::ToText(StageData("large"), true);
    GameConfig::INGAME_MAP_EDITOR = false;
    StageData::Set(9, 11);
    Open<PopupInGameStart>(START);
    const_cast<ServerStatics::Stage*>(ServerStatics::Stage::GetById("STAGE_17"))->data = large;
    const HeardLog log;
    Tap("start");
    FrameLoop::Steps(60);
    EXPECT_TRUE(IsOpen<PopupSimple>());
    EXPECT_EQ(ServerModel::Instance().user_attr->heart, 5);
    ASSERT_EQ(log.Troubles().size(), 1u);
    EXPECT_NE(log.Troubles()[0].find("12 by 12"), std::string::npos);
}

TEST_F(ItemPopups, WhoQuitsMovesNoMoreWhileHisAxesAreReported)
{
    PlayWithUnreportedAxes();
    const auto doesAMoveCount = [] {
        RunUntil([] { return BlockStableJudge::It().IsStable() && BlockStableJudge::CheckStable(true); });
        const int moves = MissionManager::It().RemainTurn();
        EXPECT_TRUE(Finger::MakeBestMove());
        FrameLoop::Steps(30);
        return MissionManager::It().RemainTurn() < moves;
    };
    EXPECT_TRUE(doesAMoveCount());
    host.Expect(GameServerHost::ETrouble::LATE);
    LayerManager::It().InGameUI->SettingPanel()->RestartGame();
    EXPECT_FALSE(doesAMoveCount());
}

TEST_F(ItemPopups, WhoQuitsPaysTheAxesOfThatStageOnce)
{
    PlayWithUnreportedAxes();
    LayerManager::It().InGameUI->SettingPanel()->RestartGame();
    RunUntil([] { return IsOpen<PopupInGameRestart>(); });
    EXPECT_EQ(InGameDataManager::It().GetUsedAxItemCount(), 0);
    EXPECT_EQ(InGameItemManager::GetOwnedCount(INGAME_AX), 1);
}

// The last goal falls while the server is told of an axe, for which the shop waits.
TEST_F(ItemPopups, NoShopOpensOverTheCelebration)
{
    PlayWithUnreportedAxes();
    LoseAnAxe();
    const auto button = LayerManager::It().InGameUI->ItemRemoveAtInfo();
    button->SetContents(false);
    host.lateSeconds = 1.5f;
    host.Expect(GameServerHost::ETrouble::LATE);
    button->Button()->Click();
    MissionManager& mission = MissionManager::It();
    for (const auto& [key, count] : mission.GetRemainMissionCount())
        for (int i = 0; i < count; ++i)
            mission.UpdateMission(key, EPanelUpdate::NOW);
    BlockStableJudge::It().Look();
    RunUntil([] { return InGameFlowManager::It().IsLastbloop(); });
    RunUntil([] {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        return InGameDataManager::It().GetUsedAxItemCount() == 0;
    });
    FrameLoop::Steps(30);
    EXPECT_FALSE(IsOpen<PopupPassiveItemShop>());
}

// The cash shop loads over some frames, in which no popup lies over the board.
TEST_F(ItemPopups, WhoQuitsMovesNoMoreOnHisWayThroughTheShops)
{
    PlayWithUnreportedAxes();
    InGameDataManager::It().RemoveUsedAxItemData();
    LayerManager::It().InGameUI->SettingPanel()->RestartGame();
    FrameLoop::Steps(30);
    Tap("item1");
    ServerModel::Instance().user_attr.Edit().cash = 0;
    bool isPlaying = false;
    Scenes::FindObject("BTN_buy")->GetComponent<Button>()->Click();
    RunUntil([&] {
        isPlaying |= BlockTouchManager::It().CheckTouchable();
        return IsOpen<PopupCashShop>();
    });
    EXPECT_FALSE(isPlaying);
}

// His first stage begins by itself.
TEST_F(ItemPopups, WhoPlaysAfterAnotherPlayerTakesNothingAlong)
{
    for (int item : {INGAME_CRABOO, INGAME_RED_CLEANER})
        InGameItemManager::It().EquipPassiveItem(item);
    SNS::Instance->Logout();
    AppManager::GoToTitle(false);
    InGame::IsInitialized = false;
    RunUntil([] {
        HurryThroughTitle(true);
        return InGame::IsInitialized;
    });
    EXPECT_TRUE(MissionManager::It().IsFirstStage());
    EXPECT_FALSE(InGameItemManager::It().HasUsedItemBefore());
    EXPECT_FALSE(InGameItemManager::It().RedCleanerActive());
}

TEST_F(EarlyItems, OneThatIsBoughtWaitsForItsLesson)
{
    Open<PopupPassiveItemShop>({{PopupPassiveItemShop::EParam::ITEM_ID, int(INGAME_SKUNK)}});
    Tap("BTN_buy");
    RunUntil([] { return !IsOpen<PopupPassiveItemShop>(); });
    Open<PopupInGameStart>({{PopupInGameStart::EParam::STAGE_ID, "STAGE_6"}});
    ASSERT_GT(InGameItemManager::GetOwnedCount(INGAME_SKUNK), 0);
    Tap("item2");
    EXPECT_FALSE(InGameItemManager::IsKnown(INGAME_SKUNK));
    EXPECT_FALSE(InGameItemManager::It().IsEquipped(INGAME_SKUNK));
}

TEST_F(EarlyItems, OneThatIsBarredNamesTheStageThatUnlocksIt)
{
    Open<PopupInGameStart>({{PopupInGameStart::EParam::STAGE_ID, "STAGE_2"}});
    Tap("item3");
    Save("items-locked");
    const auto text = Scenes::FindObject("item3")->FindAnywhere("balloon")->Find("label");
    EXPECT_TRUE(text->IsActive());
    EXPECT_NE(text->GetComponent<Label>()->GetText().find("23"), std::string::npos);
}

TEST_F(ItemPopups, CoinsCountUpOneAFrame)
{
    InGameStarter::Start("STAGE_13");
    RunUntilIn(ResourceName::SCENE_GAMEMAIN);
    const auto top = LayerManager::It().InGameUI->TopUI();
    top->Show();
    const auto shown = [&] {
        return std::stoi(top->sceneObject()
                             .GetComponentBelow<InGameTopCashUI>()
                             ->sceneObject()
                             .GetComponentBelow<MRVBitmapFont>()
                             ->text());
    };
    top->SetCashCount(-1);
    EXPECT_EQ(shown(), Cash());
    top->SetCashCount(Cash() - 100);
    top->UpdateUI();
    FrameLoop::Steps(50);
    EXPECT_NEAR(shown(), Cash() - 50, 1);
}
