#include "engine/script/LuaSteps.h"
#include <lua.hpp>

namespace {
/// For sorting, which is the slowest.
constexpr double PER_PLACE = 20;

// A table may tell its length by a function of the script, which may say something else each time.
double Length(lua_State* inState)
{
    return luaL_getmetafield(inState, 1, "__len") ? HUGE_VAL : double(lua_rawlen(inState, 1));
}

double StepsOfList(lua_State* inState)
{
    return Length(inState) * PER_PLACE;
}

double StepsOfMove(lua_State* inState)
{
    return (lua_tonumber(inState, 3) - lua_tonumber(inState, 2)) * PER_PLACE;
}

double StepsOfConcat(lua_State* inState)
{
    const double last = lua_isnoneornil(inState, 4) ? Length(inState) : lua_tonumber(inState, 4);
    return (last - lua_tonumber(inState, 3)) * PER_PLACE;
}

double StepsOfRepetition(lua_State* inState)
{
    return lua_tonumber(inState, 2);
}

// All places to begin at are tried, and all ways to divide the text among the wildcards. Each goes through
// the letters of the pattern and of what is put in its place, and with "%1" through what was found before.
double StepsOfPattern(lua_State* inState)
{
    constexpr double PER_LETTER = 0.1;
    size_t length = 0, patternLength = 0;
    lua_tolstring(inState, 1, &length);
    const char* pattern = lua_tolstring(inState, 2, &patternLength);
    int choices = pattern && *pattern == '^' ? 0 : 1;
    double letters = double(patternLength + lua_rawlen(inState, 3));
    for (size_t i = 0; i < patternLength; ++i) {
        const bool isEscaped = pattern[i] == '%';
        i += isEscaped;
        choices += std::strchr(isEscaped ? "b" : "*+-?", pattern[i]) != nullptr;
        letters += isEscaped && std::isdigit(uint8_t(pattern[i])) ? double(length) : 0;
    }
    double ways = 1;
    for (int i = 1; i <= choices; ++i)
        ways *= double(length + i) / i;
    return ways * (1 + letters * PER_LETTER);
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

double LuaSteps::Of(lua_State* inState, lua_Debug* inCall)
{
    lua_getinfo(inState, "f", inCall);
    const auto found = LongCalls().find(lua_tocfunction(inState, -1));
    lua_pop(inState, 1);
    return found == LongCalls().end() ? 0 : found->second(inState);
}
