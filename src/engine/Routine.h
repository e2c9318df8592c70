#pragma once
#include "base/Ref.h"
#include <coroutine>

class RoutineRun;

/// A suspended step: a coroutine that runs inside the starting call to its first wait and is then resumed
/// once a frame until it ends. It belongs to the component that started it and ends for good when that
/// component is deactivated or destroyed.
///
///     Routine TopHeartCounter::Co_CountUp(int inFrom, int inTo)
///     {
///         co_await NextFrame{};
///         co_await Seconds{0.5f};
///         co_await Until([=, this] { return _isReady; });
///         co_await Co_Other();                    another step, as part of this one
///         co_await other->StartRoutine(…);        a step of somebody else; goes on when that has ended
///     }
///     …
///     StartRoutine(Co_CountUp(3, 5));
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& inOther) noexcept : _handle(std::exchange(inOther._handle, nullptr)) {}
    Routine& operator=(Routine&& inOther) noexcept
    {
        std::swap(_handle, inOther._handle);
        return *this;
    }
    ~Routine();

    bool await_ready() const { return !_handle; }
    bool await_suspend(Handle inCaller);
    void await_resume() const;

private:
    friend class RoutineRun;
    explicit Routine(Handle inHandle) : _handle(inHandle) {}

    Handle _handle;
};

/// A wait is asked once a frame whether it is over. The first asking is in the frame after the wait began.
struct Wait {
    using IsOver = bool (*)(void* inWait);

protected:
    static void Begin(Routine::Handle inCaller, IsOver inIsOver, void* inWait);
};

/// Names a started step; harmless once that has ended.
class RoutineHandle : Wait {
public:
    bool IsRunning() const { return bool(_run); }
    /// Called from inside the step itself, the step runs on to its next wait and ends there.
    void Stop() const;

    bool await_ready() const { return !IsRunning(); }
    void await_suspend(Routine::Handle inCaller);
    void await_resume() const {}

private:
    friend class RoutineRun;
    Ref<RoutineRun> _run;
};

struct NextFrame : Wait {
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle inCaller) { Begin(inCaller, nullptr, nullptr); }
    void await_resume() const {}
};

/// Scaled frame time; at least one frame.
struct Seconds : Wait {
    explicit Seconds(float inSeconds) : left(inSeconds) {}
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle inCaller)
    {
        Begin(
            inCaller, [](void* inWait) { return static_cast<Seconds*>(inWait)->Pass(); }, this);
    }
    void await_resume() const {}

    float left;

private:
    bool Pass();
};

/// Tested at once, then once a frame.
template <class F> struct Until : Wait {
    explicit Until(F inCondition) : condition(std::move(inCondition)) {}
    bool await_ready() { return condition(); }
    void await_suspend(Routine::Handle inCaller)
    {
        Begin(
            inCaller, [](void* inWait) -> bool { return static_cast<Until*>(inWait)->condition(); }, this);
    }
    void await_resume() const {}

    F condition;
};

struct Routine::promise_type {
    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() const noexcept { return {}; }
    std::suspend_always final_suspend() const noexcept { return {}; }
    void return_void() const {}
    void unhandled_exception() { error = std::current_exception(); }

    // Frames come from pools by size: steady play allocates nothing.
    static void* operator new(size_t inSize);
    static void operator delete(void* inFrame, size_t inSize);

    RoutineRun* run = nullptr;
    /// The step that waits for this one as a part of itself.
    Handle caller;
    std::exception_ptr error;
};
