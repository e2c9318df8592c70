#include "worldmap/animals/WalkingAnimalManager.h"
#include "base/Random.h"
#include "worldmap/map/MapData.h"
#include "worldmap/town/WorldMapManager.h"

using enum EWalkingAnimalType;

WalkingAnimalManager::WalkingAnimalManager(Ref<SceneObject> inContainer, Ref<SceneObject> inPoolContainer)
    : AnimalManager(inContainer)
{
    LoadObject(DEER, inPoolContainer);
    LoadObject(RACCOON, inPoolContainer);
}

void WalkingAnimalManager::LoadObject(WalkingAnimal::Type inType, Ref<SceneObject> inPoolContainer)
{
    if (inType != UNKNOWN)
        _pools[int(inType)] = inType == DEER
                                  ? WalkingAnimalContainer::Load("Deer1", "DEER", inPoolContainer)
                                  : WalkingAnimalContainer::Load("Raccoon1", "RACCOON", inPoolContainer);
}

void WalkingAnimalManager::AdvanceTime(float inDeltaTime)
{
    if ((_timeSinceLastAppearance += inDeltaTime) <= _idleTime)
        return;
    _timeSinceLastAppearance = 0;
    _idleTime = Random::Float(7, 12);

    const WalkingAnimal::Type type = Random::Float(0, 1) < 0.5f ? DEER : RACCOON;
    const auto& pool = _pools[int(type)];
    if (!pool)
        return Log::Info("No Container....");
    if (pool->ActiveCount() >= ACTIVE_COUNT)
        return;
    const auto animal = pool->CreateObject(type, this, _container);
    const auto position = WorldMapManager::Instance->Map().GetRandomPosition(type);
    if (position != AnimalData::Position{})
        return animal->Show(position);
    Log::Info("can't show animal....NO POSITION DATA!!!!!!!!!!!!");
    animal->Dispose();
}
