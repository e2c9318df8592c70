/*
 * Leaves the town to itself and checks that it neither stalls nor fills up. Five characters are
 * sent to random open cells; an arrival frees its character, and the frame loop sends him on
 * again. In each simulated minute every one of them has to arrive somewhere and every bird has to
 * fly. At the end the scene objects and the updaters are compared with the numbers taken before
 * the walk.
 */
#include "LongRun.h"
#include "base/Random.h"
#include "worldmap/PlayedInhabitants.h"
#include "worldmap/animals/FlyingAnimal.h"
#include "worldmap/bubbles/BubbleController.h"

using TownLife = PlayedInhabitants;

// All five stroll from one free cell to the next and chat, among the animals: for an hour in the long run.
TEST_F(TownLife, NobodyGetsStuckAndNothingGrows)
{
    std::vector<Vec3> cells;
    Things().Grid().ForEach([&](GridNode* inNode, int, int) {
        if (inNode && inNode->walkable && inNode->isOpenArea)
            cells.push_back(inNode->worldIsoPosition);
    });
    struct Stroller {
        Ref<CharacterObject> who;
        bool isOnHisWay = false;
        int arrivals = 0;
    };
    // The callbacks keep references into this vector, so nobody may be added once the walking
    // begins.
    std::vector<Stroller> strollers;
    for (const char* id : {BRUMBLE, POKKO, TUNDO, TILLY, RUSTY})
        strollers.push_back({Put(id, HOME)});
    const auto stroll = [&](Stroller& ioOne) {
        // A walk that fails frees him too, so the next frame tries another cell; only a true
        // result counts as an arrival.
        const auto arrive = [&ioOne](bool inIsThere) {
            ioOne.isOnHisWay = false;
            ioOne.arrivals += inIsThere;
            Town().BubbleManager()->ShowCharacterBubble({}, ioOne.who->characterData().id, {}, {}, "Phew!",
                                                        1);
        };
        // Set before the request, so that an answer given inside the call isn't overwritten and he
        // isn't left waiting for good.
        ioOne.isOnHisWay = true;
        ioOne.who->FindPathAndMoveTo({cells[Random::Int(0, int(cells.size()))]}, "walk1", 2, 200, {},
                                     Callback<bool>::Free(arrive));
    };
    const auto objects = [] {
        int count = 0;
        Town().sceneObject().ForEachBelow([&](SceneObject&) { ++count; });
        return count;
    };
    LookAt(World(FOUNTAIN), 1);
    const int objectsBefore = objects();
    const size_t updatersBefore = Town().Updater.Count();

    Clock::FixDelta(0.1f);
    // 600 frames of 0.1 seconds make one minute of town time.
    for (int minute = 0; minute < Rounds(2, 60); ++minute) {
        std::set<const FlyingAnimal*> flown;
        const auto animals = Town().sceneObject().Find("FlyingAnimals");
        for (int frame = 0; frame < 600; ++frame) {
            for (Stroller& one : strollers)
                if (!one.isOnHisWay)
                    stroll(one);
            FrameLoop::Step();
            for (const auto& animal : animals->GetComponentsBelow<FlyingAnimal>())
                if (animal->GetState() != FlyingAnimal::State::IDLING)
                    flown.insert(&*animal);
        }
        // Reading the count also sets it to zero, so an early arrival can't cover for a later
        // minute in which he is stuck.
        for (Stroller& one : strollers)
            ASSERT_GT(std::exchange(one.arrivals, 0), 0) << one.who->Name() << " in minute " << minute;
        for (const auto& bird : animals->GetComponentsBelow<Bird>())
            ASSERT_TRUE(flown.contains(&*bird)) << "minute " << minute;
    }

    for (Stroller& one : strollers)
        one.who->Stop();
    // Those who stand together have their say one after the other.
    FrameLoop::Steps(100);
    EXPECT_LE(objects(), objectsBefore + 3) << "a deer, a raccoon, and who finds the ways";
    EXPECT_EQ(Town().Updater.Count(), updatersBefore);
}
