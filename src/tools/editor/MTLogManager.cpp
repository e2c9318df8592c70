#include "tools/editor/MTLogManager.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/interface/Label.h"
#include "engine/interface/ScrollView.h"
#include "puzzle/rules/EditorMessages.h"
#include "tools/editor/Editor.h"

namespace {
constexpr int BLINKS = 3;
/// The oldest lines beyond so many bytes go: the whole text is set anew for each line.
constexpr size_t MOST_BYTES = 8000;

template <class T> void Blink(T& inTarget, int inCount, float inSeconds)
{
    if (inCount > 0)
        Tween::Fade(inTarget, 0.5f, inSeconds).Yoyo(2 * inCount);
}

/// The log's scroll view stands on its head, so that its top end is the last line.
class MTUpsideDownWheel : public Component, public WheelListener {
    void OnWheel(float inSteps) override { sceneObject().GetComponentAbove<ScrollView>()->OnWheel(-inSteps); }
};
} // namespace

COMPONENT(MTLogTool);
COMPONENT(MTUpsideDownWheel);

MTLogManager& MTLogManager::It()
{
    static MTLogManager manager;
    return manager;
}

void MTLogManager::Log(std::string_view inText)
{
    Log(inText, Editor::WHITE, 0);
}

void MTLogManager::LogWarning(std::string_view inText)
{
    Log(inText, Editor::YELLOW, BLINKS);
}

void MTLogManager::LogError(std::string_view inText)
{
    Log(inText, Editor::RED, BLINKS);
}

void MTLogManager::Log(std::string_view inText, Color inColor, int inFlickerCount)
{
    // Panels save once more when the scene ends.
    if (!_logBox)
        return;
    Tween::KillAll(*_logBox);
    std::string text = _logBox->GetText();
    if (text.size() > MOST_BYTES)
        text.erase(0, text.find('\n', text.size() - MOST_BYTES));
    _logBox->SetText(Text::Format("{0}\n{1}", text, inText));
    _logBox->SetColor({inColor.r, inColor.g, inColor.b, 1});
    Flicker(inFlickerCount);
    if (LogTool)
        LogTool->SetTableViewLastLine();
}

void MTLogManager::Clear()
{
    if (!_logBox)
        return;
    Tween::KillAll(*_logBox);
    _logBox->SetText("");
    _logBox->SetColor(Editor::WHITE);
    if (LogTool)
        LogTool->SetTableViewLastLine();
}

void MTLogManager::Flicker(int inRemainFlickeringCount)
{
    Blink(*_logBox, inRemainFlickeringCount, 0.3f);
}

void MTLogManager::Flicker(SpriteRenderer& inTarget, int inCount, float inTime)
{
    Blink(inTarget, inCount, inTime);
}

// ---- Its panel

void MTLogTool::Fields(FieldList& f)
{
    f("cleaners", _robotCleanerCreatedCount)("view", _tableView);
}

void MTLogTool::Methods(MethodList& m)
{
    m("OnLogClearButtonClicked", &MTLogTool::OnLogClearButtonClicked);
}

void MTLogTool::OnStart()
{
    MTLogManager::It().LogTool = this;
    Messages<MessageEditorLog>().Add(this, [](const MessageEditorLog& inLine) {
        inLine.isError ? MTLogManager::It().LogError(inLine.text) : MTLogManager::It().Log(inLine.text);
    });
    Messages<MessageCleanerCreated>().Add(
        this, [this](const MessageCleanerCreated& inMade) { SetRobotCleanerCreatedCount(inMade.count); });
}

void MTLogTool::Clear()
{
    MTLogManager::It().Clear();
    ClearRobotCleanerCreatedCount();
}

void MTLogTool::OnLogClearButtonClicked()
{
    MTLogManager::It().Clear();
}

void MTLogTool::SetRobotCleanerCreatedCount(int inCount)
{
    _robotCleanerCreatedCount->SetText(std::to_string(inCount));
}

void MTLogTool::ClearRobotCleanerCreatedCount()
{
    _robotCleanerCreatedCount->SetText("");
}

void MTLogTool::SetTableViewLastLine()
{
    RectTransform& content = _tableView->Content();
    content.SetSize({content.Size().x, content.sceneObject().GetComponentBelow<Label>()->PreferredHeight()});
    _tableView->SetNormalizedPosition({0, 1});
}
