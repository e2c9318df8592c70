#include "worldmap/animals/LandingPoint.h"
#include "base/Random.h"

COMPONENT(LandingPoint);

using CanLand = LandingPoint::CanLand;

template <> struct EnumNames<CanLand> {
    static constexpr std::pair<std::string_view, CanLand> NAMES[] = {
        {"none", CanLand::NONE}, {"all", CanLand::ALL}, {"bug", CanLand::BUG}, {"bird", CanLand::BIRD}};
};

void LandingPoint::Fields(FieldList& f)
{
    f("landType", landType);
}

CanLand LandingPoint::GetLandTypeByFlyingType(EFlyingAnimalType inType)
{
    return inType == EFlyingAnimalType::BIRD ? CanLand::BIRD : CanLand::BUG;
}

void LandingPoint::Reset()
{
    isTaken = false;
    distance = 0;
}

void LandingPointManager::Register(const Points& inPoints)
{
    for (const auto& point : inPoints)
        if (point->id == 0) {
            point->id = ++_registeredIds;
            _allLandingPoints.push_back(point);
            _byType = {};
        }
}

void LandingPointManager::Unregister(const Points& inPoints)
{
    for (const auto& point : inPoints)
        if (point && std::erase(_allLandingPoints, point)) {
            point->id = 0;
            _byType = {};
        }
}

const LandingPointManager::Points& LandingPointManager::GetLandingPoints(EFlyingAnimalType inType)
{
    auto& points = _byType[int(inType)];
    if (!points) {
        points.emplace();
        for (const auto& point : _allLandingPoints)
            if (point && (point->landType == CanLand::ALL ||
                          point->landType == LandingPoint::GetLandTypeByFlyingType(inType)))
                points->push_back(point);
    }
    return *points;
}

Ref<LandingPoint> LandingPointManager::RandomLandingPoint(Vec3 inStart, EFlyingAnimalType inType, int inId,
                                                          bool isStartingPoint, bool isNearByOrder)
{
    const float range =
        inType == EFlyingAnimalType::BIRD ? BIRD_MAX_FLIGHT_DISTANCE : BUTTERFLY_MAX_FLIGHT_DISTANCE;
    const auto distanceOf = [=](const LandingPoint& inPoint) {
        return (inPoint.position() - inStart.XY()).Length();
    };
    Ref<LandingPoint> best;
    float bestRank = INFINITY;
    for (const auto& point : GetLandingPoints(inType)) {
        if (!point || point->isTaken || point->id == inId || (!isStartingPoint && distanceOf(*point) > range))
            continue;
        if (const float rank = isNearByOrder ? distanceOf(*point) : Random::Int(0, 10000); rank < bestRank) {
            best = point;
            bestRank = rank;
        }
    }
    if (best) {
        best->distance = distanceOf(*best);
        best->isTaken = true;
    }
    return best;
}
