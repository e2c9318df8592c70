/*
 * Keeps the drones and portals of a level in two plain lists that are searched from the front.
 * Adding replaces whatever conflicts, so a cell has at most one drone, and no two portals share a
 * source or a destination.
 */
#include "puzzle/level/FacilityData.h"

void FacilityData::SetDroneBlockData(const DroneData& inDrone)
{
    const auto found = std::ranges::find(_droneDatas, inDrone.Index, &DroneData::Index);
    if (found == _droneDatas.end())
        _droneDatas.push_back(inDrone);
    else
        *found = inDrone;
}

const DroneData* FacilityData::GetDroneBlockDataAt(int inIndex) const
{
    const auto found = std::ranges::find(_droneDatas, inIndex, &DroneData::Index);
    // Points into the list, so it is good only until drones are next set or cleared.
    return found == _droneDatas.end() ? nullptr : &*found;
}

int FacilityData::HasDroneDataByType(int inType) const
{
    return int(std::ranges::count(_droneDatas, inType, &DroneData::BlockType));
}

void FacilityData::AddWarpData(const WarpData& inWarp)
{
    // One new portal can push out two old ones: one with its source and another with its
    // destination.
    std::erase_if(_warpDatas, [&](const WarpData& warp) {
        return warp.IsSource(inWarp.SrcIndex, inWarp.SrcDirection) ||
               warp.IsDestination(inWarp.DstIndex, inWarp.DstDirection);
    });
    _warpDatas.push_back(inWarp);
}

namespace {
// Either end counts, and the first match wins. A side can be the source of one portal and the
// destination of another, as adding doesn't compare the two.
auto FindPortal(const std::vector<WarpData>& inWarps, int inIndex, int inDirection)
{
    return std::ranges::find_if(inWarps, [&](const WarpData& warp) {
        return warp.IsSource(inIndex, inDirection) || warp.IsDestination(inIndex, inDirection);
    });
}
} // namespace

bool FacilityData::HasWarpData(int inIndex, int inDirection) const
{
    return FindPortal(_warpDatas, inIndex, inDirection) != _warpDatas.end();
}

// Removes the whole pair, whichever end was named, and one pair per call.
void FacilityData::RemoveWarpData(int inIndex, int inDirection)
{
    const auto found = FindPortal(_warpDatas, inIndex, inDirection);
    if (found != _warpDatas.end())
        _warpDatas.erase(found);
}

// Adds to what is there without clearing it. Going through the setters keeps their rules: of two
// entries that conflict, the later one stays.
void FacilityData::Import(const Json& inNode)
{
    for (const Json& drone : inNode["drone_data"].Items())
        SetDroneBlockData(FromJson<DroneData>(drone));
    for (const Json& warp : inNode["warp_data"].Items())
        AddWarpData(FromJson<WarpData>(warp));
}

Json FacilityData::Export() const
{
    Json node = Json::Object();
    if (HasDroneData())
        node.Set("drone_data", ToJson(_droneDatas));
    if (HasWarpData())
        node.Set("warp_data", ToJson(_warpDatas));
    return node;
}
