#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class WarpObject;

/// The sign on a cell where bears want to go, beside an `AnimationObject`.
class BlockTrigger : public MRVBehaviour {
public:
    static constexpr const char* ANIMATION_LABEL_PLAY = "FX1_sign1";
    int Index = -1;
    /// Of `ETriggerType`.
    int Type = -1;

    void Init(int inIndex, int inType);
    void Draw();
};

/// The signs that the bears want to reach, and the gates of the warps.
class TriggerLayer : public MRVBehaviour {
public:
    void Init();
    void InitWarps();
    void Clear(bool isRestart);

    /// A block goes in at one side of a cell and comes out at a side of another, both of `EDirection4`.
    void DisplayWarpEffect(int inSrcIndex, int inSrcSide, int inDstIndex, int inDstSide);

    void CreateTriggerAt(int inIndex, int inType);
    void CreateWarpAt(int inIndex, int inDirection, bool isSrcWarp);

private:
    void DisplayWarpEffect(int inIndex, int inDirection);

    std::vector<Ref<WarpObject>> _warps;
};
