#pragma once
#include "app/services/AnalyticsManager.h"
#include "base/Callback.h"

namespace ServerStatics {
struct ItemPackage;
}

/// Buys packages. A player who buys again because the answer got lost pays once, in whichever shop, until he
/// is back at the title.
namespace PackagePurchase {
/// The player has the cash, or may have paid already by a purchase whose answer got lost.
bool IsAffordable(const ServerStatics::ItemPackage& inPackage);
/// Behind the busy spinner. Says whether the player has it.
void Send(const ServerStatics::ItemPackage& inPackage, Callback<bool> inOnDone);
/// Calls back when the player has it. Who lacks cash gets to see where there is more.
void Buy(const ServerStatics::ItemPackage& inPackage, AnalyticsManager::Path inFrom, Callback<> onBought);
} // namespace PackagePurchase
