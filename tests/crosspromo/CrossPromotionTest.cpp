#include "app/PlayedStage.h"
#include "app/popups/SimplePopup.h"
#include "app/scenes/AppManager.h"
#include "base/HeardLog.h"
#include "crosspromo/CrossPromoReceiver.h"
#include "crosspromo/Links.h"
#include "crosspromo/Manager.h"
#include "crosspromo/OpenUrlHelper.h"
#include "crosspromo/UrlImageLoader.h"
#include "crosspromo/Util.h"
#include "crosspromo/popup/Badge.h"
#include "crosspromo/popup/PopupCrossPromotion.h"
#include "engine/Device.h"
#include "engine/files/Preferences.h"
#include "engine/network/HttpRequest.h"
#include "engine/network/TestServer.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "standin/promotion/PromotionServerHost.h"

namespace {
using CrossPromotion::Manager, CrossPromotion::PopupCrossPromotion;
using Cell = CrossPromotion::CellCrossPromotionInfo;
constexpr int FARM = 3, INSTALL_FARM = 301, FARM_STAGE = 302, INSTALL_BAKERY = 701, OUR_STAGE = 1802;

/// The texts below are English, and the game reads its language when it begins.
struct InEnglish {
    InEnglish() { setenv("LC_ALL", "en_US", true); }
};

template <class Game> class WithPromotions : InEnglish, public Game {
protected:
    WithPromotions() { Use(promotions.Host()); }

    static void Use(const std::string& inHost)
    {
        CrossPromotion::Server::Settings::Instance().Host(CrossPromoReceiver::deploy()) = inHost;
    }
    static void Settle()
    {
        Game::RunUntil([] {
            return Manager::singleton && !Manager::singleton->serverRequest().IsWaitingForServerResponse();
        });
    }
    static bool Init()
    {
        bool isSuccess = false;
        Manager::Init(Callback<bool>::Free([&](bool inIs) { isSuccess = inIs; }),
                      CrossPromoReceiver::deploy(), "me", 18, "1.0.1", "phone", CrossPromoReceiver::market);
        Settle();
        return isSuccess;
    }
    /// As when he sets out for us from the other game.
    static void BeginOurStage()
    {
        Manager::RequestUserPromo({}, std::to_string(OUR_STAGE), CrossPromotion::RequestType::Normal,
                                  CrossPromotion::Server::Path::Auto);
        Settle();
    }
    /// What the open alert says.
    static std::string Alert()
    {
        const auto popup = PopupManager::Instance().GetPopup<PopupSimple>();
        return popup ? popup->sceneObject()
                           .FindAnywhere("TXT_content")
                           ->template GetComponent<Label>()
                           ->GetText()
                     : "";
    }
    /// The addresses that were opened outside the game since the last call.
    std::string Opened()
    {
        constexpr std::string_view WORDS = "there is no display to show ";
        std::string addresses;
        for (const auto lines = log.Lines(); _read < lines.size(); ++_read)
            if (lines[_read].starts_with(WORDS))
                addresses += lines[_read].substr(WORDS.size());
        return addresses;
    }

    PromotionServerHost promotions{GameServerHost::THIS_MACHINE, 0, ":memory:"};
    HeardLog log;

private:
    size_t _read = 0;
};

class Promotions : public WithPromotions<PlayedGame> {
protected:
    /// As after a restart of the game.
    static void OpenScene()
    {
        if (Manager::singleton)
            Manager::singleton->sceneObject().DestroyNow();
        Scenes::Load("CrossPromotion");
        Settle();
        FrameLoop::Steps(30);
    }
    static PopupCrossPromotion& OpenPopup()
    {
        Tap("BTN_badge");
        const auto popup = Scenes::FindComponent<PopupCrossPromotion>();
        RunUntil([&] {
            return std::ranges::all_of(popup->Cells(), [](auto& inCell) {
                return inCell->sceneObject().Find("card/banner")->IsActive();
            });
        });
        return *popup;
    }
    static std::string Browse(const std::string& inAddress)
    {
        const auto page = HttpRequest::Get(inAddress);
        RunUntil([&] { return page.IsDone(); });
        return page.Body();
    }
    static void ComeBack()
    {
        FrameLoop::SetFocus(false);
        FrameLoop::Step();
        FrameLoop::SetFocus(true);
        FrameLoop::Steps(2);
        Settle();
        FrameLoop::Steps(30);
    }
    static void Begin(int inPromoId)
    {
        CrossPromotion::FollowLink("xpromo://" + std::to_string(inPromoId));
        Settle();
    }
    static std::vector<int> Listed()
    {
        std::vector<int> ids;
        for (const auto& promo : Manager::GetValidCrossPromotionInfoList(0))
            ids.push_back(promo.id);
        return ids;
    }
    static void SavePicture(const std::string& inName)
    {
        Screen::SavePicture(
            (std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures" / (inName + ".png"))
                .string());
    }
};
using PromotionsInTheGame = WithPromotions<PlayedStage>;
} // namespace

TEST_F(Promotions, OneIsBegunInThePopupCompletedInTheStoreAndAnnouncedOnce)
{
    OpenScene();
    const Transform& bubble = Scenes::FindObject("Badge")->Find("bubble")->transform();
    EXPECT_EQ(bubble.LocalScale().x, 0);
    FrameLoop::Steps(600);
    EXPECT_EQ(bubble.LocalScale().x, 1);
    Save("promo-badge");
    ASSERT_EQ(OpenPopup().Cells().size(), 3u);
    Save("promo-popup");
    Tap("BTN_help");
    Save("promo-help");
    Tap("help");
    Tap("Cell");
    Settle();
    EXPECT_TRUE(Manager::GetUserPromo(FARM_STAGE)) << "The goal stage begins with the installation.";
    const std::string store = Opened();
    ASSERT_TRUE(store.ends_with("&referrer=xpromo_app_18")) << store;
    EXPECT_NE(Browse(store).find("/play?app=3"), std::string::npos);
    EXPECT_TRUE(OpenPopup().Cells()[1]->Item(Cell::IMG::doing).sceneObject().IsActive());
    Save("promo-begun");
    Tap("BTN_close");

    Browse(Text::Replace(store, "/store", "/play"));
    ComeBack();
    EXPECT_EQ(Alert(), "You have installed Berry Farm!\nYour reward: 300 coins.");
    Save("promo-completed");
    Tap("BTN_confirm");
    Settle();
    EXPECT_TRUE(Manager::GetUserPromo(INSTALL_FARM)->IsConfirmed());

    Browse(Text::Replace(store, "/store", "/play"));
    ComeBack();
    EXPECT_NE(Alert(), "");
    PopupManager::Instance().Clear();
    Preferences::Set("ShowedPromoList", "[" + Manager::GetUserPromo(FARM_STAGE)->id + "]");
    OpenScene();
    EXPECT_EQ(Alert(), "");
}

TEST_F(Promotions, UprightTheListIsAColumnThatALongDragMovesAndAShortOneTaps)
{
    Show(640, 1136);
    OpenScene();
    const PopupCrossPromotion& popup = OpenPopup();
    const auto isOn = [&](PopupCrossPromotion::IMG inCover) {
        return popup.Item(inCover).sceneObject().IsActive();
    };
    const auto drag = [](float inPixels) {
        Input::Press({320, 500});
        for (int step = 1; step <= 10; ++step) {
            FrameLoop::Steps(3);
            Input::Move({320, 500 + inPixels * float(step) / 10});
        }
        FrameLoop::Steps(20);
        Input::Release();
        FrameLoop::Steps(60);
        Settle();
    };
    EXPECT_FALSE(isOn(PopupCrossPromotion::IMG::Cover_T));
    EXPECT_TRUE(isOn(PopupCrossPromotion::IMG::Cover_B));
    SavePicture("promo-upright");
    const float threshold = float(Pointers::DragThreshold());
    drag(threshold + 120);
    EXPECT_TRUE(isOn(PopupCrossPromotion::IMG::Cover_T));
    EXPECT_EQ(Opened(), "");
    drag(-threshold - 40);
    EXPECT_NE(Opened(), "");
}

TEST_F(Promotions, TheOfferRaisesTheRewardOfWhatWasBegunWithoutItAndEndsWithItsTime)
{
    OpenScene();
    Begin(INSTALL_BAKERY);
    EXPECT_NE(Opened().find("/store?app=7"), std::string::npos);
    EXPECT_TRUE(Manager::GetXPromoContents("701").ends_with("300 coins."));
    OpenPopup();
    Tap("OfferCell");
    Settle();
    EXPECT_TRUE(Manager::GetXPromoContents("701").ends_with("900 coins."));

    const PopupCrossPromotion& popup = OpenPopup();
    const DateTime end = *DateTime::Parse(Manager::GetValidSpecialOffer()->ended);
    Manager::ParseServerResponse(Json().Set("_stm", (end + 1s).UnixMilliseconds()));
    FrameLoop::Steps(70);
    ASSERT_EQ(popup.Cells().size(), 3u);
    EXPECT_EQ(popup.Cells()[0]->Name(), "Cell");
    EXPECT_FALSE(Scenes::FindComponent<CrossPromotion::Badge>()
                     ->Item(CrossPromotion::Badge::IMG::time_bg)
                     .sceneObject()
                     .IsActive());
}

TEST_F(Promotions, AGameOffersOneStepAfterTheOther)
{
    ASSERT_TRUE(Init());
    for (const int step : {301, 302, 303}) {
        EXPECT_EQ(Listed(), (std::vector{step, 501, 701}));
        EXPECT_TRUE(Manager::IsAvailableXPromotion(step));
        EXPECT_FALSE(Manager::IsAvailableXPromotion(step + 1));
        Begin(step);
        promotions.Server().Play("3", "phone");
        Manager::StartSession();
        Settle();
    }
    EXPECT_EQ(Listed(), (std::vector{501, 701, 0}));
    EXPECT_EQ(Manager::GetRecommendXPromoApps(), std::vector{FARM});
}

TEST_F(Promotions, BannersAreDrawnByFrequencyAndALimitOfNoneStillShowsOne)
{
    OpenScene();
    auto& statics = Manager::singleton->statics;
    for (auto& [id, row] : statics.app_frequency)
        row.value = row.target_app_id == FARM ? 30 : row.target_app_id == 5 ? 70 : 0;
    std::map<int, int> drawn;
    for (int i = 0; i < 1000; ++i)
        ++drawn[Manager::GetXPromotionBannerInfo(CrossPromotion::BannerInfo::SHOP, -1).value().app_id];
    EXPECT_EQ(drawn.size(), 2u);
    EXPECT_NEAR(drawn[FARM], 300, 100);
    EXPECT_FALSE(Manager::GetXPromotionBannerInfo(CrossPromotion::BannerInfo::SHOP, 7));

    statics.systems.clear();
    statics.special_offer.clear();
    EXPECT_EQ(OpenPopup().Cells().size(), 1u);
    CrossPromotion::FollowLink("exec://5");
    EXPECT_NE(Opened().find("/store?app=5"), std::string::npos);
}

TEST_F(Promotions, PlaysAreCountedAtTheServerAndReportedWhenTheyAreEnough)
{
    ASSERT_TRUE(Init());
    BeginOurStage();
    Manager::singleton->statics.xpromo[OUR_STAGE].rqre_key = "play_count";
    Manager::singleton->statics.xpromo[OUR_STAGE].rqre_value = 3;
    for (int plays = 1; plays <= 3; ++plays) {
        EXPECT_EQ(Manager::SendStagePlayEvent(1), plays == 3);
        Manager::StartSession();
        Settle();
        EXPECT_EQ(Manager::GetUserPromo(OUR_STAGE)->val, std::to_string(plays));
        EXPECT_EQ(Manager::GetUserPromo(OUR_STAGE)->IsCompleted(), plays == 3);
    }
    EXPECT_FALSE(Manager::SendToServerCompleteXPromo());
}

TEST_F(Promotions, BadAnswersFailButWhatComesWithAnErrorIsKept)
{
    constexpr const char* TYPE = "Content-Type: application/json\r\n";
    const std::string data = R"("data":{"ui_text":{"version":2,"data":[{"id":"A","text":"a"}]}})";
    const std::tuple<std::string, const char*, const char*> CASES[] = {
        {"", "-9999", "A"},
        {TestServer::Ok("", TYPE), "-8888", "A"},
        {TestServer::Ok("<html>", TYPE), "-8888", "A"},
        {TestServer::Ok("[1]", TYPE), "-8888", "A"},
        {TestServer::Ok("{" + data + "}"), "-8888", "A"},
        {TestServer::Ok(R"({"error":{"code":7},)" + data + "}", TYPE), "7", "a"},
        {"", "-9999", "a"},
    };
    for (const auto& [answer, code, text] : CASES) {
        TestServer server(answer);
        Use(server.Address("").substr(std::size("http:/")));
        EXPECT_FALSE(Init()) << answer;
        EXPECT_EQ(Manager::singleton->serverRequest().error().value().code, code) << answer;
        EXPECT_EQ(Manager::GetUIText("A"), text) << answer;
    }
}

TEST_F(Promotions, VersionsAmountsAndDatesAreReadAsTheServerMeansThem)
{
    ASSERT_TRUE(Init());
    for (const auto& [version, result] :
         {std::pair{"1.0.1", 0}, {"1.0.2", -1}, {"0.9.9", 1}, {"1.0", 1}, {"1.0.10", -1}})
        EXPECT_EQ(Manager::CompareVersion(version), result) << version;
    for (const auto& [amount, text] :
         {std::pair{"99999", "99999"}, {"150000", "150K"}, {"250000000", "200M"}})
        EXPECT_EQ(CrossPromotion::Util::ParseLargeIntValue(amount), text);
    const DateTime now = CrossPromotion::TimeManager::GetUtcNow();
    EXPECT_TRUE(Manager::CheckExpried((now + 8h).ToText()));
    EXPECT_FALSE(Manager::CheckExpried((now + 10h).ToText()));
    EXPECT_FALSE(Manager::CheckExpried("null"));
    EXPECT_TRUE(Manager::CheckExpried("none"));
    EXPECT_TRUE(
        CrossPromotion::UrlImageLoader::it().GetPathFromUrl("a/b/c/d.png").ends_with("/XPromo/d.pngc.bytes"));
}

TEST_F(Promotions, TheStoreOpensWhenNoAppHasTakenThePlayerAway)
{
    CrossPromotion::OpenUrlHelper::OpenUrl("http://app/", "http://store/");
    EXPECT_EQ(Opened(), "http://app/");
    FrameLoop::Steps(3);
    EXPECT_EQ(Opened(), "http://store/");
    EXPECT_FALSE(Scenes::FindObject("OpenUrlHelper"));
}

TEST_F(Promotions, AServerThatNeverAnswersHoldsUpNothingButItsOwnCalls)
{
    std::atomic<bool> isOver = false;
    TestServer silent([&](const std::string&) { return isOver.wait(false), std::string(); });
    const std::shared_ptr<void> release(nullptr, [&](void*) { isOver = true, isOver.notify_all(); });
    Use(silent.Address("").substr(std::size("http:/")));
    Start();
    EXPECT_TRUE(Manager::singleton->serverRequest().IsWaitingForServerResponse());
    Settle();
    EXPECT_EQ(Manager::singleton->serverRequest().error().value().code, "-8888");
    EXPECT_TRUE(HasTheTown() && PopupManager::Instance().hasNoPopup());
}

TEST_F(Promotions, AServerThatTalksRubbishTroublesNoPlayer)
{
    TestServer rubbish(TestServer::Ok(R"({"_stm":"soon","data":{"xpromo":{"data":[7,{"id":[]}]},"app":3,
        "xpromo_set":{"user_promo_set":{"1":{"promo_id":0,"status":2},"2":"x"}}}})",
                                      "Content-Type: application/json\r\n"));
    Use(rubbish.Address("").substr(std::size("http:/")));
    Start();
    Settle();
    ComeBack();
    EXPECT_TRUE(HasTheTown() && PopupManager::Instance().hasNoPopup());
}

