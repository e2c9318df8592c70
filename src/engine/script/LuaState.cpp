#include "engine/script/LuaState.h"
#include "base/Random.h"
#include <lua.hpp>

namespace {
using Member = std::function<LuaState::Value(const std::string&)>;

/// Puts the stack back to where it was.
class KeptStack {
public:
    explicit KeptStack(lua_State* inState) : _state(inState), _top(lua_gettop(inState)) {}
    ~KeptStack() { lua_settop(_state, _top); }
    KeptStack(const KeptStack&) = delete;

private:
    lua_State* const _state;
    const int _top;
};

void Push(lua_State* inState, const LuaState::Value& inValue)
{
    if (const auto* truth = std::get_if<bool>(&inValue))
        lua_pushboolean(inState, *truth);
    else if (const auto* whole = std::get_if<int64_t>(&inValue))
        lua_pushinteger(inState, *whole);
    else if (const auto* number = std::get_if<double>(&inValue))
        lua_pushnumber(inState, *number);
    else
        lua_pushlstring(inState, std::get<std::string>(inValue).data(),
                        std::get<std::string>(inValue).size());
}

// Leaves the answer or the error's message.
bool Answer(lua_State* inState, int inMemberAt, std::string_view inArgument)
{
    try {
        const auto* member = static_cast<const Member*>(lua_touserdata(inState, inMemberAt));
        Push(inState, (*member)(std::string(inArgument)));
        return true;
    } catch (const std::exception& error) {
        lua_pushstring(inState, error.what());
        return false;
    }
}

// Lua's errors jump over the ends of all C++ objects, so none may be alive where one is raised.
int CallFunction(lua_State* inState)
{
    const char* argument = luaL_checkstring(inState, 1);
    return Answer(inState, lua_upvalueindex(1), argument) ? 1 : lua_error(inState);
}

// library[key]: its members lie beside this function, each a function or what gives a value.
int ReadMember(lua_State* inState)
{
    const bool isValue = lua_rawget(inState, lua_upvalueindex(1)) == LUA_TLIGHTUSERDATA;
    return !isValue || Answer(inState, -1, {}) ? 1 : lua_error(inState);
}

/// Copies what lies on top of the stack. A table may name another many times, so the values are counted.
LuaValue Take(lua_State* inState, int& ioValuesLeft, int inDepth = 0)
{
    constexpr int DEEPEST = 100;
    if (inDepth > DEEPEST || --ioValuesLeft < 0 || !lua_checkstack(inState, 4))
        throw LuaError("a table lies in itself, or is too large");
    size_t length;
    switch (lua_type(inState, -1)) {
    case LUA_TBOOLEAN:
        return LuaValue(bool(lua_toboolean(inState, -1)));
    case LUA_TNUMBER:
        return lua_isinteger(inState, -1) ? LuaValue(int64_t(lua_tointeger(inState, -1)))
                                          : LuaValue(lua_tonumber(inState, -1));
    case LUA_TSTRING: {
        const char* text = lua_tolstring(inState, -1, &length);
        if ((ioValuesLeft -= int(length / sizeof(LuaValue))) < 0)
            throw LuaError("a table is too large");
        return LuaValue(std::string(text, length));
    }
    case LUA_TTABLE:
        break;
    default:
        return {};
    }
    LuaValue::Table table;
    for (lua_pushnil(inState); lua_next(inState, -2);) {
        LuaValue value = Take(inState, ioValuesLeft, inDepth + 1);
        lua_pop(inState, 1);
        table.push_back({Take(inState, ioValuesLeft, inDepth + 1), std::move(value)});
    }
    return LuaValue(std::move(table));
}

// Lua counts no instructions in finalisers, in the handler of an error that the budget raised, and in what
// such an error leaves a coroutine to close. Nor does it see a call when it sorts by its own order.
constexpr const char* PRELUDE = R"(
local set, pcall, rawget, type, error = setmetatable, pcall, rawget, type, error
local sort, create, resume = table.sort, coroutine.create, coroutine.resume
function setmetatable(table, meta)
    if type(meta) == 'table' and rawget(meta, '__gc') ~= nil then error('scripts have no finalisers', 2) end
    return set(table, meta)
end
local function after(handler, isDone, ...)
    if isDone then return true, ... end
    return false, (handler((...)))
end
function xpcall(call, handler, ...) return after(handler, pcall(call, ...)) end
local function orFail(isDone, ...)
    if isDone then return ... end
    error((...), 0)
end
function coroutine.wrap(call)
    local routine = create(call)
    return function(...) return orFail(resume(routine, ...)) end
end
coroutine.close = nil
local function isLess(a, b) return a < b end
function table.sort(list, comesFirst) return sort(list, comesFirst or isLess) end
)";
} // namespace

