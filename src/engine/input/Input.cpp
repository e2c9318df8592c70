#include "engine/input/Input.h"
#include "engine/FrameLoop.h"
#include "engine/draw/Screen.h"
#include <bitset>

namespace {
// What the window, a test or the automatic player reported, waiting for its frame.
struct Change {
    enum EKind { PRESS, MOVE, RELEASE, CANCEL_ALL, KEY_DOWN, KEY_REPEAT, KEY_UP, WHEEL, TEXT, COMPOSITION };
    EKind kind;
    int fingerId = 0;
    Vec2 position;
    EKey key = EKey::NONE;
    float steps = 0;
    std::string text;
};
std::vector<Change> WAITING;

std::vector<Touch> TOUCHES;
bool IS_MULTI_TOUCH = true;
// The finger that came down when there was no other; -1 while there is none.
int PRIMARY_FINGER = -1;
Vec2 POINTER;

std::bitset<size_t(EKey::COUNT)> PRESSED, HELD, RELEASED;
float WHEEL_STEPS = 0;
std::vector<Input::Typed> TYPING;
std::string COMPOSITION;
// What the game took of a composition, until the input method hands it over as well.
std::string TAKEN;

Touch* Find(int inFingerId)
{
    const auto found =
        std::find_if(TOUCHES.begin(), TOUCHES.end(), [&](auto& each) { return each.fingerId == inFingerId; });
    return found == TOUCHES.end() ? nullptr : &*found;
}

bool IsFree(const Touch& inTouch)
{
    return inTouch.IsDown() && inTouch.phase != ETouchPhase::BEGAN;
}

void Press(const Change& inChange)
{
    if (!TOUCHES.empty() && !IS_MULTI_TOUCH)
        return;
    if (TOUCHES.empty())
        PRIMARY_FINGER = inChange.fingerId;
    TOUCHES.push_back({inChange.fingerId, inChange.position});
}

void Move(Touch& outTouch, Vec2 inPosition)
{
    outTouch.delta = outTouch.delta + inPosition - outTouch.position;
    outTouch.position = inPosition;
    outTouch.phase = outTouch.delta == Vec2() ? ETouchPhase::STATIONARY : ETouchPhase::MOVED;
}

// False when the change has to wait for the next frame, and with it all that came after it.
bool Apply(Change& inChange)
{
    const size_t key = size_t(inChange.key);
    switch (inChange.kind) {
    case Change::PRESS:
    case Change::MOVE:
    case Change::RELEASE: {
        Touch* touch = Find(inChange.fingerId);
        const bool isLastLeaving = !IS_MULTI_TOUCH && !TOUCHES.empty() && !TOUCHES.front().IsDown();
        if ((touch && !IsFree(*touch)) || (inChange.kind == Change::PRESS && isLastLeaving))
            return false;
        if (inChange.kind == Change::PRESS && !touch)
            Press(inChange);
        else if (inChange.kind == Change::MOVE && touch)
            Move(*touch, inChange.position);
        else if (inChange.kind == Change::RELEASE && touch)
            touch->phase = ETouchPhase::ENDED;
        if (inChange.kind != Change::RELEASE && (PRIMARY_FINGER == inChange.fingerId || TOUCHES.empty()))
            POINTER = inChange.position;
        break;
    }
    case Change::CANCEL_ALL:
        for (Touch& touch : TOUCHES)
            touch.phase = ETouchPhase::CANCELED;
        RELEASED |= HELD;
        HELD.reset();
        // Some input methods forget with the focus what they were putting together.
        TYPING.push_back({.text = Input::TakeComposition()});
        break;
    case Change::KEY_DOWN:
        PRESSED[key] = HELD[key] = true;
        [[fallthrough]];
    case Change::KEY_REPEAT:
        TYPING.push_back({inChange.key, {}});
        break;
    case Change::KEY_UP:
        RELEASED[key] = HELD[key];
        HELD[key] = false;
        break;
    case Change::WHEEL:
        WHEEL_STEPS += inChange.steps;
        break;
    case Change::TEXT:
        if (inChange.text == std::exchange(TAKEN, {}))
            break;
        TYPING.push_back({EKey::NONE, std::move(inChange.text)});
        COMPOSITION.clear();
        break;
    case Change::COMPOSITION:
        COMPOSITION = std::move(inChange.text);
        if (!COMPOSITION.empty())
            TAKEN.clear();
        break;
    }
    return true;
}

void Sample()
{
    std::erase_if(TOUCHES, [](const Touch& each) { return !each.IsDown(); });
    if (!Find(PRIMARY_FINGER))
        PRIMARY_FINGER = -1;
    for (Touch& touch : TOUCHES) {
        touch.delta = {};
        touch.phase = ETouchPhase::STATIONARY;
    }
    PRESSED.reset();
    RELEASED.reset();
    TYPING.clear();
    WHEEL_STEPS = 0;

    Screen::Listen();
    WAITING.erase(WAITING.begin(), std::find_if_not(WAITING.begin(), WAITING.end(), Apply));
    Input::Sampled();
}

const bool IS_IN_FRAME = (FrameLoop::Phase(FrameLoop::INPUT).Add(Callback<>::Free(Sample)), true);

bool IsPrimary(bool (*inIs)(ETouchPhase))
{
    const Touch* touch = Input::PrimaryTouch();
    return touch && inIs(touch->phase);
}
} // namespace

