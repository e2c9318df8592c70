#pragma once
#include "base/OrderedMap.h"
#include "foundation/lifetimes/MRVBehaviour.h"

/// A friend who lives in the town. Not built yet.
class CharacterObject : public MRVBehaviour {
public:
    const std::string& Id() const { return Name(); }
    void Stop() {}
    void SetPosition(Vec3 /*inIsoPosition*/) {}
};

/// Makes and places the friends. Not built yet: there are none.
class CharacterManager : public Tracked {
public:
    Routine Init(Ref<SceneObject> /*inContainer*/) { co_return; }
    OrderedMap<std::string, Ref<CharacterObject>> Characters() const { return {}; }
    void SetVisible(bool) {}
    void Clear() {}
};
