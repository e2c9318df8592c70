/*
 * Runs an A* search over the town's grid and turns the cells found into a few points to walk
 * through. The search leaves its costs and parents in the grid's own nodes, so a way must be
 * retraced before another search overwrites them. The cells are then thinned out twice: first to
 * those where the heading changes, then to those that the line of sight can't skip.
 */
#include "worldmap/characters/Pathfinding.h"
#include "worldmap/characters/Heap.h"
#include "worldmap/map/WorldGrid.h"

PathResult Pathfinding::FindPath(const PathRequest& inRequest) const
{
    GridNode *start = _grid.NodeFromWorldPoint(inRequest.pathStart),
             *target = _grid.NodeFromWorldPoint(inRequest.pathEnd);
    PathResult result{.id = inRequest.id, .index = inRequest.index, .callback = inRequest.callback};
    // The order matters: a missing node fails here, before it is dereferenced for the search. The
    // points to avoid are left out on purpose of the check: a walker may set out from such a cell,
    // though the search won't enter one.
    result.success = IsFree(start, {}) && IsFree(target, {}) && Search(*start, *target, inRequest.exceptPos);
    if (result.success)
        result.path = RetracePath(*start, *target, inRequest.pathEnd, inRequest.exceptPos);
    return result;
}

// What earlier searches have left in a node is overwritten when this one first reaches it.
bool Pathfinding::Search(GridNode& inStart, const GridNode& inTarget, Points inExceptPos) const
{
    Heap<GridNode> open(_grid.MaxSize());
    std::vector<bool> closed(_grid.MaxSize());
    const auto isClosed = [&](const GridNode& inNode) {
        // The vector hands out a proxy for its bit, so the result can also be assigned to, as is
        // done below.
        return closed[inNode.gridX * _grid.MaxHeight() + inNode.gridY];
    };
    inStart.parent = &inStart;
    inStart.gCost = 0;
    open.Add(inStart);

    while (open.Count() > 0) {
        GridNode& current = open.RemoveFirst();
        if (&current == &inTarget)
            return true;
        isClosed(current) = true;
        for (GridNode* next : _grid.GetWalkableNeighbours(current)) {
            if (!next->isOpenArea || isClosed(*next) || !IsFree(next, inExceptPos))
                continue;
            const int cost = current.gCost + GetDistance(current, *next) + next->movementPenalty;
            // A slot number left over from an earlier search does no harm, as the heap also
            // compares the pointer in that slot.
            const bool isKnown = open.Contains(*next);
            if (isKnown && cost >= next->gCost)
                continue;
            // The costs must be in place before the heap sorts the node. A known node gets here
            // only with a lower cost, so moving it forward is enough.
            next->gCost = cost;
            next->hCost = GetDistance(*next, inTarget);
            next->parent = &current;
            isKnown ? open.UpdateItem(*next) : open.Add(*next);
        }
    }
    return false;
}

bool Pathfinding::IsFree(const GridNode* inNode, Points inExceptPos) const
{
    return inNode && inNode->walkable && std::ranges::none_of(inExceptPos, [&](Vec3 inPoint) {
               return _grid.NodeFromWorldPoint(inPoint) == inNode;
           });
}

int Pathfinding::GetDistance(const GridNode& inA, const GridNode& inB)
{
    const int x = std::abs(inA.gridX - inB.gridX), y = std::abs(inA.gridY - inB.gridY);
    // Slanting steps cover the shorter side, straight ones the rest: 5 by 2 cells cost 14 * 2 + 10
    // * 3 = 58.
    return 14 * std::min(x, y) + 10 * std::abs(x - y);
}

std::vector<Vec3> Pathfinding::RetracePath(const GridNode& inStart, const GridNode& inEnd, Vec3 inRealEnd,
                                           Points inExceptPos) const
{
    std::vector<const GridNode*> path{&inEnd};
    // Ends only if the search has reached the end from this very start.
    while (path.back() != &inStart)
        path.push_back(path.back()->parent);
    std::ranges::reverse(path);
    return SimplifyPath(path, inRealEnd, inExceptPos);
}

std::vector<Vec3> Pathfinding::SimplifyPath(std::span<const GridNode* const> inPath, Vec3 inRealEnd,
                                            Points inExceptPos) const
{
    if (inPath.empty())
        return {};
    std::vector<const GridNode*> turns;
    TileIndexer heading;
    for (size_t i = 1; i < inPath.size(); ++i) {
        const TileIndexer step{inPath[i]->gridX - inPath[i - 1]->gridX,
                               inPath[i]->gridY - inPath[i - 1]->gridY};
        if (step != std::exchange(heading, step))
            turns.push_back(inPath[i - 1]);
    }
    turns.push_back(inPath.back());

    // A turn counts only when the one after it can't be seen from the last that counted.
    std::vector<Vec3> points;
    const GridNode* anchor = turns.front();
    for (size_t i = 1; i < turns.size(); ++i)
        if (!LineOfSight(*anchor, *turns[i], inExceptPos)) {
            // If the third turn is seen from the first but the fourth isn't, the third is kept and
            // becomes the new place to look from.
            anchor = turns[i - 1];
            points.push_back(anchor->worldIsoPosition);
        }
    // Stands in for the centre of the last cell, which is never added itself.
    points.push_back(inRealEnd);
    return points;
}

bool Pathfinding::LineOfSight(const GridNode& inStart, const GridNode& inEnd, Points inExceptPos) const
{
    const int dx = std::abs(inEnd.gridX - inStart.gridX), dy = std::abs(inEnd.gridY - inStart.gridY);
    TileIndexer cell{inStart.gridX, inStart.gridY};
    // Steps along one axis at a time, so a slanting line also tests cells beside it. For 2 by 1
    // cells, error runs 1, -1, 3, 1 and the cells are (0,0), (1,0), (1,1), (2,1).
    for (int left = dx + dy + 1, error = dx - dy; left > 0; --left) {
        if (!IsFree(_grid.At(cell), inExceptPos))
            return false;
        if (error > 0) {
            cell.x += inEnd.gridX > inStart.gridX ? 1 : -1;
            error -= 2 * dy;
        } else {
            cell.y += inEnd.gridY > inStart.gridY ? 1 : -1;
            error += 2 * dx;
        }
    }
    return true;
}
