/*
 * Looks up scene objects by name and remembers what it found.
 */
#include "foundation/lifetimes/SceneObjectManager.h"
#include "engine/Scenes.h"

SceneObjectManager& SceneObjectManager::it()
{
    static SceneObjectManager manager;
    return manager;
}

Ref<SceneObject> SceneObjectManager::GetObject(const std::string& inName)
{
    // A name without an object leaves an empty entry, so the next call searches again.
    auto& object = _dic[inName];
    if (!object)
        object = Scenes::FindObject(inName);
    return object;
}
