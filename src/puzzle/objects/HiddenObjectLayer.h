#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// The creatures under the ice. Not built yet: there are none.
class HiddenObjectLayer : public MRVBehaviour {
public:
    void Init() {}
    void Clear(bool /*isRestart*/) {}
    /// The last ice of the cell broke.
    void Attack(int /*inIndex*/) {}
};
