#pragma once
#include "base/Callback.h"
#include "puzzle/rules/BlockRemovalInfo.h"

/// Puts special blocks on the board.
namespace SpecialBlockCreator {
/// The cleaner lies above all other blocks.
constexpr float CLEANER_POS_Z = -130;

/// The match's source block becomes the special block that the match earns.
void CreateSpecialBlock(const BlockRemovalInfo& inInfo);
/// On a free cell. Calls back when the block may fall and fire.
void CreateSpecialBlockAt(int inIndex, int inType, Callback<> onReleased = {});
} // namespace SpecialBlockCreator
