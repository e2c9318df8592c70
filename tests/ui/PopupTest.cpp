/*
 * Runs popups through a PopupManager and checks when they open, close and tell their opener, and
 * what becomes of those that wait. The popup classes append a word to the shared STORY at each
 * stage of their life, and Tell() adds the opener's part, so one string shows the order of events.
 * Stack() gives the popups that are still there. The fixture writes the templates into a package
 * before a test and takes down popups, templates and services after it, since the last two outlive
 * the fixture.
 */
#include "../engine/TestFrames.h"
#include "../engine/TestPackage.h"
#include "base/Event.h"
#include "engine/Template.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Texture.h"
#include "engine/files/Worker.h"
#include "foundation/GameServices.h"
#include "ui/PopupManager.h"
#include <future>

namespace {
/// What the popups say while they live.
std::string STORY;

class TestPopup : public MrvPopup {
protected:
    void PrevOpen() override
    {
        MrvPopup::PrevOpen();
        STORY += "filled ";
        // Closes while it is still being filled, so PostOpen doesn't run and "open" is missing
        // from the story.
        if (HasParam("empty"))
            Close();
    }
    void PostOpen() override { STORY += "open "; }
    void PrevClose() override { STORY += "closing "; }
    void PostClose() override { STORY += "closed "; }
};
class PopupPlain : public TestPopup {};
class PopupOther : public TestPopup {};
class PopupThird : public TestPopup {};
class PopupAlone : public TestPopup {};
class PopupSlow : public TestPopup {};
class PopupLost : public TestPopup {};
// Has no POPUP line below, which is why Show turns it down.
class PopupUndeclared : public TestPopup {};
class PopupMoving : public TestPopup {};

POPUP(PopupPlain, .local_path = "PopupPlain");
POPUP(PopupOther, .local_path = "PopupOther");
POPUP(PopupThird, .local_path = "PopupThird");
POPUP(PopupAlone, .local_path = "PopupAlone", .first_state = true);
POPUP(PopupSlow, .local_path = "PopupSlow", .sync = false);
// Declared, but the fixture writes no template for it, so its loading fails.
POPUP(PopupLost, .local_path = "PopupLost", .sync = false);
POPUP(PopupMoving, .local_path = "PopupMoving");

/// A stack with small popups. Only PopupMoving has clips, of a second each: four frames.
class PopupTest : public TestFrames {
protected:
    PopupTest()
    {
        Screen::Open({.window = Screen::Options::NONE});
        // Templates loaded by an earlier test would otherwise be used in place of those written
        // below.
        Template::UnloadAll();
        package.Write("Clips.machine", R"(<machine start="Open">
            <state name="Open"><event at="0" call="AwakeBackgoundAndDimmed"/><event at="1" call="LastOpen"/></state>
            <state name="Close"><event at="1" call="LastClose"/></state>
        </machine>)");
        for (const char* name :
             {"PopupPlain", "PopupOther", "PopupThird", "PopupAlone", "PopupSlow", "PopupMoving"})
            package.Write(
                std::string(name) + ".xml",
                Text::Format(R"(<object name="{0}" size="0,0"><Canvas/>{1}<{0} open_sound="" close_sound=""/>
                              <object name="Background" size="0,0"><CanvasGroup/></object></object>)",
                             name, name == std::string("PopupMoving") ? "<Animator machine='Clips'/>" : ""));
        STORY.clear();
    }
    ~PopupTest() override
    {
        stack.sceneObject().DestroyNow();
        Template::UnloadAll();
        // A test may have put a lambda here that refers to its own local variables.
        Services = {};
    }

    /// From the lowest up.
    std::string Stack() const
    {
        std::string names;
        for (const auto& popup : stack.sceneObject().GetComponentsBelow<MrvPopup>())
            if (!popup->sceneObject().IsLeaving())
                names += (names.empty() ? "" : " ") + popup->Name().substr(5);
        return names;
    }
    Callback<const Hashtable&> Tell()
    {
        // Notes the answer and how many popups are displayed at the moment of the call: "yes@1"
        // means that the closing one still counts, "@0" that it has gone and gave no answer.
        return {&object, [this](const Hashtable& inParam) {
                    STORY += inParam.Get<std::string>("answer") + "@" +
                             std::to_string(stack.displayedPopupCount()) + " ";
                }};
    }

