#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/session/StageRun.h"

COMPONENT(EffectLayer);

void EffectLayer::Clear(bool isRestart)
{
    IsShuffling = false;
    if (isRestart)
        for (const auto& block : sceneObject().GetComponentsBelow<Block>())
            InGameObjectPoolManager::It().PushBlock(block);
}

void EffectLayer::DisplayShuffle(Callback<> onCovered)
{
    StageRun::Later(0.7f, std::move(onCovered));
}
