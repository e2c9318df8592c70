#pragma once
#include "base/Callback.h"

struct BlockRemovalInfo;

/// The ground of every cell as it is now; a level starts with that of its record.
class BoardTileManager : public Tracked {
public:
    static BoardTileManager& It();

    void Init();
    void Clear();

    /// Of `EBoardTileType`; 0 for what is no cell.
    int GetTypeAt(int inIndex) const { return size_t(inIndex) < _types.size() ? _types[inIndex] : 0; }
    void SetTypeAt(int inIndex, int inType);

    bool HasTileAt(int inIndex) const { return GetTypeAt(inIndex) != 0; }
    bool HasTile(int inType) const { return std::ranges::count(_types, inType) > 0; }
    bool HasIceTile() const { return GetIceTileCount() > 0; }
    int GetIceTileCount() const;
    /// The cells that had ground when the stage began.
    int GetBlockPlaceableTileCount() const { return _placeableTileCount; }

    /// Whether a block may stand on the cell now. On water it needs a pad.
    bool IsBlockPlaceablePosition(int inIndex) const;

    /// A removal hits the ground under its cells, a blast in step with its wave.
    void RemoveTiles(const BlockRemovalInfo& inInfo);
    void RemoveTiles(const std::vector<int>& inIndice);
    void RemoveTile(int inIndex);
    void RemoveTileDelayed(float inSeconds, int inIndex);
    /// Neither a pretzel nor the block on it protects the ground.
    bool CheckRemovable(int inIndex) const;

    // ---- The sea

    /// A removal floods the shore under its cells, a blast in step with its wave.
    void CheckShoreline(const BlockRemovalInfo& inInfo);
    /// Those of the cells that are shore and can be flooded.
    std::vector<int> GetShorelineIndice(std::vector<int> inIndice) const;
    /// Crates, bushes and popcorn keep the water off.
    bool CanChangeToSea(int inIndex) const;

private:
    std::vector<int> _types;
    int _placeableTileCount = 0;
};
