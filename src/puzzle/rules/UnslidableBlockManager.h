#pragma once
#include "puzzle/cells/TypeMap.h"

/// The cells with blocks that gravity never moves; to falling blocks they are walls.
class UnslidableBlockManager {
public:
    static UnslidableBlockManager& It();

    /// Takes those of the first board.
    void Init();
    void Clear() { _types.reset(); }

    /// -1 when the block has gone.
    void SetBlockAt(int inIndex, int inType);
    bool HasBlockAt(int inIndex) const;
    /// A waterway carries its cells one step on, the last to the first.
    void FlowBlocks(std::span<const int> inPath);

private:
    /// -1 for no such block. Without a table the board in play is asked.
    std::optional<TypeMap> _types;
};
