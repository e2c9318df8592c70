#include "LongRun.h"
#include "base/Random.h"
#include "engine/files/Package.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "puzzle/Finger.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/level/StageFileExporter.h"
#include "puzzle/level/StageFileImporter.h"
#include "puzzle/rules/MissionManager.h"
#include "server/data/statics/Statics.h"
#include "tools/editor/Editor.h"
#include "tools/editor/FileBrowserHandler.h"
#include "tools/editor/MTMenuTab.h"
#include "tools/editor/MapToolHandler.h"
#include "tools/editor/PlayedEditor.h"
#include "tools/editor/panels/MTMissionTypeSettingLayer.h"

namespace fs = std::filesystem;
using namespace EDirection;

namespace {
class LevelEditor : public PlayedEditor {
protected:
    static void LoadFile(const std::string& inPath) { Editor::Menu().LoadFileByFullPath(inPath); }
    template <class F> static void PlayUntil(F inIsDone)
    {
        RunUntil([&] {
            if (Clock::Frame() % 30 == 0 && !inIsDone())
                Finger::MakeBestMove();
            return inIsDone();
        });
    }
    void LookInto(const std::string& inFolder)
    {
        Editor::Picker().GetComponent<FileBrowser>()->SetDirectory(inFolder);
    }
};

/// What a level says, whatever the order of its goals.
std::string Meaning(StageData inLevel)
{
    const MissionData goals = *inLevel.MissionData;
    inLevel.MissionData = {};
    for (const auto& [type, count] : std::map(goals.GetItems().begin(), goals.GetItems().end()))
        inLevel.MissionData.Edit().SetCollectItem(type, count);
    for (const auto& [type, most] : std::map(goals.MaxBlockCount->begin(), goals.MaxBlockCount->end()))
        inLevel.MissionData.Edit().SetMaxBlockCount(type, most);
    return StageFileExporter::ToText(inLevel, false);
}

template <class T> const T& OneOf(const std::vector<T>& inAll)
{
    return inAll[Random::Int(0, int(inAll.size()))];
}
} // namespace

