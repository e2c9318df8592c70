#include "base/Json.h"
#include "base/HeardLog.h"
#include <gtest/gtest.h>
#include <random>

namespace {
const char* const LEVEL =
    R"({"stage_name":"12", "turn":"30", "time":"0.5", "open":"True", "code":"007", "big":"5000000000",)"
    R"( "price":"1.50", "note":"say \"hi\"\n\\", "board":[ "1", "-1" ], "empty":[  ], "goals":{"a":{}}})";
} // namespace

TEST(Json, TextAndBinaryFormsComeBackUnchanged)
{
    const Json level = Json::Parse(LEVEL);
    EXPECT_EQ(level.ToText(), LEVEL);
    EXPECT_EQ(Json::FromBinary(level.ToBinary()).ToText(), LEVEL);
    EXPECT_EQ(Json::Parse(level.ToLines()), level);
}

TEST(Json, LinesAreLaidOutForReading)
{
    EXPECT_EQ(Json::Parse(R"({"turn":30,"cells":[1,{"a":"[x, y"}],"none":[]})").ToLines(), R"({
    "turn":"30",
    "cells":
    [
        "1",
        {
            "a":"[x, y"
        }
    ],
    "none":
    [
    ]
}
)");
}

TEST(Json, BinaryFormPacksTheSmallestValueThatKeepsTheSpelling)
{
    using namespace std::string_literals;
    const std::pair<std::string, std::string> CASES[] = {
        {"12", "\4\x0c\0\0\0"s},
        {"-1", "\4\xff\xff\xff\xff"s},
        {"0.5", "\7\0\0\0\x3f"s},
        {"0.123456789", "\5\x5f\x63\x39\x37\xdd\x9a\xbf\x3f"s},
        {"True", "\6\1"s},
        {"true", "\3\4true"s},
        {"abc", "\3\3abc"s},
        {"007", "\3\3"
                "007"s},
        {"", "\3\0"s},
        {std::string(200, 'x'), "\3\xC8\x01"s + std::string(200, 'x')},
    };
    for (const auto& [text, bytes] : CASES) {
        EXPECT_EQ(Json(text).ToBinary(), bytes) << text;
        EXPECT_EQ(Json::FromBinary(bytes).Text(), text);
    }
}

TEST(Json, ReadsNeverFail)
{
    const Json answer = Json::Parse(
        R"( { "level" : 12, "rate":" 2.5 ", "on":TRUE, "off":"False", "none":null, "ids":["1","x"], "o":{"k":1.50}} )");
    EXPECT_EQ(answer["level"].Int(), 12);
    EXPECT_EQ(answer["rate"].Int(), 0);
    EXPECT_EQ(answer["rate"].Float(), 2.5f);
    EXPECT_TRUE(answer["on"].Bool());
    EXPECT_FALSE(answer["off"].Bool());
    EXPECT_TRUE(answer["none"].Bool());
    EXPECT_EQ(answer["none"].Text(), "null");
    EXPECT_EQ(answer["ids"][1].Int(), 0);
    EXPECT_EQ(answer["o"]["k"].Text(), "1.50");
    EXPECT_EQ(answer["o"].Text(), "");
    EXPECT_TRUE(answer["missing"]["deeper"][7].IsNothing());
    EXPECT_FALSE(answer["missing"].Bool());
    EXPECT_TRUE(answer["level"].Items().empty());
}

TEST(Json, EscapesAreRead)
{
    EXPECT_EQ(Json::Parse(R"("\u00e9\ud83d\ude00\/\t\"")").Text(), "\u00e9\U0001F600/\t\"");
    EXPECT_EQ(Json::Parse(R"("\ud83d!")").Text(), "\uFFFD!");
}

// Small objects are searched one by one, large ones through an index: both must answer alike.
TEST(Json, MembersKeepTheirPlaceWhateverTheirNumber)
{
    for (const int count : {3, 31, 32, 33, 1000}) {
        Json object;
        for (int i = 0; i < count; ++i)
            object.Set("key" + std::to_string(i), i);
        object.Set("key1", "changed");
        object.Remove("key0");
        ASSERT_EQ(object.Count(), size_t(count - 1));
        EXPECT_EQ(object.Members()[0].key, "key1");
        EXPECT_EQ(object["key1"].Text(), "changed");
        EXPECT_FALSE(object.Has("key0"));
        for (int i = 2; i < count; ++i)
            ASSERT_EQ(object["key" + std::to_string(i)].Int(), i);
    }
}

TEST(Json, ObjectTakesAnItemUnderAFreshKey)
{
    Json batch = Json::Object();
    batch.Add("a").Add("b");
    ASSERT_EQ(batch.Count(), 2u);
    EXPECT_NE(batch.Members()[0].key, batch.Members()[1].key);
    EXPECT_EQ(batch.Members()[0].key.size(), 36u);
}

TEST(Json, DamagedTextGivesNothingAndThePlace)
{
    for (const char* text :
         {"", "{", "[1,", "{\"a\" 1}", "{\"a\":}", "\"x", "[1 2]", "{} x", "<html>", "\"\\u12\"", "[1,]"}) {
        HeardLog log;
        EXPECT_TRUE(Json::Parse(text, "Stage 12").IsNothing()) << text;
        EXPECT_EQ(log.Lines().size(), 1u) << text;
    }
    HeardLog log;
    Json::Parse("{\n  \"a\":1\n  \"b\":2}", "Stage 12");
    EXPECT_EQ(log.Lines().at(0), "Stage 12: line 3, column 3: '}' expected");
}

// Each value takes far more memory than its text, and small objects most of all: a document of a few
// megabytes could fill all of it.
TEST(Json, DocumentsThatTakeTooMuchMemoryAreNone)
{
    for (const Json& item : {Json(""), Json::Array(), Json::Object().Set("a", 0)}) {
        Json list = Json::Array();
        for (int i = 0; i < 1000; ++i)
            list.Add(item);
        const int64_t memory = list.Memory();
        EXPECT_EQ(Json::Parse(list.ToText(), "", memory), list);
        EXPECT_EQ(Json::FromBinary(list.ToBinary(), "", memory), list);
        HeardLog log;
        EXPECT_TRUE(Json::Parse(list.ToText(), "", memory - 1).IsNothing());
        EXPECT_TRUE(Json::FromBinary(list.ToBinary(), "", memory - 1).IsNothing());
        EXPECT_EQ(log.Lines().size(), 2u);
    }
    HeardLog log;
    std::string objects = "[{\"a\":0}";
    for (int i = 0; i < 200'000; ++i)
        objects += ",{\"a\":0}";
    EXPECT_TRUE(Json::Parse(objects + "]").IsNothing());
}

TEST(Json, NoInputBreaksTheReaders)
{
    HeardLog log;
    EXPECT_TRUE(Json::Parse(std::string(1'000'000, '[')).IsNothing());
    EXPECT_TRUE(Json::FromBinary(std::string(1'000'000, '\1')).IsNothing());

    const Json level = Json::Parse(LEVEL);
    std::mt19937 random(7);
    for (const std::string& whole : {level.ToText(), level.ToBinary()})
        for (int round = 0; round < 20000; ++round) {
            std::string damaged = whole.substr(0, round % 3 ? whole.size() : random() % whole.size());
            for (int i = 0; i < 3 && !damaged.empty(); ++i)
                damaged[random() % damaged.size()] = char(random());
            Json::Parse(damaged).ToBinary();
            Json::FromBinary(damaged).ToText();
        }
}
