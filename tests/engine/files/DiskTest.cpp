#include "engine/files/Disk.h"
#include "KillDuring.h"
#include "LongRun.h"
#include "engine/TestFrames.h"
#include "engine/files/Preferences.h"
#include <csignal>
#include <filesystem>
#include <sys/resource.h>
#include <sys/wait.h>

namespace fs = std::filesystem;

TEST(OnDisk, AFileIsReplacedWhole)
{
    const std::string file = Disk::CacheFolder() + "/some/folder/save.dat";
    EXPECT_EQ(Disk::Read(file), std::nullopt);
    EXPECT_TRUE(Disk::Write(file, "a longer text"));
    EXPECT_TRUE(Disk::Write(file, std::string("\0b", 2)));
    EXPECT_EQ(Disk::Read(file), std::string("\0b", 2));
}

TEST(OnDisk, NobodyElseReadsWhatAnEarlierGameHasLeftOpen)
{
    for (const std::string& folder : {Disk::CacheFolder(), Disk::DataFolder()})
        fs::permissions(folder, fs::perms::all);
    Disk::SetHome(fs::path(Disk::DataFolder()).parent_path().string());
    for (const std::string& folder : {Disk::CacheFolder(), Disk::DataFolder()})
        EXPECT_EQ(fs::status(folder).permissions(), fs::perms::owner_all);
}

TEST(OnDisk, ARefusedWriteCostsNothing)
{
    const std::string file = Disk::CacheFolder() + "/save.dat";
    ASSERT_TRUE(Disk::Write(file, "old"));
    // Room for less than is written.
    const rlimit before = [] {
        rlimit limit;
        getrlimit(RLIMIT_FSIZE, &limit);
        return limit;
    }();
    std::signal(SIGXFSZ, SIG_IGN);
    const rlimit small{100'000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    EXPECT_FALSE(Disk::Write(file, std::string(1'000'000, 'x')));
    setrlimit(RLIMIT_FSIZE, &before);

    EXPECT_EQ(Disk::Read(file), "old");
    EXPECT_EQ(std::distance(fs::directory_iterator(Disk::CacheFolder()), {}), 1)
        << "something was left behind";
    EXPECT_FALSE(Disk::Write(file + "/below a file", ""));
}

TEST(OnDisk, ASaveKilledAtAnyMomentLoads)
{
    const std::string file = Disk::CacheFolder() + "/save.dat";
    const std::string saves[] = {std::string(300'000, 'a'), std::string(200'000, 'b')};
    ASSERT_TRUE(Disk::Write(file, saves[0]));
    for (int i = 0; i < 200; i += Rounds(5, 1)) {
        KillDuring([&] { Disk::Write(file, saves[1]), Disk::Write(file, saves[0]); }, 100 + i * 10);
        const std::string left = Disk::Read(file).value_or("nothing");
        ASSERT_TRUE(left == saves[0] || left == saves[1]) << left.size() << " bytes";
    }
}

// Fresh ones may be another window's.
TEST(OnDisk, WhatAKilledSaveLeavesIsClearedAwayAfterADay)
{
    const std::string file = Disk::CacheFolder() + "/pictures/save.dat";
    const auto restart = [] { Disk::SetHome(fs::path(Disk::DataFolder()).parent_path().string()); };
    const auto files = [&] { return fs::directory_iterator(fs::path(file).parent_path()); };
    do
        KillDuring([&] { Disk::Write(file, std::string(1'000'000, 'a')); }, 500);
    while (std::distance(files(), {}) < 2);
    restart();
    EXPECT_GT(std::distance(files(), {}), 1);

    for (const auto& left : files())
        fs::last_write_time(left, fs::file_time_type::clock::now() - std::chrono::hours(25));
    restart();
    EXPECT_EQ(std::distance(files(), {}), 1);
    EXPECT_EQ(Disk::Read(file).value_or("").size(), 1'000'000u);
}

TEST(OnDisk, TwoWindowsSaveTheSameFileAtOnce)
{
    const auto save = [] {
        bool isSaved = true;
        for (int i = 0; i < 200; ++i)
            isSaved &= Disk::Write(Disk::CacheFolder() + "/save.dat", std::string(10'000, 'a'));
        return isSaved;
    };
    const pid_t other = fork();
    if (other == 0)
        _exit(!save());
    EXPECT_TRUE(save());
    int end;
    waitpid(other, &end, 0);
    EXPECT_EQ(end, 0);
}

TEST(OnDisk, PreferencesSurviveRestartAndKill)
{
    EXPECT_EQ(Preferences::GetText("SKIN"), "");
    EXPECT_EQ(Preferences::GetInt("DEV_TESTER", 3), 3);
    Preferences::Set("SKIN", "\"bear\"\n한");
    Preferences::Set("DEV_TESTER", 1);
    Preferences::Set("volume", 0.1f);

    int count = 0;
    KillDuring([&] { Preferences::Set("count", ++count); }, 20'000);
    const std::string home = fs::path(Disk::DataFolder()).parent_path().string();
    Disk::SetHome(home + "/elsewhere");
    EXPECT_EQ(Preferences::GetInt("DEV_TESTER"), 0);
    Disk::SetHome(home);
    EXPECT_EQ(Preferences::GetText("SKIN"), "\"bear\"\n한");
    EXPECT_EQ(Preferences::GetInt("DEV_TESTER"), 1);
    EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
    EXPECT_GT(Preferences::GetInt("count"), 0);

    Preferences::Delete("SKIN");
    EXPECT_EQ(Preferences::GetText("SKIN", "koala"), "koala");
    Preferences::DeleteAll();
    EXPECT_EQ(Preferences::GetInt("DEV_TESTER"), 0);
}

TEST(OnDisk, DamagedPreferencesCountAsNone)
{
    ASSERT_TRUE(Disk::Write(Disk::DataFolder() + "/preferences.json", "{\"DEV_TESTER\":\"1"));
    HeardLog log;
    EXPECT_EQ(Preferences::GetInt("DEV_TESTER"), 0);
    EXPECT_EQ(log.Lines().size(), 1u);
    Preferences::Set("DEV_TESTER", 1);
    EXPECT_EQ(Preferences::GetInt("DEV_TESTER"), 1);
}
