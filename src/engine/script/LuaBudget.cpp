#include "engine/script/LuaBudget.h"
#include "engine/script/LuaSteps.h"
#include <ctime>
#include <lua.hpp>

namespace {
/// A fraction of a second, and a thousand times what a scene of the story takes.
constexpr int64_t INSTRUCTIONS = 20'000'000, BYTES = 64'000'000;
constexpr int COUNTED_AT_ONCE = 100;
/// For what takes long at one instruction or call: to sort, to collect garbage, to compare long texts.
constexpr double SECONDS = 1;
/// Filling memory takes time as well, and so does the collection that follows each refusal.
constexpr int64_t BYTES_PER_INSTRUCTION = 64, INSTRUCTIONS_PER_REFUSAL = 1'000'000;

double Time(clockid_t inClock)
{
    timespec time;
    clock_gettime(inClock, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}
} // namespace

lua_State* LuaBudget::NewState()
{
    _bytesLeft = BYTES;
    return lua_newstate(Allocate, this);
}

bool LuaBudget::Call(lua_State* inState, int inArguments, int inResults)
{
    _instructionsLeft = INSTRUCTIONS;
    _end = Time(CLOCK_MONOTONIC_COARSE) + SECONDS;
    _endOnThread = Time(CLOCK_THREAD_CPUTIME_ID) + SECONDS;
    lua_sethook(inState, Watch, LUA_MASKCOUNT | LUA_MASKCALL, COUNTED_AT_ONCE);
    const bool wasRunning = std::exchange(_isRunning, true);
    const bool isDone = lua_pcall(inState, inArguments, inResults, 0) == LUA_OK;
    _isRunning = wasRunning;
    if (!isDone)
        lua_gc(inState, LUA_GCCOLLECT);
    return isDone;
}

void* LuaBudget::Allocate(void* inBudget, void* inBlock, size_t inOldSize, size_t inSize)
{
    auto& budget = *static_cast<LuaBudget*>(inBudget);
    // Without a block Lua gives the kind of the object in place of the old size.
    const int64_t growth = int64_t(inSize) - int64_t(inBlock ? inOldSize : 0);
    if (budget._isRunning && growth > std::max<int64_t>(budget._bytesLeft, 0)) {
        budget._instructionsLeft -= INSTRUCTIONS_PER_REFUSAL;
        return nullptr;
    }
    budget._bytesLeft -= growth;
    budget._instructionsLeft -= std::max<int64_t>(growth, 0) / BYTES_PER_INSTRUCTION;
    if (inSize > 0)
        return std::realloc(inBlock, inSize);
    std::free(inBlock);
    return nullptr;
}

// What the processor spends on this thread counts: a busy device takes no time from a script. To ask for that
// takes long, and isn't needed while even the clock on the wall hasn't come so far.
bool LuaBudget::IsUsedUp() const
{
    return _instructionsLeft <= 0 ||
           (Time(CLOCK_MONOTONIC_COARSE) >= _end && Time(CLOCK_THREAD_CPUTIME_ID) >= _endOnThread);
}

void LuaBudget::Watch(lua_State* inState, lua_Debug* inEvent)
{
    void* place;
    lua_getallocf(inState, &place);
    auto& budget = *static_cast<LuaBudget*>(place);
    const bool isCall = inEvent->event != LUA_HOOKCOUNT;
    if (!isCall)
        budget._instructionsLeft -= lua_gethookcount(inState);
    if (budget.IsUsedUp())
        // The hook comes at every instruction from now on: else a loop around `pcall` would go on for ever.
        lua_sethook(inState, Watch, LUA_MASKCOUNT | LUA_MASKCALL, 1);
    else if (!isCall || LuaSteps::Of(inState, inEvent) <= LuaSteps::MOST)
        return;
    // With the line that runs; Lua's own functions have none, but were called from one.
    luaL_where(inState, 0);
    if (!*lua_tostring(inState, -1))
        luaL_where(inState, 1);
    lua_pushliteral(inState, "the script takes too long");
    lua_concat(inState, 2);
    lua_error(inState);
}
