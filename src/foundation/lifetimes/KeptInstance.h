#pragma once
#include "engine/Scenes.h"

/// The one T there is: that of the loaded scenes, or else a new one on an object of the given name that is
/// kept across scenes.
template <class T> T& KeptInstance(std::string_view inName)
{
    static Ref<T> instance;
    if (!instance)
        instance = Scenes::FindComponent<T>();
    if (!instance) {
        SceneObject& object = SceneObject::Create(inName);
        object.KeepAcrossScenes();
        instance = object.AddComponent<T>();
    }
    return *instance;
}
