/*
 * Builds, moves and ends the tree of scene objects and runs the component hooks that those changes
 * call for. An object enters the tree through Attach; Refresh then compares the activity it should
 * have with the stored one and calls Wake, Show or Hide for what has changed. Destroy only queues,
 * and EndLeaving later runs DestroyNow on the queue, which deactivates, detaches and ends the
 * object and hands it to Hooks::Bury. Hooks may change the tree in the middle of all this, so the
 * loops that call them go by index and read the size anew.
 */
#include "engine/SceneObject.h"
#include "engine/FrameLoop.h"
#include "engine/Hooks.h"
#include "engine/RoutineRun.h"
#include "engine/Scenes.h"

namespace {
// What Destroy was called for in this frame.
std::vector<Ref<SceneObject>> LEAVING_OBJECTS;
std::vector<Ref<Component>> LEAVING_COMPONENTS;
} // namespace

SceneObject::SceneObject(std::string_view inName, bool inIsRect) : _name(inName)
{
    if (inIsRect)
        _transform = std::make_unique<RectTransform>(*this);
    else
        _transform = std::make_unique<Transform>(*this);
}

SceneObject::~SceneObject() = default;

SceneObject& SceneObject::Create(std::string_view inName, Ref<SceneObject> inParent)
{
    return Place(std::unique_ptr<SceneObject>(new SceneObject(inName, false)), inParent);
}

SceneObject& SceneObject::CreateRect(std::string_view inName, Ref<SceneObject> inParent)
{
    return Place(std::unique_ptr<SceneObject>(new SceneObject(inName, true)), inParent);
}

SceneObject& SceneObject::Place(std::unique_ptr<SceneObject> inObject, Ref<SceneObject> inParent)
{
    // Taken before the pointer is moved away; the object keeps its address when it changes owners.
    SceneObject& object = *inObject;
    SceneObject& parent = inParent ? *inParent : Scenes::ActiveRoot();
    parent.Attach(std::move(inObject));
    // Must follow Attach, because activity depends on the parent. A new object starts with
    // _isActive false, so below an active parent this counts as a change, and components that a
    // copy brings along get their first hooks here.
    object.Refresh();
    return object;
}

void SceneObject::SetName(std::string_view inName)
{
    _name = inName;
}

RectTransform& SceneObject::rectTransform() const
{
    RectTransform* rect = _transform->AsRect();
    if (!rect)
        throw std::logic_error(_name + " is no interface element");
    return *rect;
}

Ref<SceneObject> SceneObject::Parent() const
{
    // The hidden root of a scene is reported as no parent, so an object at the top gives none
    // although _parent is set.
    return _parent && !_parent->_isRoot ? _parent : nullptr;
}

void SceneObject::SetParent(Ref<SceneObject> inParent, EKeep inKeep)
{
    SceneObject& parent = inParent ? *inParent : Scenes::ActiveRoot();
    if (&parent == _parent)
        return;
    // Tested before anything is detached: a parent from the object's own subtree would close a
    // ring that owns itself and hangs on no scene.
    if (&parent == this || parent.IsBelow(*this))
        throw std::logic_error(_name + " can't lie below itself");
    // Read while the old parent is still linked; Detach clears that link.
    const Matrix world = _transform->World();
    auto self = Detach();
    parent.Attach(std::move(self));
    _transform->Invalidate();
    if (inKeep == EKeep::WORLD) {
        const Transform* above = _transform->Parent();
        // Solves above * local = world for local. With an unturned, unscaled parent at x = 10 and
        // the object at x = 12 in the world, local x becomes 2. At the top of a scene there is no
        // transform above, and the world values are the local ones.
        const Matrix local = above ? above->World().Inverse() * world : world;
        _transform->SetLocalPosition(local.at);
        _transform->SetLocalAngles(local.Angles());
        _transform->SetLocalScale(local.Scale());
    }
    // The new parent may differ in activity, so the move itself can show or hide the whole
    // subtree.
    Refresh();
}

// Needs a parent. The caller gets the ownership and must attach or bury the result, since dropping
// it deletes the object. No hooks run and _isActive stays as it was until the next Refresh.
std::unique_ptr<SceneObject> SceneObject::Detach()
{
    auto& siblings = _parent->_children;
    const auto place = siblings.begin() + SiblingIndex();
    auto self = std::move(*place);
    siblings.erase(place);
    _parent = nullptr;
    _transform->_parent = nullptr;
    return self;
}

void SceneObject::Attach(std::unique_ptr<SceneObject> inChild)
{
    inChild->_parent = this;
    // The root's own transform is left out of the chain, so objects at the top have no transform
    // parent and SetParent can treat their local values as world values.
    inChild->_transform->_parent = _isRoot ? nullptr : _transform.get();
    _children.push_back(std::move(inChild));
}

