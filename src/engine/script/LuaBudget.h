#pragma once
#include "base/Common.h"

struct lua_State;
struct lua_Debug;

/// What one run of a script may use up: instructions and memory. Beyond either it ends with an error.
class LuaBudget {
public:
    /// A state that lives on this budget, and has to end before it.
    lua_State* NewState();
    /// `lua_pcall` with a fresh budget.
    bool Call(lua_State* inState, int inArguments, int inResults);

private:
    static void* Allocate(void* inBudget, void* inBlock, size_t inOldSize, size_t inSize);
    static void Count(lua_State* inState, lua_Debug*);

    int64_t _instructionsLeft = 0, _bytesLeft = 0;
    /// The game's own use of the state, between the runs, must never fail.
    bool _isRunning = false;
};
