#include "payment/ItemPackageCard.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "server/data/rows/Shop.h"

COMPONENT(ItemPackageCard);

void ItemPackageCard::Fields(FieldList& f)
{
    f("icon", _icon)("count", _count)("price", _price)("old_price", _oldPrice);
}

void ItemPackageCard::Show(const ServerStatics::ItemPackage& inPackage)
{
    const ItemIdsData item = inPackage.FirstItem();
    _icon->SetSprite(item.GetSpriteImage());
    _count->SetText(Text::Format("x{0}", item.item_count));
    _price->SetText(Text::Format("{0:N0}", inPackage.cash));
    _oldPrice->SetText(Text::Format("{0:N0}", inPackage.dc_original));
    _oldPrice->sceneObject().SetActive(inPackage.dc_original > 0);
}
