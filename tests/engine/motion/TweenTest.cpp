#include "engine/motion/Tween.h"
#include "base/Random.h"
#include "engine/TestFrames.h"

namespace {
class TweenTest : public TestFrames {
protected:
    void Run(float inSeconds) { FrameLoop::Steps(int(inSeconds / DELTA)); }

    Transform& transform = object.transform();
    int count = 0;
};

class Lamp : public Component {
public:
    Color GetColor() const { return color; }
    void SetColor(Color inColor) { color = inColor; }
    Color color{1, 0.5f, 0, 1};
    Routine Co_GoOut(int& outFrames)
    {
        co_await Tween::Fade(*this, 0, 0.5f);
        outFrames = int(Clock::Frame());
    }
};
} // namespace

TEST_F(TweenTest, RunsFromWhereTheValueStandsToItsGoal)
{
    transform.SetLocalPosition({10, 20, 30});
    transform.SetLocalAngle(350);
    Tween::LocalMove(transform, {20, Tween::KEEP, 50}, 1).SetEase(EEase::LINEAR);
    Tween::Rotate(transform, 10, 1).SetEase(EEase::LINEAR);
    Tween::Scale(transform, 3, 1);
    Run(0.5f);
    transform.SetLocalPosition(transform.LocalPosition() + Vec3(0, 5, 0));
    EXPECT_EQ(transform.LocalPosition(), Vec3(15, 25, 40));
    EXPECT_FLOAT_EQ(transform.LocalAngles().z, 360);
    EXPECT_FLOAT_EQ(transform.LocalScale().x, 2.5f) << "out-quad when nothing is said";
    Run(0.5f);
    EXPECT_EQ(transform.LocalPosition(), Vec3(20, 25, 50));
    EXPECT_EQ(transform.LocalScale(), Vec3(3, 3, 3));
}

TEST_F(TweenTest, WaysThatAreNotStraight)
{
    const struct {
        const char* name;
        std::function<Tween(Transform&)> start;
        float half, end;
    } CASES[] = {
        {"jump",
         [](auto& t) {
             return Tween::LocalMove(t, {4, 0, 0}, 1).SetEase(EEase::LINEAR).Jump(30);
         },
         30, 0},
        {"relative",
         [](auto& t) {
             return Tween::LocalMove(t, {0, 8, 0}, 1).SetEase(EEase::LINEAR).Relative();
         },
         4, 8},
        {"delayed",
         [](auto& t) {
             return Tween::LocalMove(t, {0, 8, 0}, 0.5f).Delay(0.5f);
         },
         0, 8},
        {"there and back",
         [](auto& t) {
             return Tween::LocalMove(t, {0, 8, 0}, 0.5f).Yoyo(2);
         },
         8, 0},
        {"again",
         [](auto& t) {
             return Tween::LocalMove(t, {0, 8, 0}, 0.25f).Loop(4);
         },
         0, 8},
        {"flash",
         [](auto& t) {
             return Tween::LocalMove(t, {0, 8, 0}, 1).SetEase(EEase::FLASH);
         },
         8, 0},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.name);
        transform.SetLocalPosition({});
        const Tween tween = each.start(transform);
        Run(0.5f);
        EXPECT_FLOAT_EQ(transform.LocalPosition().y, each.half);
        Run(0.5f);
        EXPECT_FLOAT_EQ(transform.LocalPosition().y, each.end);
        EXPECT_FALSE(tween.IsRunning());
    }
}

// The camera is shaken and punched, and the board must not stay askew.
TEST_F(TweenTest, PunchesAndShakesMoveAndComeBackExactly)
{
    Clock::FixDelta(1 / 60.0f);
    // With another seed a shake may go along a line on which it hardly shows.
    Random::Seed(1);
    transform.SetLocalPosition({0.1f, 0.7f, 3});
    transform.SetLocalAngle(12.3f);
    const std::function<Tween()> CASES[] = {
        [&] { return Tween::ShakePosition(transform, 0.3f, 2); },
        [&] {
            return Tween::PunchPosition(transform, {0, 5, 0}, 0.5f);
        },
        [&] { return Tween::ShakeRotation(transform, 0.5f, 45, 5); },
        [&] {
            return Tween::PunchScale(transform, {1, 1, 1}, 0.2f);
        },
    };
    for (const auto& start : CASES) {
        const Matrix before = transform.World();
        const Tween tween = start();
        float farthest = 0;
        while (tween.IsRunning()) {
            FrameLoop::Step();
            farthest = std::max(farthest, (transform.ToWorld({9, 9}) - before.Point({9, 9})).Length());
        }
        EXPECT_GT(farthest, 1);
    }
    EXPECT_EQ(transform.LocalPosition(), Vec3(0.1f, 0.7f, 3));
    EXPECT_EQ(transform.LocalAngles().z, 12.3f);
    EXPECT_EQ(transform.LocalScale(), Vec3(1, 1, 1));
}

