#pragma once
#include "engine/Routine.h"

class Component;

/// A started step: the coroutine, who owns it, and what it waits for.
class RoutineRun final : public Tracked {
public:
    static RoutineHandle Start(Component& inOwner, Routine inRoutine, std::string_view inName);
    static void StopAll(Component& inOwner);
    static void Stop(Component& inOwner, std::string_view inName);
    /// Resumes every step whose wait is over, in the order in which they were started.
    static void ResumeAll();

    void Stop();

    static void* operator new(size_t inSize);
    static void operator delete(void* inRun, size_t inSize);

private:
    friend struct Wait;
    friend class RoutineHandle;
    RoutineRun(Component& inOwner, Routine inRoutine, std::string_view inName);
    void TryToResume();
    void Resume();
    void End();

    Routine _routine;
    Component* _owner;
    std::string _name;
    RoutineRun *_previous = nullptr, *_next = nullptr; // among the owner's
    size_t _place;                                     // among all

    Routine::Handle _waiting;
    Wait::IsOver _isOver = nullptr;
    void* _wait = nullptr;
    int64_t _waitingSince = 0;
    /// Another step that waits for this one to end.
    Ref<RoutineRun> _follower;
    bool _isInside = false;
    bool _isStopped = false;
};
