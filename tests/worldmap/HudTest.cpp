#include "app/popups/SimplePopup.h"
#include "app/popups/settings/PopupRegisterCoupon.h"
#include "app/popups/settings/PopupSetting.h"
#include "app/scenes/AppManager.h"
#include "engine/Template.h"
#include "payment/PopupCashShop.h"
#include "social/PopupHeartShop.h"
#include "social/hearts/PopupHeartBox.h"
#include "story/talk/PopupTalkBox.h"
#include "worldmap/PlayedTown.h"
#include "worldmap/banners/UIBanner.h"
#include "worldmap/characters/CharacterManager.h"
#include "worldmap/hud/WorldMapTutorial.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/missions/PopupNormalMissionList.h"

/// What the town shows beside popups.
class TownHud : public PlayedTown {
protected:
    static bool HasBars()
    {
        return Town().worldMapUI().isTopUIShowing() && Town().worldMapUI().isBottomUIShowing();
    }
    /// They leave the screen at its sides.
    static bool HasBanners()
    {
        const auto column = Town().uiBanner->sceneObject().Find("left");
        return column->GetComponentAbove<Canvas>()->PixelsOf(column->rectTransform()).x > 0;
    }
    /// The popup has opened, or closed, to the end.
    static void RunUntilOpen(int inCount)
    {
        RunUntil([=] {
            return PopupManager::Instance().displayedPopupCount() == inCount && !Services.IsLoading();
        });
        FrameLoop::Steps(60);
    }
};

TEST_F(TownHud, TheTopmostPopupWithAnOpinionHasItsWay)
{
    PopupManager& popups = PopupManager::Instance();
    const WorldMapUI& hud = Town().worldMapUI();
    const auto seen = [&] {
        return Text::Format("{0}{1}{2}", hud.isTopUIShowing() ? "top " : "",
                            hud.isBottomUIShowing() ? "bottom " : "", HasBanners() ? "banners" : "");
    };
    popups.Show<PopupHeartShop>();
    RunUntilOpen(1);
    EXPECT_EQ(seen(), "top ");
    SimplePopup::Alert("");
    RunUntilOpen(2);
    EXPECT_EQ(seen(), "top ");
    popups.CloseAll(false);
    RunUntilOpen(0);
    EXPECT_EQ(seen(), "top bottom banners");
    popups.Show<PopupHeartShop>();
    EXPECT_FALSE(hud.isBottomUIShowing()) << "its template is there by now, and it comes at once";
}

// They lie above the popup, and its dark outlasts it.
TEST_F(TownHud, TheCountersOfAPopupDontBlinkWhenItCloses)
{
    const auto heart = Town().worldMapUI().sceneObject().FindAnywhere("TopHeartUI")->Find("icon");
    const auto brightness = [&] {
        const Rect place = heart->GetComponentAbove<Canvas>()->PixelsOf(heart->rectTransform());
        const int column = int(place.x + place.width / 2), row = int(place.y + place.height / 2);
        return Screen::Pixels()[size_t(row * 1136 + column) * 4];
    };
    PopupManager::Instance().Show<PopupHeartShop>();
    RunUntilOpen(1);
    const int bright = brightness();
    PopupManager::Instance().topPopup()->Exit();
    for (int frame = 0; frame < 30; ++frame, FrameLoop::Step())
        ASSERT_GT(brightness(), bright * 0.9f) << frame;
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}

// The gear lies below the cross of the shop.
TEST_F(TownHud, ADoubleClickOnACrossIsForThePopupAlone)
{
    PopupManager::Instance().Show<PopupCashShop>();
    RunUntilOpen(1);
    DoubleClick("BTN_close");
    RunUntil([] { return !Services.IsLoading(); });
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}