TEST_F(LevelEditor, LevelWithEveryKindOfThingIsMadeSavedLoadedAndPlayed)
{
    Picture("new");
    ChooseGround(0);
    Paint({0, 11});
    Paint({10, 21});
    ChooseGround(11);
    Paint({44, 45, 56, 55, 66, 67});
    ChooseGround(51);
    Paint({96, 97, 98});
    ChooseGround(31);
    Paint({88, 89, 90});
    DoubleClickCell(89);
    Type("startWithWater", "1");
    Picture("gully");
    ChooseGround(21);
    Paint({47, 48, 49, 60, 61, 62});
    DoubleClickCell(49);
    Click("OnTileDecoTypeClicked 4");
    ClickCell(3090);
    Picture("waterway");
    Click("BTN_1x2");
    ClickCell(44);
    Click("BTN_auto");
    Click("palette/2x1/BTN_add");
    Picture("otters");

    for (const auto& [type, index] :
         {std::pair{201, 70}, {201, 71}, {313, 86}, {301, 5}, {103, 26}, {321, 30}}) {
        ChooseBlock(type);
        ClickCell(index);
    }
    ChooseBlock(326);
    DoubleClickCell(92);
    Picture("popcorn");
    ChooseBlock(211);
    DoubleClickCell(80);
    Type("existence", "1");
    Picture("bunny");
    ChooseBlock(226);
    DoubleClickCell(93);
    for (const auto& [field, text] :
         {std::pair{"blockType", "2"}, {"blockCount", "9"}, {"dropIndex", "27"}, {"dropBlockType", "108"}})
        Type(field, text);
    Picture("drone");
    ChooseBlock(0);
    DoubleClickCell(11);
    Click("spawn 3");
    Click("spawn 109");
    Picture("spawner");

    ChooseObstacle(11);
    Paint({35, 36});
    ChooseObstacle(101);
    ClickCell(39, RIGHT);
    ClickCell(41, BOTTOM);
    Picture("obstacles");
    ChooseGravity(RIGHT);
    Paint({13, 14});
    Type("startingIndice", "5,6,7");
    Click("BTN_simulate");
    FrameLoop::Steps(10);
    Picture("gravity");
    ChooseTrigger(0);
    Paint({82, 83});
    ChooseTrigger(11);
    ClickCell(95, BOTTOM);
    ChooseTrigger(12);
    ClickCell(32, TOP);
    DoubleClickCell(32, TOP);
    Picture("warp");
    Click("TAB_More");
    Click("BTN_cleaner");
    Click("BTN_turf");
    Picture("more");
    Click("BTN_turf");

    Click("TAB_Settings");
    for (const int goal : {201, 301, 10011})
        Click(Text::Format("add goal {0}", goal));
    Click("goal 7/BTN_remove");
    Type("rainyTurn", "10:5,3:1,");
    Type("stageName", "everything");
    Click("BTN_save");
    EXPECT_EQ(LastLine(), STAGES + "/everything");
    EXPECT_EQ(TextOf("blockTypes") + " " + TextOf("boardTileTypes") + " " + TextOf("hiddenObjTypes"),
              "201:2,301:1:1,312:1 11:6 1:2");
    const std::string made = Written();
    EXPECT_EQ(StageFileExporter::ToText(*StageFileImporter::ImportWithCompressedData(
                                            *Disk::Read(STAGES + "/everything_compressed.txt")),
                                        false),
              made);

    Click("BTN_new");
    Picture("question");
    Click("BTN_yes");
    EXPECT_EQ(Level().BoardDatas, std::vector(99, 1));
    LookInto(STAGES);
    Click("BTN_load");
    Click("list/cell");
    Picture("picker");
    Click("BTN_pick");
    EXPECT_EQ(Written(), made);
    Save("editor-settings");

    // With this seed the crabs land on blocks that a maker who doesn't wait for them would be swapping.
    Random::Seed(44);
    Click("BTN_item_3001");
    TogglePlayTest();
    EXPECT_EQ(TextOf("Play"), "Stop (F5)");
    PlayUntil([] { return MissionManager::It().UsedTurn >= 3; });
    Save("editor-play");
    TogglePlayTest();
    EXPECT_EQ(TextOf("Play"), "Play (F5)");
    EXPECT_EQ(Written(), made);
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}

TEST_F(LevelEditor, EachOfOurLevelsReadsBackEqual)
{
    int count = 0;
    for (const auto& file :
         fs::directory_iterator(fs::path(Package::PlaceOf("levels/1", ".txt")).parent_path())) {
        StageData level = *StageFileImporter::ImportWithCompressedData(*Disk::Read(file.path()));
        // No panel has a field for such a limit.
        level.MissionData.Edit().SetMaxBlockCount(EBlockType::NORMAL_BLUE, 2);
        Editor::Menu().LoadStageByData(StageFileExporter::ToText(level, true), true);
        // Panels that save when they are hidden must bring back what they were shown.
        for (const int mode : {EMTMenuType::GRAVITY, EMTMenuType::SETTING})
            Editor::Menu().OnTabClicked(mode);
        Editor::Menu().OnSaveDataBtnClicked();
        const auto saved = StageFileImporter::Import(LastLine() + ".txt");
        ASSERT_TRUE(saved) << file.path();
        EXPECT_EQ(Meaning(*saved), Meaning(level)) << file.path();
        ++count;
    }
    EXPECT_GT(count, 20);
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}

