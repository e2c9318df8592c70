#include "tools/editor/MTPalettes.h"
#include "engine/files/Disk.h"
#include "engine/interface/Label.h"
#include "puzzle/level/StageFileExporter.h"
#include "tools/editor/Editor.h"
#include "tools/editor/FileBrowserHandler.h"
#include "tools/editor/MTLogManager.h"
#include "tools/editor/MTMenuTab.h"
#include "tools/editor/MapToolHandler.h"
#include "tools/editor/board/MTBoardHandler.h"
#include "tools/editor/board/MTCellController.h"
#include "tools/editor/board/MTHiddenObjectController.h"
#include "tools/editor/panels/MTObjectSettingLayer.h"
#include <filesystem>

COMPONENT(MTBoardLayer);
COMPONENT(MTHiddenBoardObjectLayer);
COMPONENT(MTBlockLayer);
COMPONENT(MTObstacleLayer);
COMPONENT(MTGravityLayer);
COMPONENT(MTTriggerLayer);
COMPONENT(MTEtcLayer);
COMPONENT(MTTileDecoLayer);

static void LogChoice(std::string_view inLogged, int inType)
{
    MTLogManager::It().Log(Text::Format("{0}{1}", inLogged, inType));
}

void MTPalette::Select(int inType, std::string_view inLogged)
{
    LogChoice(inLogged, SelectedType = inType);
}

// ---- Ground

void MTBoardLayer::Methods(MethodList& m)
{
    m("OnBoardObjectClicked", &MTBoardLayer::OnBoardObjectClicked);
    m("OnFloatingObjectClicked", &MTBoardLayer::OnFloatingObjectClicked);
    m("OnTileDecoTypeClicked", &MTBoardLayer::OnTileDecoTypeClicked);
}

void MTBoardLayer::OnBoardObjectClicked(int inType)
{
    SelectedFloatingType = SelectedTileDecoType = -1;
    Editor::Menu().SelectedType = EMTMenuType::BOARD;
    Select(inType);
}

void MTBoardLayer::OnFloatingObjectClicked(int inType)
{
    LogChoice("Selected floating object type : ", SelectedFloatingType = inType);
}

void MTBoardLayer::OnTileDecoTypeClicked(int inType)
{
    LogChoice("Selected Tile Deco object type : ", SelectedTileDecoType = inType);
}

std::optional<int> MTBoardLayer::ChosenBy(std::string_view inMethod) const
{
    if (Editor::Menu().SelectedType != EMTMenuType::BOARD)
        return std::nullopt;
    if (inMethod == "OnBoardObjectClicked")
        return SelectedFloatingType < 0 ? std::optional(SelectedType) : std::nullopt;
    return inMethod == "OnFloatingObjectClicked" ? SelectedFloatingType : SelectedTileDecoType;
}

// ---- Hidden objects

void MTHiddenBoardObjectLayer::Fields(FieldList& f)
{
    f("sizes", _buttonTexts)("width", _txtButtonWidth)("height", _txtButtonHeight)("show", _btnShowText);
}

void MTHiddenBoardObjectLayer::Methods(MethodList& m)
{
    m("OnTouchVeskoButton", &MTHiddenBoardObjectLayer::OnTouchVeskoButton);
    m("OnTouchWidthButton", &MTHiddenBoardObjectLayer::OnTouchWidthButton);
    m("OnTouchHeightButton", &MTHiddenBoardObjectLayer::OnTouchHeightButton);
    m("OnShowButtonClicked", &MTHiddenBoardObjectLayer::OnShowButtonClicked);
    m("OpenAutoSettingPanel", &MTHiddenBoardObjectLayer::OpenAutoSettingPanel);
}

void MTHiddenBoardObjectLayer::OnShow()
{
    _activeWidthScroll = _activeHeightScroll = false;
    for (const auto& caption : _buttonTexts)
        caption->SetColor(Editor::WHITE);
    _txtButtonWidth->SetColor(Editor::WHITE);
    _txtButtonHeight->SetColor(Editor::WHITE);
    _btnShowText->SetText("Show");
}

void MTHiddenBoardObjectLayer::OnTouchVeskoButton(int inButton)
{
    Editor::Menu().SelectedType = EMTMenuType::HIDDEN_OBJ;
    SelectedType = EHiddenObjectType::VESKO;
    for (const auto& caption : _buttonTexts)
        caption->SetColor(caption == _buttonTexts.at(inButton) ? Editor::RED : Editor::WHITE);
    _width = MTHiddenObject::SIZES[inButton].x;
    _height = MTHiddenObject::SIZES[inButton].y;
}

