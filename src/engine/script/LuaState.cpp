#include "engine/script/LuaState.h"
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
bool Answer(lua_State* inState, std::string_view inArgument)
{
    try {
        const auto* member = static_cast<const Member*>(lua_touserdata(inState, lua_upvalueindex(1)));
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
    return Answer(inState, argument) ? 1 : lua_error(inState);
}
int CallGetter(lua_State* inState)
{
    return Answer(inState, {}) ? 1 : lua_error(inState);
}

// library[key] for what doesn't lie in the library itself: its getters are kept beside this function.
int ReadValue(lua_State* inState)
{
    lua_pushvalue(inState, 2);
    if (lua_rawget(inState, lua_upvalueindex(1)) == LUA_TFUNCTION)
        lua_call(inState, 0, 1);
    return 1;
}

Json ToJson(lua_State* inState, int inDepth = 0)
{
    if (inDepth > Json::DEEPEST || !lua_checkstack(inState, 4))
        throw LuaError("a table lies in itself, or too deep");
    switch (lua_type(inState, -1)) {
    case LUA_TBOOLEAN:
        return Json(bool(lua_toboolean(inState, -1)));
    case LUA_TNUMBER:
        return lua_isinteger(inState, -1) ? Json(int64_t(lua_tointeger(inState, -1)))
                                          : Json(lua_tonumber(inState, -1));
    case LUA_TSTRING:
        return Json(lua_tostring(inState, -1));
    case LUA_TTABLE:
        break;
    default:
        return {};
    }
    Json object = Json::Object();
    for (lua_pushnil(inState); lua_next(inState, -2); lua_pop(inState, 1)) {
        // Reading a number as a text would change the key itself.
        lua_pushvalue(inState, -2);
        const std::string key = ToJson(inState, inDepth + 1).Text();
        lua_pop(inState, 1);
        object.Set(key, ToJson(inState, inDepth + 1));
    }
    return object;
}
} // namespace

LuaState::LuaState() : _state(luaL_newstate())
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
    if (lua_getglobal(_state, inLibrary) != LUA_TTABLE) {
        lua_newtable(_state);
        lua_createtable(_state, 0, 2);
        lua_newtable(_state);
        lua_pushvalue(_state, -1);
        lua_setfield(_state, -3, "getters");
        lua_pushcclosure(_state, ReadValue, 1);
        lua_setfield(_state, -2, "__index");
        lua_setmetatable(_state, -2);
        lua_pushvalue(_state, -1);
        lua_setglobal(_state, inLibrary);
    }
    if (inIsValue)
        luaL_getmetafield(_state, -1, "getters");
    _members.push_back(std::make_unique<Member>(std::move(inMember)));
    lua_pushlightuserdata(_state, _members.back().get());
    lua_pushcclosure(_state, inIsValue ? CallGetter : CallFunction, 1);
    lua_setfield(_state, -2, inName);
}

void LuaState::Run(std::string_view inText, const std::string& inName)
{
    const KeptStack kept(_state);
    if (luaL_loadbufferx(_state, inText.data(), inText.size(), inName.c_str(), "t") != LUA_OK ||
        lua_pcall(_state, 0, 0, 0) != LUA_OK)
        throw LuaError(ToJson(_state).Text());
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

Json LuaState::Call(const Path& inPath, std::optional<std::string_view> inArgument)
{
    const KeptStack kept(_state);
    Find(inPath);
    if (inArgument)
        lua_pushlstring(_state, inArgument->data(), inArgument->size());
    if (lua_pcall(_state, inArgument ? 1 : 0, 1, 0) != LUA_OK)
        throw LuaError(ToJson(_state).Text());
    return ToJson(_state);
}
