#include "puzzle/rules/CrossBlockObject.h"
#include "puzzle/board/NotBuiltYet.h"

COMPONENT(CrossBlockObject);

void CrossBlockObject::Fly(Block& inBlock, const CrossBlockTargetInfo& inTarget)
{
    NotBuiltYet();
}

void CrossBlockObject::OnUpdate()
{
    NotBuiltYet();
}

void CrossBlockObject::Move()
{
    NotBuiltYet();
}

void CrossBlockObject::MoveComplete()
{
    NotBuiltYet();
}

void CrossBlockObject::OnFlownOff()
{
    NotBuiltYet();
}

void CrossBlockObject::FollowTriggerBlock()
{
    NotBuiltYet();
}