TEST_F(Promotions, WhatIsCompletedIsNotLostToAFocusDuringTheStart)
{
    Start();
    Settle();
    Begin(INSTALL_FARM);
    promotions.Server().Play("3", Device::UniqueId());
    MrvSingletonManager::Remove<CrossPromoReceiver>();
    MrvSingletonManager::Get<CrossPromoReceiver>();
    RunUntil([] { return !Manager::IsInitialized(); });
    ComeBack();
    EXPECT_TRUE(Alert().starts_with("You have installed")) << Alert();
    Tap("BTN_confirm");
    Settle();
    EXPECT_TRUE(Manager::GetUserPromo(INSTALL_FARM)->IsConfirmed());
}

// The game has started while the promotion server was away.
TEST_F(PromotionsInTheGame, TheAlertOfTheGoalStageWaitsForTheTownAndComesUntilItIsRead)
{
    Settle();
    ASSERT_FALSE(Manager::IsInitialized());
    MrvSingletonManager::Remove<CrossPromoReceiver>();
    MrvSingletonManager::Get<CrossPromoReceiver>();
    RunUntil(Manager::IsInitialized);
    BeginOurStage();
    Manager::singleton->statics.xpromo[OUR_STAGE].rqre_value = FIRST_STAGE;
    Begin(FIRST_STAGE);
    Win();
    RunUntil([] { return Manager::GetUserPromo(OUR_STAGE)->IsCompleted(); });
    // A refresh that finds nothing new must not drop it.
    Manager::StartSession();
    Settle();
    EXPECT_EQ(Alert(), "");
    const auto waitForIt = [] {
        RunUntil([] {
            if (const auto popup = PopupManager::Instance().topPopup(); popup && Alert().empty())
                popup->OnAndroidBackbutton();
            return !Alert().empty();
        });
        EXPECT_EQ(Alert(), "You have cleared level 2!\n20 golden seeds are waiting for you in Berry Farm.");
        EXPECT_FALSE(LoadingManager::Instance().IsShowing());
    };
    waitForIt();
    FrameLoop::Steps(90);
    Save("promo-in-town");
    // An alert that goes away with all other popups hasn't been read, nor has one that still waits behind the
    // alert that leads to the title.
    PopupManager::Instance().Clear();
    waitForIt();
    PopupManager::Instance().Clear();
    SimplePopup::Alert("E_NETWORK_ERROR");
    FrameLoop::Steps(30);
    const auto told = [&] {
        return std::ranges::count_if(
            log.Lines(), [](auto& each) { return each.starts_with("[SIMPLE_POPUP_Alert]You have cleared"); });
    };
    const auto before = told();
    AppManager::GoToTitle(false);
    // Whatever the town tells on his arrival is read there.
    PassTitle();
    EXPECT_EQ(told(), before + 1);

    // As after a restart of the game.
    MrvSingletonManager::Remove<CrossPromoReceiver>();
    Manager::singleton->sceneObject().DestroyNow();
    MrvSingletonManager::Get<CrossPromoReceiver>();
    RunUntil(Manager::IsInitialized);
    Settle();
    FrameLoop::Steps(30);
    EXPECT_EQ(Alert(), "");
    EXPECT_FALSE(Manager::GetUserPromo(OUR_STAGE)->IsConfirmed())
        << "That is for the game which gives the reward.";
}
