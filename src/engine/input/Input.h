#pragma once
#include "base/Event.h"
#include "engine/Geometry.h"

enum class ETouchPhase { BEGAN, MOVED, STATIONARY, ENDED, CANCELED };

/// A finger on the screen, in this frame.
struct Touch {
    int fingerId = 0;
    /// Pixels of the screen from its lower left corner.
    Vec2 position;
    Vec2 delta;
    ETouchPhase phase = ETouchPhase::BEGAN;

    bool IsDown() const { return phase <= ETouchPhase::STATIONARY; }
};

/// Keys by their place on the keyboard (USB codes), and the buttons of the mouse.
enum class EKey : uint16_t {
    NONE = 0,
    DIGIT_1 = 30,
    DIGIT_2,
    DIGIT_3,
    DIGIT_4,
    DIGIT_5,
    ENTER = 40,
    ESCAPE,
    BACKSPACE,
    TAB,
    SPACE,
    MINUS,
    EQUALS,
    F5 = 62,
    HOME = 74,
    PAGE_UP,
    DELETE,
    END,
    PAGE_DOWN,
    RIGHT,
    LEFT,
    DOWN,
    UP,
    KEYPAD_MINUS = 86,
    KEYPAD_PLUS,
    KEYPAD_ENTER,
    LEFT_CONTROL = 224,
    LEFT_SHIFT,
    MOUSE_LEFT = 300,
    MOUSE_MIDDLE,
    MOUSE_RIGHT,
    COUNT,
    /// The back key of a phone.
    BACK = ESCAPE,
};

/// What the player does with fingers, mouse and keys. Everything here stands still during a frame.
namespace Input {
/// In the order in which the fingers came down; the mouse is a finger while its left button is held. One that
/// left the screen is still here for one frame.
std::span<const Touch> Touches();
/// While off, only the first finger counts.
void SetMultiTouch(bool inIsOn);
bool IsMultiTouch();

/// The primary pointer: the mouse, or the first finger.
Vec2 PointerPosition();
/// As a finger; none while it is up, also for a mouse that hovers.
const Touch* PrimaryTouch();
bool IsPointerPressed();
bool IsPointerHeld();
bool IsPointerReleased();
float Wheel();

/// Went down in this frame, is down, went up in this frame.
bool IsPressed(EKey inKey);
bool IsHeld(EKey inKey);
bool IsReleased(EKey inKey);

/// What was typed in this frame, in order: texts, and the keys that edit them with their repeats.
struct Typed {
    EKey key = EKey::NONE;
    std::string text;
};
std::span<const Typed> Typing();
/// Letters that the input method is still putting together, as for Korean syllables.
const std::string& Composition();
/// Makes it typed text before the input method does, as when the typing ends in the middle of a syllable.
std::string TakeComposition();
/// Text comes only between these two. The place, in pixels, is where the input method shows its suggestions.
void BeginText(const Rect& inPlace);
void EndText();

/// Raised when this frame's state stands, before any component runs.
extern Event<> Sampled;

// What follows makes input. The window calls it for the real fingers and keys, tests and the automatic player
// for theirs. It counts from the next frame on; two changes of one finger never fall into the same frame.
void Press(Vec2 inPosition, int inFingerId = 0);
void Move(Vec2 inPosition, int inFingerId = 0);
void Release(int inFingerId = 0);
/// Fingers and keys count as gone, as when the app loses the screen.
void CancelAll();
void PressKey(EKey inKey, bool inIsRepeat = false);
void ReleaseKey(EKey inKey);
void TurnWheel(float inSteps);
void Type(std::string_view inText);
void Compose(std::string_view inText);
} // namespace Input
