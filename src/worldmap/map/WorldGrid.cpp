#include "worldmap/map/WorldGrid.h"

int GridNode::CompareTo(const GridNode& inOther) const
{
    const auto own = std::pair(fCost(), hCost), other = std::pair(inOther.fCost(), inOther.hCost);
    return (own < other) - (other < own);
}

void WorldGridMap::Init(int inWidth, int inHeight)
{
    _width = inWidth;
    _height = inHeight;
    _nodes.clear();
    _nodes.resize(MaxSize());
}

GridNode& WorldGridMap::Store(GridNode inNode)
{
    auto& place = _nodes.at(inNode.gridX * _height + inNode.gridY);
    return *(place = std::make_unique<GridNode>(std::move(inNode)));
}

void WorldGridMap::ForEach(const std::function<void(GridNode*, int, int)>& inAction) const
{
    for (int x = 0; x < _width; ++x)
        for (int y = 0; y < _height; ++y)
            inAction(At(x, y), x, y);
}

void WorldGrid::Init(int inWidth, int inHeight)
{
    WorldGridMap::Init(inWidth, inHeight);
    _gridNodeInArea.clear();
}

WorldGrid::Neighbours WorldGrid::GetNeighbours(const GridNode& inNode) const
{
    Neighbours found;
    for (int x = inNode.gridX - 1; x <= inNode.gridX + 1; ++x)
        for (int y = inNode.gridY - 1; y <= inNode.gridY + 1; ++y)
            if (GridNode* node = At(x, y); node && node != &inNode)
                found.nodes[found.count++] = node;
    return found;
}

WorldGrid::Neighbours WorldGrid::GetWalkableNeighbours(const GridNode& inNode) const
{
    const auto isFree = [this](int inX, int inY) { return At(inX, inY) && At(inX, inY)->walkable; };
    Neighbours found;
    for (GridNode* node : GetNeighbours(inNode)) {
        const bool isStraight = node->gridX == inNode.gridX || node->gridY == inNode.gridY;
        if (node->walkable &&
            (isStraight || (isFree(node->gridX, inNode.gridY) && isFree(inNode.gridX, node->gridY))))
            found.nodes[found.count++] = node;
    }
    return found;
}

void WorldGrid::AddGridNodeInArea(const std::string& inAreaName, GridNode& inNode)
{
    if (!inAreaName.empty())
        _gridNodeInArea[inAreaName].push_back(&inNode);
}