    TestPackage package;
    PopupManager& stack = MrvPopupManager::Initialize<PopupManager>();
};
} // namespace

TEST_F(PopupTest, WithoutClipsTheOpenerHearsBeforeItIsGone)
{
    EXPECT_TRUE(stack.Show<PopupPlain>({}, Tell(), {{"answer", "no"}}));
    // The opener gets the parameters as they are at closing, so "yes" replaces the "no" given to
    // Show.
    stack.topPopup()->SetParam("answer", std::string("yes"));
    stack.topPopup()->OnAndroidBackbutton();
    EXPECT_EQ(STORY, "filled open closing yes@1 ");
    EXPECT_TRUE(stack.hasNoPopup());
}

TEST_F(PopupTest, WithClipsTheOpenerHearsAfterItIsGone)
{
    stack.Show<PopupMoving>({}, Tell());
    const auto popup = stack.topPopup();
    const auto canvas = popup->GetComponent<Canvas>();
    EXPECT_FALSE(canvas->IsEnabled()) << "its clip shows it";
    FrameLoop::Step();
    EXPECT_TRUE(canvas->IsEnabled());
    // The background takes no input until the clip's last event, a second later.
    EXPECT_FALSE(CanvasGroup::AllowsUse(*popup->sceneObject().Find("Background")));
    popup->OnAndroidBackbutton();
    EXPECT_EQ(STORY, "filled ") << "the back key waits for the clip";

    // The clip lasts four frames, so five are enough to get past its end.
    FrameLoop::Steps(5);
    EXPECT_TRUE(CanvasGroup::AllowsUse(*popup->sceneObject().Find("Background")));
    popup->OnAndroidBackbutton();
    // A second close during the closing clip adds no second "closing" to the story.
    popup->Close();
    EXPECT_EQ(STORY, "filled open closing ");
    FrameLoop::Steps(5);
    EXPECT_EQ(STORY, "filled open closing closed @0 ");
    EXPECT_FALSE(popup);
}

TEST_F(PopupTest, OneWithNothingToShowClosesBeforeItOpens)
{
    stack.Show<PopupMoving>({}, Tell(), {{"empty", true}});
    FrameLoop::Steps(10);
    EXPECT_EQ(STORY, "filled closing closed @0 ");

    int opened = 0;
    stack.Show<PopupPlain>();
    // Listens only after Plain has opened. Other closes while it is filled and sends no message,
    // so the single one comes from Third.
    Messages<MessageOpenedPopup>().Add(&object, [&](const MessageOpenedPopup&) { ++opened; });
    stack.Reserve<PopupOther>({}, {}, {{"empty", true}});
    stack.Reserve<PopupThird>();
    stack.topPopup()->Close();
    EXPECT_EQ(Stack(), "Third");
    EXPECT_EQ(opened, 1);
}

TEST_F(PopupTest, AClosingPopupLeavesTheNextOneAlone)
{
    stack.Show<PopupMoving>();
    FrameLoop::Steps(5);
    stack.topPopup()->Close();
    // Plain opens while Moving still plays its closing clip. When that clip ends, Third has to go
    // on waiting, as Plain is on top by then.
    stack.Show<PopupPlain>({}, {&object, [this](const Hashtable&) { stack.Show<PopupOther>(); }});
    stack.Reserve<PopupThird>();
    FrameLoop::Steps(5);
    EXPECT_EQ(Stack(), "Plain");
    stack.topPopup()->Close();
    EXPECT_EQ(Stack(), "Other Third") << "what the opener shows, and what waited";
}

TEST_F(PopupTest, AnErrorOfTheOpenerLeavesNoPopupBehind)
{
    const HeardLog log;
    // The exception stays inside Close, which still removes the popup.
    stack.Show<PopupPlain>({}, {&object, [](const Hashtable&) { throw std::runtime_error("oops"); }});
    stack.topPopup()->Close();
    EXPECT_EQ(Stack(), "");
}

