#pragma once
#include "base/Callback.h"
#include "engine/FrameLoop.h"

/// An event with the length of a frame, in which an error of one subscriber ends only his own call: a faulty
/// animal mustn't stop the story. Who is added or removed during a round counts from the next.
class WorldUpdater {
public:
    void Add(Callback<float> inCallback) { _subscribers.push_back(std::move(inCallback)); }
    template <class T, class F> void Add(T* inOwner, F inCall) { Add({inOwner, inCall}); }
    template <class T, class F> void Remove(T* inOwner, F inCall)
    {
        const auto last =
            std::find(_subscribers.rbegin(), _subscribers.rend(), Callback<float>(inOwner, inCall));
        if (last != _subscribers.rend())
            _subscribers.erase(std::next(last).base());
    }
    void Clear() { _subscribers.clear(); }
    size_t Count() const { return _subscribers.size(); }

    void operator()(float inDeltaTime)
    {
        std::erase_if(_subscribers, [](const Callback<float>& inSubscriber) { return !inSubscriber; });
        _round = _subscribers;
        for (const Callback<float>& subscriber : _round)
            FrameLoop::Guard([&] { subscriber(inDeltaTime); });
    }

private:
    std::vector<Callback<float>> _subscribers, _round;
};
