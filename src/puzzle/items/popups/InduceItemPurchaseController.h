#pragma once
#include "base/Callback.h"

/// Offers an item now and then after a failure. Not built yet: there is no offer.
class InduceItemPurchaseController {
public:
    bool InducePopupRequired() { return false; }
    void OpenPopup(Callback<> onClosed) { onClosed(); }
};
