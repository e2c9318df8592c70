/*
 * Drives the in-game test panel by the names of its controls and checks what that does to a real
 * stage. For the timing knobs, Shoot plays one seeded move and records a number per frame, so two
 * runs can be compared exactly: equal without a knob, different with it. The other tests click
 * buttons and read the board, the labels, the stored preferences or the engine. Knobs, build kind
 * and panel modes are global state, so the fixture and KeepKnobs must put them back, or one test
 * would change the next.
 */
#include "base/HeardLog.h"
#include "base/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Preferences.h"
#include "engine/interface/InputField.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "puzzle/KeptKnobs.h"
#include "puzzle/TestStage.h"
#include "puzzle/board/Block.h"
#include "puzzle/items/popups/PopupInGameFail.h"
#include "puzzle/presentation/hud/InGameSettingPanel.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/MainEngine.h"
#include "puzzle/testing/InGameTestModeUI.h"
#include "puzzle/testing/TestManager.h"

using namespace GameConfig;

namespace {
// Cell 57 swaps down into three in a row, 62 into four.
const std::vector<std::string_view> BOARD = {"34534534534", "45345345345", "53453453453",
                                             "34534534534", "45345345345", "53153452453",
                                             "11434223234", "45345345345", "53453453453"};

// The kept members hold the build kind and the built-in board flag for the length of a test, so a
// test may set both freely. The log listens from the start, before a stage is opened.
class TestPanel : public testing::Test {
protected:
    // Free swapping and the chosen pictures live in this singleton and outlast a stage, so they
    // are reset here.
    ~TestPanel() override { TestManager::It() = {}; }

    static Ref<InGameTestModeUI> Panel() { return LayerManager::It().InGameUI->TestModeUI(); }
    template <class T> static T& Control(std::string_view inName)
    {
        // Needs an open stage whose build has a panel: Panel() is empty for SERVICE, and nothing
        // here checks for that.
        return *Panel()->sceneObject().FindAnywhere(inName)->GetComponent<T>();
    }
    static void Click(std::string_view inName) { Control<Button>(inName).Click(); }

    const Kept<MrvBuildSettings::DEPLOY> deploy{MrvBuildSettings::Instance().deploy};
    const Kept<bool> builtIn{GAME_MAIN_TESTER};
    const HeardLog log;
};

// THREE and FOUR swap cells 57 and 62 down. REFUSED pushes 87 against the wood in 98, one row of
// 11 below. ROCKET taps the special block in 88, and POPCORN is the swap of THREE with popcorn in
// cell 55.
enum EMove { THREE, FOUR, REFUSED, ROCKET, POPCORN };
/// How the blocks stand in each frame after a move.
using Film = std::vector<double>;
// Opens a fresh stage, turns the knob, makes the move and films 120 frames, two seconds at the
// stage's fixed step. The knob is turned after the stage has opened, because its controls don't
// exist earlier.
Film Shoot(EMove inMove, const std::function<void()>& inTurnKnob)
{
    Random::Seed(5);
    TestStage stage(BOARD, 20, [=](StageData& ioLevel) {
        ioLevel.BlockDatas[88] = EBlockType::SPECIAL_MATCH_4_V;
        ioLevel.BlockDatas[98] = EBlockType::WOOD_LV_1;
        if (inMove == POPCORN)
            ioLevel.BlockDatas[55] = EBlockType::POPCORN;
    });
    inTurnKnob();
    // Opening the stage or turning the knob may draw random numbers. Seeding again gives the move
    // the same ones in every film, so a difference comes from the knob.
    Random::Seed(5);
    if (inMove == ROCKET)
        stage.Touch(88);
    else
        stage.Swipe(inMove == FOUR ? 62 : inMove == REFUSED ? 87 : 57, EDirection::BOTTOM);
    Film film;
    BlockLayer& layer = *LayerManager::It().BlockLayer;
    for (int frame = 0; frame < 120; ++frame) {
        FrameLoop::Step();
        double sum = 0;
        for (int index = 0; index < CELL_COUNT; ++index)
            if (const auto block = layer.GetBlockAtOrMovingTo(index)) {
                const Transform& picture = block->Renderer()->transform();
                // Place, height and the parent's height go into one sum, so a fall, a squash or a
                // delay shows as another number in some frame. Blocks still on their way to a cell
                // count too.
                sum += picture.Position().x + picture.Position().y + picture.LocalScale().y +
                       picture.sceneObject().Parent()->transform().LocalScale().y;
            }
        film.push_back(sum);
    }
    return film;
}
} // namespace

