#include "engine/script/LuaBudget.h"
#include <ctime>
#include <lua.hpp>

namespace {
/// A fraction of a second, and a thousand times what a scene of the story takes.
constexpr int64_t INSTRUCTIONS = 20'000'000, BYTES = 64'000'000;
constexpr int COUNTED_AT_ONCE = 100;
/// For what takes long at one instruction: to sort, to collect garbage, to compare long texts.
constexpr double SECONDS = 1;
/// Filling memory takes time as well, and so does the collection that follows each refusal.
constexpr int64_t BYTES_PER_INSTRUCTION = 64, INSTRUCTIONS_PER_REFUSAL = 1'000'000;

/// The processor's, spent on this thread: a busy device takes none from a script.
double Time()
{
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// ---- Lua's own functions count no instructions. These can take long: how many steps, their arguments tell,
// which
// ---- stand on the stack from 1 on. A script's memory has room for a few million places, and none has a
// thousand.

constexpr double MOST_STEPS = 20'000'000, STEPS_PER_PLACE = 20;

// A length that is asked of a function may be another each time.
double Length(lua_State* inState)
{
    return luaL_getmetafield(inState, 1, "__len") ? HUGE_VAL : double(lua_rawlen(inState, 1));
}

double StepsOfList(lua_State* inState)
{
    return Length(inState) * STEPS_PER_PLACE;
}

double StepsOfMove(lua_State* inState)
{
    return (lua_tonumber(inState, 3) - lua_tonumber(inState, 2)) * STEPS_PER_PLACE;
}

double StepsOfConcat(lua_State* inState)
{
    const double last = lua_isnoneornil(inState, 4) ? Length(inState) : lua_tonumber(inState, 4);
    return (last - lua_tonumber(inState, 3)) * STEPS_PER_PLACE;
}

double StepsOfRepetition(lua_State* inState)
{
    return lua_tonumber(inState, 2);
}

// All places to begin at are tried, and all ways to divide the text among the wildcards.
double StepsOfPattern(lua_State* inState)
{
    size_t length = 0, patternLength = 0;
    lua_tolstring(inState, 1, &length);
    const char* text = lua_tolstring(inState, 2, &patternLength);
    const std::string_view pattern(text ? text : "", patternLength);
    int choices = pattern.starts_with('^') ? 0 : 1;
    for (size_t i = 0; i < pattern.size(); ++i)
        if (pattern[i] == '%' ? pattern.substr(++i).starts_with('b')
                              : std::strchr("*+-?", pattern[i]) != nullptr)
            ++choices;
    double ways = 1;
    for (int i = 1; i <= choices; ++i)
        ways *= double(length + i) / i;
    return std::max(ways, double(length) * double(patternLength));
}

constexpr struct {
    const char *library, *name;
    double (*steps)(lua_State*);
} LONG_CALLS[] = {
    {LUA_TABLIBNAME, "insert", StepsOfList},    {LUA_TABLIBNAME, "remove", StepsOfList},
    {LUA_TABLIBNAME, "sort", StepsOfList},      {LUA_TABLIBNAME, "move", StepsOfMove},
    {LUA_TABLIBNAME, "concat", StepsOfConcat},  {LUA_STRLIBNAME, "rep", StepsOfRepetition},
    {LUA_STRLIBNAME, "find", StepsOfPattern},   {LUA_STRLIBNAME, "match", StepsOfPattern},
    {LUA_STRLIBNAME, "gmatch", StepsOfPattern}, {LUA_STRLIBNAME, "gsub", StepsOfPattern},
};

/// By the function itself: scripts may give it any name.
const auto& LongCalls()
{
    static const auto calls = [] {
        std::unordered_map<lua_CFunction, double (*)(lua_State*)> found;
        const std::unique_ptr<lua_State, decltype(&lua_close)> state(luaL_newstate(), lua_close);
        luaL_openlibs(state.get());
        for (const auto& [library, name, steps] : LONG_CALLS) {
            lua_getglobal(state.get(), library);
            lua_getfield(state.get(), -1, name);
            found[lua_tocfunction(state.get(), -1)] = steps;
        }
        return found;
    }();
    return calls;
}
} // namespace

lua_State* LuaBudget::NewState()
{
    return lua_newstate(Allocate, this);
}

bool LuaBudget::Call(lua_State* inState, int inArguments, int inResults)
{
    _instructionsLeft = INSTRUCTIONS;
    _bytesLeft = BYTES;
    _end = Time() + SECONDS;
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
    // Without a block the old size tells something else.
    const int64_t growth = int64_t(inSize) - int64_t(inBlock ? inOldSize : 0);
    if (budget._isRunning && growth > budget._bytesLeft) {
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

void LuaBudget::Watch(lua_State* inState, lua_Debug* inEvent)
{
    if (inEvent->event == LUA_HOOKCOUNT)
        return Count(inState);
    lua_getinfo(inState, "f", inEvent);
    const auto call = LongCalls().find(lua_tocfunction(inState, -1));
    lua_pop(inState, 1);
    if (call != LongCalls().end() && call->second(inState) > MOST_STEPS)
        luaL_error(inState, "the script takes too long");
}

void LuaBudget::Count(lua_State* inState)
{
    void* place;
    lua_getallocf(inState, &place);
    auto& budget = *static_cast<LuaBudget*>(place);
    budget._instructionsLeft -= lua_gethookcount(inState);
    if (budget._instructionsLeft > 0 && Time() < budget._end)
        return;
    // At every instruction from now on: else a loop around `pcall` would go on for ever.
    lua_sethook(inState, Watch, LUA_MASKCOUNT, 1);
    luaL_error(inState, "the script takes too long");
}
