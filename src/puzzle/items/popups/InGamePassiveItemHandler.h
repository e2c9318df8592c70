#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class InGamePassiveItemDetail;

/// The row of the items that may be taken along into a stage. For ids that it doesn't hold it does nothing.
class InGamePassiveItemHandler : public MRVBehaviour {
public:
    /// onBuy: to the shop, with the item.
    void Init(Callback<int> onBuy);
    Ref<InGamePassiveItemDetail> GetItemDetail(int inItemId) const;
    /// In the world.
    Vec3 GetItemPosition(int inItemId) const;
    void SetTouchable(bool isTouchable);
    void SetTouchable(int inItemId, bool isTouchable);

    // ---- For an item's lesson

    /// Lifts it above the lesson's dark; it tells when it is taken.
    void SetTutorialMode(int inItemId);
    /// Calls back when its lock has opened.
    void UnlockItem(int inItemId, Callback<> onUnlocked);

private:
    std::vector<Ref<InGamePassiveItemDetail>> Items() const;
};
