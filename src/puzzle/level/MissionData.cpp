/*
 * Keeps the goals and the block limits as two maps from a kind to a number, and stores each in
 * JSON as two parallel arrays. The limits are optional: Import makes them only when both of their
 * arrays are there, and Export writes them whenever the part exists, even if it is empty.
 */
#include "puzzle/level/MissionData.h"
#include "puzzle/cells/BlockGoal.h"
#include "puzzle/cells/EBoardTileType.h"
#include <ranges>

void MissionData::SetCollectItem(int inType, int inCount)
{
    if (inCount < 1)
        _items.Remove(inType);
    else
        _items[inType] = inCount;
}

void MissionData::AddCollectItemCount(int inType, int inCount)
{
    // A missing goal starts from 0, so adding 5 makes a goal of 5. The sum isn't checked: unlike
    // in SetCollectItem, a goal that drops to 0 stays listed.
    if (inCount >= 0 || _items.Has(inType))
        _items[inType] += inCount;
}

bool MissionData::IsMissionType(int inType) const
{
    return _items.Has(EBlockTypeUtil::GoalOf(inType));
}

bool MissionData::HasHiddenObjMissionType() const
{
    // Kind 3 of hidden object has the key 100003, kind 3 of ground 10003. The test holds as long
    // as the other keys stay below the delta.
    return std::ranges::any_of(_items, [](const auto& goal) { return goal.first >= TYPE_HIDDEN_OBJ_DELTA; });
}

int MissionData::GetMaxBlockCount(int inType) const
{
    const int* count = MaxBlockCount->Find(inType);
    return count ? *count : 0;
}

void MissionData::SetMaxBlockCount(int inType, int inCount)
{
    auto& counts = MaxBlockCount.Edit();
    // A negative limit is stored only over an existing one: -1 replaces 20, but does nothing for a
    // kind without a limit.
    if (inCount == 0)
        counts.Remove(inType);
    else if (inCount > 0 || counts.Has(inType))
        counts[inType] = inCount;
}

void MissionData::RemoveMaxBlockCount(int inType)
{
    if (MaxBlockCount)
        MaxBlockCount.Edit().Remove(inType);
}

void MissionData::Clear()
{
    _items.clear();
    MaxBlockCount.Clear();
}

namespace {
/// Two arrays, of keys and of their values. False when a key is there twice.
bool ReadPairs(const Json& inKeys, const Json& inValues, OrderedMap<int, int>& outPairs)
{
    // Types [1, 2] with counts [10, 20] give 1 to 10 and 2 to 20. Keys held before the call count
    // as repeats too, so the map should start empty. After a false, the pairs read so far remain.
    for (size_t i = 0; i < inKeys.Count(); ++i) {
        if (outPairs.Has(inKeys[i].Int()))
            return false;
        outPairs[inKeys[i].Int()] = inValues[i].Int();
    }
    return true;
}
} // namespace

bool MissionData::Import(const Json& inNode)
{
    if (!ReadPairs(inNode["type"], inNode["count"], _items))
        return false;
    // Limits with only one of their two arrays count as absent, not as a failure.
    return !inNode.Has("trigger_type") || !inNode.Has("trigger_max_count") ||
           ReadPairs(inNode["trigger_type"], inNode["trigger_max_count"], MaxBlockCount.Edit());
}

Json MissionData::Export() const
{
    Json node;
    // Both arrays walk the same map in the same order, which is what pairs them up again in
    // ReadPairs.
    const auto write = [&](const char* inKeys, const char* inValues, const OrderedMap<int, int>& inPairs) {
        node.Set(inKeys, Json::ArrayOf(std::views::keys(inPairs)));
        node.Set(inValues, Json::ArrayOf(std::views::values(inPairs)));
    };
    write("type", "count", _items);
    if (MaxBlockCount)
        write("trigger_type", "trigger_max_count", *MaxBlockCount);
    return node;
}
