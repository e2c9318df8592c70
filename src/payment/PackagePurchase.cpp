#include "payment/PackagePurchase.h"
#include "base/Log.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "payment/PopupCashShop.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/data/rows/Shop.h"
#include "ui/PopupManager.h"

using ServerStatics::ItemPackage;

namespace {
/// The latest purchase of each package since the title, by the package's id.
struct LatestPurchases : Tracked {
    std::unordered_map<int, ServerCall> calls;
};

ServerCall& LatestOf(const ItemPackage& inPackage)
{
    return MrvSingletonManager::Get<LatestPurchases>()->calls[inPackage.id];
}
} // namespace

bool PackagePurchase::IsAffordable(const ItemPackage& inPackage)
{
    return ServerModel::Instance().user_attr->cash >= inPackage.cash || LatestOf(inPackage).IsOpen();
}

void PackagePurchase::Send(const ItemPackage& inPackage, Callback<bool> inOnDone)
{
    ServerCall& call = LatestOf(inPackage);
    if (!call.IsOpen())
        call = Server::payment_package(inPackage.id, "1", 1);
    call.SendBehindSpinner(std::move(inOnDone));
}

void PackagePurchase::Buy(const ItemPackage& inPackage, AnalyticsManager::Path inFrom, Callback<> onBought)
{
    if (!IsAffordable(inPackage)) {
        AnalyticsManager::GoodsShop(inFrom);
        PopupManager::Instance().Show<PopupCashShop>();
        return;
    }
    Send(inPackage, Callback<bool>::Free([=](bool inIsSuccess) {
             if (inIsSuccess)
                 onBought();
             else
                 Log::Info("BuyItem Error");
         }));
}
