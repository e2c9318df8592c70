/*
 * Times setting one preference among a hundred others, and opening a packed bundle. Both use the
 * same temporary directory as home and remove it at their end, so neither leaves files for the
 * other.
 */
#include "engine/files/Bundle.h"
#include "engine/files/Disk.h"
#include "engine/files/Preferences.h"
#include <benchmark/benchmark.h>
#include <filesystem>

namespace {
const std::string HOME = (std::filesystem::temp_directory_path() / "puzzle-game-bench").string();

void SetPreference(benchmark::State& state)
{
    Disk::SetHome(HOME);
    for (int i = 0; i < 100; ++i)
        Preferences::Set("key" + std::to_string(i), i);
    int count = 0;
    // The value changes each time, so no call repeats what is already stored.
    for (auto _ : state)
        Preferences::Set("count", ++count);
    std::filesystem::remove_all(HOME);
}

/// A bundle of 20 MB, as large as the world's.
void OpenBundle(benchmark::State& state)
{
    Disk::SetHome(HOME);
    const std::string file = HOME + "/world.bundle";
    // Twenty entries of 1,000,000 bytes each, all under the same name.
    const std::vector<std::pair<std::string, std::string>> files(
        20, {"picture.png", std::string(1'000'000, 'x')});
    Disk::Write(file, Bundle::Pack(files));
    for (auto _ : state)
        benchmark::DoNotOptimize(Bundle::Open(file));
    std::filesystem::remove_all(HOME);
}

BENCHMARK(SetPreference)->Unit(benchmark::kMicrosecond);
BENCHMARK(OpenBundle)->Unit(benchmark::kMillisecond);
} // namespace
