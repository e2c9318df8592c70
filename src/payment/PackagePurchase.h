#pragma once
#include "app/services/AnalyticsManager.h"
#include "base/Callback.h"

namespace ServerStatics {
struct ItemPackage;
}

namespace PackagePurchase {
bool IsAffordable(const ServerStatics::ItemPackage& inPackage);
/// Calls back when the player has it. Who lacks cash gets to see where there is more.
void Buy(const ServerStatics::ItemPackage& inPackage, AnalyticsManager::Path inFrom, Callback<> onBought);
} // namespace PackagePurchase