TEST_F(LevelEditor, WrongSettingStopsTheSave)
{
    constexpr struct {
        const char *field, *text, *line;
    } CASES[] = {{"stageMode", "x", "MODE is wrong pattern"},
                 {"tutorialId", "", "Tutorial ID is wrong pattern"},
                 {"turnCount", "1.5", "TURN COUNT is wrong pattern"},
                 {"timeSec", "soon", "TIME is wrong pattern"},
                 {"boardSize", "9x11x1", "BOARD SIZE is wrong pattern"},
                 {"boardSize", "11x9", "BOARD SIZE is wrong pattern"},
                 {"turnCount", "2147483647", "Unable to save : "},
                 {"stageName", "../up", "Unable to save : ../up"}};
    for (const auto& each : CASES) {
        const std::string before = TextOf(each.field);
        Type(each.field, each.text);
        Click("BTN_save");
        EXPECT_TRUE(LastLine().starts_with(each.line)) << LastLine();
        EXPECT_TRUE(IsLogRed());
        Type(each.field, before);
    }
    Click("goal 7/BTN_remove");
    Press(EKey::F5);
    EXPECT_EQ(LastLine(), "Mission type is not defined");
    EXPECT_FALSE(Editor::Menu().IsPlaying() || fs::exists(STAGES));
    EXPECT_EQ(BoardSize::COL_COUNT, 11);

    Level().SetBlockDataAt(20, EBlockType::TRIGGER_BRUMBLE);
    Level().TriggerData.Edit().SetTriggerType(90, ETriggerType::PINK_BLOCK_DEST);
    Type("blockTypes", "301:5:2,1:5:2,999:1,2:2");
    Click("BTN_save");
    EXPECT_EQ(TextOf("blockTypes"), "1:5,301:5:2");
    EXPECT_FALSE(IsLogRed());
}

TEST_F(LevelEditor, OnlyALessonIsConverted)
{
    const std::string file = STAGES + "/lessons/lesson";
    Click("TAB_More");
    for (const auto& [text, isLesson] : {std::pair{"hello", false}, {"{\"id\": 7}", true}}) {
        Disk::Write(file + ".txt", text);
        LookInto(STAGES + "/lessons");
        Click("BTN_convert");
        Click("list/cell");
        Click("BTN_pick");
        EXPECT_EQ(LastLine() == "Tutorial data convert success", isLesson) << LastLine();
        EXPECT_EQ(fs::exists(file + "_compressed.txt"), isLesson);
    }
}

TEST_F(LevelEditor, PageKeysStepThroughTheTableAndThroughAFolder)
{
    Type("loadStage", "2");
    Click("BTN_load_static");
    Press(EKey::PAGE_DOWN);
    Press(EKey::PAGE_DOWN);
    EXPECT_EQ(LastLine(), "Not defined id : STAGE_0");
    Press(EKey::PAGE_UP);
    EXPECT_EQ(TextOf("loadStage"), "2");

    // The bulk save leaves the level alone, and stays in its folder.
    const std::string edited = Written();
    auto& table = Statics::Instance().stage;
    table.Keep([](const auto& row) { return row.number == 1 || row.number == 2 || row.number == 10; });
    StageData level = *StageFileImporter::ImportWithCompressedData(table[10].data);
    level.BoardDatas[0] = EBoardTileType::NOT_EXIST;
    level.BlockDatas[0] = EBlockType::WOOD_LV_1;
    table[10].data = StageFileExporter::ToText(level, true);
    // The table may have the moves that a file lacks.
    level = *StageFileImporter::ImportWithCompressedData(table[2].data);
    level.TurnCount = 0;
    table[2].data = StageFileExporter::ToText(level, true);
    table[2].turn = 20;
    table[9000] = table[1];
    table[9000].id = "../../escaped";
    Click("BTN_save_all");
    Click("BTN_yes");
    RunUntil([] { return IsLogRed() && LastLine() == "Not saved : ../../escaped"; });
    EXPECT_NE(TextOf("LogText").find("Bad levels : STAGE_10"), std::string::npos);
    EXPECT_EQ(Written(), edited);
    EXPECT_FALSE(fs::exists(STAGES + "/escaped.txt"));

    LookInto(STAGES + "/Static/normal");
    Click("BTN_load");
    Click("list/cell");
    Click("BTN_pick");
    for (const char* name : {"2", "10", "10"}) {
        Press(EKey::PAGE_UP);
        EXPECT_EQ(TextOf("stageName"), name);
    }
}

