#include "LongRun.h"
#include "app/PlayedStage.h"
#include "app/scenes/AppManager.h"
#include "base/HeardLog.h"
#include "base/Random.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/Pupil.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/tutorial/InGameTutoCharacter.h"
#include "puzzle/items/tutorial/IngameTutorialLayer.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/hud/InGameStageInfo.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/InGameFlowManager.h"

using namespace GameEnums::EItemType;

namespace {
/// By the stages that they belong to, with the scenes that ask for something.
constexpr struct Lesson {
    int id, steps, item;
} AXE = {12, 3}, RED_CLEANER = {23, 2, INGAME_RED_CLEANER},
  LESSONS[] = {{1, 3},
               {2, 4},
               {3, 5},
               {4, 2},
               {5, 2},
               {6, 2},
               {7, 2},
               {8, 2},
               {9, 2},
               {11, 2},
               AXE,
               {13, 2},
               {16, 2, INGAME_CRABOO},
               {17, 2},
               {18, 2},
               {20, 2, INGAME_SKUNK},
               {21, 2},
               {22, 2},
               RED_CLEANER,
               {24, 2},
               {26, 2},
               {28, 2},
               {30, 2},
               {32, 2},
               {34, 2}};

constexpr struct {
    const char* end;
    int width, height;
} SCREENS[] = {{"", 1136, 640}, {"-4x3", 1024, 768}, {"-20x9", 1600, 720}};

/// The game's own lessons. The stage is laid out for one shape of screen, so each shape is played anew;
/// between its pictures the screen is small.
class Lessons : public PlayedStage {
protected:
    Lessons()
    {
        lessons.isSkipping = false;
        Shrink();
    }
    ~Lessons() override { GameConfig::INGAME_TESTER = false; }

    void Shrink() const { Screen::SetSize(SCREENS[screen].width / 8, SCREENS[screen].height / 8); }
    void Picture(const std::string& inName) const
    {
        const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures";
        std::filesystem::create_directories(folder);
        Screen::SetSize(SCREENS[screen].width, SCREENS[screen].height);
        Screen::SavePicture((folder / (inName + SCREENS[screen].end + ".png")).string());
        Shrink();
    }

    /// As a tester, who can have any lesson at any time.
    static void Open(const Lesson& inLesson, const std::vector<int>& inOtherItems = {})
    {
        GameConfig::INGAME_TESTER = true;
        if (Scenes::ActiveName() == ResourceName::SCENE_GAMEMAIN)
            InGameManagerHandler::Clear(false);
        for (int item : inOtherItems)
            InGameItemManager::It().EquipPassiveItem(item);
        InGameItemManager::It().EquipPassiveItem(inLesson.item);
        IngameTutoManager::It().SetItemTutorialMode();
        InGame::IsInitialized = false;
        InGameStarter::Start(ResourceName::GetStageID(inLesson.id));
        RunUntil([] { return IngameTutoManager::It().IsPlaying(); });
    }

    /// Of the stage that brings the craboo.
    static void OpenStartPopup()
    {
        PopupManager::Instance().Show<PopupInGameStart>({}, {},
                                                        {{PopupInGameStart::EParam::STAGE_ID, "STAGE_16"}});
    }

    /// To its end, and gives the number of things that he was asked to do.
    int Follow(const std::string& inPictures = {}) const
    {
        int steps = 0;
        for (; steps < 12; ++steps) {
            RunUntil([] {
                return Pupil::IsAsked() || !IngameTutoManager::It().IsPlaying() ||
                       InGameFlowManager::It().IsLastbloop();
            });
            if (!Pupil::IsAsked())
                break;
            // Until the hand has come, and the friend who tells of wind or rain has left.
            FrameLoop::Steps(10);
            RunUntil([] { return !Scenes::FindObject("InGameEnvironmentCharacterEffect"); });
            for (const auto& label : Scenes::FindComponents<Label>()) {
                if (label->Name() != "text" || !label->IsActiveAndEnabled())
                    continue;
                EXPECT_EQ(label->FittingCharacterCount(), label->CharacterCount()) << label->GetText();
                EXPECT_EQ(label->GetText().find('_'), std::string::npos) << label->GetText();
            }
            if (const auto* scene = IngameTutoManager::It().CurrentSceneData();
                scene && scene->DimmedRequired) {
                EXPECT_GT(Scenes::FindObject("IngameTutorialLayer/cut/dark")->GetComponent<Image>()->Alpha(),
                          0);
            }
            if (!inPictures.empty())
                Picture(Text::Format("{0}-{1}", inPictures, steps + 1));
            Pupil::Obey();
            FrameLoop::Steps(30);
        }
        return steps;
    }

