#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "foundation/GameServices.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/client/request/ApiSpec.h"
#include "server/client/request/ServerRequestManager.h"
#include "standin/server/GameServerHost.h"
#include <benchmark/benchmark.h>
#include <filesystem>

namespace {
/// One call after the other, through the game's code, the network and the server with its file.
void Requests(benchmark::State& state)
{
    const std::string file =
        std::filesystem::temp_directory_path() / ("bench" + std::to_string(getpid()) + ".db");
    {
        GameServerHost host(GameServerHost::THIS_MACHINE, 0, file);
        ApiSpec::Instance().ServerUrl() = host.Address() + "/";
        ServerRequestManager::Instance().Initialize({}, ServerModel::Instance());
        Services.SignedInUser = [] { return GameServices::SocialUser{"g_7"}; };
        Services.IsGuest = [] { return false; };
        Clock::FixDelta(1 / 60.0f);

        int done = 0, failed = 0;
        const auto finish = [&](const ServerCall& inCall) {
            inCall.Send(Callback<bool>::Free([&](bool inIsSuccess) { ++(inIsSuccess ? done : failed); }));
            for (const int before = done + failed; done + failed == before;)
                FrameLoop::Step();
        };
        finish(Server::init(std::nullopt, false));
        for (auto _ : state)
            finish(Server::userflag_update("TODAY_INVITE_COUNT", std::to_string(done)));
        state.SetItemsProcessed(state.iterations());
        if (failed > 0)
            state.SkipWithError("calls failed");
    }
    for (const char* end : {"", "-wal", "-shm"})
        std::filesystem::remove(file + end);
}

BENCHMARK(Requests)->Unit(benchmark::kMicrosecond)->UseRealTime();
} // namespace