TEST_F(TestPanel, EveryKnobChangesTheMoveThatItNames)
{
    const struct {
        const char *control, *text;
        EMove move;
    } KNOBS[] = {
        {"_slidingDelayTime", "0.6", POPCORN},
        {"_slidingDelayTimeAfterNormalMatch", "0.6", THREE},
        {"_slidingDelayTimeAfterNormalMatch", "0.6", ROCKET},
        {"_initSpeed", "600", THREE},
        {"_acceleration", "400", THREE},
        {"_maxDistance", "150", THREE},
        {"_composition", "0.5", FOUR},
        {"_moveLock", "0.6", FOUR},
        {"_cutionTime", "0.3", THREE},
        {"_cutionHeight", "-20", REFUSED},
        {"_cutionScale", "0.3", THREE},
        {"_cutionScale", "0.3", REFUSED},
        {"_blockCreateDelay", "0.2", THREE},
        {"DelayModeToggle", nullptr, THREE},
        {"MoveLockToggle", nullptr, FOUR},
        {"VelocityAlignToggle", nullptr, ROCKET},
    };
    std::map<EMove, Film> usual;
    for (const EMove move : {THREE, FOUR, REFUSED, ROCKET, POPCORN}) {
        usual[move] = Shoot(move, [] {});
        // Two films without a knob must match to the last bit; otherwise a different film below
        // would prove nothing, so the test stops here.
        ASSERT_EQ(Shoot(move, [] {}), usual[move]) << move;
    }
    for (const auto& knob : KNOBS) {
        // Lives for one round, so that a knob turned here doesn't reach the next film.
        const auto kept = KeepKnobs();
        const Film film = Shoot(knob.move, [&] {
            // Without a text the control is a toggle, and a click flips it.
            if (knob.text)
                Control<InputField>(knob.control).SetText(knob.text);
            else
                Click(knob.control);
        });
        EXPECT_TRUE(film != usual[knob.move]) << knob.control;
    }
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}

// As while somebody types other numbers: the game must go on.
TEST_F(TestPanel, BlocksCanLoseAllSpeed)
{
    const auto kept = KeepKnobs();
    Shoot(THREE, [] {
        for (const char* knob : {"_initSpeed", "_acceleration"})
            Control<InputField>(knob).SetText("");
    });
    // The film itself is not compared; what counts is that two seconds of play log no troubles.
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}

// Types values, lets them be put back, then loads: what comes back must have been stored when it
// was typed.
TEST_F(TestPanel, KnobsAreRememberedAndActWhenTheyAreLoaded)
{
    const auto kept = KeepKnobs();
    TestStage stage(BOARD);
    {
        // Ends before the load, so the typed values are out of the game again and can return only
        // from the preferences. The outer guard covers the whole test.
        const auto untilTheNextRun = KeepKnobs();
        Control<InputField>("_composition").SetText("0.40");
        Control<InputField>("_initSpeed").SetText("fast");
        Click("MoveLockToggle");
    }
    // The number is stored, not the typed text: "0.40" becomes "0.4", and "fast", which is no
    // number, becomes "0".
    EXPECT_EQ(Preferences::GetText("GameConfig.REMOVE_AFTER_MOVE_TIME"), "0.4");
    EXPECT_EQ(Preferences::GetText("GameConfig.BLOCK_SLIDING_INITIAL_SPEED"), "0");
    // A stored 2 must load as off. The two lines after it change the game directly, past the
    // panel: the load has to switch the first back on, but keep 0.7 and show it in its field.
    Preferences::Set("GameConfig.BLOCK_VERTICAL_DOWN_ALIGN_ENABLE", 2);
    BLOCK_SLIDING_TIME_BASE_ENABLE = false;
    BLOCK_CUTSION_TIME = 0.7f;

    Click("BTN_load");
    EXPECT_EQ(BLOCK_COMPOSITION_TIME, 0.4f);
    EXPECT_EQ(BLOCK_SLIDING_INITIAL_SPEED, 0);
    EXPECT_EQ(Control<InputField>("_cutionTime").GetText(), "0.7");
    EXPECT_TRUE(BLOCK_SLIDING_TIME_BASE_ENABLE && !BLOCK_COMPOSITION_LOCK_ENABLE &&
                !BLOCK_VERTICAL_DOWN_ALIGN_ENABLE);
    EXPECT_EQ(Control<Label>("_testDealyText").GetText(), "On");
    EXPECT_EQ(Control<Label>("_testMoveLockText").GetText(), "Off");
}

