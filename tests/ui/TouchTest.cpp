#include "engine/TestFrames.h"
#include "ui/MrvTouchManager.h"

namespace {
class TouchTest : public TestFrames {
protected:
    TouchTest() { touches.AddCallback({&object, Hear}); }
    ~TouchTest() override
    {
        touches.Clear();
        touches.isMultiTouch = false;
        Input::CancelAll();
        FrameLoop::Steps(2);
    }
    static void Hear(ETouchPhase inPhase, std::span<const Touch> inTouches)
    {
        heard += Text::Format("{0}:", int(inPhase));
        for (const Touch& touch : inTouches)
            heard += Text::Format("{0} ", touch.fingerId);
    }
    /// The phases that the next frame brings, each with its fingers.
    static std::string Next()
    {
        heard.clear();
        FrameLoop::Step();
        return heard;
    }

    static inline std::string heard;
    MrvTouchManager& touches = MrvTouchManager::it();
};
} // namespace

TEST_F(TouchTest, OnlyThePrimaryFingerCountsUnlessAllAreWanted)
{
    Input::Press({10, 10}, 3);
    Input::Press({30, 50}, 4);
    EXPECT_EQ(Next(), "0:0 ");
    Input::Move({14, 10}, 3);
    EXPECT_EQ(Next(), "1:0 ");
    EXPECT_EQ(touches.GetTouches(ETouchPhase::MOVED)[0].delta, Vec2(4, 0));
    EXPECT_FALSE(touches.Contains(ETouchPhase::STATIONARY));

    touches.isMultiTouch = true;
    Input::Press({0, 0}, 5);
    Input::Release(3);
    EXPECT_EQ(Next(), "0:5 2:4 3:3 ");
}

TEST_F(TouchTest, FingersThatLeaveDoNotCountAnyMore)
{
    EXPECT_FALSE(TouchUtil::GetTouch0());
    Input::Press({10, 10}, 3);
    Input::Press({30, 50}, 4);
    FrameLoop::Step();
    Input::Release(3);
    FrameLoop::Step();
    EXPECT_EQ(TouchUtil::TouchCount(), 1);
    EXPECT_EQ(TouchUtil::GetTouch0()->fingerId, 4);
    EXPECT_EQ(TouchUtil::AverageTouchPos(), Vec2(20, 30));
}
