/*
 * Calls AdvanceTime on the registered objects once a frame, round by round in the order PREVIOUS,
 * NOW, POST.
 */
#include "foundation/lifetimes/MonoJuggler.h"
#include "engine/Clock.h"
#include "foundation/lifetimes/KeptInstance.h"

using namespace MRVFramework;

MonoJuggler& MonoJuggler::it()
{
    return KeptInstance<MonoJuggler>("MonoJuggler");
}

bool MonoJuggler::Contains(Ref<IAnimatable> inObject, EUpdateType inType) const
{
    const Round& round = _rounds[inType];
    return std::find(round.begin(), round.end(), inObject) != round.end();
}

void MonoJuggler::Add(Ref<IAnimatable> inObject, EUpdateType inType)
{
    if (!Contains(inObject, inType))
        _rounds[inType].push_back(inObject);
}

void MonoJuggler::Remove(Ref<IAnimatable> inObject, EUpdateType inType)
{
    std::erase(_rounds[inType], inObject);
}

void MonoJuggler::OnUpdate()
{
    for (Round& round : _rounds) {
        std::erase(round, nullptr);
        // Walks a copy, because AdvanceTime may add or remove objects: one added to this round
        // waits for the next frame, one removed from it still gets this frame's time if it lives.
        for (const auto& object : Round(round))
            if (object)
                object->AdvanceTime(Clock::Delta());
    }
}
