#include "engine/interface/ScrollView.h"
#include "TestCanvas.h"

namespace {
/// A view 200 high onto a list 500 high, held at its top.
class ScrollViewTest : public TestCanvas {
protected:
    ScrollViewTest()
    {
        Clock::FixDelta(1 / 60.0f);
        RectTransform& rect = content.rectTransform();
        rect.SetAnchors({0, 1}, {1, 1});
        rect.SetPivot({0.5f, 1});
        rect.SetSizeDelta({0, 500});
        rect.SetAnchoredPosition({0, 0});
        FrameLoop::Step();
    }
    float Pushed() const { return content.rectTransform().AnchoredPosition().y; }
    void Flick(float inWay)
    {
        Press({0, 0});
        for (int i = 1; i <= 5; ++i)
            Move({0, inWay * i / 5});
        Release();
    }

    SceneObject& list = Add("list", {-100, -100, 200, 200});
    SceneObject& viewport = Add("Viewport", {-100, -100, 200, 200}, list);
    SceneObject& content = Add("Content", {0, 0, 0, 0}, viewport);
    ScrollView& view = list.AddComponent<ScrollView>();
};
} // namespace

TEST_F(ScrollViewTest, FollowsTheFingerOnItsAxis)
{
    Press({0, 0});
    Move({0, 20});
    Move({30, 90});
    EXPECT_EQ(Pushed(), 70) << "counted from where the drag began";
    EXPECT_EQ(content.rectTransform().AnchoredPosition().x, 0);
    EXPECT_NEAR(view.NormalizedPosition().y, 1 - 70 / 300.0f, 0.001f);
}

TEST_F(ScrollViewTest, GlidesOnAndComesToRest)
{
    Flick(80);
    const float let = Pushed();
    FrameLoop::Steps(300);
    const float rested = Pushed();
    EXPECT_GT(rested, let + 20);
    FrameLoop::Steps(10);
    EXPECT_EQ(Pushed(), rested);

    view.SetInertia(false);
    view.SetNormalizedPosition({0, 1});
    Flick(80);
    const float stopped = Pushed();
    FrameLoop::Steps(10);
    EXPECT_EQ(Pushed(), stopped);
}

TEST_F(ScrollViewTest, StaysWhereAFingerHasStoppedIt)
{
    Press({0, 0});
    for (int i = 1; i <= 5; ++i)
        Move({0, 16.f * i});
    FrameLoop::Steps(30);
    const float stopped = Pushed();
    Release();
    FrameLoop::Steps(60);
    EXPECT_NEAR(Pushed(), stopped, 1);
}

TEST_F(ScrollViewTest, SpringsBackFromBeyondItsEndsUnlessClamped)
{
    Press({0, 0});
    Move({0, -20});
    Move({0, -90});
    EXPECT_LT(Pushed(), -10);
    EXPECT_GT(Pushed(), -70) << "the farther, the harder to pull";
    Release();
    FrameLoop::Steps(120);
    EXPECT_NEAR(Pushed(), 0, 0.001f);

    view.SetElastic(false);
    Press({0, 0});
    Move({0, -20});
    Move({0, -90});
    EXPECT_NEAR(Pushed(), 0, 0.001f);
}

TEST_F(ScrollViewTest, TellsWhereItIsWhenItHasMoved)
{
    std::vector<float> told;
    view.Moved.Add(&view, [&](Vec2 inPosition) { told.push_back(inPosition.y); });
    FrameLoop::Steps(3);
    view.SetNormalizedPosition({0, 0});
    FrameLoop::Steps(3);
    EXPECT_EQ(told, (std::vector<float>{0}));
    EXPECT_EQ(Pushed(), 300);

    // A list that fits stays where it hangs.
    content.rectTransform().SetSizeDelta({0, 120});
    FrameLoop::Steps(120);
    EXPECT_NEAR(Pushed(), 0, 0.001f);
    EXPECT_EQ(view.NormalizedPosition(), (Vec2{0, 1}));
}

TEST_F(ScrollViewTest, TheWheelScrollsItUpToItsEnds)
{
    Move({0, 0});
    for (const auto& [steps, pushed] : {std::pair{-2.f, 120.f}, {-9.f, 300.f}, {20.f, 0.f}}) {
        Input::TurnWheel(steps);
        FrameLoop::Steps(2);
        EXPECT_EQ(Pushed(), pushed);
        EXPECT_TRUE(Input::Touches().empty());
    }
}

TEST_F(ScrollViewTest, BesideItTheWheelPinches)
{
    const auto spread = [] { return (Input::Touches()[1].position - Input::Touches()[0].position).Length(); };
    Move({-104, 0});
    Input::TurnWheel(3);
    FrameLoop::Steps(2);
    ASSERT_EQ(Input::Touches().size(), 2u);
    const float first = spread();
    FrameLoop::Step();
    EXPECT_GT(spread(), first * 1.3f);
    EXPECT_FALSE(Pointers::ObjectUnder(Input::Touches()[1].fingerId)) << "its fingers press nothing";
    FrameLoop::Steps(30);
    EXPECT_TRUE(Input::Touches().empty());
}
