#include "tools/editor/MTMenuTab.h"
#include "engine/interface/Canvas.h"
#include "foundation/GameServices.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageFileHandler.h"
#include "puzzle/objects/LevelCheck.h"
#include "puzzle/rules/EditorMessages.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "puzzle/testing/TestManager.h"
#include "server/data/statics/Statics.h"
#include "tools/editor/Editor.h"
#include "tools/editor/FileBrowserHandler.h"
#include "tools/editor/MTField.h"
#include "tools/editor/MTLogManager.h"
#include "tools/editor/MTPopupLayer.h"
#include "tools/editor/MapToolHandler.h"
#include "tools/editor/board/MTBoardHandler.h"
#include "tools/editor/board/MTCellController.h"
#include "tools/editor/panels/MTObjectSettingLayer.h"
#include "tools/editor/panels/MTSettingLayer.h"
#include "tools/editor/panels/MTTestPanels.h"
#include "ui/PopupManager.h"
#include <filesystem>

COMPONENT(MTMenuTab);

namespace {
MTSettingLayer& Settings()
{
    return *MTLayerManager::It().MTSettingLayer;
}

/// Reading a level gives the board its size, and the editor has only one.
void RestoreBoardSize()
{
    BoardSize::Set(ROW_COUNT, COLUMN_COUNT);
}

int NumberOfStage(const std::string& inId)
{
    return Text::ToInt(Text::Replace(inId, ResourceName::STAGE_PREFIX, "")).value_or(0);
}

/// In both forms. Nothing when its id is no name for a file, its level is damaged, or the disk refuses.
std::optional<StageData> SaveRow(const ServerStatics::Stage& inRow)
{
    const std::string folder = StageFileHandler::GetFilePath("Static");
    std::error_code error;
    for (const char* kind : {"/normal", "/test"})
        std::filesystem::create_directories(folder + kind, error);
    if (!StageFileHandler::IsFileName(inRow.id))
        return std::nullopt;
    const std::string path = inRow.id.find(ResourceName::STAGE_PREFIX) != std::string::npos
                                 ? Text::Format("{0}/normal/{1}", folder, NumberOfStage(inRow.id))
                                 : Text::Format("{0}/test/{1}", folder, inRow.id);
    auto level = StageFileHandler::ReadFileByData(inRow.data, true);
    if (level && StageFileHandler::WriteFile(*level, path).empty())
        level.reset();
    RestoreBoardSize();
    return level;
}

/// Tells the log what would be taken out of it when it is played, and what nobody could do then.
bool CheckLevel(StageData inLevel)
{
    const bool isWhole = LevelCheck::Mend(inLevel);
    return LevelCheck::CanBeWon(inLevel) && isWhole;
}
} // namespace

void MTMenuTab::Fields(FieldList& f)
{
    f("layers", _layers)("tab_marks", _tabMarks)("load_stage", _ifLoadStage)("play_label", _playLabel);
    f("while_editing", _whileEditing)("while_playing", _whilePlaying);
}

void MTMenuTab::Methods(MethodList& m)
{
    m("OnTabClicked", &MTMenuTab::OnTabClicked)("OnNewBtnClicked", &MTMenuTab::OnNewBtnClicked);
    m("OnLoadBtnClicked", &MTMenuTab::OnLoadBtnClicked);
    m("OnIFLoadStageChanged", &MTMenuTab::OnIFLoadStageChanged);
    m("OnLoadStaticBtnClicked", &MTMenuTab::OnLoadStaticBtnClicked);
    m("OnLoadPrevStageBtnClicked", &MTMenuTab::OnLoadPrevStageBtnClicked);
    m("OnLoadNextStageBtnClicked", &MTMenuTab::OnLoadNextStageBtnClicked);
    m("OnSaveDataBtnClicked", &MTMenuTab::OnSaveDataBtnClicked);
    m("OnSaveAllStaticMapClicked", &MTMenuTab::OnSaveAllStaticMapClicked);
    m("OnPlayBtnClicked", &MTMenuTab::OnPlayBtnClicked);
}

void MTMenuTab::OnCreate()
{
    Messages<MessagePlayTestLeft>().Add(this, [this](const MessagePlayTestLeft&) {
        if (IsPlaying())
            OnPlayBtnClicked();
    });
}

// ---- Modes

