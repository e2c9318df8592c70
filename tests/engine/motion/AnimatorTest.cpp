#include "engine/motion/Animator.h"
#include "engine/Template.h"
#include "engine/TestFrames.h"
#include "engine/TestPackage.h"
#include "engine/motion/VideoPlayer.h"

namespace {
/// Notes what the clips call on it.
class Listener : public Component {
public:
    void Methods(MethodList& m) override
    {
        m("Hear", &Listener::Hear)("Again", &Listener::Again)("Vanish", &Listener::Vanish);
    }
    void Fields(FieldList& f) override { f("volume", volume)("mood", mood); }

    void Hear(const std::string& inText) { heard += inText; }
    void Again() { GetComponent<Animator>()->Play("Open"); }
    void Vanish() { sceneObject().DestroyNow(); }

    float volume = 5;
    std::string mood = "calm";
    std::string heard;
};
COMPONENT(Listener);

class AnimatorTest : public TestFrames, protected TestPackage {
protected:
    Animator& Make(std::string_view inMachine)
    {
        static int number = 0;
        const std::string name = "Machine" + std::to_string(++number);
        Write(name + ".machine", inMachine);
        Write(name + ".xml", "<object name='Popup'><Listener/><Animator machine='" + name +
                                 "'/><object name='Panel' at='1,2'/></object>");
        const auto popup = Template::Instantiate(name, object);
        listener = popup->GetComponent<Listener>();
        return *popup->GetComponent<Animator>();
    }
    ~AnimatorTest() override { Template::UnloadAll(); }

    Ref<Listener> listener;
};
} // namespace

TEST_F(AnimatorTest, KeysMoveWhatLiesBelowAndFieldsOfComponents)
{
    Animator& animator = Make(R"(<machine start="Rest"><state name="Rest"/><state name="Open">
        <object path="Panel" x="0:0:Linear 1:8:Linear" active="0:false 0.5:true"/>
        <object><Listener volume="0:0 1:10:Linear" mood="0:glad 0.75:wild"/></object>
    </state></machine>)");
    SceneObject& panel = *animator.sceneObject().Find("Panel");
    animator.Play("Open");
    EXPECT_FALSE(panel.IsActive()) << "the first pose is there at once";
    FrameLoop::Steps(2);
    EXPECT_TRUE(panel.IsActive());
    EXPECT_EQ(panel.transform().LocalPosition(), Vec3(4, 2));
    EXPECT_EQ(listener->volume, 5);
    EXPECT_EQ(listener->mood, "glad");
    FrameLoop::Steps(2);
    EXPECT_EQ(animator.StateTime(), 1);
    EXPECT_EQ(listener->mood, "wild");
    animator.Play("Rest");
    EXPECT_EQ(panel.transform().LocalPosition(), Vec3(1, 2)) << "without keys all stands as in the template";
    EXPECT_EQ(listener->mood, "calm");
}

TEST_F(AnimatorTest, AMotionSwingsPastItsGoalByATenthOfTheWay)
{
    Animator& animator = Make(R"(<machine start="Open">
        <state name="Open"><object path="Panel" x="0:0 1:100:OutBack"/></state></machine>)");
    const Transform& panel = animator.sceneObject().Find("Panel")->transform();
    Clock::FixDelta(0.02f);
    float farthest = 0;
    for (int frame = 0; frame < 50; ++frame) {
        FrameLoop::Step();
        farthest = std::max(farthest, panel.LocalPosition().x);
    }
    EXPECT_NEAR(farthest, 110, 1);
}

TEST_F(AnimatorTest, AStateMayBeAskedForBeforeTheObjectHasEverBeenActive)
{
    object.SetActive(false);
    Animator& animator = Make(R"(<machine start="Rest"><state name="Rest"/>
        <state name="Open"><object path="Panel" x="0:7 1:8"/></state></machine>)");
    const Transform& panel = animator.sceneObject().Find("Panel")->transform();
    animator.Play("Open");
    object.SetActive(true);
    EXPECT_EQ(panel.LocalPosition().x, 7);
    animator.Play("Rest");
    EXPECT_EQ(panel.LocalPosition().x, 1) << "the value that it was made with";
}

