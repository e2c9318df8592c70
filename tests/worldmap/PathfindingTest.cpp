/*
 * Checks the search for ways on small drawn plans, and a heap of grid nodes by itself. WayThrough
 * turns a plan into a grid and a request, runs the search and gives the way back as text, so each
 * case is a drawing beside its expected answer. The heap gets random costs, some of which drop
 * while the nodes are in it.
 */
#include "worldmap/characters/Pathfinding.h"
#include "base/Random.h"
#include "worldmap/characters/Heap.h"
#include "worldmap/map/WorldGrid.h"
#include <gtest/gtest.h>

namespace {
/// The way over a plan whose lines are y = 0, 1, …: from S to E, with '#' blocked, '~' in a closed area, '!'
/// to be avoided and ' ' no ground. As "x,y x,y", or "none".
std::string WayThrough(const std::vector<std::string>& inPlan)
{
    WorldGrid grid;
    grid.Init(int(inPlan[0].size()), int(inPlan.size()));
    // Both begin far off the grid, so a plan without an E asks for a place that no node has and
    // must give \"none\".
    PathRequest request{.pathStart = {-999, 0}, .pathEnd = {-999, 0}};
    for (int y = 0; y < grid.MaxHeight(); ++y)
        for (int x = 0; x < grid.MaxWidth(); ++x) {
            const char sign = inPlan[y][x];
            const Vec3 place = ExtensionMethod::ConvertToIsoPosition(TileIndexer{x, y});
            if (sign != ' ')
                grid.Store({sign != '#', place, x, y, 10}).isOpenArea = sign != '~';
            if (sign == 'S' || sign == 'E')
                (sign == 'S' ? request.pathStart : request.pathEnd) = place;
            if (sign == '!')
                request.exceptPos.push_back(place);
        }
    // What another search has left in the nodes does no harm.
    Pathfinding(grid).FindPath({.pathStart = request.pathEnd, .pathEnd = request.pathStart});
    const PathResult result = Pathfinding(grid).FindPath(request);
    std::vector<std::string> cells;
    // The start isn't among the points: straight from 0,0 to 4,0 gives just "4,0".
    for (const Vec3 point : result.path)
        cells.push_back(Text::Format("{0},{1}", ExtensionMethod::ConvertToIndex(point).x,
                                     ExtensionMethod::ConvertToIndex(point).y));
    return result.success ? Text::Join(cells, " ") : "none";
}
} // namespace

TEST(Pathfinding, KeepsOnlyThePointsAtWhichOneHasToTurn)
{
    // In the third plan the way turns once, at 2,0, and goes on to 2,2. In the fifth a diagonal
    // between two blocked cells would reach the end, but it isn't taken.
    const std::pair<std::vector<std::string>, std::string> PLANS[] = {
        {{"S...E"}, "4,0"},
        {{"S....", ".....", "....E"}, "4,2"},
        {{"S..", "##.", "##E"}, "2,0 2,2"},
        {{"S#E", ".#.", "..."}, "0,2 2,2 2,0"},
        {{"S#", "#E"}, "none"},
        {{"S E"}, "none"},
        {{"S~E"}, "none"},
        {{"S!E"}, "none"},
        {{"S.."}, "none"},
        // The search goes around a closed area, but the walker sees through it.
        {{"S~E", "..."}, "2,0"},
        {{"S.!.E", "....."}, "2,1 4,0"},
    };
    for (const auto& [plan, way] : PLANS)
        EXPECT_EQ(WayThrough(plan), way) << Text::Join(plan, "/");
}

TEST(Pathfinding, TheHeapGivesTheCheapestFirstAlsoWhenCostsDrop)
{
    // The heap works on these very nodes, as a cost changed here counts there too; the vector must
    // not grow meanwhile.
    std::vector<GridNode> nodes(200, GridNode(true, {}, 0, 0, 10));
    Heap<GridNode> heap(200);
    for (GridNode& node : nodes) {
        node.gCost = Random::Int(50, 90);
        node.hCost = Random::Int(0, 9);
        EXPECT_FALSE(heap.Contains(node));
        heap.Add(node);
    }
    for (size_t i = 0; i < nodes.size(); i += 3) {
        nodes[i].gCost -= Random::Int(0, 50);
        heap.UpdateItem(nodes[i]);
    }
    std::vector<std::pair<int, int>> order;
    while (heap.Count() > 0) {
        const GridNode& first = heap.RemoveFirst();
        EXPECT_FALSE(heap.Contains(first));
        // Pairs compare the total first and hCost second, so of two equal totals the one with the
        // smaller hCost has to come first.
        order.emplace_back(first.fCost(), first.hCost);
    }
    EXPECT_EQ(order.size(), nodes.size());
    EXPECT_TRUE(std::ranges::is_sorted(order));
}
