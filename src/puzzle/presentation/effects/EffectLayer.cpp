#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/session/StageRun.h"

COMPONENT(EffectLayer);

void EffectLayer::Clear(bool /*isRestart*/)
{
    IsShuffling = false;
    InGameObjectPoolManager::It().BlockFactory.TakeBack(sceneObject());
}

void EffectLayer::DisplayShuffle(Callback<> onCovered)
{
    StageRun::Later(0.7f, std::move(onCovered));
}
