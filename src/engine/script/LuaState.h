#pragma once
#include "engine/script/LuaBudget.h"
#include "engine/script/LuaValue.h"

/// What Lua reports: a script that can't be read, or an error while one runs.
class LuaError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Scripts in Lua 5.4, their globals, and what they can ask the game. They have Lua's own libraries, but for
/// those that reach files and other programs: scripts are downloaded. Each run and each call has a
/// `LuaBudget`. Their `math.random` follows from the seed of `Random`.
///
///     LuaState script;
///     script.AddFunction("statics", "CheckSelectedSkin", [](const std::string& inId) { return … });
///     script.Run(package, "LuaState");
///     script.Call({"ScriptSet", name, "script_start"});
///     const LuaValue events = script.Call({"GetEvent"}, name);
class LuaState {
public:
    LuaState();
    ~LuaState();
    LuaState(const LuaState&) = delete;

    using Value = std::variant<bool, int64_t, double, std::string>;
    /// A script reads it as `library.name`, afresh each time, and can't change it.
    void AddValue(const char* inLibrary, const char* inName, std::function<Value()> inGet);
    /// A script calls `library.name(text)`. An error that the function throws is one of the script.
    void AddFunction(const char* inLibrary, const char* inName,
                     std::function<Value(const std::string&)> inFunction);

    /// inName stands in the messages of its errors.
    void Run(std::string_view inText, const std::string& inName);

    /// The name of a global, or the way to it through tables.
    using Path = std::vector<std::string>;
    bool HasFunction(const Path& inPath) const;
    /// Gives the function's first result.
    LuaValue Call(const Path& inPath, std::optional<std::string_view> inArgument = {});

private:
    using Member = std::function<Value(const std::string&)>;
    void Add(const char* inLibrary, const char* inName, Member inMember, bool inIsValue);
    [[noreturn]] void Fail() const;
    /// Leaves it on the stack; nil when there is none.
    void Find(const Path& inPath) const;

    LuaBudget _budget;
    lua_State* const _state;
    /// Scripts hold their places.
    std::vector<std::unique_ptr<Member>> _members;
};