LuaState::LuaState() : _state(_budget.NewState())
{
    const luaL_Reg LIBRARIES[] = {{LUA_GNAME, luaopen_base},        {LUA_TABLIBNAME, luaopen_table},
                                  {LUA_STRLIBNAME, luaopen_string}, {LUA_MATHLIBNAME, luaopen_math},
                                  {LUA_UTF8LIBNAME, luaopen_utf8},  {LUA_COLIBNAME, luaopen_coroutine}};
    for (const auto& [name, open] : LIBRARIES) {
        luaL_requiref(_state, name, open, 1);
        lua_pop(_state, 1);
    }
    // They read files, and compiled code that nothing checks.
    for (const char* unsafe : {"dofile", "loadfile", "load"}) {
        lua_pushnil(_state);
        lua_setglobal(_state, unsafe);
    }
    Run(PRELUDE + ("math.randomseed(" + std::to_string(Random::Int(0, INT32_MAX)) + ")"), "prelude");
}

LuaState::~LuaState()
{
    lua_close(_state);
}

void LuaState::AddValue(const char* inLibrary, const char* inName, std::function<Value()> inGet)
{
    Add(
        inLibrary, inName, [get = std::move(inGet)](const std::string&) { return get(); }, true);
}

void LuaState::AddFunction(const char* inLibrary, const char* inName, Member inFunction)
{
    Add(inLibrary, inName, std::move(inFunction), false);
}

void LuaState::Add(const char* inLibrary, const char* inName, Member inMember, bool inIsValue)
{
    const KeptStack kept(_state);
    // The library is no table, so that nothing can be written into it.
    if (!luaL_getsubtable(_state, LUA_REGISTRYINDEX, inLibrary)) {
        lua_newuserdatauv(_state, 0, 0);
        lua_createtable(_state, 0, 2);
        lua_pushvalue(_state, -3);
        lua_pushcclosure(_state, ReadMember, 1);
        lua_setfield(_state, -2, "__index");
        lua_pushboolean(_state, false);
        lua_setfield(_state, -2, "__metatable");
        lua_setmetatable(_state, -2);
        lua_setglobal(_state, inLibrary);
    }
    _members.push_back(std::make_unique<Member>(std::move(inMember)));
    lua_pushlightuserdata(_state, _members.back().get());
    if (!inIsValue)
        lua_pushcclosure(_state, CallFunction, 1);
    lua_setfield(_state, -2, inName);
}

void LuaState::Run(std::string_view inText, const std::string& inName)
{
    const KeptStack kept(_state);
    if (luaL_loadbufferx(_state, inText.data(), inText.size(), inName.c_str(), "t") != LUA_OK ||
        !_budget.Call(_state, 0, 0))
        Fail();
}

void LuaState::Fail() const
{
    throw LuaError(lua_isstring(_state, -1) ? lua_tostring(_state, -1) : "an error without a text");
}

void LuaState::Find(const Path& inPath) const
{
    lua_pushglobaltable(_state);
    for (const std::string& name : inPath) {
        if (!lua_istable(_state, -1))
            return lua_pushnil(_state);
        lua_pushstring(_state, name.c_str());
        lua_rawget(_state, -2);
    }
}

bool LuaState::HasFunction(const Path& inPath) const
{
    const KeptStack kept(_state);
    Find(inPath);
    return lua_isfunction(_state, -1);
}

LuaValue LuaState::Call(const Path& inPath, std::optional<std::string_view> inArgument)
{
    const KeptStack kept(_state);
    Find(inPath);
    if (inArgument)
        lua_pushlstring(_state, inArgument->data(), inArgument->size());
    if (!_budget.Call(_state, inArgument ? 1 : 0, 1))
        Fail();
    int valuesLeft = 1'000'000;
    return Take(_state, valuesLeft);
}