// A popup can ask for it.
TEST_F(TownHud, ABarThatIsThereSlidesInAnewWhenForced)
{
    RunUntilOpen(0);
    const auto bar = Town().worldMapUI().sceneObject().Find("Top/Bar");
    const float place = bar->transform().LocalPosition().y;
    for (const bool isForced : {false, true}) {
        Town().worldMapUI().SetWorldMapUI(true, true, isForced);
        FrameLoop::Steps(2);
        EXPECT_EQ(bar->transform().LocalPosition().y != place, isForced);
    }
    FrameLoop::Steps(60);
    EXPECT_EQ(bar->transform().LocalPosition().y, place);
}

// Something is sent just when the last popup closes.
TEST_F(TownHud, TheBarsComeBackAfterTheSpinner)
{
    PopupManager& popups = PopupManager::Instance();
    popups.Show<PopupSetting>();
    RunUntilOpen(1);
    EXPECT_FALSE(Town().worldMapUI().isTopUIShowing());
    popups.topPopup()->Close();
    Services.ShowLoading(true);
    FrameLoop::Steps(60);
    EXPECT_TRUE(popups.hasNoPopup());
    EXPECT_FALSE(HasBars());
    Services.ShowLoading(false);
    FrameLoop::Steps(2);
    EXPECT_TRUE(HasBars());
}

// Its template is there at once the second time.
TEST_F(TownHud, TheBannersMakeRoomForTheHeartBoxEachTime)
{
    for (int time = 0; time < 2; ++time) {
        EXPECT_TRUE(HasBanners());
        Services.ShowLoading(true);
        PopupManager::Instance().Show<PopupHeartBox>({}, {}, {{"type", PopupHeartBox::TabMenu::Message}});
        RunUntilOpen(1);
        EXPECT_FALSE(HasBanners());
        PopupManager::Instance().topPopup()->Close();
        RunUntilOpen(0);
    }
}

TEST_F(TownHud, AQuestionDuringATalkHidesTheFriendsForItsTimeOnly)
{
    Town().CharacterManager()->CreateCharacter({}, "CHAR_BRUMBLE", Vec2{40, 69}, true, true);
    const auto brumble = Town().CharacterManager()->GetCharacter("CHAR_BRUMBLE");
    PopupManager& popups = PopupManager::Instance();
    popups.Show<PopupTalkBox>();
    RunUntilOpen(1);
    EXPECT_EQ(brumble->CurrentAlpha(), 1);
    Services.AskToRetry("", {});
    RunUntilOpen(2);
    EXPECT_EQ(brumble->CurrentAlpha(), 0);
    popups.topPopup()->Close();
    RunUntilOpen(1);
    EXPECT_EQ(brumble->CurrentAlpha(), 1);
}

TEST_F(TownHud, TheFirstStarsLessonDarkensTheTownUntilTheListDoes)
{
    const auto lesson = Template::Instantiate("Prefabs/WorldMap/Tutorial/Tutorial_2");
    Publish(WorldMapTutorial::MessageTrigger{"missions"});
    FrameLoop::Step();
    EXPECT_TRUE(lesson);
    FrameLoop::Steps(30);
    EXPECT_FALSE(lesson);
}

// The back key is pressed in the frame in which the list is due.
TEST_F(TownHud, WhoStaysFindsTheMissionListThatCameMeanwhile)
{
    PopupManager& popups = PopupManager::Instance();
    AppManager::ShowExitAppPopup(true);
    Town().worldMapUI().ShowNormalMissionList({}, false);
    RunUntilOpen(2);
    PressBack();
    RunUntilOpen(1);
    EXPECT_TRUE(popups.GetPopup<PopupNormalMissionList>());
}

TEST_F(TownHud, TheBackKeyEndsTypingBeforeItClosesTheForm)
{
    const PopupManager& popups = PopupManager::Instance();
    PopupManager::Instance().Show<PopupRegisterCoupon>();
    RunUntilOpen(1);
    Tap("IF_couponNum");
    PressBack();
    EXPECT_TRUE(popups.GetPopup<PopupRegisterCoupon>());
    PressBack();
    EXPECT_TRUE(popups.hasNoPopup());
}
