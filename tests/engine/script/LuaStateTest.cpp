#include "engine/script/LuaState.h"
#include <gtest/gtest.h>

namespace {
std::string ErrorOf(const std::function<void()>& inCall)
{
    try {
        inCall();
    } catch (const LuaError& error) {
        return error.what();
    }
    return "";
}
} // namespace

TEST(LuaState, FunctionsGiveTheirTablesAsTheyStand)
{
    LuaState script;
    script.Run(
        "Scripts = { intro = {} }\n"
        "function Scripts.intro.Events(name)\n"
        "  return { [9007199254740993] = { name = name, prevIds = { 7, '8' }, speed = 1.5, loop = true } }\n"
        "end",
        "LuaState");
    const Json event = script.Call({"Scripts", "intro", "Events"}, "walk")["9007199254740993"];
    EXPECT_EQ(event["name"].Text(), "walk");
    EXPECT_EQ(event["speed"].Float(), 1.5f);
    EXPECT_TRUE(event["loop"].Bool());
    EXPECT_EQ(event["prevIds"]["2"].Int(), 8);
    EXPECT_TRUE(script.HasFunction({"Scripts", "intro", "Events"}));
    EXPECT_FALSE(script.HasFunction({"Scripts", "outro", "Events"}));
}

TEST(LuaState, ScriptsAskTheGame)
{
    LuaState script;
    int episode = 1;
    script.AddValue("statics", "EpisodeId", [&] { return episode; });
    script.AddFunction("statics", "HasSkin", [](const std::string& inId) {
        return inId == "red" ? true : inId == "blue" ? false : throw std::runtime_error("no skin " + inId);
    });
    script.Run("function Tell(skin) return statics.EpisodeId .. tostring(statics.HasSkin(skin)) end",
               "LuaState");
    EXPECT_EQ(script.Call({"Tell"}, "red").Text(), "1true");
    episode = 2;
    EXPECT_EQ(script.Call({"Tell"}, "blue").Text(), "2false");
    EXPECT_NE(ErrorOf([&] { script.Call({"Tell"}, "green"); }).find("no skin green"), std::string::npos);
    EXPECT_NE(ErrorOf([&] { script.Call({"Tell"}); }).find("string expected"), std::string::npos);
}

TEST(LuaState, FaultsNameTheirPlaceAndEndNothing)
{
    LuaState script;
    EXPECT_EQ(ErrorOf([&] { script.Run("a = 1\nb = = 2", "LuaState"); }),
              "[string \"LuaState\"]:2: unexpected symbol near '='");
    EXPECT_NE(ErrorOf([&] { script.Run("\x1bLua", "LuaState"); }), "") << "compiled code is refused";
    EXPECT_NE(ErrorOf([&] { script.Run("os.execute('true')", "LuaState"); }), "");
    EXPECT_NE(ErrorOf([&] { script.Call({"Missing"}); }), "");
    script.Run("function Loop() local t = {} t.t = t return t end", "LuaState");
    EXPECT_NE(ErrorOf([&] { script.Call({"Loop"}); }), "");
    script.Run("function Fine() return 3 end", "LuaState");
    EXPECT_EQ(script.Call({"Fine"}).Int(), 3);
}