void MTMenuTab::OnTabClicked(int inMode)
{
    using namespace EMTMenuType;
    if (std::exchange(SelectedType, inMode) == inMode)
        return;
    for (const auto& layer : _layers)
        layer->SetActive(false);
    Editor::Panels().ActivateLayer(inMode == SETTING   ? EMTObjectSettingType::MISSION_TYPE_SETTING
                                   : inMode == GRAVITY ? EMTObjectSettingType::GRAVITY_EFFECT
                                                       : EMTObjectSettingType::DEFAULT);
    if (Editor::Board().sceneObject().IsActive())
        Editor::Cells().SetLayerVisible(inMode);
    if (const auto layer = GetActiveLayer(); layer && inMode != HIDDEN_OBJ)
        layer->SetActive(true);
    _layers[HIDDEN_OBJ]->SetActive(inMode == BOARD);
    for (int mode = 0; mode < std::ssize(_tabMarks); ++mode)
        _tabMarks[mode]->SetActive(mode == inMode);
}

Ref<SceneObject> MTMenuTab::GetActiveLayer() const
{
    return size_t(SelectedType) < _layers.size() ? _layers[SelectedType] : nullptr;
}

// ---- New, and loading

void MTMenuTab::ClearPuzzle()
{
    MTField::EndEditing();
    // What was typed may have raised a question about the level that goes.
    Editor::Questions().Clear();
    if (IsPlaying())
        StopPlayTest();
    else
        InGameManagerHandler::Clear(false);
}

void MTMenuTab::OnNewBtnClicked()
{
    ClearPuzzle();
    Editor::Questions().OpenTwoButtonPopup("Do you really want to create new map?",
                                           {this, [this](bool isYes) {
                                                if (isYes)
                                                    CreateNewMap();
                                            }});
}

void MTMenuTab::CreateNewMap()
{
    Editor::Root().Reset();
    Editor::Root().UpdateBoard();
    InputField& name = *Settings().stageName;
    const int number = Text::ToInt(name.GetText()).value_or(INT32_MAX);
    const bool isFree = number < INT32_MAX && !StageFileHandler::FileExist(number + 1);
    // A second "-1" would replace the first one. Without a name the level gets the time as its name.
    name.SetTextSilently(isFree ? std::to_string(number + 1) : StageFileHandler::FileExist(-1) ? "" : "-1");
    for (const auto& field : Settings().sceneObject().GetComponentsBelow<MTField>())
        field->MarkChanged();
}

void MTMenuTab::OnLoadBtnClicked()
{
    _stageIdLoadedFromStatic = -1;
    if (!std::exchange(_ifLoadStageValueChanged, false))
        return Editor::Picker().Show({this, &MTMenuTab::LoadFileByFullPath});
    const std::string path = Editor::Picker().HasFileInCurrentDirectory(_ifLoadStage->GetText() + ".txt");
    if (!path.empty())
        LoadFileByFullPath(path);
}

void MTMenuTab::OnLoadStaticBtnClicked()
{
    const std::string text = _ifLoadStage->GetText();
    const auto number = Text::ToInt(text);
    _stageIdLoadedFromStatic = NumberOfStage(text);
    LoadStageOnStatic(number ? ResourceName::STAGE_PREFIX + std::to_string(*number) : text);
}

void MTMenuTab::StepBy(int inStep)
{
    const int before = _stageIdLoadedFromStatic;
    if (before < 0) {
        FileBrowserHandler& picker = Editor::Picker();
        if (const auto path = inStep < 0 ? picker.GetPreviousFilePath() : picker.GetNextFilePath();
            !path.empty())
            LoadFileByFullPath(path);
    } else if (before + inStep >= 0) {
        _stageIdLoadedFromStatic += inStep;
        if (!LoadStageOnStatic(ResourceName::STAGE_PREFIX + std::to_string(_stageIdLoadedFromStatic)))
            _stageIdLoadedFromStatic = before;
    }
}

void MTMenuTab::LoadFileByFullPath(const std::string& inPath)
{
    Load([&] { return StageFileHandler::ReadFileByFullPath(inPath); });
}

bool MTMenuTab::LoadStageOnStatic(const std::string& inId)
{
    const auto* row = ServerStatics::Stage::GetById(inId);
    if (row) {
        LoadStageByData(row->data, true);
    } else {
        _stageIdLoadedFromStatic = -1;
        MTLogManager::It().LogError("Not defined id : " + inId);
    }
    return row;
}

void MTMenuTab::LoadStageByData(const std::string& inData, bool isCompressed)
{
    Load([&] { return StageFileHandler::ReadFileByData(inData, isCompressed); });
    _ifLoadStage->SetTextSilently(std::to_string(_stageIdLoadedFromStatic));
}

