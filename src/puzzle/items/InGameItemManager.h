#pragma once
#include "base/Callback.h"

/// The items of a stage: the axe, and those chosen before. Not built yet: the player has none.
class InGameItemManager {
public:
    static constexpr int NO_ITEM = -1, AXE = 3011;
    static InGameItemManager& It()
    {
        static InGameItemManager manager;
        return manager;
    }

    void Init() {}
    void Clear(bool /*isRestart*/) {}

    /// The item that the next tap uses.
    int ActiveItem() const { return NO_ITEM; }
    void CancelClickBloopEffect() {}
    bool CheckRemovableByItem(int /*inIndex*/) const { return true; }
    void UseItem(int /*inItemId*/) {}
    /// The axe comes down on a cell.
    void DisplayClickBloop(int /*inIndex*/, Callback<> onHit) { onHit(); }
    bool HasUsedItemBefore() const { return false; }
    /// An item has the stage.
    bool IsEffectDisplaying() const { return false; }

    bool HasEquippedPassiveItem() const { return false; }
    /// Puts the chosen ones on the board.
    void SetEquippedPassiveItem(Callback<> onSet) { onSet(); }
    /// The cleaner is the red one.
    bool RedCleanerActive() const { return false; }
    void AddNotAllowedItem(int /*inItemId*/) {}
};