TEST_F(PopupTest, EachClassIsOpenOnceAndHasToBeDeclared)
{
    EXPECT_TRUE(stack.Show<PopupAlone>());
    EXPECT_TRUE(stack.Show<PopupPlain>());
    EXPECT_TRUE(stack.Show<PopupOther>());
    EXPECT_FALSE(stack.Show<PopupPlain>());
    EXPECT_FALSE(stack.Show<PopupUndeclared>());
    EXPECT_EQ(Stack(), "Alone Plain Other");
    // Orders rise by 50 from 0: Alone 0, Plain 50, Other 100. Once Other is removed its place is
    // free, and Third gets 100 again.
    EXPECT_EQ(stack.topPopup()->sortingOrder(), 100);
    stack.RemoveTopPopup(false);
    stack.Show<PopupThird>();
    EXPECT_EQ(stack.topPopup()->sortingOrder(), 100);

    stack.CloseAll(false);
    stack.Show<PopupPlain>();
    // A popup with first_state opens only on an empty stack, though others may open above it, as
    // Plain did before.
    EXPECT_FALSE(stack.Show<PopupAlone>()) << "it wants to be the only one";
}

// The popup that closes still counts as open while the next one is looked for: so one of its own class is
// passed over.
TEST_F(PopupTest, WhatWaitsOpensWhenTheTopCloses)
{
    // With nothing open, the first one opens at once; the other three wait.
    stack.Reserve<PopupPlain>();
    stack.Reserve<PopupPlain>();
    stack.Reserve<PopupOther>();
    stack.Reserve<PopupThird>();
    EXPECT_EQ(Stack(), "Plain");
    stack.topPopup()->Close();
    EXPECT_EQ(Stack(), "Other");
    // Other is alone now but has 50 and not 0, because Plain still counted when it was opened.
    EXPECT_EQ(stack.topPopup()->sortingOrder(), 50);
    EXPECT_EQ(stack.reservedPopupCount(), 1);
    // Closed this way, the popup takes the waiting Third out of the queue instead of opening it.
    stack.topPopup()->Close(true, true);
    EXPECT_EQ(Stack(), "") << "called off";
    EXPECT_EQ(stack.reservedPopupCount(), 0);
}

TEST_F(PopupTest, ClosingOneClosesThoseAboveIt)
{
    stack.Show<PopupPlain>();
    const auto lowest = stack.topPopup();
    // A reserved popup waits for the one on top at that time: Third for Plain, Other for Moving.
    stack.Reserve<PopupThird>();
    stack.Show<PopupMoving>({}, Tell());
    stack.Reserve<PopupOther>();
    std::string counts;
    Messages<MessageClosedPopup>().Add(&object, [&](const MessageClosedPopup& inMessage) {
        counts += std::to_string(inMessage.CurrentPopupCount);
    });
    lowest->Close();
    EXPECT_EQ(Stack(), "Moving Third") << "a popup with clips takes its time; what waited for it is dropped";
    FrameLoop::Steps(5);
    EXPECT_EQ(Stack(), "Third") << "it came later";
    // Plain goes at once and leaves Moving and Third, which makes 2; Moving goes after its clip
    // and leaves 1.
    EXPECT_EQ(counts, "21");
}

TEST_F(PopupTest, TheOneThatFollowsHasItsSayInWhatComesNext)
{
    stack.Show<PopupPlain>();
    // The callback runs as Other comes up. Clearing the stack inside it removes Other and also the
    // waiting Third.
    stack.Reserve<PopupOther>({&object, [this](MrvPopup&) { stack.Clear(); }});
    stack.Reserve<PopupThird>();
    stack.topPopup()->Close();
    EXPECT_EQ(Stack(), "") << "the scene was left meanwhile";

    stack.Show<PopupPlain>();
    // Plain is reserved while Other comes up, so it waits for Other to close. By then the first
    // Plain no longer counts as open, and the class isn't passed over.
    stack.Reserve<PopupOther>({&object, [this](MrvPopup&) { stack.Reserve<PopupPlain>(); }});
    stack.topPopup()->Close();
    EXPECT_EQ(Stack(), "Other");
    stack.topPopup()->Close();
    EXPECT_EQ(Stack(), "Plain") << "the way back";
}

