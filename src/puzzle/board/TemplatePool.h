#pragma once
#include "engine/Template.h"
#include "puzzle/board/InGameObjectPool.h"

/// Copies of one template that are used again and again. Those that wait are inactive and outlive the scene.
template <class T> class TemplatePool {
public:
    explicit TemplatePool(std::string_view inPath) : _path(inPath) {}

    /// Fills the pool up to so many; false when they were there.
    bool Preload(int inCount)
    {
        const bool isFull = int(_waiting.size()) >= inCount;
        while (int(_waiting.size()) < inCount)
            Push(Create());
        return !isFull;
    }
    /// An active one, at the origin of its parent unless it is placed.
    Ref<T> Get(const Ref<SceneObject>& inParent, Vec3 inPosition = {})
    {
        Ref<T> object = Pop();
        SceneObject& sceneObject = object->sceneObject();
        sceneObject.SetParent(inParent, EKeep::LOCAL);
        sceneObject.transform().SetLocalPosition(inPosition);
        sceneObject.SetActive(true);
        return object;
    }
    void Push(const Ref<T>& inObject)
    {
        if (!inObject)
            return;
        inObject->sceneObject().SetActive(false);
        inObject->sceneObject().SetParent(InGameObjectPool::It(), EKeep::LOCAL);
        _waiting.push_back(inObject);
    }
    /// The end of a stage: takes back what lies in a layer. Without a restart all of them are given up.
    void Clear(const SceneObject& inLayer, bool isRestart)
    {
        for (const Ref<T>& object : inLayer.GetComponentsBelow<T>())
            Push(object);
        if (!isRestart)
            Release();
    }
    /// Gives up all that wait.
    void Release()
    {
        for (const Ref<T>& object : std::exchange(_waiting, {}))
            if (object)
                object->sceneObject().Destroy();
    }

private:
    Ref<T> Create() const { return Template::Instantiate(_path, InGameObjectPool::It())->GetComponent<T>(); }
    Ref<T> Pop()
    {
        if (_waiting.empty())
            return Create();
        const Ref<T> object = _waiting.back();
        _waiting.pop_back();
        return object ? object : Pop();
    }

    std::string _path;
    std::vector<Ref<T>> _waiting;
};
