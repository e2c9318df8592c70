#pragma once
#include "foundation/MRVBehaviour.h"

/// The turf around the board and what grows on it. Not built yet.
class InGameBGController : public MRVBehaviour {
public:
    void Init() {}
};
