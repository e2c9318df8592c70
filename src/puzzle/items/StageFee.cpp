#include "puzzle/items/StageFee.h"
#include "puzzle/items/InGameItemManager.h"
#include "server/client/api/Server.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"

namespace {
ServerCall PAYMENT;
std::vector<int> ITEMS;
} // namespace

bool StageFee::IsOpen()
{
    return PAYMENT.IsOpen();
}

const ServerCall& StageFee::Due(int inStage, bool isRestart)
{
    if (IsOpen())
        return PAYMENT;
    const InGameItemManager& items = InGameItemManager::It();
    ITEMS = items.EquippedPassiveItems();
    std::vector<ServerCall> calls = {items.UseEquippedItems(inStage)};
    const HeartSimulator& hearts = HeartSimulator::Instance();
    if (!InfinityHeartChecker::IsPlaying() && (isRestart || hearts.HeartCount() > 0))
        calls.push_back(Server::userAttr_heart_decr(1, !isRestart && hearts.IsFull()));
    return PAYMENT = Server::batch(calls);
}

void StageFee::TakeItems()
{
    InGameItemManager& items = InGameItemManager::It();
    items.UnequipAll();
    for (int item : ITEMS)
        items.EquipPassiveItem(item);
}
