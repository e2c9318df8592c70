#include "engine/input/Input.h"
#include "engine/TestFrames.h"

namespace {
class InputTest : public TestFrames {
protected:
    ~InputTest() override
    {
        Input::CancelAll();
        FrameLoop::Steps(2);
    }
    /// The touches of the next frame: "0 began 5,5; 1 moved 9,9".
    static std::string Next()
    {
        static constexpr const char* PHASES[] = {"began", "moved", "stationary", "ended", "canceled"};
        FrameLoop::Step();
        std::string text;
        for (const Touch& touch : Input::Touches())
            text += Text::Format("{0}{1} {2} {3}", text.empty() ? "" : "; ", touch.fingerId,
                                 PHASES[int(touch.phase)], TextForm<Vec2>::Write(touch.position));
        return text;
    }
};
} // namespace

TEST_F(InputTest, AFingerGoesThroughItsPhasesOneAFrame)
{
    Input::Press({5, 5});
    EXPECT_EQ(Next(), "0 began 5,5");
    EXPECT_EQ(Next(), "0 stationary 5,5");
    Input::Move({6, 5});
    Input::Move({9, 5});
    EXPECT_EQ(Next(), "0 moved 9,5");
    EXPECT_EQ(Input::Touches()[0].delta, (Vec2{4, 0}));
    Input::Release();
    EXPECT_EQ(Next(), "0 ended 9,5");
    EXPECT_EQ(Next(), "");
}

// However fast the finger is, no frame misses that it was there, and none sees two things of it.
TEST_F(InputTest, ATapWithinOneFrameLastsTwo)
{
    Input::Press({5, 5});
    Input::Release();
    Input::Press({7, 7});
    EXPECT_EQ(Next(), "0 began 5,5");
    EXPECT_TRUE(Input::IsPointerPressed() && Input::IsPointerHeld() && !Input::IsPointerReleased());
    EXPECT_EQ(Next(), "0 ended 5,5");
    EXPECT_TRUE(!Input::IsPointerPressed() && !Input::IsPointerHeld() && Input::IsPointerReleased());
    EXPECT_EQ(Next(), "0 began 7,7");
}

TEST_F(InputTest, ThePrimaryPointerIsTheFirstFingerUntilAllAreGone)
{
    Input::Press({1, 1}, 3);
    Input::Press({2, 2}, 4);
    EXPECT_EQ(Next(), "3 began 1,1; 4 began 2,2");
    Input::Release(3);
    Input::Move({8, 8}, 4);
    EXPECT_EQ(Next(), "3 ended 1,1; 4 moved 8,8");
    EXPECT_TRUE(Input::IsPointerReleased());
    EXPECT_EQ(Next(), "4 stationary 8,8");
    EXPECT_FALSE(Input::IsPointerHeld());
    EXPECT_EQ(Input::PointerPosition(), (Vec2{1, 1}));
}

TEST_F(InputTest, OneFingerAloneCountsWhileSeveralAreSwitchedOff)
{
    Input::SetMultiTouch(false);
    Input::Press({1, 1});
    Input::Press({2, 2}, 1);
    EXPECT_EQ(Next(), "0 began 1,1");
    Input::Release(0);
    Input::Press({3, 3}, 1);
    EXPECT_EQ(Next(), "0 ended 1,1");
    EXPECT_EQ(Next(), "1 began 3,3");
}

TEST_F(InputTest, LosingTheScreenCancelsFingersAndKeys)
{
    Input::Press({1, 1});
    Input::PressKey(EKey::TAB);
    Next();
    EXPECT_TRUE(Input::IsPressed(EKey::TAB) && Input::IsHeld(EKey::TAB));
    Input::CancelAll();
    EXPECT_EQ(Next(), "0 canceled 1,1");
    EXPECT_TRUE(Input::IsReleased(EKey::TAB) && !Input::IsHeld(EKey::TAB));
    EXPECT_EQ(Next(), "");
}

TEST_F(InputTest, TypingKeepsTheOrderOfKeysAndTexts)
{
    Input::Type("가");
    Input::PressKey(EKey::BACKSPACE);
    Input::PressKey(EKey::BACKSPACE, true);
    Input::Type("b");
    Input::Compose("ㅎ");
    Next();
    std::string typed;
    for (const auto& each : Input::Typing())
        typed += each.text.empty() ? "<" : each.text;
    EXPECT_EQ(typed, "가<<b");
    EXPECT_EQ(Input::Composition(), "ㅎ");
    Input::Type("하");
    Next();
    EXPECT_EQ(Input::Composition(), "");
}
