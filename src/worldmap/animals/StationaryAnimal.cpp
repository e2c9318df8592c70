#include "worldmap/animals/StationaryAnimal.h"
#include "base/Log.h"
#include "base/Random.h"
#include "engine/Clock.h"
#include "engine/motion/Figure.h"
#include "worldmap/characters/CharacterObject.h"

COMPONENT(Bee);
COMPONENT(Fly);
COMPONENT(Scarab);

using enum StationaryAnimal::State;

void StationaryAnimal::OnTouchSKA()
{
    Log::Info("touche ska");
}

void StationaryAnimal::OnTriggerEnter(Ref<Collider> inOther)
{
    if (inOther->GetComponent<CharacterObject>())
        Meet();
}

void StationaryAnimal::OnTriggerExit(Ref<Collider> inOther)
{
    if (inOther->GetComponent<CharacterObject>())
        BreakUp();
}

// ---- Bees and flies

void Bee::OnStart()
{
    _ska = GetComponent<Figure>();
    SetState(SHOW);
}

void Bee::OnUpdate()
{
    if (_state == HIDE && (_hideTime += Clock::Delta()) > 5)
        SetState(SHOW);
}

void Bee::Meet()
{
    _hideTime = 0;
    SetState(HIDE);
}

void Bee::SetState(State inState)
{
    if (!_ska || std::exchange(_state, inState) == inState)
        return;
    _ska->SetAnimation(inState == SHOW ? CREATE_KEY : REMOVE_KEY, false);
    if (inState == SHOW)
        _ska->AddAnimation(IDLE_KEY, true);
}

// ---- Scarabs

void Scarab::OnStart()
{
    if (!(_ska = sceneObject().GetComponentBelow<Figure>()))
        return;
    SetState(HIDE);
    _ska->Marked.Add(this, &Scarab::HandleEvent);
}

void Scarab::OnUpdate()
{
    if (_ska && (_hideTime += Clock::Delta()) > _randIdleTime)
        SetState(SHOW);
}

void Scarab::SetState(State inState)
{
    if (_state == inState)
        return;
    // Half of the time, by chance, it stays hidden after all.
    _state = inState == SHOW && Random::Float(0, 1) > 0.5f ? SHOW : HIDE;
    SetRandomIdleTime();
    _ska->sceneObject().SetActive(_state == SHOW);
    if (_state == SHOW)
        _ska->SetAnimation(Text::Format("idle{0}", Random::Int(1, 4)), true);
}

void Scarab::SetRandomIdleTime()
{
    _hideTime = 0;
    _randIdleTime = Random::Float(10, 30);
}

void Scarab::HandleEvent(const std::string& inEvent)
{
    if (inEvent == END_KEY)
        SetState(HIDE);
}
