#include "engine/interface/Pointers.h"
#include "TestCanvas.h"
#include "engine/interface/Button.h"
#include "engine/interface/Toggle.h"

namespace {
/// Writes down what it hears.
class Ear : public Component,
            public PressListener,
            public ClickListener,
            public ButtonListener,
            public ToggleListener {
public:
    void OnPointerDown(const Pointer&) override { heard += "down "; }
    void OnPointerUp(const Pointer&) override { heard += "up "; }
    void OnPointerClick(const Pointer&) override { heard += "click "; }
    void OnButtonEvent(Ref<Button> inButton) override { heard += inButton->Name() + " "; }
    void OnToggleEvent(Ref<Toggle> inToggle) override
    {
        heard += inToggle->Name() + (inToggle->IsOn() ? "+ " : "- ");
    }

    std::string heard;
};
class DragEar : public Component, public DragListener, public DropListener {
public:
    void OnBeginDrag(const Pointer&) override { heard += "begin "; }
    void OnDrag(const Pointer&) override { heard += "drag "; }
    void OnEndDrag(const Pointer&) override { heard += "end "; }
    void OnDrop(const Pointer&) override { heard += "drop "; }

    std::string heard;
};
class Wheel : public Component {
public:
    void OnSpin() { ++spins; }
    void Methods(MethodList& m) override { m("OnSpin", &Wheel::OnSpin)("SpinBy", &Wheel::SpinBy); }
    void SpinBy(int inTurns) { spins += inTurns; }
    int spins = 0;
};

class PointersTest : public TestCanvas {
protected:
    static std::string Take(std::string& outHeard) { return std::exchange(outHeard, ""); }
};
} // namespace

TEST_F(PointersTest, EveryListenerOfTheTouchedObjectHears)
{
    SceneObject& element = Add("element", {0, 0, 100, 100});
    Ear &first = element.AddComponent<Ear>(), &second = element.AddComponent<Ear>();
    Add("picture", {-50, -50, 50, 50}, element);
    Press({10, 10});
    EXPECT_EQ(Pointers::ObjectUnder(0)->Name(), "picture") << "the object above it hears for it";
    EXPECT_EQ(Take(first.heard), "down ");
    Release();
    EXPECT_EQ(Take(first.heard), "up click ");
    EXPECT_EQ(Take(second.heard), "down up click ");

    Press({10, 10});
    Move({300, 0});
    Release();
    EXPECT_EQ(Take(first.heard), "down up ") << "let go beside it";
    Press({300, 0});
    EXPECT_FALSE(Pointers::ObjectUnder(0)) << "a finger on the world";
}

// A list under the finger takes the press from the button in it as soon as the finger moves.
TEST_F(PointersTest, APressThatBecomesADragIsNoClick)
{
    SceneObject& list = Add("list", {0, 0, 300, 300});
    DragEar& dragged = list.AddComponent<DragEar>();
    SceneObject& item = Add("item", {-150, -150, 100, 100}, list);
    Ear& pressed = item.AddComponent<Ear>();
    DragEar& dropped = Add("place", {50, 50, 100, 100}, list).AddComponent<DragEar>();

    Press({10, 10});
    Move({15, 10});
    EXPECT_EQ(Take(dragged.heard), "") << "below the threshold";
    Move({40, 10});
    EXPECT_EQ(Take(dragged.heard), "begin drag ");
    EXPECT_EQ(Take(pressed.heard), "down up ");
    Move({210, 210});
    Release();
    EXPECT_EQ(Take(dragged.heard), "drag end ");
    EXPECT_EQ(Take(dropped.heard), "drop ");
    EXPECT_EQ(Take(pressed.heard), "");
}

TEST_F(PointersTest, ButtonsTellTheNearestListenerWhenTheFingerHasGone)
{
    Ear& far = canvas.sceneObject().AddComponent<Ear>();
    SceneObject& panel = Add("panel", {0, 0, 300, 300});
    SceneObject& element = Add("BTN_play", {-150, -150, 100, 100}, panel);
    Button& button = element.AddComponent<Button>();
    bool wasTouching = true;
    button.Clicked.Add(&button, [&] { wasTouching = Input::Touches()[0].IsDown(); });
    Tap({10, 10});
    EXPECT_EQ(Take(far.heard), "BTN_play ");
    EXPECT_FALSE(wasTouching) << "handlers ask whether any finger is still down";

    Ear& near = panel.AddComponent<Ear>();
    Tap({10, 10});
    EXPECT_EQ(Take(near.heard), "BTN_play ");
    EXPECT_EQ(Take(far.heard), "");

    auto& group = panel.AddComponent<CanvasGroup>();
    group.SetInteractable(false);
    Tap({10, 10});
    group.SetInteractable(true);
    button.SetInteractable(false);
    Tap({10, 10});
    EXPECT_EQ(Take(near.heard), "");
}

TEST_F(PointersTest, AButtonCallsAMethodByNameAndReportsOneThatIsMissing)
{
    Wheel& wheel = canvas.sceneObject().AddComponent<Wheel>();
    const auto makeButton = [&](const char* inCalls, const char* inValue = "") {
        SceneObject& element = Add("BTN", {0, 0, 100, 100});
        element.SetActive(false);
        Button& button = element.AddComponent<Button>();
        ForEachField(button, [&](std::string_view inName, const FieldType& inType, void* inField) {
            if (inName == "calls")
                inType.readText(inField, inCalls);
            if (inName == "value")
                inType.readText(inField, inValue);
        });
        element.SetActive(true);
    };
    makeButton("OnSpin");
    Tap({10, 10});
    EXPECT_EQ(wheel.spins, 1);
    makeButton("SpinBy", "3");
    Tap({10, 10});
    EXPECT_EQ(wheel.spins, 4);

    HeardLog log;
    makeButton("OnSpinn");
    ASSERT_EQ(log.Lines().size(), 1u);
    EXPECT_EQ(log.Lines()[0], "Test/Canvas/BTN calls 'OnSpinn', a method that nobody above it has");
}

TEST_F(PointersTest, OfTheTogglesInAGroupOneIsOn)
{
    Ear& ear = canvas.sceneObject().AddComponent<Ear>();
    SceneObject& group = Add("group", {0, 0, 300, 300});
    group.AddComponent<ToggleGroup>();
    Toggle& a = Add("a", {-150, -150, 100, 100}, group).AddComponent<Toggle>();
    Toggle& b = Add("b", {0, 0, 100, 100}, group).AddComponent<Toggle>();
    Tap({10, 10});
    EXPECT_EQ(Take(ear.heard), "a+ ");
    Tap({160, 160});
    EXPECT_EQ(Take(ear.heard), "a- b+ ");
    Tap({160, 160});
    EXPECT_EQ(Take(ear.heard), "") << "a tap can't switch the last one off";
    a.SetOnSilently(true);
    EXPECT_EQ(Take(ear.heard), "");
    EXPECT_FALSE(b.IsOn());
}

// The close button of a popup destroys the popup, and with it itself, the listeners and the finger's object.
TEST_F(PointersTest, AnObjectMayVanishInItsOwnClick)
{
    SceneObject& popup = Add("popup", {0, 0, 100, 100});
    Button& button = Add("close", {-50, -50, 100, 100}, popup).AddComponent<Button>();
    button.Clicked.Add(&popup, [&] { popup.DestroyNow(); });
    Tap({10, 10});
    EXPECT_EQ(TopAt({10, 10}), "");
}
