#pragma once
#include "base/Ref.h"

class BlockLayer;
class BoardLayer;
class EffectLayer;
class EnvironmentLayer;
class HiddenObjectLayer;
class InGameMissionUI;
class InGameUI;
class ObstacleLayer;
class TriggerLayer;

/// By these numbers the layers report their part of a move that the whole board makes.
namespace EInGameLayerType {
enum : int { HIDDEN_OBJ = 0, BOARD = 1, BLOCK = 2, ENVIRONMENT = 3, OBSTACLE = 4, TRIGGER = 5, EFFECT = 6 };
}
/// Where the scene has them: the smaller lies nearer.
namespace EInGameLayerDepth {
enum : int { HIDDEN_OBJ = 350, BOARD = 200, BLOCK = 0, OBSTACLE = -200, TRIGGER = -300, EFFECT = -400 };
}

/// Where everybody finds the layers of the running stage: `LayerManager::It().BlockLayer->GetBlockAt(index)`.
/// They belong to the scene; between two scenes there are none.
class LayerManager {
public:
    static LayerManager& It();

    Ref<::HiddenObjectLayer> HiddenObjectLayer;
    Ref<::BoardLayer> BoardLayer;
    Ref<::BlockLayer> BlockLayer;
    Ref<::EnvironmentLayer> EnvironmentLayer;
    Ref<::ObstacleLayer> ObstacleLayer;
    Ref<::TriggerLayer> TriggerLayer;
    Ref<::EffectLayer> EffectLayer;

    /// The counters and buttons around the board; they enter themselves.
    Ref<::InGameUI> InGameUI;
    Ref<::InGameMissionUI> InGameMissionUI() const;

    /// What the layers hold goes back to the pools, which only a restart keeps.
    void Clear(bool isRestart);
};
