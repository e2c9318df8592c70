#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// The signs that the bears want to reach, and the gates of the warps. Warps are not built yet.
class TriggerLayer : public MRVBehaviour {
public:
    void Init();
    void InitWarps() {}
    void Clear(bool isRestart);

    /// A block goes in at one side of a cell and comes out at a side of another, both of `EDirection4`.
    void DisplayWarpEffect(int /*inSrcIndex*/, int /*inSrcSide*/, int /*inDstIndex*/, int /*inDstSide*/) {}

private:
    void CreateTriggerAt(int inIndex);
};
