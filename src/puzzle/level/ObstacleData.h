#pragma once
#include "base/Fields.h"
#include "base/Maybe.h"
#include "puzzle/cells/EBoardObjectType.h"

/// A wall between two neighbouring cells; it has no direction.
struct NormalStickData {
    int LhsIndex = 0;
    int RhsIndex = 0;
    int Type = EObstacleType::DEFAULT_STICK;

    bool IsOn(int lhs, int rhs) const
    {
        return (LhsIndex == lhs && RhsIndex == rhs) || (LhsIndex == rhs && RhsIndex == lhs);
    }
    void Fields(FieldList& f) { f("inLhs", LhsIndex)("inRhs", RhsIndex)("type", Type); }
};

/// Which sides of a cell have a wall.
struct StickInfo {
    bool top = false, right = false, left = false, bottom = false;
};

/// Walls between cells, and pretzels on them.
class ObstacleData {
public:
    /// Cell to kind.
    Maybe<OrderedMap<int, int>> LightObstacles;
    std::vector<NormalStickData> StickDatas;

    /// Kinds other than pretzels are not kept.
    void AddObstacle(int inIndex, int inType);
    void AddLightObstacle(int inIndex, int inType) { LightObstacles.Edit()[inIndex] = inType; }
    void RemoveObstacle(int inIndex);

    /// Also where there is one already.
    void AddStickData(const NormalStickData& inStick) { StickDatas.push_back(inStick); }
    void AddStickData(int lhs, int rhs, int inType) { AddStickData({lhs, rhs, inType}); }
    bool HasStickData() const { return !StickDatas.empty(); }
    bool HasStickDataAt(int lhs, int rhs) const;
    /// Whether walls bar the step between two cells. A diagonal step is barred when both ways around the
    /// corner are.
    bool HasStickDataBetween(int lhs, int rhs) const;
    void RemoveStickData(int lhs, int rhs);

    void Clear();

    void Import(const Json& inNode);
    Json Export() const;
};

/// Cells that do something when a block arrives.
class TriggerData {
public:
    /// Cell to kind.
    Maybe<OrderedMap<int, int>> TriggerTypes;

    /// EMPTY removes the trigger.
    void SetTriggerType(int inIndex, int inType);

    void Clear();

    void Import(const Json& inNode);
    Json Export() const;
};
