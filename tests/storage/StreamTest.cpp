#include "base/HeardLog.h"
#include "engine/files/Disk.h"
#include "storage/JsonObject.h"
#include "storage/MRVStream.h"
#include <gtest/gtest.h>

using namespace std::string_literals;

TEST(MRVStream, NumbersStandLowestByteFirst)
{
    MRVStream stream;
    stream.Write(1);
    stream.Write(int16_t(-2));
    stream.WriteUTF("caf\u00e9s", 1);
    EXPECT_EQ(stream.Bytes(), "\1\0\0\0\xFE\xFF\x06"
                              "caf\u00e9s"s);
    stream.SetPosition(0);
    EXPECT_EQ(stream.Peek<int>(), 1);
    EXPECT_EQ(stream.Read<int>(), 1);
    EXPECT_EQ(stream.Read<uint16_t>(), 0xFFFE);
    EXPECT_EQ(stream.ReadUTF(1), "caf\u00e9s");
    EXPECT_EQ(stream.ReadBytes(9), "");
    stream.SetPosition(99);
    EXPECT_EQ(stream.ReadBytes(9), "");
}

TEST(MRVStream, NothingGoesPastTheEnd)
{
    for (const std::string& bytes : {""s, "\1"s, "\xFF\xFF"s, "\5\0ab"s, "\xFF\xFF\xFF\xFFx"s}) {
        MRVStream stream(bytes);
        for (const int headerSize : {2, 4}) {
            stream.SetPosition(0);
            EXPECT_THROW(stream.ReadUTF(headerSize), std::out_of_range);
        }
        EXPECT_THROW(stream.Write(1.0), std::out_of_range);
        EXPECT_EQ(stream.Bytes(), bytes);
    }
    MRVStream stream;
    EXPECT_THROW(stream.WriteUTF(std::string(256, 'x'), 1), std::length_error);
    EXPECT_THROW(stream.WriteUTF(std::string(32768, 'x'), 2), std::length_error);
    EXPECT_EQ(stream.Length(), 0u);
}

namespace {
struct Options : JsonObject {
    int a = 5;
    std::vector<std::string> names;
    void Fields(FieldList& f) override { f("a", a)("names", names); }
};
} // namespace

TEST(JsonObject, FillsItselfFromAFile)
{
    const std::string file = Disk::DataFolder() + "/options/options.json";
    Options options;
    options.a = 1;
    options.names = {"x", "y"};
    ASSERT_TRUE(options.ToFile(file));
    Options loaded;
    ASSERT_TRUE(loaded.FromFile(file));
    EXPECT_EQ(loaded.a, 1);
    EXPECT_EQ(loaded.names, options.names);
    EXPECT_TRUE(loaded.FromJson(R"({"names":[]})"));
    EXPECT_EQ(loaded.a, 1);

    const HeardLog log;
    EXPECT_FALSE(loaded.FromJson("[1"));
    EXPECT_FALSE(loaded.FromJson("[1]"));
    EXPECT_FALSE(loaded.FromFile(file + "x"));
    EXPECT_EQ(log.Lines().size(), 3u);
}
