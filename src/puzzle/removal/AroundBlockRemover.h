#pragma once
#include "base/Callback.h"
#include "puzzle/rules/BlockRemovalInfo.h"

/// Hits the crates, bushes and popcorn beside a match. Blasts hit nothing beside them, but a rainbow does,
/// when its targets go.
class AroundBlockRemover : public Tracked {
public:
    void RemoveAroundBlocks(const BlockRemovalInfo& inInfo);

private:
    std::vector<int> GetAroundIndice(const BlockRemovalInfo& inInfo) const;
};
