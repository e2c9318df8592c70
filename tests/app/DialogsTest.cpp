#include "app/popups/SimplePopup.h"
#include "engine/TestFrames.h"
#include "foundation/settings/ResourceName.h"
#include "payment/PopupCashShop.h"
#include "ui/PopupManager.h"

namespace {
class Dialogs : public TestFrames {
protected:
    ~Dialogs() override { popups.Clear(); }
    /// Notes what the player answered.
    Callback<> Note(const char* inText)
    {
        return {&object, [=, this] { heard.emplace_back(inText); }};
    }
    void Press(std::string_view inButton)
    {
        popups.topPopup()->sceneObject().FindAnywhere(inButton)->GetComponent<Button>()->Click();
        FrameLoop::Steps(4);
    }
    using Heard = std::vector<std::string>;
    Heard heard;
    PopupManager& popups = PopupManager::Instance();
};
} // namespace

TEST_F(Dialogs, ComeOneAfterTheOther)
{
    SimplePopup::Alert("1", Note("first"));
    SimplePopup::Alert_YesNo("2", Note("yes"), Note("no"));
    SimplePopup::Alert_WithExit("3", Note("ok"), Note("closed"));
    FrameLoop::Steps(4);
    EXPECT_EQ(popups.displayedPopupCount(), 1);
    Press("BTN_confirm");
    Press("BTN_no");
    Press("BTN_close");
    EXPECT_EQ(heard, (Heard{"first", "no", "closed"}));
    EXPECT_TRUE(popups.hasNoPopup());
}

TEST_F(Dialogs, TheBackKeyIsTheCarefulAnswer)
{
    const std::pair<std::function<void()>, const char*> CASES[] = {
        {[&] { SimplePopup::Alert("", Note("read")); }, "read"},
        {[&] { SimplePopup::Alert_WithExit("", Note("ok"), Note("closed")); }, "closed"},
        {[&] { SimplePopup::Alert_YesNo("", Note("yes"), Note("no")); }, "no"},
    };
    for (const auto& [open, answer] : CASES) {
        heard.clear();
        open();
        FrameLoop::Steps(4);
        popups.OnAndroidBackButton();
        FrameLoop::Steps(4);
        EXPECT_EQ(heard, Heard{answer});
    }
}

TEST_F(Dialogs, HearTheBackKeyOnlyWhenTheyStand)
{
    SimplePopup::Alert_YesNo("", Note("yes"), Note("no"));
    popups.OnAndroidBackButton();
    FrameLoop::Steps(4);
    Press("BTN_yes");
    EXPECT_EQ(heard, Heard{"yes"});
}

// The server may ask something just before the next popup opens.
TEST_F(Dialogs, InFrontOfAllIsAnsweredFirstAndClosesNobodyElse)
{
    SimplePopup::Alert("", Note("read"), {.isLoadingLayer = true});
    popups.Show<PopupCashShop>();
    const auto settle = [&](int inCount) {
        for (int frame = 0; frame < 600 && popups.displayedPopupCount() != inCount; ++frame)
            FrameLoop::Step();
        FrameLoop::Steps(60);
    };
    settle(2);
    popups.OnAndroidBackButton();
    settle(1);
    EXPECT_EQ(heard, Heard{"read"});
    EXPECT_TRUE(popups.GetPopup<PopupCashShop>());
}

// Closed with all others, a question counts as answered with no.
TEST_F(Dialogs, NoAnswerIsNo)
{
    SimplePopup::Alert_YesNo("", Note("yes"), Note("no"));
    FrameLoop::Steps(4);
    popups.CloseAll(true);
    FrameLoop::Steps(4);
    EXPECT_EQ(heard, Heard{"no"});
}
