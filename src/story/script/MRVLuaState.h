#pragma once
#include "engine/script/LuaState.h"

/// The state in which the story's scripts run. They ask the game through the library `statics`.
class MRVLuaState : public LuaState {
public:
    MRVLuaState() { Register(); }

    /// Turns a script that defines its functions as globals into an entry of the table `ScriptSet`.
    static std::string ConvertToScriptSet(std::string_view inScript, std::string_view inKey);

private:
    void Register();
};

/// Holds the one state, from one pass through the title to the next.
class MRVLuaStateManager {
public:
    static MRVLuaStateManager& Instance();

    /// Runs the downloaded package in a new state. Throws when it is missing, can't be deciphered or fails;
    /// what has run of it stays.
    void Init();
    /// nullptr before the first `Init`.
    MRVLuaState* Script() const { return _script.get(); }
    /// Where the start-up puts the package; "" when the server names none.
    static std::string PackagePath();

private:
    std::unique_ptr<MRVLuaState> _script;
};
