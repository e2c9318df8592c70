#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/rules/TypeMap.h"

class BoardEffector;
class BoardTile;

/// The pictures of the ground: a tile for each cell that is more than plain.
class BoardLayer : public MRVBehaviour {
public:
    void Init();
    /// Channels and the sea, which paint themselves over the tiles. Not built yet.
    void InitControllers() {}
    void Clear(bool isRestart);

    /// Hits the ice of a cell.
    void RemoveAt(int inIndex);
    /// A plain tile, unless the cell has one.
    void AddBoardTileAt(int inIndex);

    BoardEffector& Effector() const;

private:
    void AddTile(int inIndex, int inType);

    std::array<Ref<BoardTile>, CELL_COUNT> _tiles;
};
