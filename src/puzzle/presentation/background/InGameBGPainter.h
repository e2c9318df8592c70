#pragma once
#include "foundation/MRVBehaviour.h"

/// The ground that the board lies on. Not built yet, but for a plain tile under each cell.
class InGameBGPainter : public MRVBehaviour {
public:
    void Init();
};
