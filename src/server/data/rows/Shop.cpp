#include "server/data/rows/Shop.h"
#include "server/data/statics/Statics.h"

const ServerStatics::ItemPackage*
ServerStatics::ItemPackage::GetItemPackageByItemId(int inItemId, ECategory inCategory, EType inType)
{
    return Statics::Instance().item_package.First([=](const ItemPackage& inPackage) {
        const auto items = ItemIdsData::ParseItemIDs(inPackage.item_ids);
        return items.size() == 1 && items[0].item_subId == inItemId && inPackage.category == inCategory &&
               inPackage.type == inType;
    });
}
