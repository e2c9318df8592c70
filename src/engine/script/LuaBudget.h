#pragma once
#include "base/Common.h"

struct lua_State;
struct lua_Debug;

/// What a script may use up: instructions and time in each of its runs, and memory for all that its state
/// keeps. Beyond each the run ends with an error.
class LuaBudget {
public:
    /// A state that lives on this budget, and has to end before it.
    lua_State* NewState();
    /// `lua_pcall` with fresh instructions and time.
    bool Call(lua_State* inState, int inArguments, int inResults);

private:
    static void* Allocate(void* inBudget, void* inBlock, size_t inOldSize, size_t inSize);
    static void Watch(lua_State* inState, lua_Debug* inEvent);
    bool IsUsedUp() const;

    int64_t _instructionsLeft = 0, _bytesLeft = 0;
    double _end = 0, _endOnThread = 0;
    /// The game's own use of the state, between the runs, must never fail.
    bool _isRunning = false;
};
