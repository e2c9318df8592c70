#include "puzzle/rules/SpecialBlockCreator.h"
#include "puzzle/board/NotBuiltYet.h"

void SpecialBlockCreator::CreateSpecialBlock(const BlockRemovalInfo& inInfo)
{
    NotBuiltYet();
}

void SpecialBlockCreator::CreateSpecialBlockAt(int inIndex, int inType, Callback<> onReleased)
{
    NotBuiltYet();
}
