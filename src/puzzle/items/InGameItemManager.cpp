/*
 * Keeps what the player may use in a stage and leads each item from choice to effect. The axe is
 * armed by ActivateItem, counted and disarmed by UseItem, and reported to the server and shown by
 * DisplayClickBloop. Items chosen beforehand wait in the equipped list until
 * SetEquippedPassiveItem sets them out one after another. One manager serves all runs: Init must
 * come before anything is shown, as it makes the effector, and Clear drops it, while the equipped
 * list outlives both.
 */
#include "puzzle/items/InGameItemManager.h"
#include "base/Lists.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/items/InGameItemEffector.h"
#include "puzzle/items/InGamePassiveItemTargeter.h"
#include "puzzle/presentation/hud/InGameDimmedLayer.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "server/client/api/Server.h"
#include "server/client/local/LocalDataManager.h"
#include "server/client/model/ServerModel.h"

using namespace GameEnums::EItemType;

// Constructor and destructor are defined here because a std::unique_ptr can delete an
// InGameItemEffector only where that type is complete.
InGameItemManager::InGameItemManager() = default;
InGameItemManager::~InGameItemManager() = default;

InGameItemManager& InGameItemManager::It()
{
    static InGameItemManager manager;
    return manager;
}

void InGameItemManager::Init()
{
    _effector = std::make_unique<InGameItemEffector>();
    _itemUsedCount.clear();
    _activeItem = NO_ITEM;
    _itemUsable = true;
}

void InGameItemManager::Clear(bool isRestart)
{
    _itemUsedCount.clear();
    _effector.reset();
    // Bans on items hold through a restart and end with the stage.
    if (!isRestart)
        _notAllowedItems.clear();
    _passiveItemCreated = {};
    _activeItem = NO_ITEM;
    _isDisplaying = false;
    _itemUsable = true;
    // Setting the cleaner out takes it from the equipped list but leaves this flag on for the run.
    // Here the flag follows the list again, so it stays on only if the cleaner is equipped anew.
    _redCleanerActive = IsEquipped(INGAME_RED_CLEANER);
}

// ---- What the player has

int InGameItemManager::GetOwnedCount(int inItemId)
{
    constexpr int PLENTY = 99;
    if (GameConfig::IsTester())
        return PLENTY;
    // Axes whose use hasn't reached the server are still in its count and are taken off here: 3
    // owned with 2 unreported leaves 1, and the floor at 0 covers more uses than stock.
    const int unreported = inItemId == INGAME_AX ? InGameDataManager::It().GetUsedAxItemCount() : 0;
    for (const auto& [key, item] : ServerModel::Instance().item_set)
        if (item.item_id == inItemId && item.count > 0)
            return std::max(0, item.count - unreported);
    return 0;
}

int InGameItemManager::GetItemUnlockStage(int inItemId)
{
    constexpr std::pair<int, int> STAGES[] = {
        {INGAME_AX, 12}, {INGAME_CRABOO, 16}, {INGAME_SKUNK, 20}, {INGAME_RED_CLEANER, 23}};
    const auto found = std::ranges::find(STAGES, inItemId, &std::pair<int, int>::first);
    return found == std::end(STAGES) ? -1 : found->second;
}

static std::string KnownKey(int inItemId)
{
    return Text::Format("LOCAL_DATA_KEY_TUTO_PROCESSED_{0}", inItemId);
}
bool InGameItemManager::IsKnown(int inItemId)
{
    return LocalDataManager::Instance().GetUserData<bool>(KnownKey(inItemId));
}
void InGameItemManager::SetKnown(int inItemId)
{
    LocalDataManager::Instance().SetUserData(KnownKey(inItemId), true, true);
}

bool InGameItemManager::IsNotAllowedItem(int inItemId) const
{
    return Lists::Has(_notAllowedItems, inItemId);
}

void InGameItemManager::AddNotAllowedItem(int inItemId)
{
    Lists::AddOnce(_notAllowedItems, inItemId);
}

// ---- The armed item

bool InGameItemManager::ActivateItem(int inItemId)
{
    // The effector is tested for null before it is asked about the axe, so nothing can be armed
    // before Init or after Clear.
    if (_isDisplaying || !_itemUsable || !_effector || _effector->IsAxItemActive() ||
        !BlockStableJudge::CheckStable(true))
        return false;
    // A press while something is armed puts it away, whichever item was pressed, and answers
    // false; true means newly armed.
    if (_activeItem != NO_ITEM) {
        CancelClickBloopEffect();
        return false;
    }
    if (IsNotAllowedItem(inItemId))
        return false;
    LayerManager::It().InGameUI->InGameDimmedLayer()->ShowClickBloopDimmedLayer();
    _activeItem = inItemId;
    return true;
}

void InGameItemManager::CancelClickBloopEffect()
{
    // The item is disarmed before the display is touched, and a second call finds nothing armed
    // and leaves the display alone.
    if (std::exchange(_activeItem, NO_ITEM) == NO_ITEM)
        return;
    LayerManager::It().InGameUI->InGameDimmedLayer()->Close();
    LayerManager::It().InGameUI->UnselectAxButton();
}

bool InGameItemManager::CheckRemovableByItem(int inIndex) const
{
    return _activeItem != INGAME_AX || CheckRemovableByRemoveAtItem(inIndex);
}

