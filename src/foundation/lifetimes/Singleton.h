#pragma once
#include "base/Log.h"
#include "engine/Scenes.h"

/// The base of a component that there is once: `class TimeEventManager : public Singleton<TimeEventManager>`.
/// Derived classes that override one of its hooks call it.
template <class T> class Singleton : public Component {
public:
    /// The one of the loaded scenes, or else a new one that is kept across scenes. None from the moment the
    /// one is destroyed until somebody makes another.
    static Ref<T> Instance();

protected:
    void OnCreate() override { IS_GONE = false; }
    void OnDestroy() override
    {
        IS_GONE = true;
        INSTANCE = nullptr;
    }

private:
    static inline Ref<T> INSTANCE;
    static inline bool IS_GONE = false;
};

template <class T> Ref<T> Singleton<T>::Instance()
{
    if (IS_GONE || INSTANCE)
        return INSTANCE;
    const auto found = Scenes::FindComponents<T>();
    if (found.size() > 1)
        Log::Error("[Singleton] Something went really wrong  - there should never be more than 1 singleton! "
                   "Reopening the scene might fix it.");
    if (!found.empty()) {
        INSTANCE = found.front();
        if (found.size() == 1)
            Log::Info("[Singleton] Using instance already created: " + INSTANCE->Name());
        return INSTANCE;
    }
    SceneObject& object = SceneObject::Create("(singleton) " + TypeName<T>());
    object.KeepAcrossScenes();
    INSTANCE = object.AddComponent<T>();
    Log::Info(Text::Format("[Singleton] {0} was needed, so '{1}' was created", TypeName<T>(), object.Name()));
    return INSTANCE;
}
