#include "../engine/TestFrames.h"
#include "../engine/TestPackage.h"
#include "base/Event.h"
#include "engine/Template.h"
#include "engine/draw/Screen.h"
#include "foundation/GameServices.h"
#include "ui/PopupManager.h"

namespace {
// Letters tell in which order things happen.
std::string STORY;

class PopupForTest : public MrvPopup {
protected:
    void PrevOpen() override { MrvPopup::PrevOpen(), STORY += "prev "; }
    void PostOpen() override { STORY += "open "; }
    void PrevClose() override { STORY += "closing "; }
    void PostClose() override { STORY += "post "; }
};
class PopupPlain : public PopupForTest {};
class PopupOther : public PopupForTest {};
class PopupThird : public PopupForTest {};
class PopupMoving : public PopupForTest, public I_WorldMapUI {
    bool TopUIEnable() const override { return true; }
    bool BottomUIEnable() const override { return false; }
};
class PopupLoaded : public PopupForTest {};
class PopupAlone : public PopupForTest {};
class PopupBroken : public PopupForTest {};
class PopupUndeclared : public PopupForTest {};
class PopupInherits : public PopupPlain {};

POPUP(PopupPlain, .local_path = "Plain");
POPUP(PopupOther, .local_path = "Other");
POPUP(PopupThird, .local_path = "Third");
POPUP(PopupMoving, .local_path = "Moving");
POPUP(PopupLoaded, .local_path = "Loaded", .sync = false);
POPUP(PopupAlone, .local_path = "Alone", .first_state = true);
POPUP(PopupBroken, .local_path = "Missing", .sync = false);
COMPONENT(PopupInherits);

/// A stack of its own with small templates: only PopupMoving has clips, of a second each.
class PopupTest : public TestFrames {
protected:
    PopupTest()
    {
        Screen::Open({.window = Screen::Options::NONE});
        Template::UnloadAll();
        package.Write("Clips.machine", R"(<machine>
            <state name="Open"><event at="0" call="AwakeBackgoundAndDimmed"/><event at="1" call="LastOpen"/></state>
            <state name="Close"><event at="1" call="LastClose"/></state>
        </machine>)");
        const auto write = [&](std::string inName, std::string_view inMore = "") {
            package.Write(inName + ".xml",
                          Text::Format(R"(<object name="{0}" size="0,0"><Canvas/>{1}<Popup{0}/>
                              <object name="Background" size="0,0"><CanvasGroup/></object></object>)",
                                       inName, inMore));
        };
        for (const char* name : {"Plain", "Other", "Third", "Loaded", "Alone"})
            write(name);
        write("Moving", R"(<Animator machine="Clips"/>)");
        STORY.clear();
    }
    ~PopupTest() override
    {
        Template::UnloadAll();
        Services = {};
    }

    std::string Stack() const
    {
        std::string names;
        for (const auto& popup : object.GetComponentsBelow<MrvPopup>())
            if (stack.GetOpenedPopup(ComponentType::Of<PopupPlain>()) || !popup->sceneObject().IsLeaving())
                names += popup->Name() + " ";
        return names;
    }
    Callback<const Hashtable&> Tell(std::string inWord)
    {
        return {&object,
                [=](const Hashtable& inParam) { STORY += inWord + inParam.Get<std::string>("said") + " "; }};
    }

    TestPackage package;
    PopupManager& stack = object.AddComponent<PopupManager>();
};
} // namespace

TEST_F(PopupTest, OpensAndCloses)
{
    EXPECT_TRUE(stack.Show<PopupPlain>({}, Tell("told"), {{"said", "!"}}));
    EXPECT_EQ(STORY, "prev open ");
}
