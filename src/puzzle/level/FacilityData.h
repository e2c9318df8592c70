#pragma once
#include "base/Fields.h"

/// A drone: collects so many blocks of a colour, flies to a cell and puts a block down there.
struct DroneData {
    int Index = -1;
    int BlockType = 0;
    int BlockCount = 0;
    int DropIndex = 0;
    int DropBlockType = 0;
    /// Its place in the queue of the drones that collect the same colour.
    int Order = -1;

    void InitCollectingBlockData(int inType, int inCount) { BlockType = inType, BlockCount = inCount; }
    void InitDropBlockData(int inIndex, int inType) { DropIndex = inIndex, DropBlockType = inType; }

    void Fields(FieldList& f)
    {
        f("index", Index)("block_type", BlockType)("block_count", BlockCount)("drop_index", DropIndex)(
            "drop_block_type", DropBlockType)("order", Order);
    }
};

/// A pair of portals. Blocks that leave the source cell through its side come out at the destination, which
/// lies outside the board or on a cell without ground, and go on in its direction. Sides are of
/// `EDirection4`.
struct WarpData {
    int SrcIndex = 0;
    int DstIndex = 0;
    int SrcDirection = 0;
    int DstDirection = 0;

    bool IsSource(int inIndex, int inDirection) const
    {
        return SrcIndex == inIndex && SrcDirection == inDirection;
    }
    bool IsDestination(int inIndex, int inDirection) const
    {
        return DstIndex == inIndex && DstDirection == inDirection;
    }
    void Fields(FieldList& f)
    {
        f("srcIndex", SrcIndex)("dstIndex", DstIndex)("srcDirection", SrcDirection)("dstDirection",
                                                                                    DstDirection);
    }
};

class FacilityData {
public:
    const std::vector<DroneData>& DroneDatas() const { return _droneDatas; }
    const std::vector<WarpData>& WarpDatas() const { return _warpDatas; }
    bool HasDroneData() const { return !_droneDatas.empty(); }
    bool HasWarpData() const { return !_warpDatas.empty(); }

    /// In place of the drone on the same cell, if there is one.
    void SetDroneBlockData(const DroneData& inDrone);
    /// nullptr when there is none.
    const DroneData* GetDroneBlockDataAt(int inIndex) const;
    /// How many drones collect that colour.
    int HasDroneDataByType(int inType) const;

    /// In place of those that share its source or its destination.
    void AddWarpData(const WarpData& inWarp);
    /// Whether a portal stands at that side of that cell.
    bool HasWarpData(int inIndex, int inDirection) const;
    void RemoveWarpData(int inIndex, int inDirection);
    void Clear() { *this = {}; }

    void Import(const Json& inNode);
    Json Export() const;

private:
    std::vector<DroneData> _droneDatas;
    std::vector<WarpData> _warpDatas;
};
