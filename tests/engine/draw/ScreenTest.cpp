#include "TestPicture.h"
#include "engine/input/Input.h"
#include <SDL.h>

namespace {
/// As if this machine had no screen, and the player's settings asked for a window all the same.
class NoScreen {
public:
    NoScreen()
    {
        for (auto& [name, value] : _before) {
            if (const char* given = getenv(name))
                value = given;
            unsetenv(name);
        }
    }
    ~NoScreen()
    {
        for (const auto& [name, value] : _before)
            value ? setenv(name, value->c_str(), true) : unsetenv(name);
    }

private:
    std::pair<const char*, std::optional<std::string>> _before[4] = {
        {"DISPLAY", {}}, {"WAYLAND_DISPLAY", {}}, {"XDG_RUNTIME_DIR", {}}, {"SDL_VIDEODRIVER", {}}};
};

void LoseCard()
{
    SDL_Event lost{.type = SDL_RENDER_DEVICE_RESET};
    SDL_PushEvent(&lost);
    FrameLoop::Step();
}
} // namespace

TEST_F(TestPicture, IsAllThatCanBeMadeWithoutAScreen)
{
    const NoScreen noScreen;
    HeardLog log;
    EXPECT_FALSE(Screen::Open({}));
    EXPECT_EQ(log.Troubles(),
              (std::vector<std::string>{"There is no screen to play on: no display was found"}));
    EXPECT_TRUE(Screen::Open({.window = Screen::Options::NONE}));
    setenv("SDL_VIDEODRIVER", "x11", true);
    EXPECT_TRUE(Screen::Open({.window = Screen::Options::HIDDEN}));
    Draw();
    EXPECT_EQ(Pixel({}), "#000000FF");
}

// The card may come back, and the player may want to leave.
TEST_F(TestPicture, ComesBackWithTheGraphicsCard)
{
    const auto red = Square({1, 0, 0, 1});
    Put(red, {});
    Draw();
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 9);
    {
        HeardLog log;
        LoseCard();
        EXPECT_EQ(log.Troubles().size(), 1u);
    }
    EXPECT_FALSE(Screen::IsDrawing());
    Square({1, 1, 1, 1})->GetTexture()->Free();
    SDL_Event key{.key = {.type = SDL_KEYDOWN, .keysym = {.scancode = SDL_SCANCODE_ESCAPE}}};
    SDL_PushEvent(&key);
    FrameLoop::Step();
    EXPECT_TRUE(Input::IsPressed(EKey::ESCAPE));

    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    LoseCard();
    Draw();
    EXPECT_EQ(Pixel({}), "#FF0000FF");
}
