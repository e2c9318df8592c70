#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

enum class EFlyingAnimalType { BIRD, BUTTERFLY };

/// A perch on a thing of the town.
class LandingPoint : public MRVBehaviour {
public:
    enum class CanLand { NONE, ALL, BUG, BIRD };
    static constexpr int GLIDING_DISTANCE = 600;
    static CanLand GetLandTypeByFlyingType(EFlyingAnimalType inType);

    Vec2 position() const { return transform().Position().XY(); }
    /// The flight here is only a hop.
    bool isDoNotGlide() const { return distance < GLIDING_DISTANCE; }
    /// It is free again.
    void Reset();

    /// 0 while it isn't registered.
    int id = 0;
    CanLand landType = CanLand::ALL;
    /// Somebody sits here, or is on his way; and from how far.
    bool isTaken = false;
    float distance = 0;

    void Fields(FieldList& f) override;
};

/// Knows the perches of all that stands in the town, and hands out the free ones.
class LandingPointManager {
public:
    static constexpr float BIRD_MAX_FLIGHT_DISTANCE = 3000, BUTTERFLY_MAX_FLIGHT_DISTANCE = 1000;
    using Points = std::vector<Ref<LandingPoint>>;

    void Register(const Points& inPoints);
    void Unregister(const Points& inPoints);
    /// Free or taken, in the order of their coming.
    const Points& GetLandingPoints(EFlyingAnimalType inType);

    /// Takes a free one within the animal's range, but not that of inId; a starting point may lie anywhere.
    /// None when there is none.
    Ref<LandingPoint> RandomLandingPoint(Vec3 inStart, EFlyingAnimalType inType, int inId,
                                         bool isStartingPoint, bool isNearByOrder);
    Ref<LandingPoint> NearbyLandingPoint(Vec3 inStart, EFlyingAnimalType inType, int inId)
    {
        return RandomLandingPoint(inStart, inType, inId, false, true);
    }

private:
    Points _allLandingPoints;
    /// By type; dropped when perches come or go.
    std::array<std::optional<Points>, 2> _byType;
    int _registeredIds = 0;
};
