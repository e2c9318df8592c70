#include "engine/motion/Figure.h"
#include "engine/TestFrames.h"
#include "engine/TestPackage.h"
#include "engine/motion/AnimationMachine.h"

namespace {
constexpr const char* DOLL = R"(<figure>
    <bone name="root"><bone name="arm" at="10,0"><bone name="hand" at="0,-5"/></bone></bone>
    <slot name="arm" bone="arm" picture="none"/>
    <animation name="wave" length="1">
        <bone name="arm" angle="0:0:Linear 1:180:Linear"/>
        <event at="0.3" name="up"/><event at="1" name="top"/>
    </animation>
    <animation name="rest" length="0.5" blend="0"><bone name="arm" x="0:3"/></animation>
    <animation name="turn" length="1"><bone name="root" width="0:-1"/><bone name="arm" angle="0:90"/></animation>
</figure>)";

class FigureTest : public TestFrames, protected TestPackage {
protected:
    Figure& Make(std::string_view inText = DOLL)
    {
        static int number = 0;
        const std::string name = "Doll" + std::to_string(++number);
        Write(name + ".figure", inText);
        Figure& figure = object.AddComponent<Figure>();
        figure.SetData(FigureData::Load(name));
        const auto note = [this](const char* inKind) {
            return Callback<const std::string&>::Free(
                [this, inKind](const std::string& inName) { heard += inKind + inName + " "; });
        };
        figure.Started.Add(note("+"));
        figure.Marked.Add(note("!"));
        figure.Completed.Add(note("-"));
        return figure;
    }
    std::string heard;
};
} // namespace

TEST_F(FigureTest, TellsAllThatHappensInOrderHoweverLongTheFrameIs)
{
    for (const float delta : {0.1f, 3.5f}) {
        Clock::FixDelta(delta);
        heard.clear();
        Figure& figure = Make();
        figure.SetAnimation("wave", false);
        figure.AddAnimation("rest", false);
        figure.AddAnimation("wave", true);
        FrameLoop::Steps(int(std::round(3.5f / delta)));
        EXPECT_EQ(heard, "+wave !up !top -wave +rest -rest +wave !up !top -wave !up !top -wave ") << delta;
        figure.DestroyNow();
    }
}

// A friend who is sent far away in no time walks so fast that his steps loop countless times in one frame.
TEST_F(FigureTest, NoLoopHoldsTheFrame)
{
    Figure& figure =
        Make("<figure><animation name='walk' length='0.5'/><animation name='float' length='-1'/></figure>");
    for (const char* name : {"walk", "float"}) {
        figure.SetAnimation(name, true);
        figure.SetTimeScale(1e10f);
        heard.clear();
        FrameLoop::Steps(2);
        EXPECT_LE(std::ranges::count(heard, '-'), 200) << name;
    }
}

TEST_F(FigureTest, WhatIsAddedWithADelayCutsALoopShort)
{
    Figure& figure = Make();
    figure.SetAnimation("wave", true);
    figure.AddAnimation("rest", true, 1.5f);
    FrameLoop::Steps(5);
    EXPECT_EQ(figure.AnimationName(), "wave");
    FrameLoop::Step();
    EXPECT_EQ(figure.AnimationName(), "rest");
    EXPECT_EQ(heard, "+wave !up !top -wave !up +rest ");
}

TEST_F(FigureTest, AListenerMayPlayTheNextAndIsHeardOnceHoweverOftenAdded)
{
    Figure& figure = Make();
    int ends = 0;
    const auto playOn = Callback<const std::string&>(&figure, [&](const std::string& inName) {
        ++ends;
        figure.SetAnimation(inName == "wave" ? "rest" : "wave", false);
    });
    figure.Completed.Add(playOn);
    figure.Completed.Add(playOn);
    figure.SetAnimation("wave", false);
    figure.AddAnimation("wave", false);
    FrameLoop::Steps(4);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(figure.AnimationName(), "rest");
    figure.Completed.Add(&figure, [&](const std::string&) { figure.DestroyNow(); });
    FrameLoop::Steps(4);
    EXPECT_EQ(ends, 2);
}

TEST_F(FigureTest, BonesStandWhereTheWorldSeesThem)
{
    Figure& figure = Make();
    object.transform().SetLocalPosition({100, 50});
    object.transform().SetLocalScale(Vec3(-2, 2, 1));
    EXPECT_EQ(figure.BonePosition("hand"), Vec3(80, 40));
    EXPECT_EQ(figure.BonePosition("tail"), Vec3(100, 50)) << "a bone that there is none of";
    figure.SetAutomatic(false);
    figure.SetAnimation("wave", false);
    FrameLoop::Steps(4);
    EXPECT_EQ(figure.BonePosition("hand"), Vec3(80, 40));
    figure.Advance(0.5f);
    EXPECT_NEAR(figure.BonePosition("hand").x, 70, 0.001f);
    EXPECT_NEAR(figure.BonePosition("hand").y, 50, 0.001f);
}

TEST_F(FigureTest, WhatHangsOnABoneTurnsRoundWithIt)
{
    Figure& figure = Make();
    figure.SetAnimation("turn", false);
    FrameLoop::Step();
    EXPECT_NEAR(figure.BonePosition("hand").x, -15, 0.001f);
}

