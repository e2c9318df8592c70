/*
 * Starts missions from the list, by a tap on a clock and on the arrival from a stage, and checks
 * that nothing comes between the start and its scene. Grow leaves a mission whose time is over,
 * UnderTheClock finds what to tap for it, OpenTheList waits until a choice can be made, and
 * ExpectAScene follows the scene until the town is back. The order of the steps matters: several
 * tests slip a second tap or message into the few frames between the choice and the scene.
 */
#include "LongRun.h"
#include "app/popups/SimplePopup.h"
#include "base/Random.h"
#include "puzzle/session/InGameDataManager.h"
#include "social/PopupHeartShop.h"
#include "story/PlayedStory.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/missions/PopupNormalMissionList.h"

namespace {
/// Missions as the player starts them: in the list, and by the clock of one whose time is over.
class MissionStarts : public PlayedStory {
protected:
    static constexpr Vec2 FAR_FROM_ALL{-1600, 2200};

    /// The carrots are ripe.
    void Grow()
    {
        // Playing the mission starts its waiting time, which is then skipped on the server; the
        // message tells the game about it. The clock can be tapped once the town has settled.
        JumpTo("AREA01_CARROTS");
        Play("AREA01_CARROTS");
        host.Server().SkipTime(901);
        Send({Server::message_stat()});
        SettleIn();
    }
    /// What a tap on the clock taps too; none without one.
    static Ref<WorldObject> UnderTheClock()
    {
        // Returns in the first round, so of several waiting missions only the first counts.
        for (const auto& [id, end] : MissionEventManager::Instance().GetPlayingTimeMissionData())
            return Things().GetObject(Statics::Instance().mission.Find(id)->time_target_world_structure_id);
        return nullptr;
    }
    static void OpenTheList()
    {
        Town().worldMapUI().ShowNormalMissionList({}, false);
        RunUntil([] {
            const auto list = PopupManager::Instance().GetPopup<PopupNormalMissionList>();
            return list && !list->IsHeld();
        });
    }
    /// Plays what was started, and sees whether its camera has gone anywhere.
    template <class F> static void ExpectAScene(F inEachFrame)
    {
        RunUntil([] { return Services.IsStoryPlaying(); });
        // Taken when the scene begins, so that where the camera went before doesn't count.
        const Vec2 from = ViewCentre();
        Vec2 at;
        for (int frame = 0; frame < 60 * 300 && !HasTheTown() && !HasFailure(); ++frame) {
            inEachFrame(frame);
            FrameLoop::Step();
            // Remembered only while the scene plays, for the view after it says nothing about
            // where the scene went.
            if (Services.IsStoryPlaying())
                at = ViewCentre();
        }
        EXPECT_GT((at - from).Length(), 100);
        SettleIn();
        EXPECT_TRUE(Town().worldMapUI().isTopUIShowing());
        // Whoever is still enabled after the scene must be fully visible again, not left half
        // faded.
        for (const auto& [id, who] : Town().CharacterManager()->CharacterObjectList())
            EXPECT_TRUE(!who->IsEnable() || who->CurrentAlpha() == 1) << id;
    }
};
} // namespace

TEST_F(MissionStarts, AFingerOnTheTownDoesntHoldTheCameraOfAScene)
{
    for (const bool isWheel : {true, false}) {
        Grow();
        LookAt(FAR_FROM_ALL);
        if (isWheel) {
            Input::Move({568, 300});
            Input::TurnWheel(1);
            FrameLoop::Steps(5);
        } else {
            Drag({568, 300}, {500, 280}, 10);
        }
        UnderTheClock()->ClickObject();
        // Nobody taps on during the first 200 frames, which gives the camera time to go where the
        // scene wants it.
        ExpectAScene([](int inFrame) { inFrame < 200 ? void() : GoOn(); });
        Input::Release();
        EXPECT_TRUE(MissionEventManager::IsCompleteMission("AREA01_CARROTS"));
    }
}