    /// No dark is left, and a move is taken.
    static void ExpectFreeBoard()
    {
        RunUntil([] { return BlockStableJudge::It().IsStable() || InGameFlowManager::It().IsLastbloop(); });
        if (InGameFlowManager::It().IsLastbloop())
            return;
        FrameLoop::Steps(40);
        EXPECT_FALSE(Scenes::FindComponent<IngameTutorialLayer>());
        const int used = MissionManager::It().UsedTurn;
        Finger::MakeBestMove();
        FrameLoop::Steps(20);
        EXPECT_EQ(MissionManager::It().UsedTurn, used + 1);
    }

    int screen = 0;
};

using FirstLesson = PlayedGame;
} // namespace

// By the real way: from the town, through the popup, with the lessons that the server sends.
TEST_F(Lessons, TeachANewPlayerStageByStage)
{
    for (const Lesson& lesson : std::span(LESSONS).subspan(1)) {
        SCOPED_TRACE(lesson.id);
        SkipTo(lesson.id);
        host.Server().SkipTime(1800);
        EnterNextStage();
        const HeardLog log;
        RunUntil([] { return IngameTutoManager::It().IsPlaying(); });
        EXPECT_EQ(Follow(), lesson.steps);
        ExpectFreeBoard();
        EXPECT_EQ(log.Troubles(), std::vector<std::string>());
        Win();
        GoHome();
    }
    // One is left of each, and what the live events have given on the way.
    for (const auto& [item, given] : {std::pair(INGAME_CRABOO, 2), {INGAME_SKUNK, 0}, {INGAME_AX, 2}})
        EXPECT_EQ(InGameItemManager::GetOwnedCount(item), 1 + given);
}

// He gets neither its lesson nor that of his own stage.
TEST_F(Lessons, AreNoneForWhoPlaysAStageAgain)
{
    SkipTo(3);
    Begin(2);
    EXPECT_FALSE(IngameTutoManager::It().IsPlaying());
}

// He has nothing but what the title leads him to.
TEST_F(FirstLesson, BeginsByItself)
{
    lessons.isSkipping = false;
    Screen::SetSize(142, 80);
    OpenTitle();
    RunUntil([] {
        HurryThroughTitle();
        return IngameTutoManager::It().IsPlaying();
    });
    for (int step = 0; step < LESSONS[0].steps; ++step) {
        RunUntil(Pupil::IsAsked);
        Pupil::Obey();
        FrameLoop::Steps(30);
    }
    EXPECT_FALSE(IngameTutoManager::It().IsPlaying());
    RunUntil([] {
        if (BlockStableJudge::It().IsStable() && !InGameFlowManager::It().IsLastbloop())
            Finger::MakeBestMove();
        return ServerModel::Instance().currentStage() == 2;
    });
}

// The goals move with the window's edge.
TEST_F(Lessons, ShowTheGoalsInAWindowThatIsPulledAt)
{
    Open({2});
    RunUntil(Pupil::IsAsked);
    Screen::SetSize(160, 72);
    FrameLoop::Steps(3);
    const auto middle = [](const SceneObject& inObject) {
        return inObject.transform().World().Around(inObject.rectTransform().Bounds()).Center();
    };
    const Vec2 away = middle(Scenes::FindObject("IngameTutorialLayer/cut/holes")->Child(0)) -
                      middle(LayerManager::It().InGameUI->StageInfo()->MissionPanelMask()->sceneObject());
    EXPECT_LT(away.Length(), 1);
}

TEST_F(Lessons, AreGivenByAFriendWhoIsSilentWhileTheBoardSettles)
{
    Open({34});
    RunUntil(Pupil::IsAsked);
    const auto teacher =
        Scenes::FindComponent<InGameTutoCharacter>()->sceneObject().GetComponentBelow<Figure>();
    EXPECT_EQ(teacher->AnimationName(), "talk1");
    Pupil::Obey();
    RunUntil([] { return IngameTutoManager::It().IsWatingForIdle(); });
    EXPECT_EQ(teacher->AnimationName(), "idle1");
}

