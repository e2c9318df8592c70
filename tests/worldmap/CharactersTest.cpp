#include "base/HeardLog.h"
#include "server/client/local/UserDataManager.h"
#include "worldmap/PlayedInhabitants.h"

using enum ECharacterDirection;

class TownFriends : public PlayedInhabitants {
protected:
    void Walk(CharacterObject& ioFriend, std::vector<TileIndexer> inCells, float inSpeed = 300,
              float inDelay = 0)
    {
        std::vector<Vec3> points;
        std::ranges::transform(inCells, std::back_inserter(points), Iso);
        ioFriend.FindPathAndMoveTo(points, "walk1", inDelay, inSpeed, {}, report);
    }
    static Vec3 PlaceOf(const CharacterObject& inFriend) { return inFriend.isoTransform()->Position(); }
    static bool IsMirrored(const CharacterObject& inFriend)
    {
        return FigureOf(inFriend).transform().LocalScale().x < 0;
    }
};

TEST_F(TownFriends, WalkAroundWhatStandsInTheWayAndLookWhereTheyGo)
{
    auto& bear = Put(BRUMBLE, BEFORE_FOUNTAIN);
    LookAt(World(FOUNTAIN));
    Walk(bear, {BEFORE_FOUNTAIN, BEHIND_FOUNTAIN, BEFORE_FOUNTAIN}, 0);
    EXPECT_FALSE(bear.IsWalking()) << "the way comes with the next frame";
    int frames = 0;
    bool wasBehind = false;
    for (; reports.empty() && frames < 1000; ++frames) {
        const Vec3 before = bear.transform().Position();
        const bool isFromBehind = FigureOf(bear).AnimationName() == "walk1_back",
                   isMirrored = IsMirrored(bear);
        FrameLoop::Step();
        const Vec3 step = bear.transform().Position() - before;
        ASSERT_TRUE(Things().Grid().NodeFromWorldPoint(PlaceOf(bear))->walkable);
        ASSERT_TRUE(frames == 0 || std::abs(step.x) < 0.1f || isMirrored == (step.x > 0));
        ASSERT_TRUE(frames == 0 || std::abs(step.y) < 0.1f || isFromBehind == (step.y > 0));
        wasBehind |= PlaceOf(bear) == Iso(BEHIND_FOUNTAIN);
    }
    EXPECT_EQ(reports, Reports{true});
    EXPECT_TRUE(wasBehind);
    EXPECT_EQ(PlaceOf(bear), Iso(BEFORE_FOUNTAIN));
    EXPECT_GT(frames, 150) << "16 cells and more, at 300 units a second";
    EXPECT_TRUE(FigureOf(bear).AnimationName().starts_with("idle"));

    // Where nobody sees him he is there at once, but for his delay.
    LookAt(World({85, 40}));
    Walk(bear, {HOME}, 100, 0.5f);
    FrameLoop::Steps(25);
    EXPECT_EQ(PlaceOf(bear), Iso(BEFORE_FOUNTAIN));
    FrameLoop::Steps(25);
    EXPECT_EQ(PlaceOf(bear), Iso(HOME));
}

