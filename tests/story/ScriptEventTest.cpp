#include "story/script/ScriptEvent.h"
#include "base/HeardLog.h"
#include "engine/FrameLoop.h"
#include "engine/script/LuaState.h"
#include "story/script/BaseScriptEventData.h"
#include "story/script/MRVLuaState.h"
#include <gtest/gtest.h>

class SceneRun : public testing::Test, public Tracked {
protected:
    /// `at` is complete at once, `never` never.
    void Start(const std::string& inEvents)
    {
        lua.Run("ScriptSet = { S = { script_start = function() end } } "
                "function at(...) return { eventFunctionName = 'PlaySound', prevIds = { ... } } end "
                "function never(...) return { eventFunctionName = 'CheckPoint', prevIds = { ... } } end "
                "function GetEvent() return { " +
                    inEvents + " } end",
                "test");
        ASSERT_TRUE(scene.SetScript(&lua, "S"));
        scene.StartEvent({this, [this](bool inIsComplete) { reports.push_back(inIsComplete); }});
        for (int frame = 0; frame < 10; ++frame)
            scene.Update();
    }
    LuaValue Table(const std::string& inMembers)
    {
        lua.Run("function Table() return { " + inMembers + " } end", "test");
        return lua.Call({"Table"});
    }

    const HeardLog log;
    LuaState lua;
    ScriptEvent scene;
    std::vector<bool> reports;
};

TEST_F(SceneRun, EventsFollowThoseThatTheyWaitForAndTheEndIsToldOnce)
{
    constexpr int64_t FAR = (int64_t(1) << 32) + 1;
    Start("[1] = at(2, '4294967297'), [2] = at(3), [3] = at(), [(1 << 32) + 1] = at(2), [5] = never(99)");
    scene.Stop();
    EXPECT_EQ(reports, std::vector{true});
    Start("[1] = at(2, '4294967297'), [2] = at(3), [3] = at(), [(1 << 32) + 1] = at(2), [5] = never(99)");
    EXPECT_EQ(scene.CompletePlayDataIds(), (std::vector<int64_t>{3, 2, FAR, 1}));
}

TEST_F(SceneRun, OneThatCanNotBeginOrIsSkippedEndsWithFalse)
{
    Start("at(2), at(1)");
    EXPECT_EQ(reports, std::vector{false});
    Start("never(), at(1)");
    EXPECT_TRUE(scene.PlayingEvent());
    scene.SkipAllEvents();
    EXPECT_EQ(reports, (std::vector{false, false}));
    EXPECT_FALSE(scene.PlayingEvent());
}

TEST_F(SceneRun, ParametersAreReadByTheTypeThatIsExpected)
{
    const LuaValue table = Table("low = 2.5, high = 3.5, loud = ' TRUE ', zero = 0, yes = 'yes', "
                                 "point = '1.5, 2', three = '1,2,3', red = '1,0,0'");
    const EventParameters p(table);
    EXPECT_EQ(p.Convert("low", 0), 2);
    EXPECT_EQ(p.Convert("high", 0), 4);
    EXPECT_EQ(p.Convert("missing", 7), 7);
    EXPECT_TRUE(p.Convert("loud", false));
    EXPECT_FALSE(p.Convert("zero", true));
    EXPECT_EQ(p.Convert("point", Vec2()), (Vec2{1.5f, 2}));
    EXPECT_EQ(p.Convert("three", Vec2{9, 9}), Vec2());
    EXPECT_EQ(p.Convert("red", Color()), (Color{1, 0, 0, 1}));
    EXPECT_THROW(p.Convert("yes", false), std::invalid_argument);
    EXPECT_THROW(p.Convert("yes", 0.f), std::invalid_argument);
    EXPECT_THROW(p.Convert("low"), std::invalid_argument);
}

TEST(StoryScript, OneWithGlobalFunctionsBecomesAnEntryOfTheSet)
{
    LuaState lua;
    lua.Run("ScriptSet = {} " +
                MRVLuaState::ConvertToScriptSet("function script_update(deltaTime) return 'on' end", "S"),
            "test");
    EXPECT_EQ(*lua.Call({"ScriptSet", "S", "script_update"}).Text(), "on");
    EXPECT_FALSE(lua.HasFunction({"script_update"}));
}
