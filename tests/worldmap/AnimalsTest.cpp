#include "worldmap/PlayedInhabitants.h"
#include "worldmap/animals/FlyingAnimalManager.h"
#include "worldmap/animals/StationaryAnimal.h"
#include "worldmap/animals/WalkingAnimalManager.h"
#include "worldmap/map/MapData.h"
#include <regex>

using enum FlyingAnimal::State;
using enum EFlyingAnimalType;

class TownAnimals : public PlayedInhabitants {
protected:
    static LandingPointManager& Perches() { return Town().landingPointManager(); }
    /// Those that are out.
    template <class T> static std::vector<Ref<T>> All()
    {
        auto all = Town().sceneObject().GetComponentsBelow<T>();
        std::erase_if(all, [](auto& each) { return !each->sceneObject().IsActiveSelf(); });
        return all;
    }
    /// The only flying animal, with only these perches, counted from the square.
    FlyingAnimal& Alone(EFlyingAnimalType inType, std::vector<Vec2> inPerches)
    {
        const auto kept = inType == BIRD ? Ref<FlyingAnimal>(All<Bird>().at(0)) : All<Butterfly>().at(0);
        for (const auto& other : All<FlyingAnimal>())
            if (other != kept)
                other->Dispose();
        for (const auto type : {BIRD, BUTTERFLY})
            Perches().Unregister(LandingPointManager::Points(Perches().GetLandingPoints(type)));
        for (const Vec2 place : inPerches) {
            perches.push_back(
                SceneObject::Create("perch", Town().sceneObject()).AddComponent<LandingPoint>());
            perches.back()->transform().SetPosition(World(BEFORE_FOUNTAIN) + place);
        }
        Perches().Register(perches);
        kept->transform().SetPosition(World(BEFORE_FOUNTAIN));
        LookAt(World(BEFORE_FOUNTAIN));
        RunUntil([&] { return kept->GetState() == IDLING; });
        return *kept;
    }
    /// The motions that it begins, each repeated one once, until it is done.
    template <class F> static std::string MotionsOf(const Component& inAnimal, F inIsDone)
    {
        std::vector<std::string> names;
        RunUntil([&] {
            if (const auto& name = FigureOf(inAnimal).AnimationName(); names.empty() || names.back() != name)
                names.push_back(name);
            return inIsDone();
        });
        return Text::Join(names, " ");
    }
    static void TapOn(const Component& inAnimal)
    {
        LookAt(inAnimal.transform().Position().XY());
        Hold(CameraUtil::Camera->WorldToScreen(inAnimal.transform().Position() + Vec3{0, 10}).XY(), 1);
    }

    LandingPointManager::Points perches;
};

TEST_F(TownAnimals, BirdsGlideOverLongWaysAndFlyOffWhenStartled)
{
    auto& bird = Alone(BIRD, {{0, 0}, {2400, 0}});
    const auto sits = [&] { return bird.GetState() == IDLING; };
    if (!perches[0]->isTaken)
        bird.Escape(), RunUntil(sits);

    TapOn(bird);
    EXPECT_EQ(MotionsOf(bird, [&] { return !sits(); }), "idle3 landing1");
    EXPECT_EQ(MotionsOf(bird, sits), "landing1 fly1 fly2 fly1 landing1 idle1");
    EXPECT_EQ(bird.transform().Position().XY(), perches[1]->position());
    EXPECT_EQ(bird.transform().LocalAngles().z, 0);
    EXPECT_TRUE(perches[1]->isTaken && !perches[0]->isTaken);

    // It comes back by itself, but won't sit down on a friend's head.
    Put(TILLY, BEFORE_FOUNTAIN);
    RunUntil([&] { return perches[0]->isTaken; });
    RunUntil([&] { return perches[1]->isTaken || sits(); });
    EXPECT_EQ(bird.GetState(), TAKE_OFF);
}

TEST_F(TownAnimals, ABirdWhosePerchGoesFliesToAnotherOrLeaves)
{
    auto& bird = Alone(BIRD, {{0, 0}, {300, 0}});
    const bool isSecond = perches[1]->isTaken;
    perches[isSecond]->sceneObject().DestroyNow();
    FrameLoop::Step();
    EXPECT_EQ(MotionsOf(bird, [&] { return bird.GetState() == IDLING; }), "landing1 idle1") << "a hop";
    EXPECT_EQ(bird.transform().Position().XY(), perches[!isSecond]->position());
    Perches().Unregister(perches);
    FrameLoop::Step();
    EXPECT_TRUE(All<Bird>().empty());
}