constinit Event<> Input::Sampled;

std::span<const Touch> Input::Touches()
{
    return TOUCHES;
}
void Input::SetMultiTouch(bool inIsOn)
{
    IS_MULTI_TOUCH = inIsOn;
}
bool Input::IsMultiTouch()
{
    return IS_MULTI_TOUCH;
}

Vec2 Input::PointerPosition()
{
    return POINTER;
}
const Touch* Input::PrimaryTouch()
{
    return Find(PRIMARY_FINGER);
}
bool Input::IsPointerPressed()
{
    return IsPrimary([](ETouchPhase inPhase) { return inPhase == ETouchPhase::BEGAN; });
}
bool Input::IsPointerHeld()
{
    return IsPrimary([](ETouchPhase inPhase) { return inPhase <= ETouchPhase::STATIONARY; });
}
bool Input::IsPointerReleased()
{
    return IsPrimary([](ETouchPhase inPhase) { return inPhase > ETouchPhase::STATIONARY; });
}
float Input::Wheel()
{
    return WHEEL_STEPS;
}

bool Input::IsPressed(EKey inKey)
{
    return PRESSED[size_t(inKey)];
}
bool Input::IsHeld(EKey inKey)
{
    return HELD[size_t(inKey)];
}
bool Input::IsReleased(EKey inKey)
{
    return RELEASED[size_t(inKey)];
}

std::span<const Input::Typed> Input::Typing()
{
    return TYPING;
}
const std::string& Input::Composition()
{
    return COMPOSITION;
}
std::string Input::TakeComposition()
{
    if (!COMPOSITION.empty())
        TAKEN = COMPOSITION;
    return std::exchange(COMPOSITION, {});
}

void Input::Press(Vec2 inPosition, int inFingerId)
{
    WAITING.push_back({Change::PRESS, inFingerId, inPosition});
}
void Input::Move(Vec2 inPosition, int inFingerId)
{
    WAITING.push_back({Change::MOVE, inFingerId, inPosition});
}
void Input::Release(int inFingerId)
{
    WAITING.push_back({Change::RELEASE, inFingerId});
}
void Input::CancelAll()
{
    WAITING.push_back({Change::CANCEL_ALL});
}
void Input::PressKey(EKey inKey, bool inIsRepeat)
{
    WAITING.push_back({.kind = inIsRepeat ? Change::KEY_REPEAT : Change::KEY_DOWN, .key = inKey});
}
void Input::ReleaseKey(EKey inKey)
{
    WAITING.push_back({.kind = Change::KEY_UP, .key = inKey});
}
void Input::TurnWheel(float inSteps)
{
    WAITING.push_back({.kind = Change::WHEEL, .steps = inSteps});
}
void Input::Type(std::string_view inText)
{
    WAITING.push_back({.kind = Change::TEXT, .text = std::string(inText)});
}
void Input::Compose(std::string_view inText)
{
    WAITING.push_back({.kind = Change::COMPOSITION, .text = std::string(inText)});
}
