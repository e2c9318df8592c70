#pragma once
#include "engine/colliders/Collider.h"

class Figure;

/// A small animal that lives on a thing of the town, as a part of its body. Without a figure it does nothing.
class StationaryAnimal : public Component, public TriggerListener {
public:
    enum class State { NONE, HIDE, SHOW };
    static constexpr const char *REMOVE_KEY = "remove1", *CREATE_KEY = "create1", *IDLE_KEY = "idle1";

    /// Its thing was tapped.
    virtual void OnTouchSKA();
    void OnTriggerEnter(Ref<Collider> inOther) override;
    void OnTriggerExit(Ref<Collider> inOther) override;

protected:
    /// A friend has come near; he has gone.
    virtual void Meet() {}
    virtual void BreakUp() {}

    Ref<Figure> _ska;
    State _state = State::NONE;
    float _hideTime = 0;
};

/// Hides from fingers and friends, and comes back five seconds after the last.
class Bee : public StationaryAnimal {
public:
    void OnTouchSKA() override { Meet(); }

protected:
    void OnStart() override;
    void OnUpdate() override;
    void Meet() override;

private:
    void SetState(State inState);
};

class Fly : public Bee {};

/// Crawls out now and then, whoever is near. Its figure sits on a child, which is off meanwhile.
class Scarab : public StationaryAnimal {
public:
    static constexpr const char* END_KEY = "end";

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    void SetState(State inState);
    void SetRandomIdleTime();
    void HandleEvent(const std::string& inEvent);

    float _randIdleTime = 0;
};
