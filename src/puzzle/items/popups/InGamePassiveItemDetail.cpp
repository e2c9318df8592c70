/*
 * Runs the card of one item. Init works out whether it is locked and drops a choice that no longer
 * fits; Refresh then draws the card. Only the lock is remembered here, while the count and the
 * choice are asked of InGameItemManager each time. So whatever changes them has to call Refresh
 * afterwards, as a tap and UnlockItem do.
 */
#include "puzzle/items/popups/InGamePassiveItemDetail.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/popups/InGameItemLockedSkeletonObject.h"
#include "puzzle/items/tutorial/InGameItemTutorial.h"
#include "puzzle/session/StageSound.h"
#include "server/client/model/ServerModel.h"

COMPONENT(InGamePassiveItemDetail);

using namespace GameEnums::EItemType;

void InGamePassiveItemDetail::Fields(FieldList& f)
{
    f("item", _itemId)("icon", _anim)("balloon", _balloon)("lock", _lock)("selected", _selected)("buy", _buy);
    f("count_base", _countBase)("count", _count)("unlock_stage", _unlockStage);
}

void InGamePassiveItemDetail::Init(Callback<int> onBuy)
{
    _onBuy = std::move(onBuy);
    // The lock is needed for the check below, and both must be settled before Refresh draws them.
    _isLocked = CheckItemLocked();
    // What was chosen for another stage may not fit this one.
    if (_isLocked || InGameItemManager::GetOwnedCount(_itemId) == 0)
        InGameItemManager::It().UnequipPassiveItem(_itemId);
    Refresh();
}

// What the player has, as a gift or bought, waits for its lesson or the stage after it.
bool InGamePassiveItemDetail::CheckItemLocked() const
{
    if (GameConfig::INGAME_TESTER)
        return false;
    if (InGameItemManager::It().IsNotAllowedItem(_itemId))
        return true;
    // With unlock stage 12 and two owned but not yet known, the item is locked at stage 12 and
    // open at 13. With none owned it isn't locked by this, and the card offers to buy.
    return !InGameItemManager::IsKnown(_itemId) && InGameItemManager::GetOwnedCount(_itemId) > 0 &&
           ServerModel::Instance().currentStage() <= InGameItemManager::GetItemUnlockStage(_itemId);
}

void InGamePassiveItemDetail::Refresh()
{
    const bool isEquipped = InGameItemManager::It().IsEquipped(_itemId);
    const int count = InGameItemManager::GetOwnedCount(_itemId);
    _lock->sceneObject().SetActive(_isLocked);
    _selected->SetActive(isEquipped);
    // At most one of lock, buy and count shows: a locked card has neither of the others, and the
    // count needs at least one owned.
    _buy->SetActive(!_isLocked && count == 0);
    _countBase->SetActive(!_isLocked && !isEquipped && count > 0);
    _count->SetText(std::to_string(count));
    _balloon->sceneObject().SetActive(false);
    _unlockStage->SetText(
        ProjectExtensions::Locale("ITEM_UNLOCK_STAGE", InGameItemManager::GetItemUnlockStage(_itemId)));
    _anim->Play(_isLocked ? "locked_1" : isEquipped ? "idle_2" : "idle_1");
    GetComponent<Image>()->SetSprite(Sprite::Load(_isLocked    ? "Sprites/Interface/card_shut"
                                                  : isEquipped ? "Sprites/Interface/card_chosen"
                                                               : "Sprites/Interface/card"));
}

void InGamePassiveItemDetail::UnlockItem(Callback<> onUnlocked)
{
    // The item opens untaken, so the player can choose it with a tap.
    InGameItemManager::It().UnequipPassiveItem(_itemId);
    _lock->Unlock({this, [=, this] {
                       // Until the lock has opened, a tap still counts as one on a locked card.
                       // The card is redrawn before the callback, which finds it ready to be
                       // taken.
                       _isLocked = false;
                       Refresh();
                       onUnlocked();
                   }});
    StageSound::Play("UI_SpecialBlock_Unlock");
}

void InGamePassiveItemDetail::OnButtonEvent(Ref<Button>)
{
    if (!_touchable)
        return;
    if (_isLocked) {
        _balloon->sceneObject().SetActive(true);
        _balloon->Play("show");
        StageSound::Play("UI_SpecialBlock_Lock");
    } else if (_buy->IsActive()) {
        // Refresh shows the buy mark only on an open card with none owned, so its state decides
        // the case here.
        _onBuy(_itemId);
    } else if (InGameItemManager::It().IsEquipped(_itemId)) {
        InGameItemManager::It().UnequipPassiveItem(_itemId);
        Refresh();
    } else {
        Equip();
    }
}

void InGamePassiveItemDetail::Equip()
{
    InGameItemManager::It().EquipPassiveItem(_itemId);
    Refresh();
    // Has to follow Refresh, which starts the idle animation on the same animator and would
    // replace this one.
    _anim->Play("select_1");
    // Outside a lesson nobody is told.
    if (IsTutorialMode)
        Publish(InGameItemTutorial::InGameItemTutoMsg{_itemId});
    if (_itemId == INGAME_CRABOO)
        StageSound::Play("Object_Craboo_Bloop");
    else if (_itemId == INGAME_RED_CLEANER)
        StageSound::Play("Object_RobotVacuum_Bloop");
}
