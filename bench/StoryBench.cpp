/*
 * Times how ScriptEvent turns one scene's script into its list of play data. The story is read,
 * decrypted and run in the Lua state once beforehand, so only the repeated SetScript on the same
 * object counts.
 */
#include "engine/files/Package.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "storage/GameServiceEncryption.h"
#include "story/script/MRVLuaState.h"
#include "story/script/ScriptEvent.h"
#include <benchmark/benchmark.h>

namespace {
// The longest scene, from its steps to events that are ready to play.
void LoadAScene(benchmark::State& inState)
{
    MRVLuaState lua;
    lua.Run(MrvGameService::Encryption::AES::Decrypt(Package::Read("story/Story", ".txt").value(),
                                                     MrvBuildSettings::Instance().script_key),
            "LuaState");
    ScriptEvent scene;
    for (auto _ : inState)
        scene.SetScript(&lua, "AREA02_LAST_LETTER");
    inState.counters["events"] = double(scene.PlayDataList().size());
}
BENCHMARK(LoadAScene)->Unit(benchmark::kMillisecond);
} // namespace
