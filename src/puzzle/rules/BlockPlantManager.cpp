#include "puzzle/rules/BlockPlantManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/level/StageData.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/GravityManager.h"
#include "puzzle/rules/LiveBoard.h"

BlockPlantManager& BlockPlantManager::It()
{
    static BlockPlantManager manager;
    return manager;
}

void BlockPlantManager::Init()
{
    Clear();
    for (const auto& [index, datas] : *StageDataManager::It().StageData.BlockPlantData)
        for (const BlockPlantData& data : datas)
            _plants[index].push_back({data.Gravity, data.List});
}

void BlockPlantManager::Clear()
{
    _plants.clear();
    _maxBlockController.Clear();
}

int BlockPlantManager::GetExternalDefaultGravity(int inPlantIndex)
{
    constexpr int INWARDS[] = {EDirection::NONE, EDirection::BOTTOM, EDirection::LEFT, EDirection::TOP,
                               EDirection::RIGHT};
    const size_t side = inPlantIndex / IndexUtil::PLANT_INDEX_DELTA;
    return side < std::size(INWARDS) ? INWARDS[side] : EDirection::NONE;
}

bool BlockPlantManager::HasOnlyInternalPlants() const
{
    return !_plants.empty() &&
           std::ranges::none_of(_plants, [](const auto& plant) { return IsExternalPlantIndex(plant.first); });
}

int BlockPlantManager::GetGravityDirectionAt(int inIndex) const
{
    const auto* plants = _plants.Find(inIndex);
    return plants ? plants->front().direction : EDirection::NONE;
}

int BlockPlantManager::GetNextPositionByPlant(int inIndex) const
{
    if (!HasBlockPlantAt(inIndex))
        return -1;
    if (IsExternalPlantIndex(inIndex))
        return inIndex % IndexUtil::PLANT_INDEX_DELTA;
    return IndexUtil::GetIndexByDirection(inIndex, GetGravityDirectionAt(inIndex));
}

bool BlockPlantManager::CanSlideTo(int inFrom, int inTo) const
{
    if (!BoardTileManager::It().IsBlockPlaceablePosition(inTo))
        return false;
    if (BoardTileManager::It().IsBlockPlaceablePosition(inFrom))
        return true;
    const auto* plants = _plants.Find(inFrom);
    if (!plants || IsExternalPlantIndex(inFrom))
        return plants && inTo == GetNextPositionByPlant(inFrom);
    return std::ranges::any_of(*plants, [&](const BlockPlant& plant) {
        return inTo == IndexUtil::GetIndexByDirection(inFrom, plant.direction);
    });
}

int BlockPlantManager::GetPlantIndexByGravity(int inIndex) const
{
    const int upstream =
        IndexUtil::GetPlantIndexByDirection(inIndex, GravityManager::It().GetGravityAt(inIndex));
    return IsBlockPlantPosition(upstream) ? upstream : -1;
}

bool BlockPlantManager::IsCradleIndex(int inIndex) const
{
    return IsCell(inIndex) && !HasBlockPlantAt(inIndex) && GetPlantIndexByGravity(inIndex) != -1;
}

int BlockPlantManager::BlockPlant::GetNextType()
{
    return types.empty() ? EBlockType::RANDOM : types[step++ % types.size()];
}

int BlockPlantManager::GetNewBlockTypeAtPlant(int inPlantIndex, int inIndex)
{
    const int direction = IsExternalPlantIndex(inPlantIndex)
                              ? GetExternalDefaultGravity(inPlantIndex)
                              : EDirectionUtil::GetDirectionAToB(inPlantIndex, inIndex);
    if (auto* plants = _plants.Find(inPlantIndex))
        for (BlockPlant& plant : *plants)
            if (plant.direction == direction)
                return plant.GetNextType();
    return EBlockType::RANDOM;
}

int BlockPlantManager::ChooseRandomBlockType(int inPlantIndex)
{
    if (const auto bear = LiveBoard::It().TakeDueTriggerBlock(inPlantIndex))
        return *bear;
    return _maxBlockController.GetBlockType();
}

int BlockPlantManager::TakeBlockType(int inPlantIndex, int inIndex)
{
    const int type = GetNewBlockTypeAtPlant(inPlantIndex, inIndex);
    return type == EBlockType::RANDOM ? ChooseRandomBlockType(inPlantIndex) : type;
}

Vec3 BlockPlantManager::GetPlantLocalPosition(int inIndex)
{
    return IsCell(inIndex) || IsExternalPlantIndex(inIndex)
               ? Coordinate::ToBlockPositionIncludingPlant(inIndex)
               : Vec2();
}

void BlockPlantManager::FillEmptyTile()
{
    LiveBoard& board = LiveBoard::It();
    for (const auto& [plantIndex, plants] : _plants) {
        const int index = GetNextPositionByPlant(plantIndex);
        if (!BoardTileManager::It().IsBlockPlaceablePosition(index) || board.GetBlockAtOrMovingTo(index))
            continue;
        if (!board.SpawnBlock(plantIndex, TakeBlockType(plantIndex, index), index))
            return;
    }
}
