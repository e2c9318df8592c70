#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "worldmap/map/MapRecords.h"

class Figure;
class WalkingAnimalManager;

/// An animal that comes by, stays a little and leaves. Its object never moves: all the walking is in its
/// motions.
class WalkingAnimal : public MRVBehaviour {
public:
    using Type = EWalkingAnimalType;
    using Direction = EWalkingAnimalDirection;
    enum class State { NONE, WALK, EAT, IDLE, WALK_BACK };

    void Init(Type inType, WalkingAnimalManager* inManager, Ref<SceneObject> inContainer);
    /// Plays its visit there, and goes back to the pool.
    void Show(const AnimalData::Position& inPosData);
    void Dispose();

    Type GetAnimalType() const { return _type; }
    State GetState() const { return _state; }
    /// Its visit begins with WALK.
    void SetState(State inState);
    void FlipHorizontal(Direction inDir);

    void Fields(FieldList& f) override;

protected:
    /// Lines up the motions between its coming and its going, and names the one that it goes with.
    virtual std::string PlanVisit() = 0;
    void AddAnimationRandomTime(std::string_view inName, int inMin, int inMax);

    Ref<Figure> ska;

private:
    void OnAnimationComplete(const std::string& inName);

    Type _type = Type::UNKNOWN;
    State _state = State::NONE;
    Direction _direction = Direction::NONE;
    Ref<WalkingAnimalManager> _manager;
    std::string _lastAnimation;
};

class Deer : public WalkingAnimal {
protected:
    std::string PlanVisit() override;
};

class Raccoon : public WalkingAnimal {
protected:
    std::string PlanVisit() override;
};
