#pragma once
#include "base/Log.h"
#include "foundation/lifetimes/SimplePool.h"
#include "worldmap/map/TownAssets.h"

/// The animals of one kind: those that are out, and those that wait to come again.
template <class T> class AnimalContainer {
public:
    /// For a template of the town's bundle. None when that is missing, or is no such animal.
    static std::unique_ptr<AnimalContainer> Load(std::string_view inTemplate, std::string_view inTypeName,
                                                 Ref<SceneObject> inPoolContainer)
    {
        const auto original = TownAssets::GetTemplate("world_object", inTemplate);
        if (original && original->template GetComponent<T>())
            return std::make_unique<AnimalContainer>(inPoolContainer, original);
        Log::Warning(Text::Format("{0} NOT EXIST (Prefab, Script)", inTypeName));
        return nullptr;
    }
    AnimalContainer(Ref<SceneObject> inPoolContainer, Asset<SceneObject> inTemplate)
        : _template(inTemplate), _pool(inPoolContainer, inTemplate->GetComponent<T>())
    {
    }

    /// One more comes out, and is set up with these arguments. It may go back at once.
    Ref<T> CreateObject(auto... inArguments)
    {
        const Ref<T> animal = _pool.Pop();
        _activeObjectList.push_back(animal);
        animal->sceneObject().SetActive(true);
        animal->Init(inArguments...);
        return animal;
    }
    void Release(Ref<T> inAnimal)
    {
        inAnimal->sceneObject().SetActive(false);
        inAnimal->sceneObject().SetParent(_pool.Container);
        _pool.Push(inAnimal);
        std::erase(_activeObjectList, inAnimal);
    }
    int ActiveCount() const { return int(_activeObjectList.size()); }

    /// An animal may leave the list in its own turn.
    void AdvanceTime(float inDeltaTime)
    {
        for (size_t i = 0; i < _activeObjectList.size();) {
            const Ref<T> animal = _activeObjectList[i];
            animal->AdvanceTime(inDeltaTime);
            i += animal->sceneObject().IsActiveSelf();
        }
    }
    /// Only forgets the animals that are out: they end with the town.
    void Clear()
    {
        _activeObjectList.clear();
        _pool.Clear(true);
    }

private:
    Asset<SceneObject> _template;
    SimplePool<T> _pool;
    std::vector<Ref<T>> _activeObjectList;
};

/// The containers of a family of animals, by their type. An animal that the bundle lacks has none.
template <class T> class AnimalManager : public Tracked {
public:
    void Release(T& inAnimal)
    {
        if (const auto& pool = _pools[int(inAnimal.GetAnimalType())])
            pool->Release(inAnimal);
    }
    void Clear()
    {
        for (auto& pool : _pools)
            if (const auto old = std::move(pool))
                old->Clear();
    }

protected:
    explicit AnimalManager(Ref<SceneObject> inContainer) : _container(inContainer) {}

    /// Where those that are out live.
    Ref<SceneObject> _container;
    std::unique_ptr<AnimalContainer<T>> _pools[2];
};
