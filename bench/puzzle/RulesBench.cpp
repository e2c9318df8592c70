#include "base/Random.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/BlockBoardManager.h"
#include "puzzle/rules/BoardTileManager.h"
#include <benchmark/benchmark.h>

namespace {
/// The first board of a level with ground everywhere and five colours.
const TypeMap& MakeBoard()
{
    GameConfig::INGAME_MAP_EDITOR = true;
    StageData& level = StageDataManager::It().StageData = StageData("bench");
    GameConfig::INGAME_MAP_EDITOR = false;
    for (int color = 1; color <= 5; ++color)
        level.AddPossibleBlockType(color);
    BoardTileManager::It().Init();
    Random::Seed(1);
    BlockBoardManager::It().Init();
    return BlockBoardManager::It().InitialBlockMap;
}

/// Every cell of a board without a match is looked at.
void MatchSearch(benchmark::State& ioState)
{
    const TypeMap& types = MakeBoard();
    MatchFinder finder;
    for (auto _ : ioState)
        benchmark::DoNotOptimize(finder.HasMatchedBlockWithTypes(types));
}
BENCHMARK(MatchSearch)->Unit(benchmark::kMicrosecond);

/// Every swap is tried.
void HintSearch(benchmark::State& ioState)
{
    const TypeMap& types = MakeBoard();
    HintFinder finder;
    for (auto _ : ioState)
        benchmark::DoNotOptimize(finder.FindHintBlocks(types));
}
BENCHMARK(HintSearch)->Unit(benchmark::kMicrosecond);

void FirstBoard(benchmark::State& ioState)
{
    MakeBoard();
    for (auto _ : ioState)
        BlockBoardManager::It().Init();
}
BENCHMARK(FirstBoard)->Unit(benchmark::kMicrosecond);
} // namespace
