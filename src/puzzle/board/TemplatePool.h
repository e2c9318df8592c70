#pragma once
#include "engine/Template.h"
#include "engine/motion/Tween.h"
#include "foundation/lifetimes/SimplePool.h"
#include "puzzle/board/InGameObjectPool.h"

/// A `SimplePool` for the board: copies of one template, named by the component that they are used by. Those
/// that wait are inactive, stand still, and outlive the scene.
template <class T> class TemplatePool {
public:
    explicit TemplatePool(std::string_view inPath,
                          InGameObjectPool::Container inContainer = &InGameObjectPool::Effects)
        : _waiting([=, path = std::string(inPath)](
                       auto&) { return Template::Instantiate(path, InGameObjectPool::It().*inContainer); },
                   [=](const Ref<SceneObject>& inObject) {
                       Tween::KillAll(inObject->transform());
                       inObject->SetActive(false);
                       inObject->SetParent(InGameObjectPool::It().*inContainer, EKeep::LOCAL);
                   },
                   {})
    {
    }

    /// Fills the pool up to so many; false when they were there.
    bool Preload(int inCount)
    {
        const int missing = inCount - _waiting.Count();
        return missing > 0 && _waiting.PreLoad(missing);
    }
    /// An active one, at the origin of its parent unless it is placed. None without the template.
    Ref<T> Get(const Ref<SceneObject>& inParent, Vec3 inPosition = {})
    {
        const Ref<SceneObject> object = _waiting.Pop();
        if (!object)
            return nullptr;
        object->SetParent(inParent, EKeep::LOCAL);
        object->transform().SetLocalPosition(inPosition);
        object->SetActive(true);
        return object->GetComponent<T>();
    }
    void Push(const Ref<T>& inObject)
    {
        if (inObject)
            _waiting.Push(inObject->sceneObject());
    }
    /// All that lie in a layer.
    void TakeBack(const SceneObject& inLayer)
    {
        for (const Ref<T>& object : inLayer.GetComponentsBelow<T>())
            Push(object);
    }
    /// The end of a stage: takes them back, and without a restart gives all of them up.
    void Clear(const SceneObject& inLayer, bool isRestart)
    {
        TakeBack(inLayer);
        if (!isRestart)
            Release();
    }
    /// Gives up all that wait.
    void Release() { _waiting.Clear(true); }

private:
    SimplePool<SceneObject> _waiting;
};
