#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// The picture of a cell whose ground is more than plain: ice, sea, a channel. `BoardTileManager` knows the
/// truth.
class BoardTile : public MRVBehaviour {
public:
    /// Of `EBoardTileType`.
    int Type = 0;

    void Init(int inIndex, int inType);
    void Draw();
    /// One hit: a level less.
    virtual void GetAttacked();
    /// Goes back to the pool.
    virtual void Remove();
};
