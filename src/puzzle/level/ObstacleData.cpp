/*
 * Keeps walls as a list of cell pairs, and pretzels and triggers as maps from cell to kind, and
 * answers whether walls bar a step. The maps are optional: Import makes one as soon as its key is
 * there, even with nothing in it, and Export then writes the key again. Reading goes through
 * AddObstacle and SetTriggerType, so their rules for what is kept apply to a level's file as well.
 */
#include "puzzle/level/ObstacleData.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/level/CellsToJson.h"

void ObstacleData::AddObstacle(int inIndex, int inType)
{
    if (EObstacleTypeUtil::IsLightObstacle(inType))
        AddLightObstacle(inIndex, inType);
}

void ObstacleData::RemoveObstacle(int inIndex)
{
    if (LightObstacles)
        LightObstacles.Edit().Remove(inIndex);
}

bool ObstacleData::HasStickDataAt(int lhs, int rhs) const
{
    return std::ranges::any_of(StickDatas, [&](const auto& stick) { return stick.IsOn(lhs, rhs); });
}

bool ObstacleData::HasStickDataBetween(int lhs, int rhs) const
{
    if (HasStickDataAt(lhs, rhs))
        return true;
    const auto [leftRow, leftColumn] = Coordinate::To2DIndex(lhs);
    const auto [rightRow, rightColumn] = Coordinate::To2DIndex(rhs);
    // Only a diagonal step goes on from here. For side neighbours the wall between them was the
    // whole answer, and cells further apart are never barred.
    if (std::abs(leftRow - rightRow) != 1 || std::abs(leftColumn - rightColumn) != 1)
        return false;
    // From row 2, column 3 to row 3, column 4 the ways lead over row 2, column 4 and over row 3,
    // column 3. A wall on either leg closes a way, so one wall on each way is enough to bar the
    // step.
    const auto isBarredThrough = [&](int inCorner) {
        return HasStickDataAt(lhs, inCorner) || HasStickDataAt(inCorner, rhs);
    };
    return isBarredThrough(Coordinate::ToIdxNumber(rightColumn, leftRow)) &&
           isBarredThrough(Coordinate::ToIdxNumber(leftColumn, rightRow));
}

void ObstacleData::RemoveStickData(int lhs, int rhs)
{
    // Takes out one wall, in whichever order its cells are given. A second one between the same
    // cells stays, so HasStickDataAt may still be true afterwards.
    const auto found =
        std::ranges::find_if(StickDatas, [&](const auto& stick) { return stick.IsOn(lhs, rhs); });
    if (found != StickDatas.end())
        StickDatas.erase(found);
}

void ObstacleData::Clear()
{
    StickDatas.clear();
    LightObstacles.Clear();
}

void ObstacleData::Import(const Json& inNode)
{
    FromJson(inNode["stick_data"], StickDatas);
    if (inNode.Has("light_obstacles"))
        LightObstacles.Edit();
    for (const Json& obstacle : inNode["light_obstacles"].Items())
        AddObstacle(obstacle["index"].Int(), obstacle["type"].Int());
}

Json ObstacleData::Export() const
{
    Json node = Json::Object();
    if (HasStickData())
        node.Set("stick_data", ToJson(StickDatas));
    if (LightObstacles)
        node.Set("light_obstacles", CellsToJson(*LightObstacles, "type"));
    return node;
}

void TriggerData::SetTriggerType(int inIndex, int inType)
{
    if (inType == ETriggerType::EMPTY)
        TriggerTypes.Edit().Remove(inIndex);
    else
        TriggerTypes.Edit()[inIndex] = inType;
}

void TriggerData::Clear()
{
    TriggerTypes.Clear();
}

void TriggerData::Import(const Json& inNode)
{
    if (inNode.Has("trigger_type"))
        TriggerTypes.Edit();
    // An entry of kind EMPTY leaves no trigger, and of two entries for one cell the later wins.
    for (const Json& trigger : inNode["trigger_type"].Items())
        SetTriggerType(trigger["index"].Int(), trigger["type"].Int());
}

Json TriggerData::Export() const
{
    return TriggerTypes ? Json::Object().Set("trigger_type", CellsToJson(*TriggerTypes, "type"))
                        : Json::Object();
}
