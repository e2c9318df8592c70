#pragma once
#include "puzzle/presentation/animation/BlockAniController.h"

namespace BlockAniControllerFactory {
/// The controller for a kind of block, with its picture under the block. Kinds without one of their own move
/// like the colours.
std::unique_ptr<BlockAniController> Create(SceneObject& inBlock, int inType);
} // namespace BlockAniControllerFactory
