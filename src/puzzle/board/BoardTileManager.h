#pragma once
#include "base/Callback.h"

struct BlockRemovalInfo;

/// The ground of every cell as it is now; a level starts with that of its record.
class BoardTileManager : public Tracked {
public:
    static BoardTileManager& It();

    void Init();
    void Clear() { _types.clear(); }

    /// Of `EBoardTileType`; 0 for what is no cell.
    int GetTypeAt(int inIndex) const { return size_t(inIndex) < _types.size() ? _types[inIndex] : 0; }
    void SetTypeAt(int inIndex, int inType);

    bool HasIceTile() const;

    /// Whether a block may stand on the cell now. On water it needs a pad.
    bool IsBlockPlaceablePosition(int inIndex) const;

    /// A removal hits the ground under its cells, a blast in step with its wave.
    void RemoveTiles(const BlockRemovalInfo& inInfo);
    /// Unless a pretzel or the block on it protects it.
    void RemoveTile(int inIndex);

private:
    std::vector<int> _types;
};