TEST_F(MissionStarts, AClockWaitsWhileSkinsAreChosen)
{
    Grow();
    const auto isLedAway = [] {
        FrameLoop::Steps(30);
        return Services.IsStoryPlaying() || !PopupManager::Instance().hasNoPopup();
    };
    Publish(MessageWorldMapUI::MessagePlaySkinSelection{.GroupId = "FLOWERS"});
    FrameLoop::Steps(60);
    ASSERT_TRUE(Town().IsSkinSelectionActive());
    UnderTheClock()->ClickObject();
    EXPECT_FALSE(isLedAway());
    PressBack();
    RunUntil(HasTheTown);
    // The same tap works now, which shows that it was the choice of skins that held it back.
    UnderTheClock()->ClickObject();
    EXPECT_TRUE(isLedAway());
}

// After a won stage the list comes by itself, once the panels of the new missions have gone.
TEST_F(MissionStarts, AListThatIsOnItsWayDoesntOpenOverTheScene)
{
    Grow();
    Publish(MessageWorldMapUI::MessageBeginNextMissionPanel{"AREA01_ROOF", 2});
    // One frame lets the panel begin, so the list is asked for behind it and is still to come when
    // the clock is tapped.
    FrameLoop::Step();
    Town().worldMapUI().ShowNormalMissionList({}, false);
    UnderTheClock()->ClickObject();
    RunUntil([] { return Services.IsStoryPlaying(); });
    RunUntil([] {
        // Asked in each frame of the scene, because the list could come at any moment of it.
        EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupNormalMissionList>());
        GoOn();
        return HasFailure() || !Services.IsStoryPlaying();
    });
}

TEST_F(MissionStarts, AListThatIsOnItsWayWaitsUntilASkinIsChosen)
{
    JumpTo("AREA01_ROOF");
    Publish(MessageWorldMapUI::MessageBeginNextMissionPanel{"AREA01_ROOF", 1});
    Town().worldMapUI().ShowNormalMissionList({}, false);
    Publish(MessageWorldMapUI::MessagePlaySkinSelection{.GroupId = "FLOWERS"});
    // The list was asked for before the choice of skins, yet it stays away for 240 frames; it
    // comes after the back button has ended the choice.
    FrameLoop::Steps(240);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
    PressBack();
    RunUntil([] { return PopupManager::Instance().GetPopup<PopupNormalMissionList>(); });
    EXPECT_FALSE(Town().IsSkinSelectionActive());
}

// The second tap comes while the list closes, and below it stands a clock whose time is over.
TEST_F(MissionStarts, ADoubleTapInTheListStartsOneMission)
{
    Grow();
    PixelOf("CARROT_FIELD");
    const auto clock = Scenes::FindObject("done");
    // Measured before the list opens, for the later tap goes to the pixels where the clock stands.
    const Rect place = clock->GetComponentAbove<Canvas>()->PixelsOf(clock->rectTransform());
    OpenTheList();
    PopupNormalMissionList::Start("AREA01_ROOF");
    // Touches the clock while the list is closing. A scene that played right after this would be
    // the clock's; the chosen one begins later.
    Hold({place.x + place.width / 2, place.y + place.height / 2}, 2);
    EXPECT_FALSE(Services.IsStoryPlaying());
    RunUntil([] { return Services.IsStoryPlaying(); });
}

// His finger leaves the counter after the choice, while the list closes and no scene plays yet.
TEST_F(MissionStarts, ATapOnACounterOpensNoShopOverTheSceneThatFollows)
{
    for (const char* counter : {"TopCoinUI", "TopHeartUI"}) {
        JumpTo("AREA01_ROOF");
        OpenTheList();
        const auto target = Scenes::FindObject(counter);
        const Rect place = target->GetComponentAbove<Canvas>()->PixelsOf(target->rectTransform());
        // Pressed before the choice and released after it, so the tap on the counter is completed
        // while the list closes.
        Input::Press({place.x + place.width / 2, place.y + place.height / 2});
        FrameLoop::Steps(2);
        PopupNormalMissionList::Start("AREA01_ROOF");
        Input::Release();
        RunUntil([] { return Services.IsStoryPlaying(); });
        EXPECT_TRUE(PopupManager::Instance().hasNoPopup()) << counter;
    }
}

