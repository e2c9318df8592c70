#pragma once
#include "base/Callback.h"
#include "engine/Geometry.h"

struct GridNode;
class WorldGrid;

/// With the request's id and index, the points to walk through, and whether there is a way.
using PathCallback = Callback<int, int, const std::vector<Vec3>&, bool>;

struct PathRequest {
    /// The asker's own, handed back to him.
    int id = 0, index = 0;
    Vec3 pathStart, pathEnd;
    /// The cells of these points are avoided.
    std::vector<Vec3> exceptPos;
    PathCallback callback;
};

struct PathResult {
    int id = 0, index = 0;
    std::vector<Vec3> path;
    bool success = false;
    PathCallback callback;
};

/// Finds the shortest way over the free cells of the open areas, and keeps of it the points at which a walker
/// has to turn. All places are iso positions.
class Pathfinding {
public:
    using Points = std::span<const Vec3>;
    explicit Pathfinding(const WorldGrid& inGrid) : _grid(inGrid) {}

    /// The last point is exactly the one asked for.
    PathResult FindPath(const PathRequest& inRequest) const;

    /// 10 for each straight step, 14 for each slanting one.
    static int GetDistance(const GridNode& inA, const GridNode& inB);
    /// The way that the last search has left in the nodes.
    std::vector<Vec3> RetracePath(const GridNode& inStart, const GridNode& inEnd, Vec3 inRealEnd,
                                  Points inExceptPos) const;
    std::vector<Vec3> SimplifyPath(std::span<const GridNode* const> inPath, Vec3 inRealEnd,
                                   Points inExceptPos) const;
    /// Closed areas don't break it.
    bool LineOfSight(const GridNode& inStart, const GridNode& inEnd, Points inExceptPos) const;

private:
    bool Search(GridNode& inStart, const GridNode& inTarget, Points inExceptPos) const;
    bool IsFree(const GridNode* inNode, Points inExceptPos) const;

    const WorldGrid& _grid;
};
