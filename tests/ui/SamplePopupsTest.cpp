/*
 * Shows two sample popups above a village and saves a picture of each at three screen sizes, then
 * drags the friends list and saves it once more. The rows are filled from their number alone, so
 * that pictures come out alike on every run. Beyond the pictures, the test expects that nothing
 * was logged.
 */
#include "../engine/draw/TestPicture.h"
#include "engine/Template.h"
#include "engine/input/Input.h"
#include "engine/interface/Label.h"
#include "ui/GaugeBar.h"
#include "ui/MRVBaseTableView.h"
#include "ui/MRVBitmapFont.h"
#include "ui/PopupManager.h"

namespace {
constexpr int ROWS = 10000;

class SampleRow : public MRVVerticalTableViewCell {
public:
    // Sets every changing part anew, so a cell used for another row before keeps nothing of it.
    void Show(int inNumber)
    {
        constexpr struct {
            const char *sprite, *text, *shadow;
            bool isUsable;
        } BUTTONS[] = {{"green", "Send", "#2f8427", true},   {"blue", "Ask", "#2675b5", true},
                       {"orange", "Visit", "#c4640a", true}, {"green", "Sent", "#2f8427", false},
                       {"red", "Block", "#b02f42", true},    {"grey", "Later", "#94876e", true}};
        // The six buttons repeat: row 7 gets 7 % 6 = 1, the blue "Ask".
        const auto& button = BUTTONS[inNumber % std::size(BUTTONS)];
        const auto at = [this](std::string_view inPath) { return sceneObject().Find(inPath); };
        at("name")->GetComponent<Label>()->SetText("Friend " + std::to_string(inNumber + 1));
        at("number")->GetComponent<MRVBitmapFont>()->SetText(inNumber % 4 ? std::to_string(inNumber % 4)
                                                                          : "f");
        // Spreads the gauges over 0 to 0.99: row 5 gives 185 % 100 = 85, so 0.85 and "85%".
        const float part = float(inNumber * 37 % 100) / 100;
        at("gauge")->GetComponent<GaugeBar>()->SetGauge(part, false, std::to_string(int(part * 100)) + "%");
        at("button")->GetComponent<Image>()->SetSprite(
            Sprite::Load("Sprites/Interface/small_" + std::string(button.sprite)));
        at("button")->GetComponent<Button>()->SetInteractable(button.isUsable);
        const auto label = at("button/label")->GetComponent<Label>();
        label->SetText(button.text);
        // Only the shadow colour changes; the rest of the style goes back as it was.
        TextStyle style = label->Style();
        TextForm<Color>::Read(button.shadow, style.shadowColor);
        label->SetStyle(style);
    }
};

class SampleList : public MRVVerticalTableView {
    void ResetCell(int, int, MRVBaseTableViewCell& inCell) override
    {
        // The cast holds only as long as the list's cells are SampleRow components.
        static_cast<SampleRow&>(inCell).Show(inCell.cellIndex);
    }
};

class PopupSampleStage : public MrvPopup {};
class PopupSampleFriends : public MrvPopup {
    void PrevOpen() override
    {
        MrvPopup::PrevOpen();
        const auto list = sceneObject().GetComponentBelow<SampleList>();
        list->SetTotalCellCount(ROWS);
        list->Refresh();
    }
};

COMPONENT(SampleRow);
COMPONENT(SampleList);
POPUP(PopupSampleStage, .local_path = "Prefabs/Sample/PopupSampleStage");
// Loaded without blocking, so it isn't on the stack right after Show; the frames stepped before
// the first picture give it time.
POPUP(PopupSampleFriends, .local_path = "Prefabs/Sample/PopupSampleFriends", .sync = false);

/// Two popups that have all widgets, over the town.
class SamplePopups : public TestPicture {
protected:
    SamplePopups()
    {
        camera.SetOrthographicSize(320);
        Clock::FixDelta(1 / 60.0f);
        Template::Instantiate("Prefabs/Title/Village", object);
    }

    static void SaveAtEveryShape(const std::string& inName)
    {
        constexpr struct {
            const char* name;
            int width, height;
        } SCREENS[] = {{"4x3", 1024, 768}, {"16x9", 1136, 640}, {"20x9", 1600, 720}};
        for (const auto& screen : SCREENS) {
            Screen::SetSize(screen.width, screen.height);
            // At 1/60 a frame this is half a second for the popup to settle in the new size.
            FrameLoop::Steps(30);
            Save(inName + "-" + screen.name);
        }
    }

    PopupManager& stack = object.AddComponent<PopupManager>();
};
} // namespace

TEST_F(SamplePopups, ShowAllWidgets)
{
    const HeardLog log;
    stack.Show<PopupSampleStage>();
    SaveAtEveryShape("popup-stage");
    stack.topPopup()->Close();
    FrameLoop::Steps(30);
    stack.Show<PopupSampleFriends>();
    SaveAtEveryShape("popup-friends");
    Screen::SetSize(1136, 640);
    FrameLoop::Steps(2);
    Input::Press({500, 250});
    // Drags from y 250 to 450 in ten moves of 20, a frame apart, so that the list sees a movement
    // and not a jump.
    for (int i = 1; i <= 10; ++i) {
        FrameLoop::Step();
        Input::Move({500, 250.0f + 20 * i});
    }
    FrameLoop::Step();
    // Pressed while the drag is still held, so the picture shows both.
    Input::Press({790, 68}, 1);
    FrameLoop::Steps(8);
    Save("popup-friends-scrolled");
    Input::CancelAll();
    EXPECT_EQ(log.Lines(), std::vector<std::string>());
}
