/*
 * Keeps the one shared table of layers, made on first use, and empties the layers it names in one
 * go.
 */
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/board/TriggerLayer.h"
#include "puzzle/objects/goals/HiddenObjectLayer.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/effects/EnvironmentLayer.h"
#include "puzzle/presentation/hud/InGameUI.h"

LayerManager& LayerManager::It()
{
    static LayerManager manager;
    return manager;
}

Ref<InGameMissionUI> LayerManager::InGameMissionUI() const
{
    return InGameUI->MissionUI();
}

void LayerManager::Clear(bool isRestart)
{
    // Generic because the layers have different types. A layer that is not set is passed over, so
    // clearing also works when no scene has entered any.
    const auto clear = [&](const auto& inLayer) {
        if (inLayer)
            inLayer->Clear(isRestart);
    };
    clear(HiddenObjectLayer);
    clear(BoardLayer);
    clear(BlockLayer);
    clear(EnvironmentLayer);
    clear(ObstacleLayer);
    clear(TriggerLayer);
    clear(EffectLayer);
}
