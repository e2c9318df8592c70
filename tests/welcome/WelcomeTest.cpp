#include "../engine/draw/TestPicture.h"
#include "engine/Scenes.h"
#include "engine/input/Input.h"
#include "engine/motion/Figure.h"
#include "ui/PopupManager.h"

namespace {
/// The first thing that everybody sees of the game.
class WelcomeTest : public TestPicture {
protected:
    WelcomeTest()
    {
        camera.SetEnabled(false);
        Clock::FixDelta(1 / 60.0f);
        Scenes::LoadOnTop("Welcome");
        Show(1136, 640);
    }
    ~WelcomeTest() override { Scenes::Unload("Welcome"); }

    static void Show(int inWidth, int inHeight)
    {
        Screen::SetSize(inWidth, inHeight);
        FrameLoop::Steps(30);
    }
    static void Tap(std::string_view inObject, Vec2 inShift = {})
    {
        Input::Press(
            Camera::Main()->WorldToScreen(Scenes::FindObject(inObject)->transform().Position()).XY() +
            inShift);
        FrameLoop::Steps(3);
        Input::Release();
        FrameLoop::Steps(40);
    }
    static std::string Does(std::string_view inFriend)
    {
        return Scenes::FindObject(inFriend)->GetComponent<Figure>()->AnimationName();
    }
};
} // namespace

TEST_F(WelcomeTest, FriendsAnswerTheMouse)
{
    Save("welcome");
    Tap("Fox", {0, 50});
    EXPECT_EQ(Does("Fox"), "wave1");
    Save("welcome-fox");

    Tap("BTN_dance");
    EXPECT_EQ(Does("Koala"), "dance1");
    FrameLoop::Steps(90);
    Save("welcome-dance");
    Tap("BTN_dance");
    EXPECT_EQ(Does("Koala"), "idle1");
}

TEST_F(WelcomeTest, BookOpensOnEveryScreen)
{
    Tap("BTN_book");
    Save("welcome-book");
    Show(1024, 768);
    Save("welcome-book-4x3");
    Show(1600, 720);
    Save("welcome-book-20x9");
    Tap("BTN_close");
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
}
