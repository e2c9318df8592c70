#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/NotBuiltYet.h"

COMPONENT(BlockAnimatorV2);

void BlockAnimatorV2::Animate(std::string_view inState, Callback<> onComplete, Callback<> onTriggered)
{
    NotBuiltYet();
}

void BlockAnimatorV2::StopAnimation()
{
    NotBuiltYet();
}

void BlockAnimatorV2::Clear()
{
    NotBuiltYet();
}

void BlockAnimatorV2::SetType(int inType)
{
    NotBuiltYet();
}

void BlockAnimatorV2::DrawSpriteByName(std::string_view inName)
{
    NotBuiltYet();
}

void BlockAnimatorV2::Fields(FieldList& f)
{
    f("picture", _renderer);
}

void BlockAnimatorV2::OnCompleteCallback()
{
    NotBuiltYet();
}

void BlockAnimatorV2::InvokeTriggerCallback()
{
    NotBuiltYet();
}
