/*
 * Works the editor through its own screen: an element's path or a board cell is turned into a
 * pixel, and mouse and key input goes there with frames stepped in between, so that the editor can
 * react. Element and cell clicks end in ClickAt and key strokes in Press, while Paint and Type
 * feed Input themselves where a press has to last or letters have to arrive. The constructor waits
 * for Editor::Root() to be ready, because element searches start from it. The results are read
 * back as label texts, a colour or the stage file's text.
 */
#include "tools/editor/PlayedEditor.h"
#include "base/StackTrace.h"
#include "engine/interface/InputField.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/level/StageFileExporter.h"
#include "puzzle/rules/MissionManager.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MapToolHandler.h"

PlayedEditor::PlayedEditor()
{
    // Added before the scene loads, so that an exception logged during loading fails the test too.
    Log::Stream().Add(&log, [](ELogType inType, std::string_view inText, const StackTrace& inCalls) {
        EXPECT_NE(inType, ELogType::EXCEPTION) << inText << "\n" << inCalls.Text();
    });
    Scenes::Load(ResourceName::SCENE_MAPTOOL);
    FrameLoop::Step();
    RunUntil([] { return Editor::Root().IsReady(); });
    FrameLoop::Steps(3);
}

PlayedEditor::~PlayedEditor()
{
    Input::CancelAll();
    InGameManagerHandler::Clear(false);
    Scenes::Load(ResourceName::SCENE_LOADING);
    FrameLoop::Step();
    // This flag and the stage id outlive the object, so the next test would start with them.
    GameConfig::INGAME_MAP_EDITOR = false;
    MissionManager::It().StageId.clear();
}

// ---- Around the board

Ref<SceneObject> PlayedEditor::Shown(std::string_view inPath)
{
    Ref<SceneObject> found = Editor::Root().sceneObject();
    // Each part searches below the match before it: "goal 7/count" finds "goal 7" under the root,
    // then "count" under that. A part without a match leaves null, and the parts after it are
    // skipped.
    for (const std::string& name : Text::Split(inPath, '/'))
        if (const Ref<SceneObject> above = std::exchange(found, nullptr))
            above->ForEachBelow([&](SceneObject& inObject) {
                if (!found && inObject.IsActive() && inObject.Name() == name)
                    found = inObject;
            });
    return found;
}

void PlayedEditor::Click(std::string_view inPath)
{
    const auto target = Shown(inPath);
    ASSERT_TRUE(target) << inPath << " isn't shown";
    ClickAt(target->GetComponentAbove<Canvas>()->PixelsOf(target->rectTransform()).Center());
    FrameLoop::Steps(2);
}

void PlayedEditor::Type(std::string_view inField, std::string_view inText)
{
    Click(inField);
    const auto field = Shown(inField)->GetComponent<InputField>();
    ASSERT_TRUE(field->HasFocus()) << inField;
    // For an empty text the field first gets one blank, so that Backspace has something to delete
    // and the change comes from a key.
    field->SetTextSilently(inText.empty() ? " " : "");
    field->SetCaret(1);
    if (inText.empty())
        Press(EKey::BACKSPACE);
    // Goes byte by byte, so the text has to be of single-byte characters.
    for (const char letter : inText)
        Input::Type({&letter, 1});
    FrameLoop::Step();
    Press(EKey::ENTER);
}

std::string PlayedEditor::TextOf(std::string_view inPath)
{
    const auto field = Shown(inPath)->GetComponent<InputField>();
    return field ? field->GetText() : Shown(inPath)->GetComponentBelow<Label>()->GetText();
}

void PlayedEditor::Press(EKey inKey)
{
    Input::PressKey(inKey);
    FrameLoop::Step();
    Input::ReleaseKey(inKey);
    FrameLoop::Step();
}

void PlayedEditor::Choose(std::string_view inTab, std::string_view inMethod, int inType)
{
    // The tab comes first, since Shown finds active elements only. Choose("Blocks",
    // "OnBlockObjectClicked", 3) clicks "TAB_Blocks", then "OnBlockObjectClicked 3".
    Click(Text::Format("TAB_{0}", inTab));
    Click(Text::Format("{0} {1}", inMethod, inType));
}

// ---- On the board

Vec2 PlayedEditor::PixelOf(int inIndex, int inSide)
{
    // Halving maps sides 0 to 7 onto four offsets: 2 and 3 both give {25, 0}. NONE has to be
    // sorted out before it is used as an index.
    constexpr Vec2 TOWARDS[] = {{0, 25}, {25, 0}, {0, -25}, {-25, 0}};
    const Vec2 offset = inSide == EDirection::NONE ? Vec2() : TOWARDS[inSide / 2];
    return Camera::Main()->WorldToScreen(Coordinate::ToBlockPositionIncludingPlant(inIndex) + offset).XY();
}

void PlayedEditor::Rest()
{
    const float usual = Clock::FixedDelta();
    // Four frames of 0.1 make 0.4 seconds, whatever the usual delta is.
    Clock::FixDelta(0.1f);
    FrameLoop::Steps(4);
    Clock::FixDelta(usual);
}

void PlayedEditor::ClickAt(Vec2 inPixel, bool isLeft)
{
    if (!isLeft) {
        Input::Move(inPixel);
        return Press(EKey::MOUSE_RIGHT);
    }
    Input::Press(inPixel);
    FrameLoop::Step();
    Input::Release();
    FrameLoop::Step();
}

void PlayedEditor::ClickCell(int inIndex, int inSide)
{
    Rest();
    ClickAt(PixelOf(inIndex, inSide));
}

void PlayedEditor::RightClickCell(int inIndex, int inSide)
{
    Rest();
    ClickAt(PixelOf(inIndex, inSide), false);
}

void PlayedEditor::DoubleClickCell(int inIndex, int inSide)
{
    ClickCell(inIndex, inSide);
    // Without Rest in between, so that the two clicks stay close enough to be a pair.
    ClickAt(PixelOf(inIndex, inSide));
    FrameLoop::Steps(2);
}

void PlayedEditor::ControlClickCell(int inIndex, bool isLeft)
{
    Input::PressKey(EKey::LEFT_CONTROL);
    isLeft ? ClickCell(inIndex) : RightClickCell(inIndex);
    Input::ReleaseKey(EKey::LEFT_CONTROL);
    FrameLoop::Step();
}

void PlayedEditor::Paint(const std::vector<int>& inIndice)
{
    Rest();
    // The list can't be empty, as front() is read. A frame after each move lets the editor see
    // every cell on the way.
    Input::Press(PixelOf(inIndice.front()));
    FrameLoop::Step();
    for (const int index : inIndice) {
        Input::Move(PixelOf(index));
        FrameLoop::Step();
    }
    Input::Release();
    FrameLoop::Step();
}

// ---- What comes of it

std::string PlayedEditor::LastLine()
{
    const std::string text = TextOf("LogText");
    // Without a line break rfind gives npos, and npos + 1 wraps to 0: the whole text is the last
    // line.
    return text.substr(text.rfind('\n') + 1);
}

bool PlayedEditor::IsLogRed()
{
    return Shown("LogText")->GetComponent<Label>()->GetColor().g == Editor::RED.g;
}

void PlayedEditor::TogglePlayTest()
{
    Press(EKey::F5);
    FrameLoop::Steps(30);
}

std::string PlayedEditor::Written()
{
    return StageFileExporter::ToText(Level(), false);
}

void PlayedEditor::Picture(const std::string& inName)
{
    const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures";
    std::filesystem::create_directories(folder);
    FrameLoop::Steps(10);
    Screen::SavePicture((folder / ("editor-" + inName + ".png")).string());
}
