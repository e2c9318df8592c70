#pragma once
#include "app/popups/SimplePopup.h"
#include "engine/Routine.h"

class ServerCall;

/// What the steps of the start wait for, so that each reads from top to bottom.
namespace StartUp {
/// Gives out callbacks and waits for one of them. They die with the step that waits.
///
///     Answer loaded;
///     SoundManager::Instance().Reset(loaded.YesOrNo());
///     if (co_await loaded) …
class Answer : public Tracked {
public:
    /// Takes whatever the callback brings for a yes, or for a no.
    template <class... Args> Callback<Args...> Yes()
    {
        return {this, [this](Args...) { _isYes = true; }};
    }
    template <class... Args> Callback<Args...> No()
    {
        return {this, [this](Args...) { _isYes = false; }};
    }
    Callback<bool> YesOrNo()
    {
        return {this, [this](bool inIsYes) { _isYes = inIsYes; }};
    }

    struct Awaited : Wait {
        Answer& answer;
        bool await_ready() const { return answer._isYes.has_value(); }
        void await_suspend(Routine::Handle inCaller)
        {
            Begin(
                inCaller, [](void* inWait) { return static_cast<Awaited*>(inWait)->await_ready(); }, this);
        }
        /// It can be asked again afterwards.
        bool await_resume() { return *std::exchange(answer._isYes, std::nullopt); }
    };
    Awaited operator co_await() { return {{}, *this}; }

private:
    std::optional<bool> _isYes;
};

Routine Co_Send(ServerCall inCall, bool& outIsSuccess);
/// Dialogs above everything.
Routine Co_Alert(std::string inText);
Routine Co_Ask(std::string inText, std::string inYes, std::string inNo, bool& outIsYes);
/// Until the popup has closed; at once, with false, when the stack refuses it.
Routine Co_Popup(const ComponentType& inType, Hashtable inParam, bool inIsAboveCameras, bool& outWasShown);
/// The start goes no further: the game quits, or the scene changes.
Routine Co_Halt();
} // namespace StartUp
