#pragma once
#include "base/Common.h"

struct lua_State;
struct lua_Debug;

/// Lua counts no instructions inside its own functions, and some can take for ever. How long is told by their
/// arguments.
namespace LuaSteps {
/// A fifth of a second. No table of a million places and no pattern with three wildcards for a hundred
/// letters goes beyond it.
constexpr double MOST = 20'000'000;
/// Of a call that a hook hears of: the arguments stand on the stack, from 1 on. 0 for all that can't take
/// long.
double Of(lua_State* inState, lua_Debug* inCall);
} // namespace LuaSteps
