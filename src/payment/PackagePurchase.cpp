#include "payment/PackagePurchase.h"
#include "base/Log.h"
#include "foundation/GameServices.h"
#include "payment/PopupCashShop.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/data/rows/Shop.h"
#include "ui/PopupManager.h"

bool PackagePurchase::IsAffordable(const ServerStatics::ItemPackage& inPackage)
{
    return ServerModel::Instance().user_attr->cash >= inPackage.cash;
}

void PackagePurchase::Buy(const ServerStatics::ItemPackage& inPackage, AnalyticsManager::Path inFrom,
                          Callback<> onBought)
{
    if (!IsAffordable(inPackage)) {
        AnalyticsManager::GoodsShop(inFrom);
        PopupManager::Instance().Show<PopupCashShop>();
        return;
    }
    Server::payment_package(inPackage.id, "1", 1)
        .SendBehindSpinner(Callback<bool>::Free([=](bool inIsSuccess) {
            if (inIsSuccess)
                onBought();
            else
                Log::Info("BuyItem Error");
        }));
}