void MTMenuTab::Load(const std::function<std::optional<StageData>()>& inRead)
{
    ClearPuzzle();
    _ifLoadStageValueChanged = false;
    Editor::Root().Reset();
    auto level = inRead();
    const int columns = BoardSize::COL_COUNT, rows = BoardSize::ROW_COUNT;
    RestoreBoardSize();
    if (!level) {
        MTLogManager::It().LogError("This is no level, or a damaged one");
    } else if (columns != COLUMN_COUNT || rows != ROW_COUNT) {
        MTLogManager::It().LogError(
            Text::Format("This level is {0} by {1}, not {2} by {3}", columns, rows, COLUMN_COUNT, ROW_COUNT));
    } else {
        Editor::Level() = std::move(*level);
        Settings().InitDataWithStageData();
    }
    Editor::Root().UpdateBoard();
}

// ---- Saving

void MTMenuTab::OnSaveDataBtnClicked()
{
    if (IsPlaying())
        StopPlayTest();
    if (!Settings().SaveSetting())
        return;
    const std::string path = StageFileHandler::WriteFile(Editor::Level());
    if (path.empty())
        return MTLogManager::It().LogError("Unable to save : " + Editor::Level().StageName);
    MTLogManager::It().Log(path);
    Editor::Board().Warps().NameLoneEnds();
    CheckLevel(Editor::Level());
}

void MTMenuTab::OnSaveAllStaticMapClicked()
{
    Editor::Questions().OpenTwoButtonPopup("Save all files on static",
                                           {this, [this](bool isYes) {
                                                if (isYes)
                                                    StartRoutine(Co_SaveAllStaticMap());
                                            }});
}

// What is wrong is told once more at the end, for the log has only the colour of its last line.
Routine MTMenuTab::Co_SaveAllStaticMap()
{
    const auto table = Statics::Instance().stage;
    MTLogManager& log = MTLogManager::It();
    size_t count = 0;
    std::string failed, bad;
    for (const auto& [number, row] : table) {
        if (auto level = SaveRow(row)) {
            // In the game the table's moves come before the file's.
            if (row.turn > 0)
                level->TurnCount = row.turn;
            log.Log(Text::Format("{0} : {1}", ++count, table.size()));
            if (!CheckLevel(*level))
                MTText::Append(bad, row.id);
        } else {
            log.LogError("Unable to save : " + row.id);
            MTText::Append(failed, row.id);
        }
        co_await NextFrame{};
    }
    if (!bad.empty())
        log.LogError("Bad levels : " + bad);
    if (!failed.empty())
        log.LogError("Not saved : " + failed);
}

// ---- The play test

void MTMenuTab::OnPlayBtnClicked()
{
    // During a play test nothing is saved: the settings can't change then, and what has become of the played
    // copy must not keep the test from stopping.
    if (!IsPlaying() && !Settings().SaveSetting())
        return;
    MTLogManager::It().Log("");
    TestManager::It().Clear();
    IsPlaying() ? StopPlayTest() : StartPlayTest();
}

void MTMenuTab::StartPlayTest()
{
    _edited = Editor::Level();
    ShowPlayTest();
    MTLogManager::It().LogTool->Clear();
    // Whatever a preview has left, and the items that were chosen since the last run.
    InGameManagerHandler::Clear(false);
    InGame& puzzle = Editor::Root().Puzzle();
    puzzle.sceneObject().Find("InGameUI")->SetActive(true);
    // The buttons of the puzzle wait for the board.
    puzzle.Init({&puzzle, [&puzzle] {
                     puzzle.sceneObject().Find("InGameUI/Canvas")->GetComponent<Canvas>()->SetTakesHits(true);
                     puzzle.ProcessInitialStep();
                 }});
    // Tells the log what can't be won. What the puzzle takes out of the level it tells by itself.
    Editor::Board().Warps().NameLoneEnds();
    LevelCheck::CanBeWon(Editor::Level());
}

void MTMenuTab::StopPlayTest()
{
    InGameManagerHandler::Clear(false);
    PopupManager::Instance().Clear();
    Services.ShowLoading(false);
    sceneObject().GetComponentBelow<MTTestUIForMaptool>()->Clear();
    Editor::Root().RenewPuzzle();
    Editor::Level() = *std::exchange(_edited, std::nullopt);
    ShowPlayTest();
}

// The panels only fade: some would save if they were hidden.
void MTMenuTab::ShowPlayTest()
{
    MTBoardHandler& board = Editor::Board();
    board.sceneObject().SetActive(!IsPlaying());
    board.SetEnabled(!IsPlaying());
    _playLabel->SetText(IsPlaying() ? "Stop (F5)" : "Play (F5)");
    _whileEditing->SetAlpha(IsPlaying() ? 0 : 1);
    _whileEditing->SetTakesHits(!IsPlaying());
    _whilePlaying->SetActive(IsPlaying());
}