size_t SceneObject::SiblingIndex() const
{
    const auto& siblings = _parent->_children;
    // Looked for from the end: it is mostly the young objects that leave.
    size_t index = siblings.size();
    // Has no lower bound: it relies on the object being among its parent's children. With three
    // children the first one tested is index 2.
    while (siblings[--index].get() != this) {}
    return index;
}

void SceneObject::SetSiblingIndex(size_t inIndex)
{
    auto& siblings = _parent->_children;
    const auto from = siblings.begin() + SiblingIndex();
    const auto to = siblings.begin() + std::min(inIndex, siblings.size() - 1);
    // Rotating shifts the siblings in between by one and keeps their order. In A B C D, moving A
    // to 2 rotates the first three places and gives B C A D; moving D to 1 gives A D B C.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
}

bool SceneObject::IsBelow(const SceneObject& inAncestor) const
{
    // Starts at the parent, so an object is not below itself; SetParent therefore tests that case
    // separately.
    for (const SceneObject* object = _parent; object; object = object->_parent)
        if (object == &inAncestor)
            return true;
    return false;
}

Ref<SceneObject> SceneObject::Find(std::string_view inPath) const
{
    const SceneObject* object = this;
    while (!inPath.empty()) {
        // For "Viewport/Content" end is 8, and nine characters go with the slash. In the remaining
        // "Content" no slash is found, end is 7, and the path becomes empty. Only the first child
        // of a name is followed: if it lacks the next part, a second child of the same name is not
        // tried.
        const size_t end = std::min(inPath.find('/'), inPath.size());
        const std::string_view name = inPath.substr(0, end);
        const auto child = std::find_if(object->_children.begin(), object->_children.end(),
                                        [&](auto& each) { return each->_name == name; });
        if (child == object->_children.end())
            return nullptr;
        object = child->get();
        inPath.remove_prefix(std::min(end + 1, inPath.size()));
    }
    return const_cast<SceneObject*>(object);
}

Ref<SceneObject> SceneObject::FindAnywhere(std::string_view inName) const
{
    if (_name == inName)
        return const_cast<SceneObject*>(this);
    for (const auto& child : _children)
        if (const auto found = child->FindAnywhere(inName))
            return found;
    return nullptr;
}

Component& SceneObject::AddComponent(const ComponentType& inType)
{
    auto made = inType.Make();
    Component& component = *made;
    // The links are set and the component is in the list before any hook runs, so OnCreate can
    // already use its object and find itself there. On an inactive object no hook runs now;
    // Refresh catches up when it becomes active.
    component._object = this;
    component._transform = _transform.get();
    component._type = &inType;
    _components.push_back(std::move(made));
    if (_isActive) {
        Wake(component);
        Show(component);
    }
    return component;
}

Ref<Component> SceneObject::GetComponent(std::string_view inTypeName) const
{
    const ComponentType* type = ComponentType::Find(inTypeName);
    for (const auto& component : _components)
        if (type && !component->_isLeaving && type->IsTypeOf(*component))
            return component.get();
    return nullptr;
}

// ---- Activity

void SceneObject::SetActive(bool inActive)
{
    if (_isActiveSelf == inActive)
        return;
    _isActiveSelf = inActive;
    Refresh();
}

// The hooks may do anything to the objects they are called for, so what changed is noted first. Calls inside
// calls share one list, in which each uses only what it has added: steady play allocates nothing.
void SceneObject::Refresh()
{
    // Without a parent only a scene root can be active, so a tree that is still being built stays
    // inactive whatever its own flags say.
    const bool isActive = _isActiveSelf && (_parent ? _parent->_isActive : _isRoot);
    if (isActive == _isActive)
        return;
    static auto& changed = *new std::vector<Ref<SceneObject>>;
    // This call owns the entries from here up to `to`. A nested Refresh adds behind them and cuts
    // back to its own start, so the indices stay valid even when the list grows.
    const size_t from = changed.size();
    NoteActivity(isActive, changed);
    const size_t to = changed.size();
    const auto forEachComponent = [&](void (*inCall)(Component&)) {
        for (size_t at = from; at < to; ++at) {
            const auto object = changed[at];
            for (size_t i = 0; object && object->_isActive == isActive && i < object->_components.size(); ++i)
                inCall(*object->_components[i]);
        }
    };
    // Two passes, so that the whole subtree has been through Wake before the first Show. An object
    // whose activity a hook has turned back in the meantime is passed over.
    if (isActive) {
        forEachComponent(&SceneObject::Wake);
        forEachComponent(&SceneObject::Show);
    } else {
        forEachComponent(&SceneObject::Hide);
    }
    changed.resize(from);
}

