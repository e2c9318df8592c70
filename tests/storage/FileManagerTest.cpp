#include "storage/FileManager.h"
#include "storage/MRVStream.h"
#include "storage/ValueStore.h"
#include <gtest/gtest.h>

using namespace MRVFramework;

TEST(FileManager, TextsStandBehindAMarkThatNoReaderSees)
{
    const std::string file = PathManager::GetTempCachePath() + "/lines", copy = file + "2";
    FileManager::DirectoryCreateDirectory(PathManager::GetAppPath());
    FileManager::WriteTextObject(file, "one\r\ntwo\n");
    FileManager::Copy(file, copy);
    EXPECT_EQ(FileManager::FileReadAllBytes(copy).size(), 12u);
    EXPECT_EQ(FileManager::FileReadAllLine(copy), (std::vector<std::string>{"one", "two"}));
    EXPECT_EQ(FileManager::GetStreamReader(copy).get(), 'o');
    FileManager::DeleteFile(file);
    FileManager::DeleteFile(copy);
    EXPECT_THROW(FileManager::FileReadAllText(file), std::runtime_error);
}

TEST(ValueStore, HoldsWholeNumbersOfEveryWidth)
{
    ValueStore store;
    store.Set("n", 'x');
    store.Set("n", int16_t(-3));
    store.Set("n", UINT64_MAX);
    store = FromJson<ValueStore>(Json::Parse(ToJson(store).ToText()));
    EXPECT_EQ(store.Get<char>("n"), 'x');
    EXPECT_EQ(store.Get<int16_t>("n"), -3);
    EXPECT_EQ(store.Get<uint64_t>("n"), UINT64_MAX);
    EXPECT_FALSE(store.Has<uint32_t>("n"));
}

TEST(MRVStream, IsOfNoUseOnceClosed)
{
    MRVStream stream("abcd");
    stream.Close();
    EXPECT_FALSE(stream.CanRead() || stream.CanWrite());
    EXPECT_THROW(stream.ReadBytes(1), std::logic_error);
    EXPECT_THROW(stream.Write(1), std::logic_error);
}
