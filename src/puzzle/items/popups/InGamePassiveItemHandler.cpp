/*
 * Passes calls on to the item cards below this object, either to all of them or to the one with a
 * given id. It keeps no list of its own: the cards are looked up anew at each call.
 */
#include "puzzle/items/popups/InGamePassiveItemHandler.h"
#include "foundation/settings/SortingLayerName.h"
#include "puzzle/items/popups/InGamePassiveItemDetail.h"
#include "puzzle/presentation/hud/WidgetLift.h"

COMPONENT(InGamePassiveItemHandler);

std::vector<Ref<InGamePassiveItemDetail>> InGamePassiveItemHandler::Items() const
{
    return sceneObject().GetComponentsBelow<InGamePassiveItemDetail>();
}

void InGamePassiveItemHandler::Init(Callback<int> onBuy)
{
    for (const auto& item : Items())
        item->Init(onBuy);
}

Ref<InGamePassiveItemDetail> InGamePassiveItemHandler::GetItemDetail(int inItemId) const
{
    // Should two cards share an id, the first one found answers.
    for (const auto& item : Items())
        if (item->ItemId() == inItemId)
            return item;
    return nullptr;
}

Vec3 InGamePassiveItemHandler::GetItemPosition(int inItemId) const
{
    const auto item = GetItemDetail(inItemId);
    // An id without a card gives a default Vec3, which a caller can't tell from a real place with
    // the same values.
    return item ? item->transform().Position() : Vec3();
}

void InGamePassiveItemHandler::SetTouchable(bool isTouchable)
{
    for (const auto& item : Items())
        item->SetTouchable(isTouchable);
}

void InGamePassiveItemHandler::SetTouchable(int inItemId, bool isTouchable)
{
    if (const auto item = GetItemDetail(inItemId))
        item->SetTouchable(isTouchable);
}

void InGamePassiveItemHandler::SetTutorialMode(int inItemId)
{
    if (const auto item = GetItemDetail(inItemId)) {
        WidgetLift::Lift(item->sceneObject(), SortingLayerName::UPPER_POPUP);
        item->IsTutorialMode = true;
    }
}

void InGamePassiveItemHandler::UnlockItem(int inItemId, Callback<> onUnlocked)
{
    // Without a card for the id onUnlocked is never called, so a caller mustn't wait for it unless
    // the card is there.
    if (const auto item = GetItemDetail(inItemId))
        item->UnlockItem(std::move(onUnlocked));
}
