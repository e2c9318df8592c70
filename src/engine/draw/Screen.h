#pragma once
#include "base/Event.h"
#include "engine/Geometry.h"

union SDL_Event;

/// The window that the game is seen in, or a size alone when there is none: every question about the screen
/// has the same answer without a window.
namespace Screen {
/// The screen that everything is designed for, in units.
constexpr Vec2 DESIGN{1136, 640};

struct Options {
    /// On the window's frame.
    std::string title;
    int width = int(DESIGN.x), height = int(DESIGN.y);
    /// NONE draws nothing; HIDDEN draws where nobody sees it, for pictures.
    enum { SHOWN, HIDDEN, NONE } window = SHOWN;
    /// The game stands still while another window has the focus.
    bool pausesInBackground = true;
};
/// Opens the window and the drawing. False, and a log line that says why, on a machine that has no screen.
bool Open(const Options& inOptions);
void Close();
bool IsDrawing();

/// In pixels.
int Width();
int Height();
float Aspect();
float DotsPerInch();
/// As if somebody had pulled at the window.
void SetSize(int inWidth, int inHeight);

/// Raises Heard for all that the window heard since the last call. Input asks at the beginning of each frame,
/// so that what the player did counts in the same frame.
void Listen();
extern Event<const SDL_Event&> Heard;

/// Draws the scene as it stands now. Empty without drawing.
std::vector<uint8_t> Pixels();
/// The same into a PNG file; false, and a log line, when it can't be written.
bool SavePicture(const std::string& inFile);
} // namespace Screen