bool InGameItemManager::CheckRemovableByRemoveAtItem(int inIndex)
{
    return EBlockTypeUtil::IsRemovableByRemoveItem(
        LayerManager::It().BlockLayer->GetBlockTypeAtOrMovingTo(inIndex));
}

void InGameItemManager::UseItem(int inItemId)
{
    AddItemUsedCount(inItemId);
    DeactiveItem();
}

void InGameItemManager::DisplayClickBloop(int inIndex, Callback<> onHit)
{
    _isDisplaying = true;
    // The use is reported as the stroke begins, not at the hit, so leaving in between doesn't save
    // the axe.
    if (!GameConfig::INGAME_MAP_EDITOR && !GameConfig::INGAME_TESTER) {
        RequestItemUseCall();
        LayerManager::It().InGameUI->UpdateAxButtonData(true);
    }
    // The flag falls before onHit runs, so code called from there no longer finds an item on
    // display.
    _effector->DisplayClickBloop(inIndex, {this, [=, this] {
                                               _isDisplaying = false;
                                               onHit();
                                           }});
}

// What gets lost is repeated later; what the server refuses is not.
void InGameItemManager::RequestItemUseCall()
{
    if (GameConfig::IsTester())
        return;
    // Its lesson would cost him another one, also when he leaves before this one hits.
    SetKnown(INGAME_AX);
    const ServerCall use =
        Server::item_use(MissionManager::It().StageIdConverted(), Json().Set(std::to_string(INGAME_AX), "1"));
    // A call still open after its answer was lost. InGameDataManager keeps it, and GetOwnedCount
    // takes it off the stock meanwhile.
    use.Send(Callback<bool>::Free([=](bool) {
        if (use.IsOpen())
            InGameDataManager::It().AddUsedAxItemCount(use);
    }));
}

int InGameItemManager::GetItemUsedCount(int inItemId) const
{
    const auto found = _itemUsedCount.find(inItemId);
    return found == _itemUsedCount.end() ? 0 : found->second;
}

// ---- Chosen for the next run

void InGameItemManager::EquipPassiveItem(int inItemId)
{
    // Relies on the three items having consecutive numbers, 3001 to 3003; other items are ignored.
    if (inItemId < INGAME_CRABOO || inItemId > INGAME_RED_CLEANER)
        return;
    Lists::AddOnce(_equippedPassiveItems, inItemId);
    _redCleanerActive |= inItemId == INGAME_RED_CLEANER;
}

void InGameItemManager::UnequipPassiveItem(int inItemId)
{
    // The flag falls only if the cleaner was really in the list. Once it has been set out it is no
    // longer there, and the flag has to last for the run.
    if (std::erase(_equippedPassiveItems, inItemId) && inItemId == INGAME_RED_CLEANER)
        _redCleanerActive = false;
}

void InGameItemManager::UnequipAll()
{
    _equippedPassiveItems.clear();
    _redCleanerActive = false;
}

bool InGameItemManager::IsEquipped(int inItemId) const
{
    return Lists::Has(_equippedPassiveItems, inItemId);
}

ServerCall InGameItemManager::UseEquippedItems(int inStage) const
{
    // Puts all equipped items into one call and leaves the list as it is. It must be asked before
    // SetEquippedPassiveItem, which empties the list.
    Json items = Json::Object();
    for (int item : _equippedPassiveItems)
        items.Set(std::to_string(item), "1");
    return Server::item_use(inStage, items);
}

void InGameItemManager::SetEquippedPassiveItem(Callback<> onSet)
{
    _passiveItemCreated = std::move(onSet);
    CreatePassiveSpecialBlock();
}

void InGameItemManager::CreatePassiveSpecialBlock()
{
    int& status = InGameFlowManager::It().CurrentStatus;
    if (_equippedPassiveItems.empty()) {
        status = EInGameFlowState::NORMAL;
        // The member is emptied before the call, so that a callback stored anew from inside it
        // isn't wiped out afterwards.
        return std::exchange(_passiveItemCreated, {})();
    }
    status = EInGameFlowState::EQUIP_PASSIVE_ITEM;
    // Takes the lowest number first, so the crabs come before the skunk and the skunk before the
    // cleaner, in whatever order they were chosen. The number is copied before erase makes the
    // iterator invalid. Display then calls this method again for the next item, until the list is
    // empty.
    const auto first = std::ranges::min_element(_equippedPassiveItems);
    const int item = *first;
    _equippedPassiveItems.erase(first);
    AddItemUsedCount(item);
    Display(item, {this, &InGameItemManager::CreatePassiveSpecialBlock});
}

int InGameItemManager::GetBlockTypeByItemId(int inItemId)
{
    return inItemId == INGAME_CRABOO        ? EBlockType::SPECIAL_CRABOO
           : inItemId == INGAME_SKUNK       ? EBlockType::SPECIAL_SKUNK
           : inItemId == INGAME_RED_CLEANER ? EBlockType::SPECIAL_CLEANER
                                            : -1;
}

int InGameItemManager::GetPassiveItemTarget(int inItemId, const std::vector<int>& inExcludeIndice)
{
    return InGamePassiveItemTargeter::GetTarget(inItemId, inExcludeIndice);
}

void InGameItemManager::Display(int inItemId, Callback<> onLanded)
{
    _effector->DisplayPassiveItem(inItemId, std::move(onLanded));
}
