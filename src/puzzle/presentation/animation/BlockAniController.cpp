#include "puzzle/presentation/animation/BlockAniController.h"
#include "puzzle/board/NotBuiltYet.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"

BlockAniController::BlockAniController(SceneObject& inBlock, int inType, std::string_view inTemplate)
    : _type(inType)
{
    NotBuiltYet();
}

void BlockAniController::Clear()
{
    NotBuiltYet();
}

void BlockAniController::Stop()
{
    NotBuiltYet();
}

void BlockAniController::ChangeSortingLayer(std::string_view inName)
{
    NotBuiltYet();
}
