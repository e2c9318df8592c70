#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/RoutineRun.h"
#include "engine/SceneObject.h"

namespace {
// Every started step in starting order; ended ones leave a gap until the round is over.
std::vector<RoutineRun*> RUNS;
bool HAS_GAPS = false;

// Freed blocks by size in steps of 64 bytes.
constexpr size_t STEP = 64, SIZES = 64;
std::vector<void*>* POOLS = new std::vector<void*>[SIZES];

void* TakeBlock(size_t inSize)
{
    const size_t kind = (inSize + STEP - 1) / STEP;
    if (kind >= SIZES)
        return ::operator new(inSize);
    auto& pool = POOLS[kind];
    if (pool.empty())
        return ::operator new(kind* STEP);
    void* block = pool.back();
    pool.pop_back();
    return block;
}

void GiveBlock(void* inBlock, size_t inSize)
{
    const size_t kind = (inSize + STEP - 1) / STEP;
    if (kind >= SIZES)
        ::operator delete(inBlock);
    else
        POOLS[kind].push_back(inBlock);
}
} // namespace

void* Routine::promise_type::operator new(size_t inSize)
{
    return TakeBlock(inSize);
}
void Routine::promise_type::operator delete(void* inFrame, size_t inSize)
{
    GiveBlock(inFrame, inSize);
}
void* RoutineRun::operator new(size_t inSize)
{
    return TakeBlock(inSize);
}
void RoutineRun::operator delete(void* inRun, size_t inSize)
{
    GiveBlock(inRun, inSize);
}

Routine::~Routine()
{
    if (_handle)
        _handle.destroy();
}

bool Routine::await_suspend(Handle inCaller)
{
    auto& promise = _handle.promise();
    promise.run = inCaller.promise().run;
    _handle.resume();
    if (_handle.done())
        return false;
    promise.caller = inCaller;
    return true;
}

void Routine::await_resume() const
{
    if (_handle && _handle.promise().error)
        std::rethrow_exception(_handle.promise().error);
}

void RoutineHandle::Stop() const
{
    if (_run)
        _run->Stop();
}

void RoutineHandle::await_suspend(Routine::Handle inCaller)
{
    _run->_follower = inCaller.promise().run;
    Begin(
        inCaller, [](void* inWait) { return !static_cast<RoutineHandle*>(inWait)->IsRunning(); }, this);
}

void Wait::Begin(Routine::Handle inCaller, IsOver inIsOver, void* inWait)
{
    RoutineRun& run = *inCaller.promise().run;
    run._waiting = inCaller;
    run._isOver = inIsOver;
    run._wait = inWait;
    run._waitingSince = Clock::Frame();
}

bool Seconds::Pass()
{
    left -= Clock::Delta();
    return left <= 0;
}

RoutineRun::RoutineRun(Component& inOwner, Routine inRoutine, std::string_view inName)
    : _routine(std::move(inRoutine)), _owner(&inOwner), _name(inName), _next(inOwner._firstRun),
      _place(RUNS.size())
{
    if (_next)
        _next->_previous = this;
    inOwner._firstRun = this;
    _routine._handle.promise().run = this;
    _waiting = _routine._handle;
    RUNS.push_back(this);
}

RoutineHandle RoutineRun::Start(Component& inOwner, Routine inRoutine, std::string_view inName)
{
    RoutineHandle handle;
    if (!inOwner.sceneObject().IsActive() || !inRoutine._handle)
        return handle;
    auto* run = new RoutineRun(inOwner, std::move(inRoutine), inName);
    handle._run = run;
    run->Resume();
    return handle;
}

void RoutineRun::ResumeAll()
{
    // Steps started meanwhile have already run to their first wait.
    for (size_t i = 0, count = RUNS.size(); i < count; ++i)
        if (RUNS[i])
            RUNS[i]->TryToResume();
    if (!HAS_GAPS)
        return;
    std::erase(RUNS, nullptr);
    for (size_t i = 0; i < RUNS.size(); ++i)
        RUNS[i]->_place = i;
    HAS_GAPS = false;
}

void RoutineRun::TryToResume()
{
    if (_isInside || _waitingSince == Clock::Frame())
        return;
    bool isOver = true;
    if (_isOver)
        try {
            isOver = _isOver(_wait);
        } catch (...) {
            FrameLoop::Guard([] { throw; });
            return End();
        }
    if (isOver)
        Resume();
}

void RoutineRun::Resume()
{
    _isInside = true;
    Routine::Handle current = _waiting;
    current.resume();
    while (current.done() && current.promise().caller) {
        current = current.promise().caller;
        current.resume();
    }
    _isInside = false;
    if (_isStopped || _routine._handle.done())
        End();
}

void RoutineRun::Stop()
{
    if (!_isInside)
        return End();
    _isStopped = true;
    EndLife();
}

void RoutineRun::End()
{
    EndLife();
    RUNS[_place] = nullptr;
    HAS_GAPS = true;
    if (_owner) {
        (_previous ? _previous->_next : _owner->_firstRun) = _next;
        if (_next)
            _next->_previous = _previous;
    }
    if (const auto error = _routine._handle.promise().error)
        FrameLoop::Guard([&] { std::rethrow_exception(error); });
    const auto follower = _follower;
    delete this;
    if (follower)
        follower->TryToResume();
}

void RoutineRun::StopAll(Component& inOwner)
{
    // A step that runs right now stays in the list until its next wait. Ending one may end others.
    for (RoutineRun* run = inOwner._firstRun; run;) {
        if (run->_isStopped) {
            run = run->_next;
        } else {
            run->Stop();
            run = inOwner._firstRun;
        }
    }
}

void RoutineRun::Stop(Component& inOwner, std::string_view inName)
{
    for (RoutineRun* run = inOwner._firstRun; run; run = run->_next)
        if (run->_name == inName && !run->_isStopped)
            return run->Stop();
}