TEST_F(Lessons, PicturesOfEveryScene)
{
    for (screen = 0; screen < Rounds(1, 3); ++screen) {
        Shrink();
        for (const Lesson& lesson : LESSONS) {
            SCOPED_TRACE(lesson.id);
            Open(lesson);
            EXPECT_EQ(Follow("lesson-" + std::to_string(lesson.id)), lesson.steps);
        }
        FrameLoop::Steps(40);
        Pupil::TapWidget("CleanerGauge");
        FrameLoop::Steps(20);
        EXPECT_EQ(Follow("lesson-pages"), 3);
    }
}

TEST_F(Lessons, PicturesOfTheCleaner)
{
    const auto film = [&](const std::string& inName, std::initializer_list<int> inFrames) {
        for (int number = 0; const int frames : inFrames) {
            FrameLoop::Steps(frames);
            Picture(Text::Format("cleaner-{0}-{1}", inName, ++number));
        }
    };
    const auto aimAndRun = [&](const std::string& inName) {
        const auto pixel = [](int inIndex) {
            return Camera::Main()->WorldToScreen(Coordinate::ToBlockPosition(inIndex)).XY();
        };
        RunUntil(Pupil::IsAsked);
        Input::Press(pixel(46));
        FrameLoop::Steps(2);
        Input::Move(pixel(30));
        film(inName + "-aim", {30});
        Input::Move(pixel(52));
        FrameLoop::Steps(2);
        Input::Release();
        film(inName + "-run", {18, 14, 16});
    };
    for (screen = 0; screen < Rounds(1, 3); ++screen) {
        Shrink();
        Open(RED_CLEANER);
        aimAndRun("red");
        Follow();
        // A long chain.
        RunUntilReady();
        for (int index : {67, 69, 71, 73, 75})
            LayerManager::It().BlockLayer->ChangeBlock(index, index == 67 ? 102 : 101);
        FrameLoop::Steps(30);
        Finger::Drag(67, {});
        film("combo", {45});

        InGameManagerHandler::Clear(false);
        InGameStarter::Start("STAGE_3");
        RunUntil([] { return Scenes::FindObject("RobotCleanerOpening"); });
        film("film", {70, 70, 72, 80});
        for (int scene = 0; scene < 2; ++scene) {
            RunUntil(Pupil::IsAsked);
            Pupil::Obey();
        }
        film("charge", {36, 50});
        RunUntil([] { return LayerManager::It().InGameUI->IsUIGaugeFull(); });
        RunUntil([] { return !LayerManager::It().InGameUI->IsUIGaugeFull(); });
        film("leap", {36, 36});
        aimAndRun("common");
    }
}

