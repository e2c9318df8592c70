#pragma once
#include "engine/SceneObject.h"

/// The base of the game's own scene objects: blocks and tiles, the driver of a stage, the world map's people.
/// Those that hear buttons, input fields or toggles are a `ButtonListener` and so on as well.
class MRVBehaviour : public Component {
public:
    /// The object's component of the type, or none. Asking again costs next to nothing.
    template <class T> Ref<T> GetComponent() const;
    /// None when there is none, and when no class has that name.
    Ref<Component> GetComponent(std::string_view inTypeName) const
    {
        return sceneObject().GetComponent(inTypeName);
    }
    /// Gives the T that was asked for here before, if it still lives, and else adds one, whatever the object
    /// carries already.
    template <class T> Ref<T> AddComponent();
    template <class T> void RemoveComponent();

private:
    struct Known {
        const std::type_info* type;
        Ref<Component> component;
    };
    Ref<Component>& KnownOf(const std::type_info& inType) const
    {
        for (Known& known : _known)
            if (*known.type == inType)
                return known.component;
        return _known.emplace_back(&inType).component;
    }

    mutable std::vector<Known> _known;
};

template <class T> Ref<T> MRVBehaviour::GetComponent() const
{
    if constexpr (std::derived_from<T, Component>) {
        auto& known = KnownOf(typeid(T));
        if (!known)
            known = Component::GetComponent<T>();
        return static_cast<T*>(known.Get());
    } else {
        return Component::GetComponent<T>();
    }
}

template <class T> Ref<T> MRVBehaviour::AddComponent()
{
    if (const auto& known = KnownOf(typeid(T)))
        return static_cast<T*>(known.Get());
    const Ref<T> added = Component::AddComponent<T>();
    // What is remembered is the object's first T.
    GetComponent<T>();
    return added;
}

template <class T> void MRVBehaviour::RemoveComponent()
{
    if (const auto component = GetComponent<T>())
        component->Destroy();
    KnownOf(typeid(T)) = nullptr;
}
