#pragma once
#include "base/Json.h"
#include "base/OrderedMap.h"

/// The arrows that show an idle player which way blocks fall: where they start, and from which cell they go
/// on to which others.
class GravityEffectData {
public:
    const std::vector<int>& StartingIndice() const { return _startingIndice; }
    const OrderedMap<int, std::vector<int>>& AtoBIndice() const { return _aToBIndice; }
    bool HasEffectData() const { return !_startingIndice.empty(); }

    /// What is there already is not added again.
    void AddStartingIndex(int inIndex);
    void AddAtoBIndex(int inA, int inB);
    void Clear() { *this = {}; }

    void Import(const Json& inNode);
    Json Export() const;

private:
    std::vector<int> _startingIndice;
    OrderedMap<int, std::vector<int>> _aToBIndice;
};