// Who comes home without a heart is offered some as soon as nothing else is on the screen.
TEST_F(MissionStarts, NothingIsSoldOverASceneThatBeginsAMomentBefore)
{
    // The scene is chosen in the very frame in which the screen has become free, and then one
    // frame later.
    for (int frames = 0; frames < 2; ++frames) {
        JumpTo("AREA01_ROOF");
        Send({Server::userAttr_heart_decr(model.user_attr->heart, true)});
        Begin(model.currentStage());
        MissionManager::It().MoveToWorldMap(false);
        InGameDataManager::It().LastGameResult = 0;
        RunUntil(HasTheTown);
        // The alert keeps the screen occupied, so the offer of hearts has to wait; closing it sets
        // the moment at which the offer could come.
        SimplePopup::Alert("");
        FrameLoop::Steps(60);
        PopupManager::Instance().CloseAll(false);
        RunUntil([] { return PopupManager::Instance().hasNoPopup(); });
        FrameLoop::Steps(frames);
        Choose("AREA01_ROOF");
        FrameLoop::Steps(60);
        EXPECT_TRUE(Services.IsStoryPlaying());
        EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupHeartShop>()) << frames;
    }
}

// On his arrival, from the list and by clocks. His fingers stay wherever they are when a scene begins.
TEST_F(MissionStarts, ARestlessPlayerSeesEachSceneAndGetsHisTownBack)
{
    JumpTo("AREA01_MAILBOX");
    Random::Seed(37);
    const auto fidget = [](int inFrame) {
        const int finger = inFrame % 2 + 1;
        // Drawn in every frame, also in those that return at once. Only each ninth frame acts, and
        // the finger still alternates: frame 9 gives 2, frame 18 gives 1.
        const Vec2 place = {float(Random::Int(500, 640)), float(Random::Int(260, 400))};
        if (inFrame % 9)
            return;
        switch (Random::Int(0, 4)) {
        case 0:
            return Input::Press(place, finger);
        case 1:
            return Input::Move(place, finger);
        case 2:
            return Input::Release(finger);
        case 3:
            return Input::TurnWheel(Random::Int(0, 2) ? 1.f : -1.f);
        }
    };
    const auto watch = [&] {
        ExpectAScene([&](int inFrame) {
            // After 100 frames both fingers are lifted, and from then on the scene is only tapped
            // through.
            if (inFrame < 100)
                return fidget(inFrame);
            for (const int finger : {1, 2})
                Input::Release(finger);
            GoOn();
        });
    };
    Send({Server::mission_clear("AREA01_MAILBOX", false)});
    Begin(model.currentStage());
    MissionManager::It().MoveToWorldMap(false);
    watch();
    for (int turn = 0; turn < Rounds(7, 40) && !NextMission().empty() && !HasFailure(); ++turn) {
        SCOPED_TRACE(NextMission());
        host.Server().SkipTime(3700);
        Send({Server::message_stat()});
        LookAt(FAR_FROM_ALL);
        const int frames = Random::Int(50, 300);
        for (int frame = 0; frame < frames; ++frame, FrameLoop::Step())
            fidget(frame);
        // The choice of skins opens as soon as the flowers are there.
        Publish(MessageWorldMapUI::MessagePlaySkinSelection{.GroupId = "FLOWERS"});
        FrameLoop::Steps(Random::Int(0, 90));
        PopupManager& popups = PopupManager::Instance();
        RunUntil([&] {
            const bool isFree = popups.hasNoPopup() && !Town().IsSkinSelectionActive();
            // The comma presses back and still yields false, so the condition is asked again until
            // the popups and the choice of skins are gone.
            return isFree || (PressBack(), false);
        });
        // Three cases: a clock to tap; nothing begun yet, and so a choice from the list; or a
        // scene that the fidgeting has already started and that only needs watching.
        if (const auto thing = UnderTheClock()) {
            thing->ClickObject();
        } else if (!Services.IsStoryPlaying()) {
            OpenTheList();
            PopupNormalMissionList::Start(NextMission());
        }
        watch();
    }
}
