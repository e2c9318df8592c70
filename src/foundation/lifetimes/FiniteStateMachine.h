#pragma once
#include "base/Ref.h"

/// One state of an owner that can be in one at a time. The owner is a scene object, a component or a manager.
template <class TOwner, class TState> class FSMState {
public:
    virtual ~FSMState() = default;
    virtual TState state() const = 0;
    virtual void Enter(TOwner& inOwner) = 0;
    virtual void Execute(TOwner& inOwner, float inDeltaTime) = 0;
    virtual void Exit(TOwner& inOwner) = 0;
};

/// Keeps its owner in one state, and remembers the one before.
template <class TOwner, class TState> class FiniteStateMachine {
public:
    using State = std::shared_ptr<FSMState<TOwner, TState>>;

    void Init(TOwner& inOwner, State inInitialState)
    {
        _owner = inOwner;
        ChangeState(std::move(inInitialState));
    }
    /// Leaves the state without its `Exit`; `state` still names it.
    void Clear() { _currentState = _prevState = nullptr; }
    void AdvanceTime(float inDeltaTime)
    {
        // The state may change itself.
        if (const State current = _currentState)
            current->Execute(*_owner, inDeltaTime);
    }
    /// Changing to the current state leaves and enters it.
    void ChangeState(State inNextState)
    {
        _prevState = _currentState;
        if (_prevState)
            _prevState->Exit(*_owner);
        _currentState = inNextState;
        _state = inNextState->state();
        inNextState->Enter(*_owner);
    }
    /// Twice in a row leads back to where it was.
    void RevertToPrevState()
    {
        if (_prevState)
            ChangeState(_prevState);
    }
    TState state() const { return _state; }

private:
    Ref<TOwner> _owner;
    State _currentState, _prevState;
    TState _state{};
};
