#pragma once
#include "base/Common.h"

/// The ground of every cell as it is now; a level starts with that of its record.
class BoardTileManager {
public:
    static BoardTileManager& It();

    void Init();
    void Clear() { _types.clear(); }

    /// Of `EBoardTileType`; 0 for what is no cell.
    int GetTypeAt(int inIndex) const { return size_t(inIndex) < _types.size() ? _types[inIndex] : 0; }
    void SetTypeAt(int inIndex, int inType);

    /// Whether a block may stand on the cell now. On water it needs a pad.
    bool IsBlockPlaceablePosition(int inIndex) const;

private:
    std::vector<int> _types;
};
