#pragma once
#include "foundation/MRVBehaviour.h"

/// The bonus for the moves that are left. Not built yet.
class LastbloopController : public MRVBehaviour {
public:
    void Clear() {}
};
