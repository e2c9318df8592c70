/*
 * Publishes the scene's layers in the global `LayerManager` and starts them in two steps.
 * `PreInit` has to run first: it enters the layers, creates the board that answers the rules and
 * fills the obstacle layer. `Init` then sets up the others in turn, and they can already ask for
 * walls and pretzels.
 */
#include "puzzle/board/LayerHandler.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/board/TriggerLayer.h"
#include "puzzle/objects/goals/HiddenObjectLayer.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/effects/EnvironmentLayer.h"
#include "puzzle/presentation/hud/InGameUI.h"

COMPONENT(LayerHandler);

void LayerHandler::Fields(FieldList& f)
{
    f("HiddenObjectLayer", _layers.HiddenObjectLayer)("BoardLayer", _layers.BoardLayer)(
        "BlockLayer", _layers.BlockLayer)("EnvironmentLayer", _layers.EnvironmentLayer)(
        "ObstacleLayer", _layers.ObstacleLayer)("TriggerLayer", _layers.TriggerLayer)("EffectLayer",
                                                                                      _layers.EffectLayer);
}

void LayerHandler::PreInit()
{
    // The assignment below overwrites the whole manager, so the UI that entered itself earlier is
    // carried over first.
    _layers.InGameUI = LayerManager::It().InGameUI;
    LayerManager::It() = _layers;
    _board.emplace();
    _layers.ObstacleLayer->Init();
}

void LayerHandler::Init()
{
    _layers.BoardLayer->Init();
    _layers.HiddenObjectLayer->Init();
    _layers.BlockLayer->Init();
    _layers.EnvironmentLayer->Init();
    _layers.TriggerLayer->Init();
    _layers.EffectLayer->Init();
}
