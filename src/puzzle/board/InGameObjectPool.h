#pragma once
#include "engine/SceneObject.h"

/// Where the objects of the board wait between two uses, also while no stage is played.
namespace InGameObjectPool {
SceneObject& It();
}
