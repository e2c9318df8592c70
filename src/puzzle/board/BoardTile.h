#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class SpriteRenderer;

/// The picture of a cell whose ground is more than plain: ice, sea, a channel. `BoardTileManager` knows the
/// truth.
class BoardTile : public MRVBehaviour {
public:
    int Index = -1;
    /// Of `EBoardTileType`; -1 in the pool.
    int Type = -1;

    void Init(int inIndex, int inType);
    void Draw();
    Ref<SpriteRenderer> Renderer() const;
    /// One hit: a level less.
    virtual void GetAttacked();
    /// Goes back to the pool.
    virtual void Remove();
    void Clear();
};

namespace BoardTilePainter {
/// Shows the picture of its kind, also where the game paints that kind as a whole.
void SetSprite(BoardTile& outTile);
/// Nothing for plain ground.
void SetSprite(SpriteRenderer& outRenderer, int inType);
} // namespace BoardTilePainter
