#pragma once
#include "engine/Component.h"
#include "engine/motion/AnimationMachine.h"
#include "engine/motion/Playhead.h"

/// Plays the states of a machine on its object and what lies below it. The start state plays whenever the
/// object becomes active, unless another one was asked for. Runs after the updates and the tweens of a frame,
/// in scaled time.
class Animator : public Component {
public:
    /// Plays a state from its start, or from a part of its length; "" is the start state. Its first pose is
    /// there when the call returns, its events come with the frame. What is left of the state before is
    /// dropped.
    void Play(std::string_view inState, float inPart = 0);
    /// Plays the state of that name, if there is one.
    void SetTrigger(std::string_view inName);
    bool HasState(std::string_view inName) const;

    /// Gives everything that some clip changes the value it was made with, and begins with the start state.
    void Rebind();
    /// No time passes and no event comes until the next Play.
    void Stop();
    void SetSpeed(float inSpeed) { _speed = inSpeed; }
    /// Time that has passed outside of the frames; 0 shows the pose as it is.
    void Advance(float inSeconds);

    /// Its start state plays at once.
    void SetMachine(Asset<AnimationMachine> inMachine);
    /// The state that was entered last, also one that doesn't exist; "" before.
    const std::string& StateName() const { return _stateName; }
    /// 1 is the end of the state; it grows on with each loop, and after the end as well.
    float StateTime() const { return _state ? _head.Part() : 0; }

    void Fields(FieldList& f) override { f("machine", _machine)("speed", _speed); }

protected:
    void OnCreate() override;
    void OnShow() override;
    void OnHide() override;

private:
    using State = AnimationMachine::State;
    /// A target of the machine on this object, and the value it was made with.
    struct Bound {
        Ref<SceneObject> object;
        Ref<Component> component;
        void* field = nullptr;
        std::shared_ptr<void> start;
    };

    const AnimationMachine& Machine() const { return _machine ? *_machine : AnimationMachine::Nothing(); }
    void OnFrame();
    void Pass(float inSeconds, int inStatesLeft = 100);
    void Raise(const AnimationMachine::Event& inEvent);
    void Enter(std::string_view inState, float inPart);

    void Bind();
    void ResetPose(std::span<const AnimationMachine::Track> inExcept);
    void Pose();
    void Set(size_t inTarget, const void* inValue);

    Asset<AnimationMachine> _machine;
    float _speed = 1;

    std::vector<Bound> _bound;
    const State* _state = nullptr;
    std::string _stateName;
    Playhead _head;
    int64_t _enteredIn = 0;
    /// Changes with each Play, Rebind and Stop: an event that caused one is the last of its state.
    int _turn = 0;
    bool _isStopped = false;
    /// A state was asked for since the object was last hidden.
    bool _isAsked = false;
};
