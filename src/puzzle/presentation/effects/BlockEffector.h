#pragma once
#include "foundation/MRVBehaviour.h"

/// Shows what happens to blocks. Not built yet.
class BlockEffector : public MRVBehaviour {
public:
    void Preload() {}

    void DisplayCursorEffect(int /*inIndex*/) {}
    void HideCursorEffect() {}
    void DisplayBlockSwipeEffect(int /*inSrcIndex*/, int /*inDstIndex*/) {}
    /// The direction is that in which the block bursts, of `EDirection`.
    void DisplayBlockRemovalEffect(int /*inIndex*/, int /*inType*/, int /*inDirection*/) {}
    void DisplaySpecialBlockRemovalEffect(int /*inIndex*/, int /*inType*/) {}
    void DisplayRainbowLinkEffect(int /*inSrcIndex*/, int /*inDstIndex*/) {}
    void ClearRainbowAnimation(int /*inSrcIndex*/) {}
};