TEST_F(LevelEditor, PlayTestTellsItsEndAndWaits)
{
    const auto play = [&](const char* inGoal, const char* inEnd) {
        Type("goal 7/count", inGoal);
        TogglePlayTest();
        PlayUntil([=] { return TextOf("LogText").find(inEnd) != std::string::npos; });
        EXPECT_TRUE(Editor::Menu().IsPlaying());
    };
    play("1", "STAGE CLEAR");
    TogglePlayTest();
    Type("turnCount", "1");
    play("999", "Mission Fail");
    // Out by the puzzle's own button.
    for (const char* button : {"gear", "_btnEnd"}) {
        Click(button);
        FrameLoop::Steps(40);
    }
    Picture("exit");
    Tap("BTN_quit");
    EXPECT_FALSE(Editor::Menu().IsPlaying());
    EXPECT_NE(TextOf("LogText").find("Stage Failed"), std::string::npos);
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}

TEST_F(LevelEditor, QuestionAboutWhatWasTypedIsAnsweredForNoOtherLevel)
{
    const auto typeRandomBunniesAndPress = [](EKey inKey) {
        Click("randomSetting");
        Shown("randomSetting")->GetComponent<InputField>()->SetText("4");
        Press(inKey);
    };
    Type("loadStage", "2");
    Click("BTN_load_static");
    ChooseBlock(211);
    DoubleClickCell(49);
    Type("existence", "1");

    typeRandomBunniesAndPress(EKey::F5);
    ASSERT_FALSE(Editor::Menu().IsPlaying());
    Click("BTN_no");
    typeRandomBunniesAndPress(EKey::PAGE_UP);
    EXPECT_EQ(TextOf("loadStage"), "3");
    EXPECT_FALSE(Editor::IsAsking());
}

// As on two days, each begun with "New".
TEST_F(LevelEditor, NewLevelsWithoutANumberDontReplaceEachOther)
{
    for (int day = 0; day < 2; ++day) {
        Type("stageName", "");
        Click("BTN_new");
        Click("BTN_yes");
        Click("add goal 1");
        Click("BTN_save");
    }
    // Each in both forms.
    EXPECT_EQ(std::distance(fs::directory_iterator(STAGES), {}), 2 * 2);
}

TEST_F(LevelEditor, TextsThatANewLevelKeepsCountWhenTheyAreConfirmed)
{
    Type("rainyTurn", "10:5");
    Click("BTN_new");
    Click("BTN_yes");
    EXPECT_FALSE(Level().WeatherData->hasRainyTurn());
    for (const char* field : {"rainyTurn", "blockTypes"}) {
        Click(field);
        Press(EKey::ENTER);
    }
    EXPECT_TRUE(Level().WeatherData->hasRainyTurn());
    EXPECT_EQ(Editor::Goals().GetMissionTypeCount(), 1);
}

TEST_F(LevelEditor, BrokenFileGivesARedLineOrALevel)
{
    const std::string path = STAGES + "/broken.txt";
    for (const char* text : {"", "no level", R"({"board_size_h":5,"board_size_v":5})"}) {
        Disk::Write(path, text);
        LoadFile(path);
        EXPECT_TRUE(IsLogRed()) << text;
        EXPECT_EQ(BoardSize::BLOCK_TOTAL, 99);
    }

    // Numbers anywhere in our levels become others.
    Random::Seed(1);
    const std::vector<std::string> numbers = {"-1", "0",   "3",    "21",   "31",   "98",
                                              "99", "313", "1005", "4000", "77777"};
    const auto table = Statics::Instance().stage.All([](auto&) { return true; });
    for (int round = 0; round < Rounds(15, 500); ++round) {
        std::string text = StageFileExporter::ToText(
            *StageFileImporter::ImportWithCompressedData(OneOf(table)->data), false);
        for (int change = 0; change < 12; ++change)
            if (const size_t from = text.find_first_of("0123456789", Random::Int(0, int(text.size())));
                from != text.npos)
                text.replace(from, text.find_first_not_of("0123456789", from) - from, OneOf(numbers));
        Disk::Write(path, text);
        LoadFile(path);
        Editor::Menu().OnPlayBtnClicked();
        FrameLoop::Steps(20);
    }
}

