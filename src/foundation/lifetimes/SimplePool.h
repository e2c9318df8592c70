#pragma once
#include "engine/SceneObject.h"

/// Scene objects, or components with their objects, that wait to be used again; the last one put back is the
/// first to be taken. Those handed out belong to whoever took them.
template <class T> class SimplePool {
public:
    using Create = std::function<Ref<T>(const Ref<T>& inPoolObject)>;
    using Hook = std::function<void(const Ref<T>&)>;

    SimplePool() = default;
    SimplePool(Create inCreate, Hook inOnPush, Hook inOnPop)
        : CreateFunction(std::move(inCreate)), OnPush(std::move(inOnPush)), OnPop(std::move(inOnPop))
    {
    }
    /// inContainer is where the pool's owner keeps what lies in it.
    SimplePool(Ref<SceneObject> inContainer, Ref<T> inPoolObject, Create inCreate = {}, Hook inOnPush = {},
               Hook inOnPop = {})
        : SimplePool(std::move(inCreate), std::move(inOnPush), std::move(inOnPop))
    {
        Container = inContainer;
        PoolObject = inPoolObject;
    }

    /// Puts so many fresh objects into the pool. False when none can be made.
    bool PreLoad(int inCount) { return PreLoad(PoolObject, inCount); }
    bool PreLoad(Ref<T> inPoolObject, int inCount);
    /// A new one when the pool has none left that lives. None when none can be made.
    Ref<T> Pop();
    std::vector<Ref<T>> Pop(int inCount);
    void Push(Ref<T> inObject);
    void Push(const std::vector<Ref<T>>& inObjects)
    {
        for (const auto& object : inObjects)
            Push(object);
    }
    void Clear(bool inIsDestroyObjects);
    /// Those that wait.
    int Count() const { return int(_pool.size()); }

    Ref<SceneObject> Container;
    /// What new ones are copied from.
    Ref<T> PoolObject;
    /// Makes new ones in place of copying.
    Create CreateFunction;
    /// For each object put back; and for each handed out, also for none.
    Hook OnPush, OnPop;

private:
    Ref<T> NewObject(const Ref<T>& inPoolObject) const;

    std::vector<Ref<T>> _pool;
};

template <class T> bool SimplePool<T>::PreLoad(Ref<T> inPoolObject, int inCount)
{
    if (!PoolObject && inCount > 0)
        PoolObject = inPoolObject;
    for (int i = 0; i < inCount; ++i) {
        const auto fresh = NewObject(inPoolObject);
        if (!fresh && i == 0)
            return false;
        Push(fresh);
    }
    return true;
}

template <class T> Ref<T> SimplePool<T>::Pop()
{
    Ref<T> object;
    while (!object && !_pool.empty()) {
        object = _pool.back();
        _pool.pop_back();
    }
    if (!object)
        object = NewObject(PoolObject);
    if (OnPop)
        OnPop(object);
    return object;
}

template <class T> std::vector<Ref<T>> SimplePool<T>::Pop(int inCount)
{
    std::vector<Ref<T>> objects;
    for (int i = 0; i < inCount; ++i)
        objects.push_back(Pop());
    return objects;
}

template <class T> void SimplePool<T>::Push(Ref<T> inObject)
{
    if (!inObject)
        return;
    if (OnPush)
        OnPush(inObject);
    _pool.push_back(inObject);
}

template <class T> void SimplePool<T>::Clear(bool inIsDestroyObjects)
{
    for (const auto& object : std::exchange(_pool, {}))
        if (inIsDestroyObjects && object)
            object->Destroy();
}

template <class T> Ref<T> SimplePool<T>::NewObject(const Ref<T>& inPoolObject) const
{
    if (CreateFunction)
        return CreateFunction(inPoolObject);
    if (!inPoolObject)
        return nullptr;
    if constexpr (std::is_same_v<T, SceneObject>)
        return inPoolObject->Copy();
    else
        return inPoolObject->sceneObject().Copy().template GetComponent<T>();
}
