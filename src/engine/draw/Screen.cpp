#include "engine/draw/Screen.h"
#include "base/Log.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/draw/Gpu.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"
#include <SDL.h>
#include <fstream>

Event<const SDL_Event&> Screen::Heard;

namespace {
// Of a phone that shows two pixels for each unit of the design.
constexpr float USUAL_DOTS_PER_INCH = 320;
constexpr char UNSEEN_DRIVER[] = "offscreen";

struct {
    Screen::Options options;
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    /// Stands for the window when nobody is to see it.
    Asset<Texture> hidden;
    bool isHeardByFrames = false;
} OPEN;

bool OpenWindow()
{
    const auto& options = OPEN.options;
    const bool isHidden = options.window == Screen::Options::HIDDEN;
    if (isHidden)
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, UNSEEN_DRIVER, SDL_HINT_OVERRIDE);
    else
        SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    // Mesa's drivers then work beside the game, as others do by themselves.
    SDL_setenv("mesa_glthread", "true", 0);
    // Mesa would tell the player of that at each start.
    SDL_setenv("MESA_DEBUG", "silent", 0);
    // Where the game runs under a debugger or a test, its own signals stay with it.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        return false;
    // SDL takes the unseen driver by itself where it finds no display.
    if (!isHidden && std::string_view(SDL_GetCurrentVideoDriver()) == UNSEEN_DRIVER)
        return SDL_SetError("no display was found"), false;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    // On a small display the window's edges, and the button that closes it, would lie outside. Only who draws
    // them knows how much room they take.
    SDL_Rect display{0, 0, INT_MAX, INT_MAX};
    SDL_GetDisplayUsableBounds(0, &display);
    const bool fits = options.width < display.w && options.height < display.h;
    OPEN.window =
        SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                         std::min(options.width, display.w), std::min(options.height, display.h),
                         SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | (fits ? 0 : SDL_WINDOW_MAXIMIZED));
    // SDL begins with it, and an input method would keep keys to itself while nobody writes.
    SDL_StopTextInput();
    return OPEN.window;
}

void CloseContext()
{
    Gpu::End();
    if (OPEN.context)
        SDL_GL_DeleteContext(std::exchange(OPEN.context, nullptr));
}

// Makes a new context, also after the system has taken the last one away.
bool RenewContext()
{
    CloseContext();
    OPEN.context = SDL_GL_CreateContext(OPEN.window);
    if (!OPEN.context)
        return false;
    SDL_GL_SetSwapInterval(Clock::FixedDelta() > 0 ? 0 : 1);
    Gpu::Begin();
    return true;
}

void CloseWindow()
{
    CloseContext();
    if (OPEN.window)
        SDL_DestroyWindow(std::exchange(OPEN.window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool GiveUpOpening(std::string_view inWhat)
{
    Log::Error(Text::Format("{0}: {1}", inWhat, SDL_GetError()));
    CloseWindow();
    return false;
}

void DrawFrame()
{
    if (!Screen::IsDrawing())
        return;
    const Recording& recording = Painter::DrawScene();
    // What nobody sees is only drawn when its pixels are asked for.
    if (OPEN.hidden)
        return;
    Gpu::Play(recording, nullptr);
    SDL_GL_SwapWindow(OPEN.window);
}

void TakeSize()
{
    if (OPEN.hidden)
        OPEN.hidden = Texture::Target(OPEN.options.width, OPEN.options.height);
    else if (OPEN.window)
        SDL_GL_GetDrawableSize(OPEN.window, &OPEN.options.width, &OPEN.options.height);
}

void React(const SDL_Event& inEvent)
{
    if (inEvent.type == SDL_QUIT)
        FrameLoop::Quit();
    // The window stays: it can be closed, and the card may come back.
    if (inEvent.type == SDL_RENDER_DEVICE_RESET && !RenewContext())
        Log::Warning(
            Text::Format("The graphics card is gone, and the game goes on unseen: {0}", SDL_GetError()));
    if (inEvent.type != SDL_WINDOWEVENT)
        return;
    const auto kind = inEvent.window.event;
    if (kind == SDL_WINDOWEVENT_SIZE_CHANGED)
        TakeSize();
    // Without the focus the game rests, and no next frame covers what other windows have left on this one.
    if (kind == SDL_WINDOWEVENT_EXPOSED && !SDL_GetKeyboardFocus())
        DrawFrame();
    if ((kind == SDL_WINDOWEVENT_FOCUS_GAINED || kind == SDL_WINDOWEVENT_FOCUS_LOST) &&
        OPEN.options.pausesInBackground) {
        const bool hasFocus = kind == SDL_WINDOWEVENT_FOCUS_GAINED;
        FrameLoop::SetFocus(hasFocus);
        FrameLoop::SetPaused(!hasFocus);
    }
}
} // namespace

bool Screen::Open(const Options& inOptions)
{
    Close();
    OPEN.options = inOptions;
    if (inOptions.window == Options::NONE)
        return true;
    if (!OpenWindow())
        return GiveUpOpening("There is no screen to play on");
    if (!RenewContext())
        return GiveUpOpening("The screen can't show OpenGL ES 3");
    if (inOptions.window == Options::HIDDEN)
        OPEN.hidden = Texture::Target(inOptions.width, inOptions.height);
    TakeSize();
    if (!std::exchange(OPEN.isHeardByFrames, true))
        FrameLoop::Phase(FrameLoop::DRAW).Add(Callback<>::Free(DrawFrame));
    return true;
}

void Screen::Close()
{
    OPEN.hidden = nullptr;
    if (OPEN.window)
        CloseWindow();
}

bool Screen::IsDrawing()
{
    return OPEN.context;
}

int Screen::Width()
{
    return OPEN.options.width;
}
int Screen::Height()
{
    return OPEN.options.height;
}
float Screen::Aspect()
{
    return float(Width()) / float(Height());
}

float Screen::DotsPerInch()
{
    float dots = 0;
    if (!OPEN.window || OPEN.hidden ||
        SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(OPEN.window), &dots, nullptr, nullptr) != 0)
        dots = USUAL_DOTS_PER_INCH;
    return dots;
}

void Screen::SetSize(int inWidth, int inHeight)
{
    OPEN.options.width = std::max(1, inWidth);
    OPEN.options.height = std::max(1, inHeight);
    if (OPEN.window && !OPEN.hidden)
        SDL_SetWindowSize(OPEN.window, OPEN.options.width, OPEN.options.height);
    TakeSize();
}

void Screen::Listen()
{
    SDL_Event event;
    while (OPEN.window && SDL_PollEvent(&event)) {
        React(event);
        Heard(event);
    }
}

std::vector<uint8_t> Screen::Pixels()
{
    if (!IsDrawing())
        return {};
    Gpu::Play(Painter::DrawScene(), OPEN.hidden.Get());
    return Gpu::ReadPixels(OPEN.hidden.Get(), Width(), Height());
}

bool Screen::SavePicture(const std::string& inFile)
{
    const auto pixels = Pixels();
    std::ofstream file;
    if (!pixels.empty()) {
        file.open(inFile, std::ios::binary);
        file << Png::Write(Width(), Height(), pixels);
        file.close();
    }
    if (pixels.empty() || !file)
        Log::Error(Text::Format("the picture '{0}' can't be written", inFile));
    return !pixels.empty() && file;
}
