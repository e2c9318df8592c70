#pragma once
#include "base/Fields.h"
#include "base/Methods.h"
#include "engine/Routine.h"

class SceneObject;
class Transform;

/// One ability of a scene object. Derived classes override the hooks they need, list their fields for
/// templates and copies, and are made known by name with `COMPONENT(ClassName);` in their source file.
///
/// The hooks, in the order of a life: OnCreate inside the call that makes the object, or at the first
/// activation of one that is made inactive; OnShow at each activation, also through a parent; OnStart once,
/// before the first update; OnUpdate and OnLateUpdate once a frame while active and enabled; OnHide at each
/// deactivation and before the end; OnDestroy.
class Component : public Tracked {
public:
    SceneObject& sceneObject() const { return *_object; }
    Transform& transform() const { return *_transform; }
    const std::string& Name() const;

    /// Switches the updates (and the drawing of renderers) off and on, without hooks.
    void SetEnabled(bool inEnabled) { _isEnabled = inEnabled; }
    bool IsEnabled() const { return _isEnabled; }
    /// Enabled, and the object and all its parents are active.
    bool IsActiveAndEnabled() const { return _isEnabled && _isShown; }

    template <class T> Ref<T> GetComponent() const;
    template <class T> Ref<T> AddComponent() const;
    template <class T> Ref<T> GetOrAddComponent() const;

    /// Runs the step to its first wait. An inactive object starts none. A name lets others stop it by that
    /// name.
    RoutineHandle StartRoutine(Routine inRoutine, std::string_view inName = {});
    void StopRoutine(std::string_view inName);
    void StopAllRoutines();

    /// Takes this component away at the end of the frame; DestroyNow does it inside the call.
    void Destroy();
    void DestroyNow();

    virtual void Fields(FieldList&) {}
    virtual void Methods(MethodList&) {}
    /// One of the methods listed above, by name, to be called with a text. Empty when there is none.
    Callback<std::string_view> Method(std::string_view inName)
    {
        MethodList list(*this, inName);
        Methods(list);
        return list.Found();
    }

protected:
    virtual void OnCreate() {}
    virtual void OnShow() {}
    virtual void OnStart() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnHide() {}
    virtual void OnDestroy() {}

    /// The app came to the front or went to the background.
    virtual void OnFocus(bool /*inHasFocus*/) {}
    virtual void OnPause(bool /*inIsPaused*/) {}
    virtual void OnQuit() {}

private:
    friend class SceneObject;
    friend class Hooks;
    friend class RoutineRun;
    friend class ComponentType;

    SceneObject* _object = nullptr;
    Transform* _transform = nullptr;
    const class ComponentType* _type = nullptr;
    RoutineRun* _firstRun = nullptr;
    bool _isEnabled = true;
    bool _isCreated = false;
    bool _isShown = false;
    bool _isStarted = false;
    bool _isLeaving = false;
};

/// What the engine knows of a component class: its name, how to make one, and which frame hooks it has.
class ComponentType {
public:
    enum EHook { START, UPDATE, LATE_UPDATE, FOCUS, PAUSE, QUIT, HOOK_COUNT };

    template <class T> static const ComponentType& Of();
    /// None when no class of that name was made known.
    static const ComponentType* Find(std::string_view inName);

    const std::string& Name() const { return _name; }
    std::unique_ptr<Component> Make() const { return _make(); }
    bool Has(EHook inHook) const { return _hooks[inHook]; }
    /// Whether the component is of this class or of one derived from it.
    bool IsTypeOf(const Component& inComponent) const { return _isTypeOf(inComponent); }

private:
    template <class T> friend struct ComponentRegistration;
    void MakeKnown() const;

    std::string _name;
    bool (*_isTypeOf)(const Component&);
    std::unique_ptr<Component> (*_make)();
    bool _hooks[HOOK_COUNT];
};

template <class T> const ComponentType& ComponentType::Of()
{
    // A method that T inherits unchanged still has the base's type, so classes without a hook cost nothing.
    struct Hooked : T {
        static void List(bool* outHooks)
        {
            using Plain = void (Component::*)();
            using Flagged = void (Component::*)(bool);
            outHooks[START] = !std::is_same_v<decltype(&Hooked::OnStart), Plain>;
            outHooks[UPDATE] = !std::is_same_v<decltype(&Hooked::OnUpdate), Plain>;
            outHooks[LATE_UPDATE] = !std::is_same_v<decltype(&Hooked::OnLateUpdate), Plain>;
            outHooks[FOCUS] = !std::is_same_v<decltype(&Hooked::OnFocus), Flagged>;
            outHooks[PAUSE] = !std::is_same_v<decltype(&Hooked::OnPause), Flagged>;
            outHooks[QUIT] = !std::is_same_v<decltype(&Hooked::OnQuit), Plain>;
        }
    };
    static const ComponentType TYPE = [] {
        ComponentType type;
        type._name = TypeName<T>();
        type._isTypeOf = [](const Component& inComponent) {
            return dynamic_cast<const T*>(&inComponent) != nullptr;
        };
        type._make = []() -> std::unique_ptr<Component> {
            if constexpr (std::is_abstract_v<T>)
                return nullptr;
            else
                return std::make_unique<T>();
        };
        Hooked::List(type._hooks);
        return type;
    }();
    return TYPE;
}

template <class T> struct ComponentRegistration {
    ComponentRegistration() { ComponentType::Of<T>().MakeKnown(); }
};
/// Lets templates, and look-ups by name, know a component class.
#define COMPONENT(ClassName) static const ComponentRegistration<ClassName> REGISTERED_##ClassName