// The build kind is set before the stage opens. Each of the three readings is followed by a tap on
// the settings button, so they see the settings closed, open and closed again. For DEV_STABLE,
// "011" means that the panel appears with the settings and then stays; '-' means that there is no
// panel at all.
TEST_F(TestPanel, ShowsByTheKindOfBuild)
{
    using B = MrvBuildSettings;
    // Whether the panel is seen at first, with the settings open, and after they were closed.
    for (const auto& [build, seen] :
         {std::pair{B::DEV, "010"}, {B::DEV_STABLE, "011"}, {B::STAGE, "111"}, {B::SERVICE, "---"}}) {
        B::Instance().deploy = build;
        TestStage stage(BOARD);
        stage.Run(1);
        std::string shown;
        for (int taps = 0; taps < 3; ++taps) {
            shown += !Panel() ? '-' : Panel()->sceneObject().IsActive() ? '1' : '0';
            LayerManager::It().InGameUI->SettingPanel()->OnSettingBtnClicked();
        }
        EXPECT_EQ(shown, seen);
    }
}

TEST_F(TestPanel, AFreeSwapStaysAndCostsNothingAndAResetTakesItBack)
{
    TestStage stage(BOARD);
    const auto before = stage.Blocks();
    Click("_testFreemoveOnButton");
    // Swapping the 3 and the 4 in the corner makes no row of three, so it can stay only in free
    // swap mode.
    stage.Swipe(0, EDirection::RIGHT);
    stage.Run(1);
    EXPECT_EQ(stage.Blocks()[0], "43534534534");
    EXPECT_EQ(stage.MovesLeft(), 20);

    // In the middle of a move, and again before the board is there.
    stage.Swipe(62, EDirection::BOTTOM);
    stage.Run(0.3f);
    Click("BTN_reset");
    FrameLoop::Steps(5);
    Click("BTN_reset");
    stage.Run(4);
    EXPECT_EQ(stage.Blocks(), before);
    // A reset in the middle of a move must not leave a block faded.
    EXPECT_EQ(LayerManager::It().BlockLayer->GetBlockAt(0)->Renderer()->GetColor().a, 1);
    EXPECT_TRUE(TestManager::It().IsFreeSwapMode());
    // The mode outlasts the reset, yet a swap that makes a match still costs a move: 20 becomes
    // 19.
    stage.Swipe(57, EDirection::BOTTOM);
    stage.Run(1);
    EXPECT_EQ(stage.MovesLeft(), 19);
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}

TEST_F(TestPanel, OnlyTheColoursTryOnOtherPictures)
{
    TestStage stage(BOARD, 20,
                    [](StageData& ioLevel) { ioLevel.BlockDatas[1] = EBlockType::SPECIAL_RAINBOW; });
    const auto picture = [](int inIndex) {
        return LayerManager::It().BlockLayer->GetBlockAt(inIndex)->Renderer()->GetSprite()->Name();
    };
    // They stay from stage to stage.
    while (TestManager::It().TestImageId() != 0)
        Click("BTN_pictures");
    // Starting from picture set 0, five clicks go through B to E and back to A. Cell 0 holds a 3
    // and changes its sprite each time, while the rainbow in cell 1 keeps its own.
    for (const auto& [letter, name] : {std::pair{"B", "blocks_3_1"},
                                       {"C", "blocks_3_2"},
                                       {"D", "blocks_3_3"},
                                       {"E", "blocks_3_4"},
                                       {"A", "blocks_3_0"}}) {
        Click("BTN_pictures");
        EXPECT_EQ(Control<Label>("_testText").GetText(), letter);
        EXPECT_EQ(picture(0), name);
        EXPECT_EQ(picture(1), "blocks_108");
    }
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}

TEST_F(TestPanel, TheBuiltInBoardIsNeverLeft)
{
    TestStage stage(BOARD);
    // Set after the stage has opened, so the reset is what brings in the built-in board: 128 moves
    // instead of the 20 of this stage.
    GAME_MAIN_TESTER = true;
    Click("BTN_reset");
    stage.Run(4);
    EXPECT_EQ(stage.MovesLeft(), 128);

    const auto engine = Scenes::FindComponent<MainEngine>();
    Click("BTN_clear");
    stage.Run(6);
    // After a clear the same engine is still there, but switched off. The reference turns empty
    // once its engine is destroyed, which the last checks use to tell a new engine from the old
    // one.
    ASSERT_TRUE(engine);
    EXPECT_FALSE(engine->IsEnabled());

    Click("BTN_reset");
    stage.Run(4);
    Click("BTN_fail");
    stage.Run(1);
    ASSERT_TRUE(PopupManager::Instance().GetPopup<PopupInGameFail>());
    PopupManager::Instance().OnAndroidBackButton();
    stage.Run(5);
    EXPECT_FALSE(engine);
    EXPECT_TRUE(Scenes::FindComponent<MainEngine>()->IsEnabled());
}
