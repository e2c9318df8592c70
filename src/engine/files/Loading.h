#pragma once
#include "engine/Clock.h"
#include "engine/Routine.h"
#include "engine/files/Worker.h"
#include <future>

/// Something that is ready in a later frame. Its owner asks once a frame whether it is done, or awaits it in
/// a suspended step; letting go of it calls it off.
///
///     Loading<Ref<SceneObject>> popup([=] { return Template::Load(path); });
///     co_await popup;
///     popup.Result()->Copy();
template <class T> class Loading {
public:
    /// The worker does inBefore, beside the game. Then inMake makes the result, in the first later frame in
    /// which somebody asks for it.
    explicit Loading(std::function<T()> inMake, std::function<void()> inBefore = {})
        : _make(std::move(inMake))
    {
        if (!inBefore)
            return;
        auto isReady = std::make_shared<std::promise<void>>();
        _isReady = isReady->get_future();
        Worker::Run(std::move(inBefore), [=] { isReady->set_value(); });
    }

    bool IsDone()
    {
        if (!_result && Clock::Frame() > _startedIn && IsReady())
            Result();
        return _result.has_value();
    }
    /// Waits for it when it is not done yet.
    const T& Result()
    {
        if (!_result) {
            if (_isReady.valid())
                _isReady.wait();
            _result = _make();
        }
        return *_result;
    }

    auto operator co_await()
    {
        return Until([this] { return IsDone(); });
    }

private:
    // With frames of a fixed length `Result` waits for the worker, so that the same game takes the same
    // number of frames in every run.
    bool IsReady() const
    {
        return !_isReady.valid() || Clock::FixedDelta() > 0 ||
               _isReady.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    }

    const int64_t _startedIn = Clock::Frame();
    std::function<T()> _make;
    std::future<void> _isReady;
    std::optional<T> _result;
};