void MTHiddenBoardObjectLayer::Switch(int inType, bool& ioIsOn, Label& outCaption)
{
    Editor::Menu().SelectedType = EMTMenuType::HIDDEN_OBJ;
    SelectedType = inType;
    ioIsOn = !ioIsOn;
    outCaption.SetColor(ioIsOn ? Editor::RED : Editor::WHITE);
}

void MTHiddenBoardObjectLayer::OnShowButtonClicked()
{
    const bool shows = _btnShowText->GetText() == "Show";
    MTCellController::SetLayerAlpha(Editor::Cells().BoardCellList(),
                                    shows ? MTHiddenObject::GROUND_ALPHA : 1);
    _btnShowText->SetText(shows ? "Hide" : "Show");
}

void MTHiddenBoardObjectLayer::OpenAutoSettingPanel(int inType)
{
    Editor::Panels().ActivateLayer(EMTObjectSettingType::HIDDEN_OBJ_AUTO, inType);
}

// ---- Blocks, obstacles, gravity and triggers

void MTBlockLayer::Methods(MethodList& m)
{
    m("OnBlockObjectClicked", &MTBlockLayer::OnBlockObjectClicked);
}

void MTBlockLayer::OnShow()
{
    SelectedType = EBlockType::MAP_TOOL_PICKER;
}

void MTObstacleLayer::Methods(MethodList& m)
{
    m("OnObjectClicked", &MTObstacleLayer::OnObjectClicked);
}

void MTGravityLayer::Methods(MethodList& m)
{
    m("OnDirectionClicked", &MTGravityLayer::OnDirectionClicked);
}

void MTGravityLayer::OnDirectionClicked(int inType)
{
    inType == -1 ? Editor::Root().ResetBoard(EMTMenuType::GRAVITY) : Select(inType);
}

void MTTriggerLayer::Methods(MethodList& m)
{
    m("OnTriggerObjectClicked", &MTTriggerLayer::OnTriggerObjectClicked);
}

// ---- The rest

void MTEtcLayer::Methods(MethodList& m)
{
    m("OnDecorationObjectClicked", &MTEtcLayer::OnDecorationObjectClicked);
    m("OnTutoConverterClicked", &MTEtcLayer::OnTutoConverterClicked);
    m("OnRobotCleanerClicked", &MTEtcLayer::OnRobotCleanerClicked);
}

void MTEtcLayer::OnRobotCleanerClicked()
{
    Editor::Panels().ActiveRobotCleanerSettingLayer();
}

static void ConvertTutorial(const std::string& inPath)
{
    const std::string twin = std::filesystem::path(inPath).replace_extension().string() + "_compressed.txt";
    try {
        const Json lesson = Json::Parse(Disk::Read(inPath).value_or(""), inPath);
        if (lesson.IsObject() && Disk::Write(twin, StageFileExporter::Pack(lesson)))
            return MTLogManager::It().Log("Tutorial data convert success");
    } catch (const std::runtime_error& error) {
        MTLogManager::It().LogError(error.what());
    }
    MTLogManager::It().LogError("Unable to convert : " + inPath);
}

void MTEtcLayer::OnTutoConverterClicked()
{
    Editor::Picker().Show({this, [](const std::string& inPath) { ConvertTutorial(inPath); }});
}

void MTTileDecoLayer::Fields(FieldList& f)
{
    f("label", _buttonText);
}

void MTTileDecoLayer::Methods(MethodList& m)
{
    m("OnShowButtonClicked", &MTTileDecoLayer::OnShowButtonClicked);
}

void MTTileDecoLayer::OnShowButtonClicked()
{
    _buttonText->GetText() == "Show" ? ShowEdgeTiles() : HideEdgeTiles();
}

void MTTileDecoLayer::ShowEdgeTiles()
{
    InGameBGPainter& painter = *Editor::Board().sceneObject().GetComponentBelow<InGameBGPainter>();
    painter.Init();
    _edgeTileMaker.Init(painter);
    _buttonText->SetText("Hide");
}

void MTTileDecoLayer::HideEdgeTiles()
{
    _edgeTileMaker.Clear();
    _buttonText->SetText("Show");
}
