#pragma once
#include "worldmap/map/MapRecords.h"

/// What the map file says of one thing that is placed on it.
struct BaseMapObjectData {
    /// Whom an idle scene at this object is for.
    enum class ECharacterType { NONE, PC, NPC };
    /// What a tap does while the object plays that animation.
    struct BaseMapObjectDataScript {
        std::string AnimationName, ScriptName, PopupName;
        ECharacterType CharacterType = ECharacterType::NONE;
    };
    static constexpr const char* POSTFIX_SD = "_SD";

    BaseMapObjectData() = default;
    explicit BaseMapObjectData(const Json& inEntry);

    /// Of its body in the bundle "world_object".
    std::string ResourceName() const;
    /// `Edge` where it lies in the world, with no side negative.
    Rect WorldRect() const;

    /// For structures and carpets, the id of their row.
    std::string Name, AssetbundleName;
    TileIndexer Index;
    /// It is sorted as if it stood so many cells further, and drawn where it stands.
    TileIndexer DepthIndex;
    /// From its cell to its body, and from there to the bubble of its mission.
    Vec2 DetailPosition;
    Vec3 MissionUIPosition;
    /// The cell to which somebody walks who goes to it.
    Vec2 DestPosition;
    bool Interactable = false;
    /// By animation, the cells that it blocks, counted from its own.
    NamedCells Areas;
    bool IsIgnoreLandingPoint = false;
    /// The box around its body.
    Rect Edge;
    int LoadingPriority = 0;
    /// By animation.
    OrderedMap<std::string, BaseMapObjectDataScript> ScriptData;

private:
    std::string _resourceName;
};

template <> struct EnumNames<BaseMapObjectData::ECharacterType> {
    using enum BaseMapObjectData::ECharacterType;
    static constexpr std::pair<std::string_view, BaseMapObjectData::ECharacterType> NAMES[] = {
        {"NONE", NONE}, {"PC", PC}, {"NPC", NPC}};
};

// The class only tells which list of the map an entry came from.
struct StructureData : BaseMapObjectData {
    using BaseMapObjectData::BaseMapObjectData;
};
struct CarpetData : BaseMapObjectData {
    using BaseMapObjectData::BaseMapObjectData;
};
struct EnvStructureData : BaseMapObjectData {
    using BaseMapObjectData::BaseMapObjectData;
};
struct EnvCarpetData : BaseMapObjectData {
    using BaseMapObjectData::BaseMapObjectData;
};

/// Rectangles that only touch don't overlap.
inline bool Overlap(const Rect& inA, const Rect& inB)
{
    return inA.x + inA.width > inB.x && inB.x + inB.width > inA.x && inA.y + inA.height > inB.y &&
           inB.y + inB.height > inA.y;
}
