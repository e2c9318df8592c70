#include "engine/Hooks.h"
#include "engine/FrameLoop.h"
#include "engine/SceneObject.h"

namespace {
// Raw pointers are safe here: EmptyGraves takes the dead out before their memory goes.
struct State {
    std::vector<Component*> lists[ComponentType::HOOK_COUNT];
    std::vector<Component*> awaitingStart;
    std::vector<std::unique_ptr<SceneObject>> objects;
    std::vector<std::unique_ptr<Component>> components;
};
// Never taken down: objects may still die while the process ends.
State& STATE = *new State;

bool IsDead(const Component* inComponent)
{
    return !Tracked::IsAlive(inComponent->Life());
}
} // namespace

void Hooks::Add(Component& inComponent)
{
    for (int hook = ComponentType::UPDATE; hook < ComponentType::HOOK_COUNT; ++hook)
        if (inComponent._type->Has(ComponentType::EHook(hook)))
            STATE.lists[hook].push_back(&inComponent);
}

void Hooks::AwaitStart(Component& inComponent)
{
    if (!inComponent._isStarted)
        STATE.awaitingStart.push_back(&inComponent);
}

void Hooks::Start()
{
    // Starting may create more components: they start in this round as well.
    auto& waiting = STATE.awaitingStart;
    size_t kept = 0;
    for (size_t i = 0; i < waiting.size(); ++i) {
        Component& component = *waiting[i];
        if (IsDead(&component) || component._isStarted || !component._isShown)
            continue;
        if (!component._isEnabled) {
            waiting[kept++] = &component;
            continue;
        }
        component._isStarted = true;
        if (component._type->Has(ComponentType::START))
            FrameLoop::Guard([&] { component.OnStart(); });
    }
    waiting.resize(kept);
}

void Hooks::Update(ComponentType::EHook inHook)
{
    const auto& list = STATE.lists[inHook];
    for (size_t i = 0, count = list.size(); i < count; ++i) {
        Component& component = *list[i];
        if (!component._isShown || !component._isEnabled || !component._isStarted)
            continue;
        if (inHook == ComponentType::UPDATE)
            FrameLoop::Guard([&] { component.OnUpdate(); });
        else
            FrameLoop::Guard([&] { component.OnLateUpdate(); });
    }
}

template <class F> void Hooks::Tell(ComponentType::EHook inHook, F inCall)
{
    const auto list = STATE.lists[inHook];
    for (Component* component : list)
        if (!IsDead(component))
            FrameLoop::Guard([&] { inCall(*component); });
}

void Hooks::Focus(bool inHasFocus)
{
    Tell(ComponentType::FOCUS, [=](Component& inComponent) { inComponent.OnFocus(inHasFocus); });
}

void Hooks::Pause(bool inIsPaused)
{
    Tell(ComponentType::PAUSE, [=](Component& inComponent) { inComponent.OnPause(inIsPaused); });
}

void Hooks::Quit()
{
    Tell(ComponentType::QUIT, [](Component& inComponent) { inComponent.OnQuit(); });
}

void Hooks::Bury(std::unique_ptr<SceneObject> inObject)
{
    STATE.objects.push_back(std::move(inObject));
}
void Hooks::Bury(std::unique_ptr<Component> inComponent)
{
    STATE.components.push_back(std::move(inComponent));
}

void Hooks::EmptyGraves()
{
    if (STATE.objects.empty() && STATE.components.empty())
        return;
    for (auto& list : STATE.lists)
        std::erase_if(list, IsDead);
    std::erase_if(STATE.awaitingStart, IsDead);
    // Destructors may destroy more.
    const auto objects = std::exchange(STATE.objects, {});
    const auto components = std::exchange(STATE.components, {});
}
