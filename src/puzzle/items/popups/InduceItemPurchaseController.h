#pragma once
#include "base/Callback.h"

namespace ServerStatics {
struct FailItemOffer;
}

/// Decides after a failure whether an item is offered for the next try, and draws which.
class InduceItemPurchaseController {
public:
    bool InducePopupRequired();
    /// Calls back when the offer has been answered; at once when there is none.
    void OpenPopup(Callback<> onClosed);

private:
    const ServerStatics::FailItemOffer* _target = nullptr;
};
