#include "worldmap/animals/WalkingAnimal.h"
#include "base/Random.h"
#include "engine/motion/Figure.h"
#include "foundation/iso/IsoTransform.h"
#include "worldmap/animals/WalkingAnimalManager.h"

COMPONENT(Deer);
COMPONENT(Raccoon);

void WalkingAnimal::Fields(FieldList& f)
{
    f("ska", ska);
}

void WalkingAnimal::Init(Type inType, WalkingAnimalManager* inManager, Ref<SceneObject> inContainer)
{
    _type = inType;
    _manager = inManager;
    sceneObject().SetParent(inContainer);
    SetState(State::NONE);
    ska->Reset();
    ska->Completed.Add(this, &WalkingAnimal::OnAnimationComplete);
}

void WalkingAnimal::Show(const AnimalData::Position& inPosData)
{
    _direction = inPosData.direction;
    GetComponent<IsoTransform>()->SetPosition(ExtensionMethod::ConvertToIsoPosition(inPosData.startingPos));
    SetState(State::WALK);
}

void WalkingAnimal::SetState(State inState)
{
    if (std::exchange(_state, inState) == inState || inState != State::WALK)
        return;
    FlipHorizontal(_direction);
    ska->SetAnimation("move1", false);
    _lastAnimation = PlanVisit();
    ska->AddAnimation(_lastAnimation, false);
}

void WalkingAnimal::FlipHorizontal(Direction inDir)
{
    transform().SetLocalScale({inDir == Direction::RIGHT_DOWN ? -1.f : 1.f, 1, 1});
}

void WalkingAnimal::AddAnimationRandomTime(std::string_view inName, int inMin, int inMax)
{
    for (int times = Random::Int(inMin, inMax + 1); times > 0; --times)
        ska->AddAnimation(inName, false);
}

void WalkingAnimal::OnAnimationComplete(const std::string& inName)
{
    if (inName == _lastAnimation)
        Dispose();
}

void WalkingAnimal::Dispose()
{
    SetState(State::NONE);
    ska->Completed.Remove(this, &WalkingAnimal::OnAnimationComplete);
    if (_manager)
        _manager->Release(*this);
}

std::string Deer::PlanVisit()
{
    AddAnimationRandomTime("eat1", 1, 3);
    ska->AddAnimation("eat2", false);
    AddAnimationRandomTime("idle1", 1, 2);
    return "move1_back";
}

std::string Raccoon::PlanVisit()
{
    ska->AddAnimation(Text::Format("idle{0}", Random::Int(1, 4)), false);
    return "move2";
}