TEST_F(TownFriends, EveryWalkReportsOnce)
{
    auto& bear = Put(BRUMBLE, BEFORE_FOUNTAIN);
    LookAt(World(FOUNTAIN));
    const auto setOut = [&](int inFrames) {
        Walk(bear, {BEHIND_FOUNTAIN});
        FrameLoop::Steps(inFrames);
    };
    const auto again = Callback<bool>::Free([&](bool) { setOut(0); });
    const struct {
        const char* name;
        std::function<void()> play;
        Reports reports;
        bool arrives = false;
    } CASES[] = {
        {"nothing to walk", [&] { Walk(bear, {BEFORE_FOUNTAIN}); }, {false}},
        {"two legs without a way",
         [&] {
             Walk(bear, {HOME, FOUNTAIN, HOME});
         },
         {false}},
        {"into the closed area",
         [&] {
             Walk(bear, {{60, 42}});
         },
         {false}},
        {"stopped before he sets out", [&] { setOut(0), bear.Stop(); }, {false}},
        {"stopped on his way", [&] { setOut(9), bear.Stop(); }, {true}},
        {"hidden on his way", [&] { setOut(9), bear.SetActive(false), bear.SetActive(true); }, {true}},
        {"replaced before he sets out", [&] { Walk(bear, {HOME}), setOut(0); }, {false, true}, true},
        {"replaced on his way", [&] { setOut(9), setOut(0); }, {false, true}, true},
        {"replaced by nothing", [&] { setOut(0), Walk(bear, {}); }, {false, false}},
        {"asked for by the one that is replaced",
         [&] { bear.FindPathAndMoveTo({Iso(HOME)}, "walk1", 0, 300, {}, again), setOut(0); },
         {false, true},
         true},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(each.name);
        bear.SetTo(Iso(BEFORE_FOUNTAIN));
        reports.clear();
        each.play();
        FrameLoop::Steps(130);
        EXPECT_EQ(reports, each.reports);
        EXPECT_EQ(PlaceOf(bear) == Iso(BEHIND_FOUNTAIN), each.arrives);
        EXPECT_FALSE(bear.IsWalking());
    }
}

TEST_F(TownFriends, AStraightMoveEndsOnItsPointHoweverItEnds)
{
    auto& bear = Put(BRUMBLE, BEFORE_FOUNTAIN);
    const auto arrived = Callback<>::Free([&] { report(PlaceOf(bear) == Iso(FOUNTAIN)); });
    for (const auto& [seconds, frames] : {std::pair(0.5f, 35), {0, 0}, {9, 5}}) {
        bear.SetTo(Iso(BEFORE_FOUNTAIN));
        bear.ForceMove(Iso(FOUNTAIN), "walk1", seconds, arrived);
        FrameLoop::Steps(frames);
        EXPECT_EQ(reports.empty(), seconds == 9);
        bear.SkipForceMove();
        EXPECT_EQ(std::exchange(reports, {}), Reports{true});
        EXPECT_EQ(FigureOf(bear).TimeScale(), 1) << "what he does next has its own pace";
    }
}

TEST_F(TownFriends, MotionsCountTheirLoopsAndKeepTheDirection)
{
    auto& fox = Put(RUSTY, HOME);
    const auto dust = fox.sceneObject().FindAnywhere("dust");
    fox.PlaySpineAnimationWithDirection("work1", 3, TOP_RIGHT, report);
    EXPECT_EQ(FigureOf(fox).AnimationName(), "work1") << "it has no form from behind";
    EXPECT_TRUE(dust->IsActive());
    FrameLoop::Steps(105);
    EXPECT_EQ(reports, Reports{});
    FrameLoop::Steps(120);
    EXPECT_EQ(std::exchange(reports, {}), Reports{true});

    fox.PlaySpineAnimationWithDirection("idle1", -1, NONE, report);
    EXPECT_EQ(FigureOf(fox).AnimationName(), "idle1_back");
    EXPECT_TRUE(IsMirrored(fox));
    EXPECT_FALSE(dust->IsActive());
    FrameLoop::Steps(250);
    EXPECT_EQ(reports, Reports{});
    fox.PlaySpineAnimationWithDirection("no_such_motion", 1, BOTTOM, report);
    EXPECT_EQ(reports, (Reports{false, false}));
    EXPECT_FALSE(IsMirrored(fox));
}

