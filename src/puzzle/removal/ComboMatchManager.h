#pragma once
#include "base/Callback.h"
#include "engine/Geometry.h"
#include "puzzle/rules/BlockRemovalInfo.h"

class Block;

/// Special blocks that set each other off make a chain. Each that fires shows its number and charges the
/// cleaner's gauge; at the end the chain is celebrated.
class ComboMatchManager : public Tracked {
public:
    static ComboMatchManager& It();

    void Clear() { _chains.clear(); }
    /// A blast starts: the special blocks in its range wait for their turn. To be called before the blast
    /// takes its source.
    void Add(const BlockRemovalInfo& inInfo);
    /// A special block fires.
    void DisplayCombo(Block& inBlock);
    /// A tenth of a second later for each block before it. Calls back with the place that it has risen to.
    void DisplayComboTextAt(int inIndex, int inCount, Callback<Vec3> onRisen);
    /// A waiting block slid out of range, or left the board in another way.
    void RemoveBlockOnComboList(Block& inBlock);

private:
    struct ComboMatchInfo {
        int comboCount = 0;
        /// Blocks, not cells: they may slide on.
        std::vector<Ref<Block>> waiting;
    };
    using Chain = std::vector<ComboMatchInfo>::iterator;

    /// The one that the block waits in, or the end.
    Chain FindChain(const Ref<Block>& inBlock);
    void Leave(Chain inChain, Block& inBlock);

    std::vector<ComboMatchInfo> _chains;
};
