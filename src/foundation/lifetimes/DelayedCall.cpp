/*
 * Keeps a list of delayed calls and runs the due ones once a frame. Schedule appends an entry and
 * hands back its number; Advance, hooked to the update phase, runs what is due and adds the
 * frame's time. Stopping only marks entries with number 0, and the end of Advance erases them.
 */
#include "foundation/lifetimes/DelayedCall.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "foundation/lifetimes/KeptInstance.h"

COMPONENT(DelayedCall);

DelayedCall& DelayedCall::Instance()
{
    return KeptInstance<DelayedCall>("DelayedCall");
}

// After the updates of all components, whichever were made first: the same stage then plays the same again.
void DelayedCall::OnCreate()
{
    FrameLoop::Phase(FrameLoop::UPDATE).Add(this, &DelayedCall::Advance);
}

DelayedCallObject DelayedCall::Call(float inTime, Callback<> inCallback, int inStage)
{
    if (inTime > 0 || !inCallback)
        return Schedule(inTime, std::move(inCallback), inStage);
    inCallback();
    return {};
}

DelayedCallObject DelayedCall::CallOneFrame(Callback<> inCallback, int inStage)
{
    return Schedule(0, std::move(inCallback), inStage);
}

DelayedCallObject DelayedCall::Schedule(float inTime, Callback<> inCallback, int inStage)
{
    DelayedCallObject call;
    // Counting starts at 1, which leaves 0 free for finished entries and empty handles.
    call._number = ++_lastNumber;
    _calls.push_back({call._number, 0, inTime, inStage, std::move(inCallback)});
    return call;
}

// Calls that are added meanwhile are visited in the same round, and none leaves the list before its end.
void DelayedCall::Advance()
{
    for (size_t i = 0; i < _calls.size(); ++i) {
        if (_calls[i].number && _calls[i].elapsed > _calls[i].target) {
            FrameLoop::Guard([&] { _calls[i].onEnd(); });
            _calls[i].number = 0;
        }
        // Added after the test: a one-frame call compares 0 > 0 in its first round and runs in the
        // first later round that finds time in it.
        _calls[i].elapsed += Clock::Delta();
    }
    std::erase_if(_calls, [](const Scheduled& inCall) { return inCall.number == 0; });
}

// Only marks, since a callback may stop calls while Advance walks the list by index.
template <class F> void DelayedCall::Drop(F inIsMeant)
{
    for (Scheduled& call : _calls)
        if (inIsMeant(call))
            call.number = 0;
}

void DelayedCall::Stop(DelayedCallObject inCall)
{
    Drop([=](const Scheduled& inScheduled) { return inScheduled.number == inCall._number; });
}

void DelayedCall::StopStage(int inStage)
{
    // NO_STAGE matches the calls made without a stage.
    Drop([=](const Scheduled& inScheduled) { return inScheduled.stage == inStage; });
}

void DelayedCall::Dispose()
{
    Drop([](const Scheduled&) { return true; });
}

void DelayedCallObject::Stop() const
{
    DelayedCall::Instance().Stop(*this);
}