TEST_F(TownFriends, StandAsTheirRecordsSay)
{
    const auto record = [](bool inIsFixed, bool inIsVisible) {
        return Json()
            .Set("index", "40,69")
            .Set("fixed", inIsFixed ? "True" : "False")
            .Set("visible", inIsVisible ? "True" : "False")
            .Set("direction", "BOTTOM_RIGHT")
            .Set("animation", "sit1");
    };
    Send({Server::character_set(Json()
                                    .Set(TUNDO, record(true, true))
                                    .Set(POKKO, record(false, true))
                                    .Set(RUSTY, record(false, false)))});
    UserDataManager::Instance().ResetData();
    Friends().Clear();
    Town().StartRoutine(Friends().Init(Town().sceneObject().Find("Characters")));

    auto &koala = *Friends().GetCharacter(TUNDO), &panda = *Friends().GetCharacter(POKKO);
    EXPECT_TRUE(koala.fixedStatus && IsMirrored(koala) && FigureOf(koala).AnimationName() == "sit1");
    EXPECT_FALSE(panda.fixedStatus || IsMirrored(panda) || FigureOf(panda).AnimationName() == "sit1");
    EXPECT_EQ(PlaceOf(panda), Iso(HOME));
    EXPECT_FALSE(Friends().GetCharacter(RUSTY));
    EXPECT_FALSE(Put(RUSTY, HOME).IsEnable());

    // A script moves even a fixed one, and he fades in anew.
    FrameLoop::Steps(20);
    EXPECT_EQ(&Put(TUNDO, BEFORE_FOUNTAIN), &koala);
    EXPECT_EQ(PlaceOf(koala), Iso(BEFORE_FOUNTAIN));
    FrameLoop::Steps(6);
    EXPECT_NEAR(FigureOf(koala).GetColor().a, 0.5f, 0.01f);

    const HeardLog log;
    Friends().CreateCharacter({&Town(), [&](Ref<CharacterObject> inMade) { report(bool(inMade)); }},
                              "CHAR_NOBODY", {}, true, true);
    EXPECT_EQ(reports, Reports{false});
    EXPECT_FALSE(Friends().GetCharacter("CHAR_NOBODY"));
}

TEST_F(TownFriends, WhoWasSeatedStillSitsWhenThePlayerComesHome)
{
    Put(TUNDO, BEFORE_FOUNTAIN);
    Send({Server::character_set(Json().Set(TUNDO, Json()
                                                      .Set("index", "40,69")
                                                      .Set("fixed", "True")
                                                      .Set("visible", "True")
                                                      .Set("direction", "BOTTOM_RIGHT")
                                                      .Set("animation", "sit1")))});
    Begin(model.currentStage());
    MissionManager::It().MoveToWorldMap(false);
    GoHome();
    const auto& koala = *Friends().GetCharacter(TUNDO);
    EXPECT_EQ(PlaceOf(koala), Iso(HOME));
    EXPECT_EQ(FigureOf(koala).AnimationName(), "sit1");
    EXPECT_TRUE(IsMirrored(koala));
}

TEST_F(TownFriends, AllHaveTheMotionsOfTheStory)
{
    const char* MOTIONS[] = {"sleep1", "work1", "surprise1", "dance1", "idle3"};
    for (int i = 0; const char* id : {TUNDO, BRUMBLE, POKKO, TILLY, RUSTY}) {
        auto& one = Put(id, {52 + 2 * i, 70 - 2 * i});
        EXPECT_TRUE(
            one.Name().starts_with(one.Type() == CharacterObject::ECharacterType::PC ? "HERO_" : "NPC_"));
        for (const char* motion : MOTIONS)
            EXPECT_TRUE(FigureOf(one).HasAnimation(motion)) << id << motion;
        EXPECT_TRUE(FigureOf(one).HasAnimation(one.GetRandomIdleAnimationName() + "_back"));
        one.PlaySpineAnimation(MOTIONS[i++], -1);
    }
    LookAt(World({58, 68}));
    FrameLoop::Steps(80);
    Save("friends-motions");
}

TEST(EDirection, CodesOfTheWorldsCharacters)
{
    const std::pair<int, int> CASES[] = {{0, 23}, {5, 25}, {40, 43}, {41, 41}};
    for (const auto& [code, result] : CASES)
        EXPECT_EQ(EDirectionUtil::GetNewCharacterDirection(23, code), result);
}
