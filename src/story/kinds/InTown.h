#pragma once
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/characters/CharacterManager.h"
#include "worldmap/objects/WorldObject.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/town/WorldMapManager.h"

/// Where events play. Without a town each of these throws.
namespace InTown {
inline WorldObjectManager& Objects()
{
    return *WorldMapManager::Instance->ObjectManager();
}
inline WorldCameraController& Camera()
{
    return *WorldCameraController::Instance();
}
/// None for who isn't there.
inline Ref<CharacterObject> Actor(const std::string& inId)
{
    return WorldMapManager::Instance->CharacterManager()->GetCharacter(inId);
}
} // namespace InTown

/// What a character does while he speaks, and after that. It never holds a scene up.
struct Gesture {
    void Parse(const class EventParameters& p);
    void Play(Ref<CharacterObject> inActor) const;

    std::string animationName, destinationAnimationName;
    int loopCount = -1;
    ECharacterDirection direction = ECharacterDirection::NONE;
};
