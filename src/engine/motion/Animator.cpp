#include "engine/motion/Animator.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/SceneObject.h"

COMPONENT(Animator);

void Animator::OnCreate()
{
    if (_bound.empty())
        Bind();
    FrameLoop::Phase(FrameLoop::ANIMATION).Add(this, &Animator::OnFrame);
}

void Animator::OnShow()
{
    if (_machine && !_isAsked)
        Rebind();
}

void Animator::OnHide()
{
    _isAsked = false;
    ++_turn;
}

void Animator::SetMachine(Asset<AnimationMachine> inMachine)
{
    _machine = std::move(inMachine);
    _state = nullptr;
    Bind();
    if (_machine && IsActiveAndEnabled())
        Rebind();
}

void Animator::Play(std::string_view inState, float inPart)
{
    _isAsked = true;
    _isStopped = false;
    Enter(inState, inPart);
}

void Animator::SetTrigger(std::string_view inName)
{
    if (HasState(inName))
        Play(inName);
}

bool Animator::HasState(std::string_view inName) const
{
    return _machine && _machine->Find(inName);
}

void Animator::Rebind()
{
    if (_isStopped)
        ResetPose({});
    else
        Enter("", 0);
}

void Animator::Stop()
{
    _isStopped = true;
    ++_turn;
}

// ---- Time

void Animator::OnFrame()
{
    if (IsActiveAndEnabled())
        Advance(_enteredIn == Clock::Frame() ? 0 : Clock::Delta());
}

void Animator::Advance(float inSeconds)
{
    if (_state && !_isStopped)
        Pass(inSeconds * _speed * _state->speed);
}

void Animator::Pass(float inSeconds, int inStatesLeft)
{
    // What has come to its end stands still, and others may move it.
    const bool isAtRest = _head.IsOver();
    _head.Pass(inSeconds);
    if (isAtRest)
        return;
    Pose();

    const Ref<Animator> self(this);
    const int turn = _turn;
    const AnimationMachine::Event* event = nullptr;
    while (const auto passed = _head.Next(_state->events, event)) {
        if (passed == Playhead::MARK)
            Raise(*event);
        // The event may have ended this object, or played something else.
        if (!self || _turn != turn)
            return;
    }
    if (_head.IsOver() && !_state->next.empty()) {
        const float timeLeft = _head.Overrun();
        Enter(_state->next, 0);
        // States that take no time could follow each other for ever.
        if (timeLeft > 0 && inStatesLeft > 0)
            Pass(timeLeft, inStatesLeft - 1);
    }
}

void Animator::Raise(const AnimationMachine::Event& inEvent)
{
    const Ref<SceneObject> object(sceneObject());
    bool isHeard = false;
    for (size_t i = 0; object && i < object->Components().size(); ++i)
        if (const auto method = object->Components()[i]->Method(inEvent.method)) {
            isHeard = true;
            FrameLoop::Guard([&] { method(inEvent.text); });
        }
    if (!isHeard)
        _machine->ReportOnce(Text::Format("'{0}' has no method '{1}'", Name(), inEvent.method));
}

void Animator::Enter(std::string_view inState, float inPart)
{
    // A parent may ask for a state before this one has been created.
    if (_bound.empty())
        Bind();
    _state = Machine().Find(inState);
    _stateName = _state ? _state->name : inState;
    if (!_state) {
        Machine().ReportOnce(Text::Format("there is no state '{0}'", inState));
        _state = &Machine().Missing();
    }
    _head.Start(_state->events, _state->length, _state->isLoop, inPart * _state->length);
    _enteredIn = Clock::Frame();
    ++_turn;
    ResetPose(_state->tracks);
    Pose();
}

// ---- The pose

void Animator::Bind()
{
    _bound.clear();
    if (!_machine)
        return;
    for (const auto& target : _machine->Targets()) {
        Bound& bound = _bound.emplace_back();
        bound.start = target.type->make();
        bound.object = sceneObject().Find(target.object);
        if (bound.object && !target.ofObject)
            bound.component = bound.object->GetComponent(target.component);
        if (!bound.object || (!target.ofObject && !bound.component)) {
            _machine->ReportOnce(Text::Format("'{0}' has no '{1}' with {2} {3}", Name(), target.object,
                                              target.component, target.property));
            bound.object = nullptr;
        } else if (target.ofObject) {
            target.ofObject->get(*bound.object, bound.start.get());
        } else {
            ForEachField(*bound.component, [&](const char* inName, const FieldType& inType, void* inField) {
                if (inName == target.property)
                    inType.copy(bound.start.get(), bound.field = inField);
            });
        }
    }
}

// Leaves alone what the tracks set anyway: switching an object off and on again is seen by all that lies on
// it.
void Animator::ResetPose(std::span<const AnimationMachine::Track> inExcept)
{
    for (size_t i = 0; i < _bound.size(); ++i)
        if (std::none_of(inExcept.begin(), inExcept.end(),
                         [&](const auto& inTrack) { return inTrack.target == i; }))
            Set(i, _bound[i].start.get());
}

void Animator::Pose()
{
    for (const auto& track : _state->tracks) {
        std::array<float, 4> numbers;
        for (size_t i = 0; i < track.curves.size(); ++i)
            numbers[i] = track.curves[i].At(_head.Time());
        const void* value = numbers.data();
        for (const auto& [time, step] : track.steps)
            if (time <= _head.Time() || &step == &track.steps.front().second)
                value = step.get();
        Set(track.target, value);
    }
}

void Animator::Set(size_t inTarget, const void* inValue)
{
    const auto& target = _machine->Targets()[inTarget];
    const Bound& bound = _bound[inTarget];
    if (target.ofObject && bound.object)
        target.ofObject->set(*bound.object, inValue);
    else if (bound.component)
        target.type->copy(bound.field, inValue);
}
