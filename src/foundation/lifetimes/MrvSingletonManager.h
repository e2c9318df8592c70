#pragma once
#include "engine/SceneObject.h"

/// Keeps one object of each type that is asked for. A component lies on an object of its own that is kept
/// across scenes; anything else has to be a `Tracked` that needs nothing to be made.
///
/// Who destroys such an object himself also takes it out of here: until then `Get` gives none.
template <class Registry> class SingletonRegistry {
public:
    template <class T> static Ref<T> Get();
    template <class T> static void Remove();
    /// What the return to the title does.
    static void RemoveAll();

private:
    struct Entry {
        const std::type_info* type;
        Ref<Tracked> object;
        /// Where the component lies, or the object itself.
        Ref<SceneObject> carrier;
        std::unique_ptr<Tracked> owned;
    };
    static void End(const Entry& inEntry)
    {
        if (inEntry.carrier)
            inEntry.carrier->Destroy();
    }
    static auto Find(const std::type_info& inType)
    {
        return std::find_if(ENTRIES.begin(), ENTRIES.end(),
                            [&](const Entry& inEntry) { return *inEntry.type == inType; });
    }

    static inline std::vector<Entry> ENTRIES;
};

class MrvSingletonManager : public SingletonRegistry<MrvSingletonManager> {
public:
    static constexpr std::string_view NAME_PREFIX = "[SINGLETON]";
};

namespace MRVFramework {
class SingletonController : public SingletonRegistry<SingletonController> {
public:
    static constexpr std::string_view NAME_PREFIX = "(Singleton)";
};
} // namespace MRVFramework

template <class Registry> template <class T> Ref<T> SingletonRegistry<Registry>::Get()
{
    if (const auto known = Find(typeid(T)); known != ENTRIES.end())
        return known->object.template As<T>();
    T* made;
    if constexpr (std::derived_from<T, Component>) {
        // Without its namespace.
        const std::string_view type = TypeName<T>();
        SceneObject& carrier = SceneObject::Create(std::string(Registry::NAME_PREFIX) +
                                                   std::string(type.substr(type.rfind(':') + 1)));
        carrier.KeepAcrossScenes();
        made = &carrier.AddComponent<T>();
        ENTRIES.push_back({&typeid(T), made, carrier, nullptr});
    } else {
        auto owned = std::make_unique<T>();
        made = owned.get();
        ENTRIES.push_back({&typeid(T), made, nullptr, std::move(owned)});
    }
    return made;
}

template <class Registry> template <class T> void SingletonRegistry<Registry>::Remove()
{
    const auto known = Find(typeid(T));
    if (known == ENTRIES.end())
        return;
    const Entry entry = std::move(*known);
    ENTRIES.erase(known);
    End(entry);
}

template <class Registry> void SingletonRegistry<Registry>::RemoveAll()
{
    const auto entries = std::exchange(ENTRIES, {});
    std::for_each(entries.begin(), entries.end(), End);
}
