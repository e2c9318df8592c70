#pragma once
#include "puzzle/board/BoardTile.h"

/// Ice under a block, of one to five levels.
class IceTile : public BoardTile {
public:
    void GetAttacked() override;
    /// It is gone at once, and back in its pool when its effect is over.
    void Remove() override;
    void PushTile();
};
