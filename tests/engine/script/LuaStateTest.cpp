#include "engine/script/LuaState.h"
#include "base/Random.h"
#include <gtest/gtest.h>
#include <regex>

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
    const LuaValue event = script.Call({"Scripts", "intro", "Events"}, "walk")[9007199254740993];
    EXPECT_EQ(*event["name"].Text(), "walk");
    EXPECT_EQ(event["speed"].Number(), 1.5);
    EXPECT_FALSE(event["speed"].Text() || event["speed"].Whole() || event["name"].Flag());
    EXPECT_EQ(event["loop"].Flag(), true);
    const auto ids = event["prevIds"].Items();
    ASSERT_EQ(ids.size(), 2u);
    EXPECT_EQ(ids[0].Whole(), 7);
    EXPECT_FALSE(ids[1].Number());
    EXPECT_TRUE(event["missing"]["deeper"].IsNil());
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
    EXPECT_EQ(*script.Call({"Tell"}, "red").Text(), "1true");
    episode = 2;
    for (const char* change : {"statics.EpisodeId = 9", "statics.HasSkin = nil",
                               "rawset(statics, 'EpisodeId', 9)", "getmetatable(statics).__index = {}"})
        EXPECT_NE(ErrorOf([&] { script.Run(change, "LuaState"); }), "") << change;
    EXPECT_EQ(*script.Call({"Tell"}, "blue").Text(), "2false");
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
    EXPECT_EQ(script.Call({"Fine"}).Whole(), 3);
}

TEST(LuaState, AScriptThatNeverEndsOrEatsAllMemoryIsAnError)
{
    const std::pair<const char*, const char*> CASES[] = {
        {"while true do end", "too long"},
        {"while true do pcall(function() while true do end end) end", "too long"},
        {"local function loop() while true do end end while true do xpcall(loop, loop) end", "too long"},
        {"while true do coroutine.resume(coroutine.create(function() while true do end end)) end",
         "too long"},
        {"setmetatable({}, {__gc = function() while true do end end}) collectgarbage()", "finalisers"},
        // On a busy machine the memory takes so long to fill that the time is up before.
        {"local text = 'x' while true do text = text .. text end", "memory|too long"},
        {"local hoard = {} while true do hoard[#hoard + 1] = string.rep('x', 20000000) end",
         "memory|too long"},
        {"while true do pcall(string.rep, 'x', 1 << 30) end", "too long"},
        {"local t = {} for i = 1, 60 do t = {t, t} end return t", "too large"},
        // Inside Lua's own functions no instruction is counted.
        {"table.move({}, 1, 1 << 60, 2)", "too long"},
        {"table.insert(setmetatable({}, {__len = function() return 1 << 60 end}), 1, 0)", "too long"},
        {"table.concat(setmetatable({}, {__index = type}), '', 1, 1 << 60)", "too long"},
        {"string.rep('', 1 << 60)", "too long"},
        {"local find = string.find find(('a'):rep(3000), ('.-'):rep(8) .. 'b')", "too long"},
        {"(('a'):rep(10000000)):find('%bab')", "too long"},
        {"(('a'):rep(400)):find('.-.-[' .. ('b'):rep(40000) .. ']')", "too long"},
        {"(('a'):rep(2000000)):find('^(.-)%1x')", "too long"},
        {"local t = {} for i = 1, 10000 do t[i] = i end while true do table.sort(t) end", "too long"},
        {"(('ab'):rep(500000)):gsub('(%f[a])a', ('%1'):rep(500000))", "too long"},
        {"local t = {} for i = 1, 900000 do t[i] = next end table.sort(t, pcall)", "too long"},
        {"local x, t = ('x'):rep(20000000), {} for i = 1, 50000 do t[i] = x end t[1] = x .. 1 table.sort(t)",
         "too long"},
        // Nor in what an error leaves a coroutine to close.
        {"coroutine.wrap(function() local last <close> = setmetatable({}, {__close = function() repeat until "
         "false end}) repeat until false end)()",
         "too long"},
    };
    LuaState script;
    script.Run("function Fine() local t = {} for i = 1, 5000 do t[i] = {} end return #t end", "LuaState");
    for (const auto& [body, error] : CASES) {
        script.Run(std::string("function Bad() ") + body + " end", "LuaState");
        const std::string told = ErrorOf([&] { script.Call({"Bad"}); });
        EXPECT_TRUE(std::regex_search(told, std::regex(error))) << body << ": " << told;
        EXPECT_EQ(script.Call({"Fine"}).Whole(), 5000) << body;
    }
}

TEST(LuaState, WhatItKeepsCountsInAllItsRuns)
{
    LuaState script;
    script.Run("Hoard = {} function Keep(text) Hoard[#Hoard + 1] = text:rep(10) return #Hoard end",
               "LuaState");
    const std::string text(1'000'000, 'x');
    for (int run = 1; run <= 5; ++run)
        EXPECT_EQ(script.Call({"Keep"}, text).Whole(), run);
    EXPECT_NE(ErrorOf([&] { script.Call({"Keep"}, text); }).find("memory"), std::string::npos);

    // The game itself may always use the state.
    script.Run("function Drop(text) text = nil Hoard = {} collectgarbage() end", "LuaState");
    EXPECT_EQ(ErrorOf([&] { script.Call({"Drop"}, std::string(20'000'000, 'x')); }), "");
    EXPECT_EQ(script.Call({"Keep"}, text).Whole(), 1);
}

TEST(LuaState, ItsChanceFollowsTheSeedOfTheGame)
{
    const auto draw = [](uint64_t inSeed) {
        Random::Seed(inSeed);
        LuaState script;
        script.Run("function Draw() return math.random(1 << 40) end", "LuaState");
        return script.Call({"Draw"}).Whole();
    };
    EXPECT_EQ(draw(1), draw(1));
    EXPECT_NE(draw(1), draw(2));
}
