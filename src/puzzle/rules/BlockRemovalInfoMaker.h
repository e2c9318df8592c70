#pragma once
#include "puzzle/rules/BlockRemovalInfo.h"

/// What special blocks take with them when they fire on the board in play.
namespace BlockRemovalInfoMaker {
/// The special block on a cell fires, swapped with its partner or on its own (-1). None while either is
/// sliding or on its way out, and for a rainbow whose partner has no colour.
std::optional<BlockRemovalInfo> CreateSpecialRemovalInfo(int inSource, int inPartner);
/// A special block of that kind fires on a cell, whatever stands there. None for kinds that don't fire.
std::optional<BlockRemovalInfo> CreateSpecialRemovalInfoAt(int inSource, int inBlockType, int inPartner = -1);
/// The cells that it takes, the source among them.
std::vector<int> GetSpecialBlockRange(int inBlockType, int inSource, int inPartner = -1);

/// A rainbow that is hit by a blast fires at a colour drawn from those that are neither the rarest nor the
/// most frequent. Without one it takes only itself.
std::optional<BlockRemovalInfo> GetRandomBlockRemovalInfoBySpecialBlock(int inIndex);

/// Every block that a blast can take, column by column.
BlockRemovalInfo CreateAllBlockRemovalInfo(int inSource);
} // namespace BlockRemovalInfoMaker
