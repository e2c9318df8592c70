#include "worldmap/animals/FlyingAnimalManager.h"
#include "app/services/ESystem.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "worldmap/town/WorldMapManager.h"

using enum EFlyingAnimalType;

FlyingAnimalManager::FlyingAnimalManager(Ref<SceneObject> inContainer, Ref<SceneObject> inPoolContainer)
    : AnimalManager(inContainer)
{
    if (const auto count = Services.SystemValue(ESystem::MAX_BIRD_COUNT_WORLDMAP))
        BIRD_COUNT = ExtensionMethod::IntValue(*count);
    if (const auto count = Services.SystemValue(ESystem::MAX_BUTTERFLY_COUNT_WORLDMAP))
        BUTTERFLY_COUNT = ExtensionMethod::IntValue(*count);
    LoadObject(BIRD, BIRD_COUNT, inPoolContainer);
    LoadObject(BUTTERFLY, BUTTERFLY_COUNT, inPoolContainer);
}

void FlyingAnimalManager::LoadObject(FlyingAnimal::Type inType, int inCount, Ref<SceneObject> inPoolContainer)
{
    if (inCount <= 0)
        return;
    auto& pool = _pools[int(inType)];
    pool = inType == BIRD ? FlyingAnimalContainer::Load("Bird1", "BIRD", inPoolContainer)
                          : FlyingAnimalContainer::Load("Butterfly1", "BUTTERFLY", inPoolContainer);
    // One perch stays free, or nobody could ever fly.
    const int perches = int(WorldMapManager::Instance->landingPointManager().GetLandingPoints(inType).size());
    for (int i = 0; pool && i < std::min(inCount, perches - 1); ++i)
        pool->CreateObject(inType, this, _container);
}

void FlyingAnimalManager::AdvanceTime(float inDeltaTime)
{
    for (const auto& pool : _pools)
        if (pool)
            pool->AdvanceTime(inDeltaTime);
}
