#include "Trial.h"
#include "app/scenes/LoadingManager.h"
#include "base/Random.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/LiveBoard.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "puzzle/session/InGameStarter.h"
#include "tools/test/OrdinaryPlayer.h"
#include "ui/PopupManager.h"
#include <cstdio>

namespace {
constexpr int FRAMES_PER_SECOND = 60;
/// In a level against the clock the player needs this long to find a move.
constexpr int FRAMES_TO_THINK = 2 * FRAMES_PER_SECOND;
constexpr int LONGEST_MOVE = 90 * FRAMES_PER_SECOND;
constexpr int NEVER = 999;

/// Of all games of a level.
struct Tally {
    /// For each game the moves or seconds that the goals took.
    std::vector<int> needs;
    int moves = 0, swaps = 0, emptyCells = 0, standstills = 0;
};

bool IsTimed(const StageData& inLevel)
{
    return inLevel.StageMode == EStageMode::TIME;
}

/// With twice the moves and the time, so that a lost game still tells what it would have taken.
StageData Lengthened(StageData inLevel)
{
    if (inLevel.WeatherData)
        for (auto& [from, to] : inLevel.WeatherData.Edit().RainyTurn) {
            from += inLevel.TurnCount;
            to += inLevel.TurnCount;
        }
    inLevel.TurnCount *= 2;
    inLevel.TimeSec *= 2;
    return inLevel;
}

int CountEmptyCells()
{
    int count = 0;
    for (int index = 0; index < CELL_COUNT; ++index)
        count += BoardTileManager::It().IsBlockPlaceablePosition(index) && !LiveBoard::It().GetBlockAt(index);
    return count;
}

void Play(const StageData& inLevel, int inSeed, Tally& ioTally)
{
    MissionManager& mission = MissionManager::It();
    StageDataManager::It().StageData = inLevel;
    mission.StageId = "STAGE_" + inLevel.StageName;
    InGame::IsInitialized = false;
    Random::Seed(inSeed);
    InGameStarter::Restart();
    while (!InGame::IsInitialized || LoadingManager::Instance().IsShowing())
        FrameLoop::Step();

    int waited = 0;
    for (; !mission.CheckMissionCompleted() && !mission.PopupOpened && waited < LONGEST_MOVE; ++waited) {
        FrameLoop::Step();
        if (!OrdinaryPlayer::IsAsked())
            continue;
        const int used = mission.UsedTurn;
        FrameLoop::Steps(IsTimed(inLevel) ? FRAMES_TO_THINK : 0);
        ++ioTally.moves;
        ioTally.emptyCells += CountEmptyCells();
        ioTally.swaps += OrdinaryPlayer::MakeMove();
        // A swap is counted when the blocks have arrived.
        FrameLoop::Steps(FRAMES_PER_SECOND / 4);
        waited = mission.UsedTurn > used ? 0 : waited + FRAMES_PER_SECOND;
    }
    if (waited >= LONGEST_MOVE) {
        std::fprintf(stderr, "Level %s stands still in game %d.\n", inLevel.StageName.c_str(), inSeed);
        ++ioTally.standstills;
    }
    ioTally.needs.push_back(!mission.CheckMissionCompleted() ? NEVER
                            : IsTimed(inLevel) ? int(std::ceil(inLevel.TimeSec - mission.RemainTime()))
                                               : mission.UsedTurn);
    PopupManager::Instance().Clear();
    InGameManagerHandler::Clear(false);
    Scenes::Unload(ResourceName::SCENE_GAMEMAIN);
    FrameLoop::Step();
}
} // namespace

bool RunTrial(const StageData& inLevel, int inGames)
{
    Clock::FixDelta(1.f / FRAMES_PER_SECOND);
    Tally tally;
    for (int game = 0; game < inGames; ++game)
        Play(Lengthened(inLevel), game, tally);

    const int given = IsTimed(inLevel) ? int(inLevel.TimeSec) : inLevel.TurnCount;
    std::ranges::sort(tally.needs);
    const int cleared = int(std::ranges::upper_bound(tally.needs, given) - tally.needs.begin());
    std::printf("%3s: %3d%% in %2d %-7s |", inLevel.StageName.c_str(), cleared * 100 / inGames, given,
                IsTimed(inLevel) ? "seconds" : "moves");
    for (int percent : {10, 50, 70, 85, 95}) {
        const int need = tally.needs[(inGames - 1) * percent / 100];
        std::printf(" %d%% in %3s", percent, need == NEVER ? "-" : std::to_string(need).c_str());
    }
    const float moves = float(std::max(tally.moves, 1));
    std::printf(" | %4.1f swaps to choose from, %3.1f cells empty\n", float(tally.swaps) / moves,
                float(tally.emptyCells) / moves);
    std::fflush(stdout);
    return tally.standstills == 0;
}
