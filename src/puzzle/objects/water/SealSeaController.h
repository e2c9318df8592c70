#pragma once
#include "base/Ref.h"
#include "puzzle/cells/TypeMap.h"

class BoardTile;
class SealSeaTile;

/// The sea. A removal on its shore floods the cell, and the dry cells beside it become shore; a seal that the
/// water reaches is free.
class SealSeaController : public Tracked {
public:
    static constexpr float DELAY_TIME_TO_CHANGE_TILE = 0.2f, DELAY_TIME_TO_REMOVE_SEAL = 0.5f;

    void Init();

    /// Floods a cell, unless a pretzel lies on it.
    void AttackAt(int inIndex);
    void AttackAt(int inIndex, float inDelayTime);
    /// Counts it at once, and only once.
    void RemoveSeal(int inIndex);

    void ChangeToSeaTile(int inIndex);
    void ChangeToShorelineTile(int inIndex);
    bool CanChangeToShoreline(int inIndex) const;

private:
    void Spread(int inIndex);
    void Dive(int inIndex);
    void InitSeaTile(int inIndex);
    SealSeaTile& SeaTileAt(int inIndex);

    std::array<Ref<SealSeaTile>, CELL_COUNT> _seaTiles;
    CellSet _removedSealIndice;
};
