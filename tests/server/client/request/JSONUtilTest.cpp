#include "server/client/request/JSONUtil.h"
#include "server/client/request/GameService.h"
#include <gtest/gtest.h>

TEST(JSONUtil, EachKindHasItsValueForWhatIsMissing)
{
    const Json node = Json().Set("n", "7").Set("at", Json().Set("x", 1).Set("y", 2).Set("z", 3));
    EXPECT_EQ(JSONUtil::GetInt(node, "n"), 7);
    EXPECT_EQ(JSONUtil::GetInt(node, "none"), -1);
    EXPECT_EQ(JSONUtil::GetFloat(node, "none"), 0.5f);
    EXPECT_EQ(JSONUtil::GetString(node, "none"), "");
    EXPECT_TRUE(JSONUtil::GetJSONNode(node, "none").IsText());
    EXPECT_EQ(JSONUtil::GetVector2(node, "at"), (Vec2{1, 2}));
    EXPECT_EQ(JSONUtil::GetVector3(node, "none"), Vec3());
}

namespace {
struct Line {
    void Fields(FieldList& f) { f("a", a)("b", b)("isOn", isOn); }
    int a = 0;
    std::string b;
    bool isOn = false;
};
} // namespace

TEST(JsonParseObject, ReadsTheLinesThatItWrites)
{
    const std::string written = JsonParseObject::ToStringTab(Line{1, "x", true});
    EXPECT_EQ(written, "a\tb\tisOn\t\n1\tx\tTrue\t\n");
    Line read;
    JsonParseObject::ParseFromTsv(Text::Split(written, '\n'), read);
    EXPECT_EQ(JsonParseObject::ToStringTab(read), written);

    for (const auto& lines : {std::vector<std::string>{"a\tb", "1\tx"},
                              {"a\tb\tisOn", "1\tx"},
                              {"a\tb\tisOn\tmore", "1\tx\tTrue"},
                              {"a\tb\tisOn\ta", "1\tx\tTrue\t2"},
                              {"a\tb\tisOn", "?\tx\tTrue"}})
        EXPECT_THROW(JsonParseObject::ParseFromTsv(lines, read), std::invalid_argument) << lines[1];
    EXPECT_EQ(JsonParseObject::EncodeToDictionary(Line{1, "x"}).Find("b")->data(), std::string("x"));
}

TEST(GameServiceMisc, StampsAreMillisecondsInUtc)
{
    EXPECT_EQ(GameService::Misc::GetTimeFromUnixTimeStamp(86400000).ToText(), "1970-01-02 00:00:00");
    EXPECT_EQ(GameService::Misc::Now().size(), 19u);
}
