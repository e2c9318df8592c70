#pragma once

/// Who reports its part of a move of the whole board: the cargo of the waterways.
namespace EInGameLayerType {
enum : int { HIDDEN_OBJ = 0, BOARD = 1, BLOCK = 2, ENVIRONMENT = 3, OBSTACLE = 4, TRIGGER = 5, EFFECT = 6 };
}

/// Where the layers lie in the scene; less is nearer.
namespace EInGameLayerDepth {
enum : int { HIDDEN_OBJ = 350, BOARD = 200, BLOCK = 0, OBSTACLE = -200, TRIGGER = -300, EFFECT = -400 };
}
