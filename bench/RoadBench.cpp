/*
 * Plays the game through for two players in one process and reports each round's frame times and
 * memory. WholeRoad sets up the global state first, then gives each player a home directory and a
 * server and lets a Traveller run until it has arrived. Meanwhile Stopwatch, hooked into the frame
 * loop's DESTROY phase, collects frame lengths, which Report turns into counters and clears for
 * the next round.
 */
#include "app/scenes/AppManager.h"
#include "app/startup/AppServices.h"
#include "base/Log.h"
#include "crosspromo/CrossPromoReceiver.h"
#include "crosspromo/Request.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "engine/draw/Screen.h"
#include "engine/files/Preferences.h"
#include "engine/files/Worker.h"
#include "foundation/settings/ResourceName.h"
#include "road/Traveller.h"
#include "server/client/request/ApiSpec.h"
#include "standin/desktop/Desktop.h"
#include "standin/server/GameServerHost.h"
#include "standin/store/TestStorePlugin.h"
#include <benchmark/benchmark.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace {
/// The processor time of each frame that comes after the title, with the traveller's own thinking.
class Stopwatch : public Tracked {
public:
    Stopwatch()
    {
        // Room for about 278 minutes at 60 frames a second, so that growing the list doesn't add
        // to a measured frame.
        _frames.reserve(1'000'000);
        FrameLoop::Phase(FrameLoop::DESTROY).Add(this, [this] { Lap(); });
    }
    void Report(benchmark::State& inState, const std::string& inRound)
    {
        // Sorting makes each share of the frames an index: of 1,000 lengths, the median is at 500
        // and the 99th percentile at 990. At least one frame must have been kept since the last
        // report.
        std::ranges::sort(_frames);
        // 3,600 frames of 1/60 s are a minute of game time, however long they really took.
        inState.counters[inRound + "minutes"] = double(_frames.size()) / 3600;
        inState.counters[inRound + "median_ms"] = _frames[_frames.size() / 2];
        inState.counters[inRound + "99_of_100_ms"] = _frames[_frames.size() * 99 / 100];
        inState.counters[inRound + "longest_ms"] = _frames.back();
        inState.SetLabel("the longest: " + _longest);
        _frames.clear();
    }

private:
    void Lap()
    {
        // This clock counts only the calling thread's processor time, so waiting and the work of
        // other threads stay out.
        timespec now;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
        const double end = double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
        // The end is stored even for title frames, which are then dropped; otherwise the first
        // frame after the title would include all the time spent there.
        const float length = float(end - std::exchange(_last, end));
        if (Scenes::ActiveName() == ResourceName::SCENE_TITLE)
            return;
        _frames.push_back(length);
        if (length > _longestTime) {
            _longestTime = length;
            _longest = Traveller::WhatHeSees();
        }
    }

    std::vector<float> _frames;
    double _last = 0;
    float _longestTime = 0;
    std::string _longest;
};

double MegabytesInUse()
{
    // The first two numbers are counts of pages: 51,200 resident pages of 4,096 bytes give 200 MB.
    long size = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> size >> resident;
    return double(resident * sysconf(_SC_PAGESIZE)) / (1 << 20);
}

// Two new players, one after the other in the same process, from the agreements to the last scene. Frames are
// prepared but get no pixels. The memory holds the server and, where no graphics card is, the textures too.
void WholeRoad(benchmark::State& inState)
{
    const auto home =
        std::filesystem::temp_directory_path() / ("puzzle-game-road-" + std::to_string(getpid()));
    const Log::Handler log = Log::SetHandler([](ELogType, std::string_view) {});
    MrvBuildSettings::Instance().deploy = MrvBuildSettings::SERVICE;
    CrossPromotion::Server::Settings::Instance().Host(CrossPromoReceiver::deploy()) = "127.0.0.1:1";
    Screen::Open({.window = Screen::Options::HIDDEN});
    Clock::FixDelta(1 / 60.0f);
    Stopwatch stopwatch;
    // Both players get the same port: what was downloaded is known, and kept, by its address.
    int port = 0;
    for (auto _ : inState)
        for (const std::string round : {"first_", "second_"}) {
            Disk::SetHome((home / round).string());
            Preferences::DeleteAll();
            const GameServerHost host{GameServerHost::THIS_MACHINE, port};
            port = Text::ToInt(host.Address().substr(host.Address().rfind(':') + 1)).value();
            ApiSpec::Instance().ServerUrl() = host.Address() + "/";
            // Installing happens once per process, so the second player finds the services in
            // place and only returns to the title.
            if (round == "first_") {
                Desktop::Install();
                TestStorePlugin::Install();
                ProvideAppServices();
                Scenes::Load(ResourceName::SCENE_TITLE);
            } else {
                AppManager::GoToTitle(true);
            }
            try {
                Traveller traveller;
                traveller.TravelUntil([&] { return traveller.HasArrived(); });
            } catch (const std::runtime_error& error) {
                inState.SkipWithError(error.what());
                // This leaves only the loop over the rounds; the single iteration then ends too,
                // and the cleanup below still runs.
                break;
            }
            inState.counters[round + "megabytes"] = MegabytesInUse();
            stopwatch.Report(inState, round);
        }
    Worker::Finish();
    Log::SetHandler(log);
    std::filesystem::remove_all(home);
}
// A second iteration would install the desktop, store and services again, as that is done inside
// the timed loop.
BENCHMARK(WholeRoad)->Iterations(1)->Unit(benchmark::kSecond);
} // namespace