TEST_F(FigureTest, OneMotionPassesIntoTheNextUnlessTheTimeIsSet)
{
    Figure& figure = Make();
    Clock::FixDelta(0.05f);
    figure.SetAnimation("rest", true);
    FrameLoop::Step();
    EXPECT_EQ(figure.BonePosition("arm").x, 13);
    figure.SetAnimation("wave", true);
    FrameLoop::Step();
    EXPECT_NEAR(figure.BonePosition("arm").x, 12.25f, 0.01f);
    FrameLoop::Steps(2);
    EXPECT_EQ(figure.BonePosition("arm").x, 10);
    figure.SetAnimation("rest", true);
    figure.SetAnimation("wave", true);
    figure.SetAnimationTime(0.5f);
    EXPECT_NEAR(figure.BonePosition("hand").x, 15, 0.001f);
}

TEST_F(FigureTest, FrozenItShowsTheFirstPose)
{
    Figure& figure = Make();
    figure.SetTimeScale(0);
    figure.SetAnimation("rest", true);
    FrameLoop::Steps(4);
    EXPECT_EQ(figure.BonePosition("arm").x, 13);
    EXPECT_EQ(heard, "+rest ");
}

TEST_F(FigureTest, AMissingAnimationEndsOnTheNextFrame)
{
    Figure& figure = Make();
    HeardLog log;
    figure.SetAnimation("sleep", true);
    EXPECT_EQ(heard, "");
    FrameLoop::Steps(3);
    EXPECT_EQ(heard, "+sleep -sleep ");
    EXPECT_EQ(log.Lines().size(), 1u);

    // So do those of a figure whose file is missing or broken.
    auto& nobody = object.AddComponent<Figure>();
    int ends = 0;
    nobody.Completed.Add(&nobody, [&](const std::string&) { ++ends; });
    nobody.SetAnimation("idle", true);
    FrameLoop::Steps(3);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(nobody.BonePosition("head"), Vec3());
}

TEST_F(FigureTest, TakesTheMotionsOfAnotherAndHasItsOwnProportions)
{
    Write("Parent.figure", DOLL);
    Figure& figure = Make(R"(<figure from="Parent" speed="2"><bone name="arm" at="20,0" scale="3"/>
        <animation name="nod" like="wave"><bone name="arm" x="0:1"/></animation></figure>)");
    EXPECT_EQ(figure.BonePosition("hand"), Vec3(20, -15));
    figure.SetAnimation("nod", false);
    FrameLoop::Steps(2);
    EXPECT_EQ(heard, "+nod !up !top -nod ");
    EXPECT_NEAR(figure.BonePosition("hand").y, 15, 0.001f);
    EXPECT_FALSE(figure.SetSkin("green"));
}

TEST_F(FigureTest, BrokenFiguresSayWhereTheyAreWrong)
{
    const struct {
        const char *text, *message;
    } CASES[] = {
        {"<figure>\n<bone", ":2: "},
        {"<figure>\n<slot name='a' bone='b'/></figure>", ":2: there is no bone 'b'"},
        {"<figure><bone name='a'/>\n<bone name='b' at='1;2'/></figure>", ":2: 'at' can't be '1;2'"},
        {"<figure><bone name='a'/><animation>\n<bone name='a' z='0:1'/></animation></figure>",
         ":2: a bone has no 'z' for keys"},
        {"<figure><bone name='a'/><animation>\n<bone name='a' x='1:0 0:1'/></animation></figure>",
         ":2: '1:0 0:1' are no keys"},
        {"<figure><animation>\n<slot name='a'/></animation></figure>", ":2: there is no slot 'a'"},
        {"<figure from='None'/>", ":1: there is no figure 'None'"},
        {"<figure><bone name='a'/><slot name='a' bone='a' picture='a'/>\n<skin pictures='None/'/></figure>",
         ":2: there are no pictures at 'None/'"},
    };
    for (const auto& each : CASES) {
        const std::string name = "Broken" + std::to_string(&each - CASES);
        Write(name + ".figure", each.text);
        HeardLog log;
        EXPECT_FALSE(FigureData::Load(name));
        ASSERT_FALSE(log.Lines().empty()) << each.text;
        EXPECT_NE(log.Lines().back().find(name + ".figure" + each.message), std::string::npos)
            << log.Lines().back();
    }
}

// What the package holds has to be sound.
TEST(MotionFiles, OfThePackageCanAllBeRead)
{
    HeardLog log;
    for (const std::string& path : Package::List("", ".figure"))
        EXPECT_TRUE(FigureData::Load(path)) << path;
    for (const std::string& path : Package::List("", ".machine"))
        EXPECT_TRUE(AnimationMachine::Load(path)) << path;
    EXPECT_TRUE(log.Lines().empty()) << log.Lines().front();
    for (const char* name :
         {"idle1", "walk1", "talk1", "cheer1", "jump1", "wave1", "sit1", "dance1", "walk1_back"})
        EXPECT_TRUE(FigureData::Load("Figures/Bear")->FindAnimation(name)) << name;
}
