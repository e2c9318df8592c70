#include "../../KillableTest.h"
#include "LongRun.h"
#include "engine/files/Disk.h"
#include "engine/files/Preferences.h"
#include "server/client/local/LocalDataManager.h"
#include "server/data/statics/Statics.h"
#include "standin/server/GameWithServer.h"
#include <random>

namespace {
/// The game with its server, as a process that is killed while it plays and saves.
class KilledGame : public GameWithServer {
protected:
    static void Report(int inNumber)
    {
        EXPECT_EQ(write(KillableTest::REPORTS, &inNumber, sizeof inNumber), 4);
    }

    /// Plays for a while, from the beginning or from the first clear on, and gives what was reported.
    std::vector<int> Live(int inMicroseconds, bool inIsFromClear) const
    {
        const KillableTest game("KilledGame.DISABLED_OneLife", Disk::DataFolder() + "/killed-game");
        std::vector<int> numbers(100'000);
        ssize_t size = 0;
        for (int i = 0; inIsFromClear && i < 2; ++i)
            size += read(game.reports, &numbers[i], sizeof(int));
        usleep(useconds_t(inMicroseconds));
        game.Kill();
        size += read(game.reports, numbers.data() + size / sizeof(int), (numbers.size() - 2) * sizeof(int));
        numbers.resize(size_t(size) / sizeof(int));
        return numbers;
    }
};
} // namespace

// Only for the test below. It reports what it finds, and then each stage that is cleared and saved.
TEST_F(KilledGame, DISABLED_OneLife)
{
    Statics statics;
    const std::string versions = statics.GetLocalSavedVersions();
    StartServer(statics);
    const ServerModel& model = ServerModel::Instance();
    LocalDataManager& local = LocalDataManager::Instance();
    if (!Send(Server::init(versions, false)))
        return;
    local.Init(model.user_id());
    int cleared = model.currentStage() - 1;
    const int kept = std::min(local.GetUserData<int>("cleared"), Preferences::GetInt("cleared"));
    Report(statics.stage.size() >= 40 ? std::min(cleared, kept) : -1);
    while (true) {
        ++cleared;
        if (!Send(Server::batch({Server::stage_info_set(cleared + 1, 1, true)})))
            return;
        local.SetUserData("cleared", cleared, true);
        Preferences::Set("cleared", cleared);
        Report(cleared);
        // Writes the copy of the tables anew.
        statics.GetLocalSavedVersions();
    }
}

TEST_F(KilledGame, StartsAgainWithAllThatWasConfirmed)
{
    std::mt19937 random(7);
    int confirmed = 0;
    for (int life = 0; life < Rounds(6, 25); ++life) {
        const bool isFromClear = life % 2 == 0;
        const std::vector<int> reports = Live(int(random() % 150'000), isFromClear);
        EXPECT_TRUE(!isFromClear || !reports.empty()) << "life " << life;
        if (reports.empty())
            continue;
        EXPECT_GE(reports.front(), confirmed) << "life " << life;
        confirmed = reports.back();
    }
    EXPECT_GT(confirmed, 0);
}