TEST_F(LevelEditor, SurvivesRandomClicksKeysAndTexts)
{
    const std::vector<std::string> texts = {"",           "0",           "1",       "3",   "-1",  "12",
                                            "98",         "99",          "1003",    "x",   ",",   ":",
                                            "12,13,14",   "12,13,24,23", "301:2:1", "1:5", "9:4", "14-25:26",
                                            "2147483647", "0.5",         "9x11",    "가"};
    const std::vector<EKey> keys = {EKey::DIGIT_1, EKey::DIGIT_1,   EKey::DIGIT_2, EKey::DIGIT_5,
                                    EKey::TAB,     EKey::TAB,       EKey::ENTER,   EKey::ESCAPE,
                                    EKey::PAGE_UP, EKey::PAGE_DOWN, EKey::F5,      EKey::F5};
    const std::vector<std::pair<std::string, std::string>> mended = {{"stageMode", "0"},
                                                                     {"tutorialId", "-1"},
                                                                     {"turnCount", "9"},
                                                                     {"timeSec", "9"},
                                                                     {"boardSize", "9x11"}};
    const auto anyShown = []<class T>(std::vector<Ref<T>> inAll) {
        std::erase_if(inAll, [](const auto& each) { return !each->IsActiveAndEnabled(); });
        const SceneObject& one = OneOf(inAll)->sceneObject();
        return one.GetComponentAbove<Canvas>()->PixelsOf(one.rectTransform()).Center();
    };
    Random::Seed(1 + FirstSeed());
    SceneObject& root = Editor::Root().sceneObject();
    for (int step = 0; step < Rounds(400, 10000); ++step) {
        const int cell = Random::Int(0, 99), side = 2 * Random::Int(0, 4), choice = Random::Int(0, 100);
        // The converter writes beside the file that it is given.
        if (Editor::Picker().IsShowing())
            Click("BTN_no_file");
        else if (Editor::IsAsking())
            Click(choice % 2 ? "BTN_yes" : "BTN_no");
        else if (choice < 30)
            ClickAt(anyShown(root.GetComponentsBelow<Button>()));
        else if (choice < 45) {
            ClickAt(anyShown(root.GetComponentsBelow<InputField>()));
            for (const auto& field : root.GetComponentsBelow<InputField>())
                if (field->HasFocus())
                    field->SetText(OneOf(texts));
        } else if (choice < 50)
            Press(OneOf(keys));
        else if (choice < 52)
            ClickAt({float(Random::Int(0, 1136)), float(Random::Int(0, 640))}, choice % 2);
        else if (choice < 55)
            ControlClickCell(cell, choice % 2);
        else if (choice < 60)
            ClickCell(IndexUtil::GetIndexByDirectionIncludingPlant(cell, side));
        else if (choice < 65)
            RightClickCell(cell, side);
        else if (choice < 75)
            Paint({cell, IndexUtil::GetIndexByDirectionIncludingPlant(cell, side), Random::Int(0, 99)});
        else if (choice < 97)
            DoubleClickCell(cell, side);
        else {
            // Else hardly anything would be saved or played.
            for (const auto& [field, text] : mended)
                root.FindAnywhere(field)->GetComponent<InputField>()->SetText(text);
            Editor::Goals().AddData(2, 30);
            Click(choice == 97 ? "Play" : "BTN_save");
            FrameLoop::Steps(15);
        }
    }

    int count = 0;
    for (const auto& file : fs::recursive_directory_iterator(STAGES))
        if (const std::string path = file.path(); file.is_regular_file()) {
            EXPECT_TRUE(
                StageFileImporter::ImportWithData(*Disk::Read(path), path.ends_with("_compressed.txt")))
                << path;
            ++count;
        }
    EXPECT_GT(count, 0);
}
