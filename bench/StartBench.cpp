#include "base/Text.h"
#include <benchmark/benchmark.h>
#include <filesystem>
#include <unistd.h>

namespace {
// The very first start on a device, without saved files or compiled shaders, until the game has drawn its
// first frame, saved it as a picture and ended.
void StartToFirstFrame(benchmark::State& inState)
{
    namespace fs = std::filesystem;
    const fs::path game = fs::read_symlink("/proc/self/exe").parent_path() / "game";
    const fs::path home = fs::temp_directory_path() / ("puzzle-game-start-" + std::to_string(getpid()));
    const std::string command = Text::Format(
        "XDG_DATA_HOME='{1}' XDG_CACHE_HOME='{1}' '{0}' --frames 1 --picture '{1}/first.png' >/dev/null 2>&1",
        game.string(), home.string());
    for (auto _ : inState) {
        fs::create_directories(home);
        const bool hasDrawn = std::system(command.c_str()) == 0;
        fs::remove_all(home);
        if (!hasDrawn) {
            inState.SkipWithError("the game drew no picture");
            break;
        }
    }
}
BENCHMARK(StartToFirstFrame)->Unit(benchmark::kMillisecond)->UseRealTime();
} // namespace
