#include "KillDuring.h"
#include "LongRun.h"
#include "base/DateTime.h"
#include "base/HeardLog.h"
#include "engine/files/Disk.h"
#include "engine/files/Worker.h"
#include "storage/FileMap.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <random>

using namespace FileIOExtension;

namespace {
struct Friend {
    std::string name;
    int stage = 0;
    float score = 0;
    DateTime sentHeart;
    void Fields(FieldList& f) { f("name", name)("stage", stage)("score", score)("sent", sentHeart); }
};

/// A folder for the files of one test, and the log lines that it causes.
class Files : public testing::Test {
protected:
    const std::string folder = Disk::DataFolder() + "/files";
    const std::string file = folder + "/deep/save.dat";
    HeardLog log;
};
} // namespace

TEST_F(Files, MapsComeBackWithEveryType)
{
    FileMap map;
    map.Set("a", 5);
    map.Set("a", 1 / 3.0);
    map.Set("a", 2.5f);
    map.Set("b", std::string("\uD55C\0x", 5));
    map.Set("c", Friend{"Ann", 12, 0.1f, DateTime(2019, 3, 7)});
    ASSERT_TRUE(FileMap::Save(map, file, "key"));

    const auto loaded = FileMap::Load(file, "key");
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->Get<int>("a"), 5);
    EXPECT_EQ(loaded->Get<double>("a"), 1 / 3.0);
    EXPECT_EQ(loaded->Get<float>("a"), 2.5f);
    EXPECT_EQ(loaded->Get<std::string>("b"), std::string("\uD55C\0x", 5));
    EXPECT_EQ(loaded->Get<Friend>("c").name, "Ann");
    EXPECT_EQ(loaded->Get<Friend>("c").sentHeart, DateTime(2019, 3, 7));
    EXPECT_EQ(loaded->Get<int>("b"), 0);
    EXPECT_EQ(loaded->GetDictionary<Friend>()->size(), 1u);
    EXPECT_FALSE(loaded->GetDictionary<bool>());
}

TEST_F(Files, OtherKeysOtherTypesAndNoFileGiveNothingAndOneLine)
{
    ASSERT_EQ(SaveAsFile(true, file, "key"), EReturn::SUCCESS);
    EXPECT_EQ(LoadFromFile<bool>(file, "key"), true);
    EXPECT_TRUE(log.Lines().empty());
    EXPECT_FALSE(LoadFromFile<bool>(file, "other key"));
    EXPECT_FALSE(LoadFromFile<bool>(file));
    EXPECT_FALSE(LoadFromFile<int>(file, "key"));
    EXPECT_FALSE(LoadFromFile<bool>(file + "x", "key"));
    EXPECT_EQ(log.Lines().size(), 4u);
    EXPECT_EQ(log.Lines().back(), file + "x의 파일이 존재하지 않습니다.");
}

TEST_F(Files, FailedSavesSayWhyAndKeepTheOldFile)
{
    EXPECT_EQ(SaveAsFile(Json(), file), EReturn::NO_OBJECT);
    EXPECT_FALSE(std::filesystem::exists(folder));
    ASSERT_EQ(SaveAsFile(1, file), EReturn::SUCCESS);
    EXPECT_EQ(SaveAsFile(2, file, ""), EReturn::BINARY_ERROR);
    EXPECT_EQ(SaveAsFile(2, file + "/no folder"), EReturn::WRITING_ERROR);
    EXPECT_EQ(LoadFromFile<int>(file), 1);
    EXPECT_TRUE(RemoveFile(file));
    EXPECT_FALSE(RemoveFile(file));
    EXPECT_TRUE(DeleteFile(file));
}

TEST_F(Files, OneBackgroundSaveOfAFileAtATime)
{
    // Holds the worker until both saves are asked for.
    std::mutex gate;
    gate.lock();
    Worker::Run([&] { std::lock_guard wait(gate); });
    int value = 1;
    AsyncSaveAsFile(value, file);
    value = 2;
    AsyncSaveAsFile(value, file);
    EXPECT_EQ(log.Lines(), std::vector{"[FILE_IO_EXTENTION] " + file + " is saving now please try later"});
    gate.unlock();
    Worker::Finish();
    EXPECT_EQ(LoadFromFile<int>(file), 1);
    AsyncSaveAsFile(value, file);
    Worker::Finish();
    EXPECT_EQ(LoadFromFile<int>(file), 2);
}

TEST_F(Files, NoDamageBreaksTheReader)
{
    FileMap map;
    for (int i = 0; i < 20; ++i)
        map.Set("friend" + std::to_string(i), Friend{"Ann", i});
    std::mt19937 random(7);
    for (const Key& key : {Key(), Key("key")}) {
        ASSERT_EQ(SaveAsFile(map, file, key), EReturn::SUCCESS);
        const std::string whole = *Disk::Read(file);
        for (int round = 0; round < 300; ++round) {
            std::string damaged = whole;
            if (round % 3 == 0)
                damaged.resize(random() % whole.size());
            else if (round % 3 == 1)
                damaged[random() % whole.size()] ^= char(1 << random() % 8);
            else
                std::generate(damaged.begin(), damaged.end(), std::ref(random));
            Disk::Write(file, damaged);
            log.Forget();
            EXPECT_FALSE(LoadFromFile<FileMap>(file, key));
            EXPECT_EQ(log.Lines().size(), 1u);
        }
    }
}

// A player's phone may end the game at any moment.
TEST_F(Files, KilledSavesLeaveAWholeFile)
{
    FileMap map;
    map.Set("text", std::string(300'000, 'x'));
    ASSERT_TRUE(FileMap::Save(map, file, "key"));
    std::mt19937 random(7);
    int last = 0;
    for (int round = 0; round < Rounds(20, 200); ++round) {
        const auto save = [&] {
            map.Set("round", ++last);
            FileMap::Save(map, file, "key");
        };
        KillDuring(save, int(random() % 20'000));
        const auto loaded = FileMap::Load(file, "key");
        ASSERT_TRUE(loaded) << "round " << round;
        EXPECT_EQ(loaded->Get<std::string>("text").size(), 300'000u);
        EXPECT_GT(loaded->Get<int>("round"), last);
        last = loaded->Get<int>("round");
    }
}