TEST_F(TownAnimals, AButterflyWithNowhereToGoLeavesAfterTwoTries)
{
    auto& butterfly = Alone(BUTTERFLY, {{0, 0}, {200, 0}, {1300, 0}});
    TapOn(butterfly);
    EXPECT_EQ(butterfly.GetState(), TAKE_OFF);
    Perches().Unregister({perches[perches[0]->isTaken]});
    RunUntil([&] { return butterfly.GetState() == IDLING; });
    FrameLoop::Steps(11 * 60);
    EXPECT_EQ(butterfly.GetState(), IDLING);
    FrameLoop::Steps(18 * 60);
    EXPECT_TRUE(All<Butterfly>().empty());
    EXPECT_TRUE(std::ranges::none_of(perches, [](auto& each) { return each->isTaken; }));
}

TEST_F(TownAnimals, OnePerchAlwaysStaysFree)
{
    EXPECT_EQ(All<Bird>().size(), 3u);
    Alone(BIRD, {{0, 0}, {100, 0}, {200, 0}}).Dispose();
    const FlyingAnimalManager anew(Town().sceneObject(), Town().sceneObject());
    EXPECT_EQ(All<Bird>().size(), 2u);
    EXPECT_EQ(All<Butterfly>().size(), 0u) << "the birds have left no second perch for a first flight";
}

TEST_F(TownAnimals, DeerAndRaccoonPayTheirVisitsAndComeAgain)
{
    const auto visit = [&]<class T>(const char* inPattern) {
        RunUntil([] { return All<T>().empty(); });
        for (int frame = 0; frame < 60 * 600 && All<T>().empty(); ++frame)
            Town().walkingAnimalManager()->AdvanceTime(1);
        const Ref<T> animal = All<T>().at(0);
        EXPECT_TRUE(std::regex_match(
            MotionsOf(*animal, [&] { return animal->GetState() == WalkingAnimal::State::NONE; }),
            std::regex(inPattern)));
        return animal;
    };
    const auto deer = visit.operator()<Deer>("move1 eat1 eat2 idle1 move1_back");
    EXPECT_EQ(visit.operator()<Deer>("move1 eat1 eat2 idle1 move1_back"), deer);
    visit.operator()<Raccoon>("move1 idle[123] move2");
}

TEST_F(TownAnimals, ABeeHidesUntilFiveSecondsAfterTheLastFright)
{
    const auto isBed = [](auto& each) { return each.second.ResourceName() == "flower_bed"; };
    const std::string bed = std::ranges::find_if(Town().Map().StructureList, isBed)->first;
    LookAt(World(FOUNTAIN));
    Things().CreateObject(bed, "Idle_1", 0, {});
    const auto thing = Things().GetObject(bed);
    const auto bee = thing->sceneObject().GetComponentBelow<Bee>();
    const auto motionAfter = [&](float inSeconds) {
        FrameLoop::Steps(int(inSeconds * 60));
        return FigureOf(*bee).AnimationName();
    };
    EXPECT_EQ(motionAfter(1), "idle1");
    thing->ClickObject();
    EXPECT_EQ(motionAfter(3), "remove1");
    EXPECT_EQ(FigureOf(*bee).Bounds().width, 0) << "and nobody sees it";
    thing->ClickObject();
    EXPECT_EQ(motionAfter(4.9f), "remove1");
    EXPECT_EQ(motionAfter(1), "idle1");

    // It gets used to a friend who stays.
    Put(BRUMBLE, {}).SetTo(IsoConfig::Instance().ToGround(thing->transform().Position().XY()));
    EXPECT_EQ(motionAfter(1), "remove1");
    EXPECT_EQ(motionAfter(5), "idle1");
}

TEST_F(TownAnimals, AScarabShowsItselfNowAndThenForOneCrawl)
{
    const auto scarab = TownAssets::Instantiate("world_object", "scarab", Town().sceneObject());
    const auto isSeen = [&] { return scarab->Child(0).IsActive(); };
    Clock::FixDelta(0.25f);
    FrameLoop::Steps(39);
    EXPECT_FALSE(isSeen());
    RunUntil(isSeen);
    FrameLoop::Steps(12);
    EXPECT_TRUE(isSeen());
    FrameLoop::Steps(8);
    EXPECT_FALSE(isSeen());
}
