#pragma once
#include "worldmap/map/MapRecords.h"

/// A cell of the ground, as walkers and path finding see it.
struct GridNode {
    GridNode(bool inIsWalkable, Vec3 inIsoPosition, int inX, int inY, int inPenalty)
        : walkable(inIsWalkable), worldIsoPosition(inIsoPosition), gridX(inX), gridY(inY),
          movementPenalty(inPenalty)
    {
    }
    bool HasGround() const { return !tile.Name.empty(); }
    int fCost() const { return gCost + hCost; }
    /// Above 0 when the path finder should look at this one first.
    int CompareTo(const GridNode& inOther) const;

    /// How many objects block it.
    int blockingWeight = 0;
    Tile tile;
    /// Of the cover that lies on it.
    std::string tileId;
    bool isOpenArea = false;
    /// It has ground, and nothing blocks it.
    bool walkable;
    Vec3 worldIsoPosition;
    int gridX, gridY, movementPenalty;

    // The path finder's own.
    int gCost = 0, hCost = 0;
    GridNode* parent = nullptr;
    int HeapIndex = 0;
};

/// A node for each tile of the map. They stay where they are until the next `Init`.
class WorldGridMap {
public:
    virtual ~WorldGridMap() = default;
    virtual void Init(int inWidth, int inHeight);
    int MaxWidth() const { return _width; }
    int MaxHeight() const { return _height; }
    int MaxSize() const { return _width * _height; }

    /// nullptr off the grid, and where the map has no tile.
    GridNode* At(int inX, int inY) const
    {
        const bool isOnGrid = inX >= 0 && inY >= 0 && inX < _width && inY < _height;
        return isOnGrid ? _nodes[inX * _height + inY].get() : nullptr;
    }
    GridNode* At(TileIndexer inCell) const { return At(inCell.x, inCell.y); }
    /// At the cell that the node names.
    GridNode& Store(GridNode inNode);
    /// Column by column, with nullptr where there is no node.
    void ForEach(const std::function<void(GridNode*, int inX, int inY)>& inAction) const;

private:
    int _width = 0, _height = 0;
    std::vector<std::unique_ptr<GridNode>> _nodes;
};

/// The grid that the characters walk on.
class WorldGrid : public WorldGridMap {
public:
    void Init(int inWidth, int inHeight) override;

    /// Up to eight nodes, without asking for memory.
    struct Neighbours {
        GridNode* const* begin() const { return nodes.data(); }
        GridNode* const* end() const { return nodes.data() + count; }
        std::array<GridNode*, 8> nodes;
        size_t count = 0;
    };
    Neighbours GetNeighbours(const GridNode& inNode) const;
    /// No step cuts a corner. Whether an area is open doesn't count here.
    Neighbours GetWalkableNeighbours(const GridNode& inNode) const;
    GridNode* NodeFromWorldPoint(Vec3 inIsoPosition) const
    {
        return At(ExtensionMethod::ConvertToIndex(inIsoPosition));
    }

    void AddGridNodeInArea(const std::string& inAreaName, GridNode& inNode);
    /// nullptr for an area without nodes.
    const std::vector<GridNode*>* GetGridNodeInArea(std::string_view inAreaName) const
    {
        return _gridNodeInArea.Find(inAreaName);
    }

private:
    OrderedMap<std::string, std::vector<GridNode*>> _gridNodeInArea;
};
