#pragma once
#include "base/Callback.h"
#include "puzzle/items/GameEnums.h"
#include <map>

class InGameItemEffector;
class ServerCall;

/// The items of a stage, named by `GameEnums::EItemType`. The axe is armed by its button and strikes the
/// block that is tapped next. The others are chosen before the stage and come onto the board when it opens.
class InGameItemManager : public Tracked {
public:
    static constexpr int NO_ITEM = -1;
    static InGameItemManager& It();

    /// A run of a stage begins.
    void Init();
    /// It is over. What the player chose for the next one stays.
    void Clear(bool isRestart);

    // ---- What the player has

    /// Without the uses that the server hasn't heard of. Who tries out a stage has plenty.
    static int GetOwnedCount(int inItemId);
    /// The stage that brings the item; -1 for those that are always there.
    static int GetItemUnlockStage(int inItemId);
    /// The player needs no lesson for the item any more.
    static bool IsKnown(int inItemId);
    static void SetKnown(int inItemId);
    /// Can't be used in the stage that was loaded last.
    bool IsNotAllowedItem(int inItemId) const;
    void SetNotAllowedItems(std::vector<int> inItemIds) { _notAllowedItems = std::move(inItemIds); }
    void AddNotAllowedItem(int inItemId);
    /// Bars nothing any more.
    void SetAllowedPassiveItem() { _notAllowedItems.clear(); }

    // ---- The armed item

    /// Arms the item, or puts away what is armed. False when nothing is armed now, also because the board is
    /// not at rest.
    bool ActivateItem(int inItemId);
    /// The item that the next tap uses.
    int ActiveItem() const { return _activeItem; }
    /// Puts it away.
    void CancelClickBloopEffect();
    /// The same, but leaves on the screen what shows the armed item.
    void DeactiveItem() { _activeItem = NO_ITEM; }
    /// Whether the armed item can strike the block on a cell.
    bool CheckRemovableByItem(int inIndex) const;
    /// Whether the axe can.
    static bool CheckRemovableByRemoveAtItem(int inIndex);
    /// Counts it, and puts it away.
    void UseItem(int inItemId);
    /// The axe comes down on a cell; calls back when it hits.
    void DisplayClickBloop(int inIndex, Callback<> onHit);
    /// An item has the stage: fingers wait.
    bool IsEffectDisplaying() const { return _isDisplaying; }
    /// Not after the stage is won.
    void SetUsable(bool inIsUsable) { _itemUsable = inIsUsable; }

    // ---- Uses in this run; all continues count as the first

    int GetItemUsedCount(int inItemId) const;
    void AddItemUsedCount(int inItemId) { ++_itemUsedCount[inItemId]; }
    bool HasUsedItemBefore() const { return !_itemUsedCount.empty(); }

    // ---- Chosen for the next run

    /// Nothing for items of another kind.
    void EquipPassiveItem(int inItemId);
    void UnequipPassiveItem(int inItemId);
    /// Nothing is taken along: another player may come, who has chosen nothing.
    void UnequipAll();
    bool IsEquipped(int inItemId) const;
    const std::vector<int>& EquippedPassiveItems() const { return _equippedPassiveItems; }
    bool HasEquippedPassiveItem() const { return !_equippedPassiveItems.empty(); }
    /// The call that takes one of each from the player, for a batch.
    ServerCall UseEquippedItems(int inStage) const;
    /// Puts the chosen ones on the board, one after the other.
    void SetEquippedPassiveItem(Callback<> onSet);
    // One of them, chosen or not; calls back when it has landed.
    void DisplayCraboo(Callback<> onLanded) { Display(GameEnums::EItemType::INGAME_CRABOO, onLanded); }
    void DisplaySkunk(Callback<> onLanded) { Display(GameEnums::EItemType::INGAME_SKUNK, onLanded); }
    void DisplayCleaner(Callback<> onLanded) { Display(GameEnums::EItemType::INGAME_RED_CLEANER, onLanded); }
    /// The block that it becomes; -1 for other items.
    static int GetBlockTypeByItemId(int inItemId);
    /// A cell on which it may land; -1 when there is none.
    static int GetPassiveItemTarget(int inItemId, const std::vector<int>& inExcludeIndice);
    /// The cleaner of this run is the red one.
    bool RedCleanerActive() const { return _redCleanerActive; }

private:
    InGameItemManager();
    ~InGameItemManager();

    void RequestItemUseCall();
    void CreatePassiveSpecialBlock();
    void Display(int inItemId, Callback<> onLanded);

    int _activeItem = NO_ITEM;
    std::map<int, int> _itemUsedCount;
    std::vector<int> _equippedPassiveItems, _notAllowedItems;
    Callback<> _passiveItemCreated;
    bool _isDisplaying = false, _itemUsable = true, _redCleanerActive = false;
    std::unique_ptr<InGameItemEffector> _effector;
};