// Whatever he does in between, he can still do what is asked, and plays on afterwards.
TEST_F(Lessons, OutlastAFingerThatDoesAnything)
{
    const HeardLog log;
    for (int seed = 0; seed < Rounds(int(std::size(LESSONS)), 300) && !HasFailure(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Random::Seed(seed);
        const Lesson& lesson = LESSONS[seed % std::size(LESSONS)];
        Open(lesson);
        const IngameTutoManager& teacher = IngameTutoManager::It();
        const auto anywhere = [] {
            return Vec2{Random::Float(0, float(Screen::Width())), Random::Float(0, float(Screen::Height()))};
        };
        for (int left = Random::Int(0, 120); left > 0 && teacher.IsPlaying(); --left) {
            const auto& finger = teacher.CurrentSceneData()->FingerData;
            switch (Random::Int(0, 12)) {
            case 0:
                Input::PressKey(EKey::BACK);
                FrameLoop::Step();
                Input::ReleaseKey(EKey::BACK);
                break;
            case 1:
                Pupil::Obey();
                break;
            case 2:
            case 3:
                Finger::Drag(finger ? finger->Index % CELL_COUNT : 0,
                             {Random::Float(-150, 150), Random::Float(-90, 90)});
                break;
            case 4:
                Input::Press(anywhere());
                FrameLoop::Steps(2);
                Input::CancelAll();
                break;
            case 5:
                Pupil::TapWidget(Random::Int(0, 2) ? "AxButton" : "CleanerGauge");
                break;
            default:
                Finger::Drag(Random::Int(0, CELL_COUNT),
                             Vec2{Random::Float(-70, 70), Random::Float(-70, 70)} * float(Random::Int(0, 2)));
            }
            FrameLoop::Steps(Random::Int(1, 12));
        }
        // He starts anew, leaves for the next one, or pulls himself together.
        if (seed % 3 == 0) {
            InGame::IsInitialized = false;
            InGameStarter::Restart();
            RunUntil([] {
                return !Scenes::FindComponent<IngameTutorialLayer>() && !InGame::IsInitialized &&
                       !LoadingManager::Instance().IsShowing();
            });
            RunUntilReady();
        } else if (seed % 7 == 1) {
            continue;
        }
        Follow();
        InGameItemManager::It().CancelClickBloopEffect();
        ExpectFreeBoard();
    }
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}

// What he has brought along doesn't land on a block that the lesson needs: it would wait for ever.
TEST_F(Lessons, LeaveRoomForItems)
{
    for (int seed = 0; seed < Rounds(1, 30); ++seed)
        for (const Lesson& lesson : LESSONS) {
            if (lesson.id <= 16)
                continue;
            SCOPED_TRACE(Text::Format("lesson {0}, seed {1}", lesson.id, seed));
            Random::Seed(seed);
            std::vector<int> items;
            for (const Lesson& earlier : LESSONS)
                if (earlier.item && earlier.id < lesson.id)
                    items.push_back(earlier.item);
            Open(lesson, items);
            EXPECT_EQ(Follow(), lesson.steps);
        }
}

// The cross ends all pages, and the stage goes on.
TEST_F(Lessons, ThePagesOfTheCleanerCanBeLeft)
{
    Begin(10);
    Tap("CleanerGauge");
    Tap("BTN_next");
    EXPECT_TRUE(IngameTutoManager::It().IsPlaying());
    Tap("BTN_close");
    ExpectFreeBoard();
}

// Its button stays above the axe's own dark when the lesson lets go of it.
TEST_F(Lessons, TheAxeIsHeldUpByWhoeverIsLeft)
{
    Open(AXE);
    // Somebody tells of the wind at the same time.
    RunUntil(Pupil::IsAsked);
    Pupil::Obey();
    EXPECT_EQ(InGameItemManager::It().ActiveItem(), INGAME_AX);
    const auto canvas = Scenes::FindObject("AxButton")->GetComponent<Canvas>();
    EXPECT_EQ(canvas->SortingLayer(), "Popup");
    IngameTutoManager::It().CloseScene(true);
    EXPECT_TRUE(canvas->OverridesSorting() && canvas->SortingLayer() == "UI");
    FrameLoop::Steps(2);
    Tap("AxButton");
    EXPECT_FALSE(canvas->OverridesSorting());
}

// Each time takes an axe from him, also when he leaves before it hits.
TEST_F(Lessons, TheAxeIsTaughtOnce)
{
    SkipTo(AXE.id);
    Begin(AXE.id);
    RunUntil([] {
        if (Pupil::IsAsked())
            Pupil::Obey();
        return InGameItemManager::It().IsEffectDisplaying();
    });
    // While it flies nobody asks for it.
    EXPECT_FALSE(Scenes::FindObject("IngameTutorialLayer/hand/finger")->IsActive());
    InGame::IsInitialized = false;
    InGameStarter::Restart();
    RunUntilReady();
    EXPECT_FALSE(IngameTutoManager::It().IsPlaying());
    EXPECT_EQ(InGameItemManager::GetOwnedCount(INGAME_AX), 1);
}

// He came without one, and bought it in the stage.
TEST_F(Lessons, TheAxeIsNotTaughtToWhoHasUsedOne)
{
    const auto owned = [] { return InGameItemManager::GetOwnedCount(INGAME_AX); };
    SkipTo(AXE.id);
    Server::item_use(AXE.id, Json().Set(std::to_string(INGAME_AX), owned())).Send();
    RunUntil([&] { return owned() == 0; });
    Begin(AXE.id);
    constexpr int THREE_AXES = 201;
    Server::payment_package(THREE_AXES, "1", 1).Send();
    RunUntil([&] { return owned() == 3; });
    InGameItemManager::It().ActivateItem(INGAME_AX);
    Finger::Drag(11, {});
    RunUntil([&] { return owned() == 2; });
    InGame::IsInitialized = false;
    InGameStarter::Restart();
    RunUntilReady();
    EXPECT_FALSE(IngameTutoManager::It().IsPlaying());
}

// A try whose answer got lost keeps the items that it was paid with, whatever is chosen after that.
TEST_F(Lessons, ANewItemTeachesInTheTryThatItComesAlongTo)
{
    SkipTo(16);
    Server::item_use(
        16, Json().Set(std::to_string(INGAME_CRABOO), InGameItemManager::GetOwnedCount(INGAME_CRABOO)))
        .Send();
    RunUntil([] { return InGameItemManager::GetOwnedCount(INGAME_CRABOO) == 0; });
    const auto open = [] {
        OpenStartPopup();
        FrameLoop::Steps(60);
    };
    const auto takeAlong = [] {
        RunUntil([] {
            const auto hand = Scenes::FindObject("InGameItemTutorial/above/finger");
            return hand && hand->IsActive();
        });
        FrameLoop::Steps(50);
        Tap("item1");
        Tap("start");
    };
    open();
    host.Expect(ETrouble::BROKEN_OFF);
    Tap("start");
    Tap("BTN_no");
    Tap("item1");
    Tap("BTN_buy");
    InGame::IsInitialized = false;
    takeAlong();
    RunUntilReady();
    FrameLoop::Steps(60);
    EXPECT_FALSE(IngameTutoManager::It().IsPlaying());

    Lose();
    GoHome();
    open();
    host.Expect(ETrouble::BROKEN_OFF);
    takeAlong();
    Tap("BTN_no");
    PopupManager::Instance().Clear();
    ServerModel::Instance().item_set.Remove(std::to_string(INGAME_CRABOO));
    open();
    Tap("start");
    RunUntil([] { return IngameTutoManager::It().IsPlaying(); });
}

// Nothing can be tapped before the hand is there, and he starts also without a heart.
TEST_F(Lessons, ANewItemHasToBeTakenAlong)
{
    SkipTo(16);
    Server::userAttr_heart_decr(model.user_attr->heart, true).Send();
    RunUntil([] { return HeartSimulator::Instance().HeartCount() == 0; });
    OpenStartPopup();
    Tap("start");
    const auto hand = Scenes::FindObject("InGameItemTutorial/above/finger");
    RunUntil([] { return Scenes::FindObject("InGameItemTutorial/above/bubble")->IsActive(); });
    Pupil::TapWidget("item1");
    EXPECT_FALSE(hand->IsActive() || InGameItemManager::It().IsEquipped(INGAME_CRABOO));
    // Hand and bubble have their own size, however near the camera is to the town.
    EXPECT_EQ(Scenes::FindObject("InGameItemTutorial/above")->transform().LocalScale().x, 1);

    FrameLoop::Steps(50);
    Save("lesson-item-1");
    Tap("item1");
    Tap("item1");
    EXPECT_TRUE(InGameItemManager::It().IsEquipped(INGAME_CRABOO));
    EXPECT_FALSE(InGameItemManager::IsKnown(INGAME_CRABOO));
    Save("lesson-item-2");
    Shrink();
    Tap("start");
    RunUntil([] { return IngameTutoManager::It().IsPlaying(); });
    EXPECT_TRUE(InGameItemManager::IsKnown(INGAME_CRABOO));
}

// He takes the new item along, and is thrown out on his way into the stage. By then it is known, and nobody
// makes him take it along again.
TEST_F(Lessons, ANewItemTeachesNobodyWhoComesBackWithoutIt)
{
    SkipTo(16);
    OpenStartPopup();
    RunUntil([] {
        if (NewItem())
            Tap("item1"), Tap("start");
        return InGameItemManager::IsKnown(INGAME_CRABOO);
    });
    AppManager::GoToTitle(false);
    PassTitle();
    EnterNextStage();
    RunUntilReady();
    ExpectFreeBoard();
}
