#include "puzzle/level/ObstacleData.h"
#include "puzzle/level/StageData.h"
#include <gtest/gtest.h>

// A diagonal step leads around a corner on either side; it takes a wall on both to stop it.
TEST(Walls, BarStepsAcrossAndAroundCorners)
{
    StageData::Set(9, 11);
    const struct {
        std::vector<std::pair<int, int>> walls;
        int from, to;
        bool isBarred;
    } CASES[] = {
        {{{12, 13}}, 12, 13, true},
        {{{12, 13}}, 13, 12, true},
        {{{12, 13}}, 12, 23, false},
        {{{0, 1}, {11, 12}}, 1, 11, true}, // one upright wall through the corner
        {{{0, 1}}, 1, 11, false},
        {{{1, 12}, {0, 11}}, 1, 11, true}, // one lying wall
        {{{0, 1}, {0, 11}}, 0, 12, true},  // a closed corner
        {{{0, 1}, {1, 12}}, 0, 12, false}, // both on one side
        {{{3, 1003}}, 1003, 3, true},      // a spawner
        {{{10, 21}, {11, 12}}, 10, 11, false},
    };
    for (const auto& each : CASES) {
        ObstacleData obstacles;
        for (auto [lhs, rhs] : each.walls)
            obstacles.StickDatas.push_back({lhs, rhs});
        EXPECT_EQ(obstacles.HasStickDataBetween(each.from, each.to), each.isBarred)
            << each.from << " to " << each.to;
    }
}
