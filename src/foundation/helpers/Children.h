#pragma once
#include "base/Log.h"
#include "engine/SceneObject.h"

namespace MRVExtension {
/// What lies at a path below an object: its T component, its transform, or the object itself. The empty path
/// is the object. None when nothing lies there; a component that is missing there is reported.
template <class T> Ref<T> Get(const SceneObject& inObject, std::string_view inChildPath)
{
    const auto child = inObject.Find(inChildPath);
    if constexpr (std::is_same_v<T, SceneObject>) {
        return child;
    } else if constexpr (std::is_same_v<T, Transform>) {
        return child ? &child->transform() : nullptr;
    } else {
        const auto component = child ? child->GetComponent<T>() : nullptr;
        if (child && !component)
            Log::Warning("Component 할당 실패");
        return component;
    }
}
template <class T> Ref<T> Get(const Component& inBehaviour, std::string_view inChildPath)
{
    return Get<T>(inBehaviour.sceneObject(), inChildPath);
}
template <class T> Ref<T> Get(const Transform& inTransform, std::string_view inChildPath)
{
    return Get<T>(inTransform.sceneObject(), inChildPath);
}
} // namespace MRVExtension

namespace ExtensionMethod {
/// The first of that name, of the component's object and all below it.
Ref<SceneObject> GetChildWith(const Component& inComponent, std::string_view inName);
/// The names that hold inName, of the component's object and all below it, each once. With inIsOmmitPrefix
/// without inName itself: "ItemA" gives "A".
std::vector<std::string> GetChildNames(const Component& inComponent, std::string_view inName,
                                       bool inIsOmmitPrefix);
} // namespace ExtensionMethod