TEST_F(TweenTest, OnlyATweenThatArrivesCallsBack)
{
    const auto counted = [&](SceneObject& inTarget) {
        return Tween::LocalMove(inTarget.transform(), {8, 0, 0}, 0.5f).OnComplete(Callback<>::Free([this] {
            ++count;
        }));
    };
    counted(object);
    Run(2);
    EXPECT_EQ(count, 1);

    transform.SetLocalPosition({});
    counted(object).Kill();
    SceneObject& other = SceneObject::Create("Other");
    counted(other);
    other.DestroyNow();
    Run(2);
    EXPECT_EQ(count, 1);
    EXPECT_EQ(transform.LocalPosition().x, 0);

    counted(object).Complete();
    EXPECT_EQ(count, 2) << "inside the call";
    EXPECT_EQ(transform.LocalPosition().x, 8);
}

TEST_F(TweenTest, ACallbackMayKillAndStart)
{
    Tween other = Tween::Scale(transform, 2, 5);
    Tween::LocalMove(transform, {1, 0, 0}, 0.25f).OnComplete(Callback<>::Free([&] {
        Tween::KillAll(transform);
        other = Tween::LocalMove(transform, {2, 0, 0}, 0.25f);
    }));
    Run(0.25f);
    EXPECT_TRUE(other.IsRunning());
    EXPECT_EQ(transform.LocalPosition().x, 1);
    Run(0.25f);
    EXPECT_EQ(transform.LocalPosition().x, 2);
    EXPECT_LT(transform.LocalScale().x, 2);
}

TEST_F(TweenTest, KillAllLeavesTheTweensOfOtherPartsOfTheObject)
{
    Lamp& lamp = object.AddComponent<Lamp>();
    const Tween fade = Tween::Fade(lamp, 0, 1), move = Tween::LocalMove(transform, {}, 1);
    Tween::KillAll(lamp);
    EXPECT_FALSE(fade.IsRunning());
    EXPECT_TRUE(move.IsRunning());
}

TEST_F(TweenTest, SequencesTakeStepAfterStepAndBeginAgain)
{
    std::vector<float> seen;
    const Tween pulse =
        Tween::Sequence({
                            Tween::Pause(0.5f),
                            Tween::LocalMove(transform, {8, 0, 0}, 0.25f),
                            Tween::LocalMove(transform, {0, 0, 0}, 0.5f).SetEase(EEase::LINEAR),
                        })
            .Loop();
    for (int i = 0; i < 11; ++i) {
        FrameLoop::Step();
        seen.push_back(transform.LocalPosition().x);
    }
    EXPECT_EQ(seen, (std::vector<float>{0, 0, 8, 4, 0, 0, 0, 8, 4, 0, 0}));
    pulse.Complete();
    EXPECT_FALSE(pulse.IsRunning()) << "one without end completes its present round";
}

TEST_F(TweenTest, UpdatesTellTheTimeNotTheEase)
{
    std::vector<float> parts;
    Tween::Number(object, 5, 10, 1, Callback<float>::Free([](float) {}))
        .SetEase(EEase::IN_EXPO)
        .OnUpdate(Callback<float>::Free([&](float inPart) { parts.push_back(inPart); }));
    Run(2);
    EXPECT_EQ(parts, (std::vector<float>{0.25f, 0.5f, 0.75f, 1}));
}

TEST_F(TweenTest, AStepWaitsForItsTween)
{
    Lamp& lamp = object.AddComponent<Lamp>();
    int endedIn = 0;
    lamp.StartRoutine(lamp.Co_GoOut(endedIn));
    const int startedIn = int(Clock::Frame());
    Run(2);
    EXPECT_EQ(endedIn - startedIn, 3);
    EXPECT_EQ(lamp.color, (Color{1, 0.5f, 0, 0}));
}

TEST_F(TweenTest, SwingsPastItsGoalByATenth)
{
    float highest = 0;
    Tween::Number(object, 0, 1, 10, Callback<float>::Free([&](float in) { highest = std::max(highest, in); }))
        .SetEase(EEase::OUT_BACK);
    Run(12);
    EXPECT_NEAR(highest, 1.1f, 0.005f);
}

TEST(EaseTest, AllBeginAtTheStartAndReachTheGoal)
{
    for (const auto& [name, ease] : EnumNames<EEase>::NAMES) {
        SCOPED_TRACE(name);
        EXPECT_EQ(Ease(ease, 0), 0);
        EXPECT_EQ(Ease(ease, 1), ease == EEase::FLASH ? 0 : 1);
        EXPECT_NEAR(Ease(ease, 0.0001f), 0, 0.02f);
        if (name.starts_with("InOut")) {
            EXPECT_NEAR(Ease(ease, 0.5f), 0.5f, 0.0001f);
        }
    }
    EXPECT_FLOAT_EQ(Ease(EEase::OUT_QUAD, 0.5f), 0.75f);
    EXPECT_GT(Ease(EEase::OUT_BACK, 0.7f), 1);
    EXPECT_LT(Ease(EEase::IN_BACK, 0.3f), 0);
}
