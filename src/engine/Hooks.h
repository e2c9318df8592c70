#pragma once
#include "engine/Component.h"

/// Calls the frame and app hooks of all components, in the order in which those were created, and keeps what
/// was destroyed until the end of the frame, so that a hook may destroy its own object.
class Hooks {
public:
    static void Add(Component& inComponent);
    /// A component whose object became active for the first time; OnStart follows before its first update.
    static void AwaitStart(Component& inComponent);

    static void Start();
    static void Update(ComponentType::EHook inHook);
    static void Focus(bool inHasFocus);
    static void Pause(bool inIsPaused);
    static void Quit();

    static void Bury(std::unique_ptr<SceneObject> inObject);
    static void Bury(std::unique_ptr<Component> inComponent);
    static void EmptyGraves();

private:
    template <class F> static void Tell(ComponentType::EHook inHook, F inCall);
};