TEST_F(AnimatorTest, EventsComeInTheOrderOfTheirTimesHoweverLongTheFrameIs)
{
    const char* const MACHINE = R"(<machine start="Open">
        <state name="Open" next="Loop">
            <event call="Hear" text="3"/>
            <event at="0" call="Hear" text="1"/>
            <event at="0.4" call="Hear" text="2"/>
        </state>
        <state name="Loop" loop="true" length="0.2"><event at="0.1" call="Hear" text="."/></state>
        <event call="Hear" text="!"/>
    </machine>)";
    for (const float delta : {0.01f, 0.25f, 1.0f}) {
        Animator& animator = Make(MACHINE);
        animator.Play("");
        Clock::FixDelta(delta);
        FrameLoop::Steps(int(std::round(1 / delta)));
        EXPECT_EQ(listener->heard, "123!...") << delta;
        EXPECT_EQ(animator.StateName(), "Loop");
    }
}

TEST_F(AnimatorTest, NoMotionIsSoShortThatItHoldsTheFrame)
{
    for (const char* state :
         {"loop='1' length='-1'", "loop='1' length='1e-12'", "loop='1' length='1' speed='1e38'",
          "next='Open'", "next='Open' length='1e-12'"}) {
        Animator& animator = Make(Text::Format("<machine start='Open'><state name='Open' {0}><event at='0' "
                                               "call='Hear' text='.'/></state></machine>",
                                               state));
        animator.SetSpeed(10);
        FrameLoop::Steps(2);
        EXPECT_GE(listener->heard.size(), 1u) << state;
        EXPECT_LE(listener->heard.size(), 202u) << state;
    }
}

TEST_F(AnimatorTest, AnEventMayPlayAnotherStateOrEndTheObject)
{
    Animator& animator = Make(R"(<machine start="Rest">
        <state name="Rest"/>
        <state name="Close"><event at="0.1" call="Again"/><event at="0.1" call="Hear" text="late"/></state>
        <state name="Open" length="1"><event at="0.5" call="Vanish"/><event at="0.5" call="Hear" text="late"/></state>
    </machine>)");
    animator.Play("Close");
    FrameLoop::Step();
    EXPECT_EQ(animator.StateName(), "Open");
    EXPECT_EQ(listener->heard, "");
    FrameLoop::Steps(3);
    EXPECT_FALSE(listener);
}

TEST_F(AnimatorTest, AMachineTakesOverTheStatesOfAnotherButItsOwn)
{
    Write("Common.machine", R"(<machine start="Rest"><event call="Hear" text="!"/>
        <state name="Rest"/><state name="Open"><event call="Hear" text="common"/></state>
        <state name="Close"><event call="Hear" text="common"/></state></machine>)");
    Animator& animator = Make(
        R"(<machine from="Common"><state name="Open"><event call="Hear" text="own"/></state></machine>)");
    for (const char* state : {"", "Open", "Close"}) {
        animator.Play(state);
        FrameLoop::Step();
    }
    EXPECT_EQ(listener->heard, "!own!common!");
}

// Board logic waits for the end of animations, and must not hang.
TEST_F(AnimatorTest, AMissingStateIsLoggedOnceAndEndsOnTheNextFrame)
{
    Animator& animator = Make(
        "<machine start='Rest'><state name='Rest' loop='true'/><event call='Hear' text='end'/></machine>");
    HeardLog log;
    for (int i = 0; i < 2; ++i) {
        listener->heard.clear();
        animator.Play("explode9");
        EXPECT_EQ(animator.StateName(), "explode9");
        EXPECT_EQ(listener->heard, "");
        FrameLoop::Step();
        EXPECT_EQ(listener->heard, "end");
    }
    EXPECT_EQ(log.Lines().size(), 1u);

    // Who waits for the end of a state doesn't wait for ever when the machine's file is broken.
    auto& empty = object.AddComponent<Animator>();
    empty.Play("Open");
    EXPECT_LT(empty.StateTime(), 1);
    FrameLoop::Step();
    EXPECT_GE(empty.StateTime(), 1);
}

