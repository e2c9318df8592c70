#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/Block.h"
#include "puzzle/presentation/animation/BlockAnimatorV2.h"
#include "puzzle/rules/CrossBlockObject.h"

InGameObjectPoolManager& InGameObjectPoolManager::It()
{
    static InGameObjectPoolManager manager;
    return manager;
}

void InGameObjectPoolManager::Init()
{
    BlockFactory.Init();
    BlockTrails.Preload(15);
    ButterFlies.Preload(7);
}
