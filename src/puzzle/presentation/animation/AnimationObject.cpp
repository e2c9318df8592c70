#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/board/NotBuiltYet.h"

COMPONENT(AnimationObject);

void AnimationObject::Play(std::string_view inState, Callback<> onComplete, Callback<> onTriggered)
{
    NotBuiltYet();
}

void AnimationObject::Stop(bool isHidden)
{
    NotBuiltYet();
}

void AnimationObject::Clear()
{
    NotBuiltYet();
}

void AnimationObject::ChangeSortingLayerInChildren(std::string_view inName)
{
    NotBuiltYet();
}

void AnimationObject::OnCreate()
{
    NotBuiltYet();
}

void AnimationObject::PlaySound(std::string_view inSounds)
{
    NotBuiltYet();
}