TEST_F(AnimatorTest, StoppedItStandsStillUntilTheNextPlay)
{
    Animator& animator = Make(R"(<machine start="Open"><state name="Open">
        <object path="Panel" x="0:0 1:8"/><event call="Hear" text="end"/></state></machine>)");
    const Transform& panel = animator.sceneObject().Find("Panel")->transform();
    FrameLoop::Steps(2);
    animator.Stop();
    animator.Rebind();
    EXPECT_EQ(panel.LocalPosition().x, 1);
    animator.sceneObject().SetActive(false);
    animator.sceneObject().SetActive(true);
    FrameLoop::Steps(8);
    EXPECT_EQ(listener->heard, "");
    animator.Play("Open");
    FrameLoop::Steps(4);
    EXPECT_EQ(listener->heard, "end");
    EXPECT_EQ(panel.LocalPosition().x, 8);
}

TEST_F(AnimatorTest, BrokenMachinesSayWhereTheyAreWrong)
{
    const struct {
        const char *text, *message;
    } CASES[] = {
        {"<machine>\n<state", ":2: "},
        {"<machine start='Open'><state name='Close'/></machine>",
         ":1: there is no state 'Open' to start with"},
        {"<machine><state>\n<event at='1'/></state></machine>", ":2: an event needs a method to call"},
        {"<machine>\n<state length='nan'/></machine>", ":2: 'length' can't be 'nan'"},
        {"<machine><state>\n<object x='0:a'/></state></machine>", ":2: 'x' can't be 'a'"},
        {"<machine><state>\n<object x='1'/></state></machine>", ":2: '1' are no keys"},
        {"<machine><state>\n<object z='0:1'/></state></machine>", ":2: an object has no 'z'"},
        {"<machine><state><object>\n<Lisstener/></object></state></machine>",
         ":2: there is no component 'Lisstener'"},
        {"<machine><state><object>\n<Listener a='0:1'/></object></state></machine>",
         ":2: Listener has no 'a' for keys"},
        {"<machine>\n<state clip='None'/></machine>", ":2: there is no clip 'None'"},
    };
    for (const auto& each : CASES) {
        const std::string name = "Wrong" + std::to_string(&each - CASES);
        Write(name + ".machine", each.text);
        HeardLog log;
        EXPECT_FALSE(AnimationMachine::Load(name));
        EXPECT_FALSE(AnimationMachine::Load(name));
        ASSERT_FALSE(log.Lines().empty()) << each.text;
        EXPECT_NE(log.Lines().front().find(name + ".machine" + each.message), std::string::npos)
            << log.Lines().front();
        EXPECT_LE(log.Lines().size(), 2u);
    }
}

TEST_F(AnimatorTest, AFilmEndsWithItsAnimationOrAtOnceWhenItIsMissing)
{
    Write("Films/Opening.xml", "<object><Animator machine='Films/Opening'/></object>");
    Write("Films/Opening.machine", "<machine start='Play'><state name='Play' length='1'/></machine>");
    int ended = 0;
    auto& player = object.AddComponent<VideoPlayer>();
    player.Ended.Add(&player, [&] { ++ended; });
    player.SetFile("Opening.mp4");
    player.Play();
    FrameLoop::Steps(4);
    EXPECT_EQ(ended, 0);
    FrameLoop::Steps(4);
    EXPECT_EQ(ended, 1);

    const HeardLog log;
    player.SetFile("Lost.mp4");
    player.Play();
    FrameLoop::Step();
    EXPECT_EQ(ended, 2);
    EXPECT_EQ(log.Lines().size(), 1u);
}
