#pragma once
#include "puzzle/presentation/animation/BlockAniController.h"

namespace BlockAniControllerFactory {
/// The controller for a kind of block, with its picture under the block. Kinds without one of their own move
/// like the colours.
std::unique_ptr<BlockAniController> Create(SceneObject& inBlock, int inType);
/// Shows another kind with the same controller.
void ChangeSprite(BlockAniController& ioController, int inType);
/// Only the colours share a controller.
bool RecreateRequired(int inOldType, int inNewType);

} // namespace BlockAniControllerFactory
