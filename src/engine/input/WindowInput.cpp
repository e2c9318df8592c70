#include "base/Text.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/input/X11Input.h"
#include <SDL.h>

// Turns what the window hears into input.
namespace {
static_assert(int(EKey::ESCAPE) == SDL_SCANCODE_ESCAPE && int(EKey::F5) == SDL_SCANCODE_F5 &&
              int(EKey::UP) == SDL_SCANCODE_UP && int(EKey::KEYPAD_ENTER) == SDL_SCANCODE_KP_ENTER &&
              int(EKey::LEFT_SHIFT) == SDL_SCANCODE_LSHIFT);

constexpr int MOUSE_FINGER = 0, SECOND_MOUSE_FINGER = 1;
bool IS_PINCHING = false;

Vec2 ToPixels(float inX, float inY, float inWidth, float inHeight)
{
    return {inX / inWidth * Screen::Width(), (1 - inY / inHeight) * Screen::Height()};
}

Vec2 MousePlace(uint32_t inWindow, int inX, int inY)
{
    int width = Screen::Width(), height = Screen::Height();
    if (SDL_Window* window = SDL_GetWindowFromID(inWindow))
        SDL_GetWindowSize(window, &width, &height);
    return ToPixels(inX, inY, width, height);
}

// While the right button is held, a second finger moves opposite to the mouse: away from the middle of the
// screen spreads the two.
Vec2 Opposite(Vec2 inPlace)
{
    return Vec2{float(Screen::Width()), float(Screen::Height())} - inPlace;
}

// The system numbers fingers as it likes; the game counts from 0.
int FingerNumber(SDL_FingerID inId, bool inIsLeaving = false)
{
    static std::vector<std::optional<SDL_FingerID>> fingers;
    auto place = std::find(fingers.begin(), fingers.end(), inId);
    if (place == fingers.end())
        place = std::find(fingers.begin(), fingers.end(), std::nullopt);
    if (place == fingers.end())
        place = fingers.emplace(fingers.end());
    *place = inIsLeaving ? std::nullopt : std::optional(inId);
    return int(place - fingers.begin());
}

EKey KeyOf(const SDL_KeyboardEvent& inEvent)
{
    const int code = inEvent.keysym.scancode;
    if (code == SDL_SCANCODE_AC_BACK)
        return EKey::BACK;
    return code < int(EKey::MOUSE_LEFT) ? EKey(code) : EKey::NONE;
}

void OnButton(const SDL_MouseButtonEvent& inEvent)
{
    const bool isDown = inEvent.state == SDL_PRESSED;
    const Vec2 place = MousePlace(inEvent.windowID, inEvent.x, inEvent.y);
    const EKey key = inEvent.button == SDL_BUTTON_LEFT    ? EKey::MOUSE_LEFT
                     : inEvent.button == SDL_BUTTON_RIGHT ? EKey::MOUSE_RIGHT
                                                          : EKey::MOUSE_MIDDLE;
    isDown ? Input::PressKey(key) : Input::ReleaseKey(key);
    if (key == EKey::MOUSE_LEFT)
        isDown ? Input::Press(place, MOUSE_FINGER) : Input::Release(MOUSE_FINGER);
    if (key == EKey::MOUSE_RIGHT && isDown && Input::IsMultiTouch()) {
        IS_PINCHING = true;
        Input::Press(place, MOUSE_FINGER);
        Input::Press(Opposite(place), SECOND_MOUSE_FINGER);
    } else if (key == EKey::MOUSE_RIGHT && !isDown && std::exchange(IS_PINCHING, false)) {
        Input::Release(MOUSE_FINGER);
        Input::Release(SECOND_MOUSE_FINGER);
    }
}

// Counts as typed, so only what can be typed comes in: a space between copied lines, and no end of the line
// behind a copied code.
void Paste()
{
    const std::unique_ptr<char, void (*)(void*)> copied(SDL_GetClipboardText(), SDL_free);
    std::string text(Text::Trim(copied.get()));
    std::erase(text, '\r');
    std::ranges::replace_if(
        text, [](char each) { return std::iscntrl(uint8_t(each)); }, ' ');
    Input::Type(text);
}

void OnHeard(const SDL_Event& inEvent)
{
    const SDL_TouchFingerEvent& finger = inEvent.tfinger;
    switch (inEvent.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (inEvent.button.which != SDL_TOUCH_MOUSEID)
            OnButton(inEvent.button);
        break;
    case SDL_MOUSEMOTION:
        if (inEvent.motion.which != SDL_TOUCH_MOUSEID) {
            const Vec2 place = MousePlace(inEvent.motion.windowID, inEvent.motion.x, inEvent.motion.y);
            Input::Move(place, MOUSE_FINGER);
            if (IS_PINCHING)
                Input::Move(Opposite(place), SECOND_MOUSE_FINGER);
        }
        break;
    case SDL_MOUSEWHEEL:
        Input::TurnWheel(inEvent.wheel.preciseY);
        break;
    case SDL_FINGERDOWN:
        Input::Press(ToPixels(finger.x, finger.y, 1, 1), FingerNumber(finger.fingerId));
        break;
    case SDL_FINGERMOTION:
        Input::Move(ToPixels(finger.x, finger.y, 1, 1), FingerNumber(finger.fingerId));
        break;
    case SDL_FINGERUP:
        Input::Release(FingerNumber(finger.fingerId, true));
        break;
    case SDL_KEYDOWN:
        Input::PressKey(KeyOf(inEvent.key), inEvent.key.repeat);
        // Phones' keyboards paste by themselves.
        if (SDL_IsTextInputActive() && inEvent.key.keysym.sym == SDLK_v && inEvent.key.keysym.mod & KMOD_CTRL)
            Paste();
        break;
    case SDL_KEYUP:
        Input::ReleaseKey(KeyOf(inEvent.key));
        break;
    case SDL_TEXTINPUT:
        Input::Type(inEvent.text.text);
        break;
    case SDL_SYSWMEVENT:
        X11Input::TakeKeyBack();
        break;
    case SDL_TEXTEDITING:
        Input::Compose(inEvent.edit.text);
        break;
    case SDL_WINDOWEVENT:
        if (inEvent.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
            Input::CancelAll();
        X11Input::ReleaseButtons(inEvent.window.windowID);
        break;
    }
}

const bool IS_LISTENING = (Screen::Heard.Add(Callback<const SDL_Event&>::Free(OnHeard)), true);
} // namespace

void Input::BeginText(const Rect& inPlace)
{
    const SDL_Rect place = {int(inPlace.x), int(Screen::Height() - inPlace.y - inPlace.height),
                            int(inPlace.width), int(inPlace.height)};
    SDL_SetTextInputRect(&place);
    X11Input::BeginText();
}

void Input::EndText()
{
    X11Input::EndText();
}
