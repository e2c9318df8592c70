#pragma once
#include "base/Callback.h"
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
    /// A waiting block slid out of range.
    void RemoveBlockOnComboList(Block& inBlock);

private:
    struct ComboMatchInfo {
        int comboCount = 0;
        /// Blocks, not cells: they may slide on.
        std::vector<Ref<Block>> waiting;
    };
    ComboMatchInfo* GetComboMatch(const Block& inBlock);
    void Leave(ComboMatchInfo& ioChain, const Block& inBlock);

    std::vector<ComboMatchInfo> _chains;
};
