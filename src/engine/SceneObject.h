#pragma once
#include "engine/Component.h"
#include "engine/Transform.h"

/// How an object moves to another parent: its place on the screen stays, or its numbers do.
enum class EKeep { WORLD, LOCAL };

/// A thing in a scene: a name, a place, children, and the components that make it what it is. Scene objects
/// own their components and children; everybody else holds a `Ref`.
class SceneObject final : public Tracked {
public:
    /// A fresh active object without components. Without a parent it lies at the top of the active scene.
    static SceneObject& Create(std::string_view inName, Ref<SceneObject> inParent = nullptr);
    /// The same for an interface element.
    static SceneObject& CreateRect(std::string_view inName, Ref<SceneObject> inParent = nullptr);
    /// A deep copy with all field values; references to objects inside the original point into the copy.
    SceneObject& Copy(Ref<SceneObject> inParent = nullptr, EKeep inKeep = EKeep::LOCAL) const;
    ~SceneObject() override;

    const std::string& Name() const { return _name; }
    void SetName(std::string_view inName);
    const std::string& Tag() const { return _tag; }
    void SetTag(std::string_view inTag) { _tag = inTag; }

    Transform& transform() const { return *_transform; }
    /// Throws when this is no interface element.
    RectTransform& rectTransform() const;

    /// The object's own flag. It is active in the scene when all its parents are as well.
    void SetActive(bool inActive);
    bool IsActiveSelf() const { return _isActiveSelf; }
    bool IsActive() const { return _isActive; }

    Ref<SceneObject> Parent() const;
    void SetParent(Ref<SceneObject> inParent, EKeep inKeep = EKeep::WORLD);
    size_t ChildCount() const { return _children.size(); }
    SceneObject& Child(size_t inIndex) const { return *_children.at(inIndex); }
    size_t SiblingIndex() const;
    /// Past the end counts as last.
    void SetSiblingIndex(size_t inIndex);
    bool IsBelow(const SceneObject& inAncestor) const;

    /// A descendant by its path, "Viewport/Content"; the empty path is the object itself. None when missing.
    Ref<SceneObject> Find(std::string_view inPath) const;
    /// The first object of that name, this one included, depth first.
    Ref<SceneObject> FindAnywhere(std::string_view inName) const;

    /// The first component of the type, or of one derived from it. None when there is none.
    template <class T> Ref<T> GetComponent() const
    {
        for (const auto& component : _components)
            if (!component->_isLeaving)
                if (const auto found = Ref<Component>(component.get()).template As<T>())
                    return found;
        return nullptr;
    }
    template <class T> T& AddComponent() { return static_cast<T&>(AddComponent(ComponentType::Of<T>())); }
    Component& AddComponent(const ComponentType& inType);
    template <class T> Ref<T> GetOrAddComponent()
    {
        if (auto found = GetComponent<T>())
            return found;
        return AddComponent<T>();
    }
    /// By class name; none when there is none.
    Ref<Component> GetComponent(std::string_view inTypeName) const;
    /// Of this object and everything below it, inactive objects included, depth first.
    template <class T> std::vector<Ref<T>> GetComponentsBelow() const
    {
        std::vector<Ref<T>> found;
        ForEachBelow([&](SceneObject& inObject) {
            for (const auto& component : inObject._components)
                if (auto match = Ref<Component>(component.get()).template As<T>())
                    found.push_back(match);
        });
        return found;
    }
    template <class T> Ref<T> GetComponentBelow() const
    {
        if (auto found = GetComponent<T>())
            return found;
        for (const auto& child : _children)
            if (auto found = child->GetComponentBelow<T>())
                return found;
        return nullptr;
    }
    /// On this object or the nearest parent that has one.
    template <class T> Ref<T> GetComponentAbove() const
    {
        for (const SceneObject* object = this; object; object = object->_parent)
            if (auto found = object->GetComponent<T>())
                return found;
        return nullptr;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return _components; }
    template <class F> void ForEachBelow(F&& inCall) const
    {
        inCall(const_cast<SceneObject&>(*this));
        for (size_t i = 0; i < _children.size(); ++i)
            _children[i]->ForEachBelow(inCall);
    }

    /// Takes the object and all below it away at the end of the frame. Until then it is alive, is found and
    /// can be given another parent.
    void Destroy();
    /// The same inside the call: every reference reads as none when it returns.
    void DestroyNow();
    /// On its way out, itself or with a parent.
    bool IsLeaving() const;

    /// Survives the change of scenes.
    void KeepAcrossScenes();

private:
    friend class Component;
    friend class Scenes;
    friend class Template;
    friend class TemplateReader;
    friend class FrameLoop;
    explicit SceneObject(std::string_view inName, bool inIsRect);

    static SceneObject& Place(std::unique_ptr<SceneObject> inObject, Ref<SceneObject> inParent);
    std::unique_ptr<SceneObject> CopyTree() const;
    std::unique_ptr<SceneObject> Detach();
    void Attach(std::unique_ptr<SceneObject> inChild);
    /// Runs the hooks that a change of activity calls for, from here downwards.
    void Refresh();
    void NoteActivity(bool inIsActive, std::vector<Ref<SceneObject>>& outChanged);
    static void Wake(Component& inComponent);
    static void Show(Component& inComponent);
    static void Hide(Component& inComponent);
    void End();
    static void EndComponent(Component& inComponent);
    /// The end of the frame for all that Destroy was called for.
    static void EndLeaving();

    std::string _name, _tag;
    std::unique_ptr<Transform> _transform;
    std::vector<std::unique_ptr<Component>> _components;
    std::vector<std::unique_ptr<SceneObject>> _children;
    SceneObject* _parent = nullptr;
    bool _isActiveSelf = true;
    bool _isActive = false;
    bool _isLeaving = false;
    /// The hidden top of a scene.
    bool _isRoot = false;
};

template <class T> Ref<T> Component::GetComponent() const
{
    return _object->GetComponent<T>();
}
template <class T> Ref<T> Component::AddComponent() const
{
    return _object->AddComponent<T>();
}
template <class T> Ref<T> Component::GetOrAddComponent() const
{
    return _object->GetOrAddComponent<T>();
}