void SceneObject::NoteActivity(bool inIsActive, std::vector<Ref<SceneObject>>& outChanged)
{
    // Parents are noted before their children. A child switched off by its own flag stays inactive
    // either way, so it is skipped with everything below it.
    _isActive = inIsActive;
    outChanged.push_back(this);
    for (const auto& child : _children)
        if (child->_isActiveSelf && child->_isActive != inIsActive)
            child->NoteActivity(inIsActive, outChanged);
}

void SceneObject::Wake(Component& inComponent)
{
    // The flag is set before the hook runs, so OnCreate comes once per component, even if the hook
    // leads back here.
    if (std::exchange(inComponent._isCreated, true))
        return;
    Hooks::Add(inComponent);
    FrameLoop::Guard([&] { inComponent.OnCreate(); });
}

void SceneObject::Show(Component& inComponent)
{
    // The order of the tests matters: for a component not yet created the exchange is not reached,
    // and it can still be shown later.
    if (!inComponent._isCreated || std::exchange(inComponent._isShown, true))
        return;
    Hooks::AwaitStart(inComponent);
    FrameLoop::Guard([&] { inComponent.OnShow(); });
}

void SceneObject::Hide(Component& inComponent)
{
    if (!std::exchange(inComponent._isShown, false))
        return;
    FrameLoop::Guard([&] { inComponent.OnHide(); });
    // After OnHide, so that a step started in that hook is stopped too.
    inComponent.StopAllRoutines();
}

// ---- The end

void SceneObject::Destroy()
{
    // Keeps a second call from queuing the object twice.
    if (std::exchange(_isLeaving, true))
        return;
    LEAVING_OBJECTS.push_back(this);
}

void Component::Destroy()
{
    if (std::exchange(_isLeaving, true))
        return;
    LEAVING_COMPONENTS.push_back(this);
}

bool SceneObject::IsLeaving() const
{
    return _isLeaving || (_parent && _parent->IsLeaving());
}

void SceneObject::DestroyNow()
{
    if (!_parent || !IsAlive(Life()))
        return;
    _isLeaving = true;
    // With its own flag off, Refresh hides the subtree while it still hangs in the tree and its
    // hooks can see their parents.
    _isActiveSelf = false;
    Refresh();
    if (!_parent)
        return; // a hook has already destroyed it
    auto self = Detach();
    End();
    Hooks::Bury(std::move(self));
}

// From the outside in: a parent's hook still sees its children.
void SceneObject::End()
{
    for (size_t i = 0; i < _components.size(); ++i)
        EndComponent(*_components[i]);
    for (size_t i = 0; i < _children.size(); ++i)
        _children[i]->End();
    // Ended only after the hooks of the whole subtree, which may still use references to this
    // object.
    _transform->EndLife();
    EndLife();
}

void SceneObject::EndComponent(Component& inComponent)
{
    Hide(inComponent);
    // Hide returns early for a component that isn't shown, so its steps are stopped here in any
    // case.
    inComponent.StopAllRoutines();
    // OnDestroy is the counterpart of OnCreate: a component that never woke gets neither.
    if (inComponent._isCreated)
        FrameLoop::Guard([&] { inComponent.OnDestroy(); });
    inComponent.EndLife();
}

void Component::DestroyNow()
{
    auto& components = _object->_components;
    const auto place =
        std::find_if(components.begin(), components.end(), [&](auto& each) { return each.get() == this; });
    // The component leaves the list before its hooks run, so a second call from inside one of them
    // finds nothing and returns.
    if (place == components.end() || !IsAlive(Life()))
        return;
    auto self = std::move(*place);
    components.erase(place);
    _isLeaving = true;
    SceneObject::EndComponent(*this);
    Hooks::Bury(std::move(self));
}

void SceneObject::EndLeaving()
{
    // The hooks may destroy more.
    for (size_t i = 0; i < LEAVING_COMPONENTS.size(); ++i)
        if (const auto component = LEAVING_COMPONENTS[i])
            component->DestroyNow();
    // A component queued by a hook in the object loop below stays in the list until the next call.
    LEAVING_COMPONENTS.clear();
    for (size_t i = 0; i < LEAVING_OBJECTS.size(); ++i)
        if (const auto object = LEAVING_OBJECTS[i])
            object->DestroyNow();
    LEAVING_OBJECTS.clear();
    Hooks::EmptyGraves();
}

void SceneObject::KeepAcrossScenes()
{
    // Moves the object out from under its present parent to the top of the kept root, which
    // Scenes::End doesn't touch.
    if (_parent != &Scenes::KeptRoot())
        SetParent(Scenes::KeptRoot(), EKeep::WORLD);
}