// A shop leads back to the popup that the player came from.
TEST_F(PopupTest, NothingFollowsThoseThatAreClosedWithAllOthers)
{
    const Callback<const Hashtable&> goOn(&object, [this](const Hashtable&) { stack.Reserve<PopupPlain>(); });
    stack.Show<PopupMoving>({}, goOn);
    stack.Reserve<PopupOther>({}, goOn);
    stack.CloseAll(false);
    FrameLoop::Steps(5);
    EXPECT_EQ(Stack(), "");
    // What goOn reserves during CloseAll or at the end of Moving's clip doesn't open, but the
    // stack takes new ones again right afterwards.
    stack.Reserve<PopupPlain>();
    EXPECT_EQ(Stack(), "Plain");
}

TEST_F(PopupTest, ASlowOneIsAskedForOnceAndWaitedFor)
{
    int spins = 0;
    // Sums up shows and hides, so 0 at the end means that each show had its hide.
    Services.ShowLoading = [&](bool inIsShown) { spins += inIsShown ? 1 : -1; };
    EXPECT_TRUE(stack.Show<PopupSlow>());
    EXPECT_FALSE(stack.Show<PopupSlow>()) << "a second tap";
    // Waits although the stack is empty, because the slow one is still being loaded.
    stack.Reserve<PopupPlain>();
    EXPECT_EQ(Stack(), "");
    EXPECT_EQ(spins, 1);
    FrameLoop::Steps(3);
    EXPECT_EQ(Stack(), "Slow");
    EXPECT_EQ(spins, 0);
    stack.topPopup()->Close();
    EXPECT_EQ(Stack(), "Plain");
    stack.Show<PopupSlow>();
    EXPECT_EQ(Stack(), "Plain Slow") << "its template is known by now";
}

// Its large sheet is decoded beside the game.
TEST_F(PopupTest, ASlowOneOpensWithItsPictures)
{
    Screen::Open({.window = Screen::Options::HIDDEN});
    package.Write("Sheet.png", Texture::OfSize(1400, 1400)->ToPng());
    package.Write("Sheet.sheet",
                  R"(<sheet texture="Sheet.png"><sprite name="all" rect="0,0,1400,1400"/></sheet>)");
    package.Write("PopupSlow.xml", R"(<object name="PopupSlow" size="0,0"><Canvas/><PopupSlow/>
        <object name="Background" size="0,0"><CanvasGroup/><Image sprite="Sheet/all"/></object></object>)");
    Clock::FixDelta(0);
    std::promise<void> otherWork;
    // This job keeps the worker busy until the promise is set, so the sheet can't be decoded
    // meanwhile and the popup must not appear.
    Worker::Run([&] { otherWork.get_future().wait(); });
    stack.Show<PopupSlow>();
    FrameLoop::Steps(3);
    EXPECT_EQ(Stack(), "");
    // Has to come before Finish, which would otherwise wait for a job that can't end.
    otherWork.set_value();
    Worker::Finish();
    FrameLoop::Step();
    EXPECT_EQ(Stack(), "Slow");
}

TEST_F(PopupTest, WhatWaitsForALostTemplateOpensAllTheSame)
{
    const HeardLog log;
    stack.Show<PopupLost>();
    stack.Reserve<PopupPlain>();
    FrameLoop::Steps(3);
    EXPECT_EQ(Stack(), "Plain");
    EXPECT_EQ(log.Lines().size(), 1u);

    // Both ways of emptying the stack are tried while the lost template is still being asked for;
    // Plain must not open once the loading fails.
    for (const bool isTold : {true, false}) {
        stack.Clear();
        stack.Show<PopupLost>();
        stack.Reserve<PopupPlain>();
        isTold ? stack.CloseAll(false) : stack.Clear();
        FrameLoop::Steps(3);
        EXPECT_EQ(Stack(), "");
        EXPECT_EQ(stack.reservedPopupCount(), 0);
    }
}
