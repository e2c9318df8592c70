#include "engine/input/X11Input.h"
#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/Xutil.h>
#include <ranges>

namespace {
std::string COMPOSITION;

/// A key about which the input method was asked, until it becomes a letter, or SDL tells that the game gets
/// it.
struct Asked {
    XKeyEvent key;
    /// What was being put together then, and what has been handed over since.
    std::string composition, letters;
};
std::optional<Asked> ASKED;

// A key that ends a Chinese or Japanese word has often done its work by that.
bool IsKorean(std::string_view inLetters)
{
    return inLetters.empty() || inLetters >= "가" || (inLetters >= "ㄱ" && inLetters <= "ㆎ");
}

bool IsLetter(XKeyEvent inKey)
{
    const KeySym name = XLookupKeysym(&inKey, 0);
    return name >= XK_a && name <= XK_z;
}

// What the player did later waits meanwhile.
void HearLetters(Display* inDisplay)
{
    constexpr long DEEDS =
        KeyPressMask | KeyReleaseMask | ButtonPressMask | ButtonReleaseMask | FocusChangeMask;
    static std::vector<XEvent> later;
    static bool isHearing = false;
    for (XEvent deed; XCheckMaskEvent(inDisplay, DEEDS, &deed);)
        later.push_back(deed);
    // A key that comes at this very moment slips through, but takes none with it.
    const bool isOutermost = !std::exchange(isHearing, true);
    SDL_PumpEvents();
    if (!isOutermost)
        return;
    isHearing = false;
    for (XEvent& deed : later | std::views::reverse)
        XPutBackEvent(inDisplay, &deed);
    later.clear();
}

void Ask(const XKeyEvent& inKey)
{
    ASKED = {inKey, COMPOSITION, {}};
    // ibus keeps Control as well, and then doesn't know that it is held.
    const int others = SDL_GetModState() & ~KMOD_CTRL;
    SDL_SetModState(SDL_Keymod(inKey.state & ControlMask ? others | KMOD_LCTRL : others));
}

// Called when SDL finds the event, before anybody can poll it.
int OnEvent(void*, SDL_Event* inEvent)
{
    switch (inEvent->type) {
    case SDL_SYSWMEVENT:
        // SDL begins with it. Letters that follow each other need no answer in between.
        if (const XEvent& event = inEvent->syswm.msg->msg.x11.event;
            event.type == KeyPress || event.type == ButtonPress) {
            const bool isLetter = event.type == KeyPress && IsLetter(event.xkey);
            if (ASKED && !(isLetter && IsLetter(ASKED->key)))
                HearLetters(event.xany.display);
            X11Input::TakeKeyBack();
            if (event.type == KeyPress)
                Ask(event.xkey);
        }
        break;
    case SDL_KEYDOWN:
        // The syllable that it has ended comes first.
        if (const auto asked = std::exchange(ASKED, {}); asked && !COMPOSITION.empty())
            HearLetters(asked->key.display);
        break;
    case SDL_TEXTINPUT:
        if (ASKED)
            ASKED->letters += inEvent->text.text;
        break;
    case SDL_TEXTEDITING:
        COMPOSITION = inEvent->edit.text;
        if (ASKED && !COMPOSITION.empty() && COMPOSITION != ASKED->composition)
            ASKED.reset();
        break;
    }
    return 0;
}
} // namespace

void X11Input::BeginText()
{
    SDL_StartTextInput();
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
    SDL_AddEventWatch(OnEvent, nullptr);
}

void X11Input::EndText()
{
    SDL_DelEventWatch(OnEvent, nullptr);
    SDL_EventState(SDL_SYSWMEVENT, SDL_IGNORE);
    SDL_StopTextInput();
    ASKED.reset();
    COMPOSITION.clear();
}

// Nothing has come of such a key but the syllable that it ended.
void X11Input::TakeKeyBack()
{
    if (!ASKED || IsLetter(ASKED->key) || !COMPOSITION.empty() || ASKED->letters != ASKED->composition ||
        !IsKorean(ASKED->letters))
        return;
    XKeyEvent key = ASKED->key;
    ASKED.reset();
    SDL_Event event{.type = SDL_TEXTINPUT};
    XLookupString(&key, event.text.text, sizeof(event.text.text) - 1, nullptr, nullptr);
    // With Shift, Tab would have another one.
    const KeySym name = XLookupKeysym(&key, 0);
    // Commands to the input method itself, as to change between Korean and English.
    if (key.state & (ControlMask | Mod1Mask | Mod4Mask) || (key.state & ShiftMask && name == XK_space))
        return;
    if (std::iscntrl(uint8_t(*event.text.text))) {
        event = {.type = SDL_KEYDOWN};
        // The one beside the digits does the same as the other.
        event.key.keysym.scancode =
            SDL_GetScancodeFromName(name == XK_KP_Enter ? "Return" : XKeysymToString(name));
        SDL_PushEvent(&event);
        event.type = SDL_KEYUP;
    }
    SDL_PushEvent(&event);
}

void X11Input::ReleaseButtons(uint32_t inWindow)
{
    const uint32_t up = SDL_GetMouseState(nullptr, nullptr) & ~SDL_GetGlobalMouseState(nullptr, nullptr);
    SDL_SysWMinfo window;
    SDL_VERSION(&window.version);
    if (up == 0 || !SDL_GetWindowWMInfo(SDL_GetWindowFromID(inWindow), &window) ||
        window.subsystem != SDL_SYSWM_X11)
        return;
    for (const uint32_t button : {SDL_BUTTON_LEFT, SDL_BUTTON_MIDDLE, SDL_BUTTON_RIGHT}) {
        XEvent release{.xbutton = {.type = ButtonRelease,
                                   .display = window.info.x11.display,
                                   .window = window.info.x11.window,
                                   .button = button}};
        if (up & SDL_BUTTON(button))
            XPutBackEvent(window.info.x11.display, &release);
    }
}
