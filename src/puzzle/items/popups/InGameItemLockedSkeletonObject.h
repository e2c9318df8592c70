#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// The lock on an item that is still to come, beside its `Figure`.
class InGameItemLockedSkeletonObject : public MRVBehaviour {
public:
    static constexpr const char* UNLOCK_ITEM_SKELETON_LABEL = "open_1";

    /// It springs open, and is gone.
    void Unlock(Callback<> onUnlocked);
};
