#include "puzzle/presentation/animation/BlockAniControllerFactory.h"
#include "puzzle/board/NotBuiltYet.h"

std::unique_ptr<BlockAniController> BlockAniControllerFactory::Create(SceneObject& inBlock, int inType)
{
    NotBuiltYet();
    return {};
}
