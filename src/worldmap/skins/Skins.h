#pragma once
#include "server/data/rows/World.h"

/// What the tables and the player's records say of skins.
namespace Skins {
using Skin = ServerStatics::WorldStructureSkin;

/// In the order of their table.
std::vector<Skin> OfGroup(std::string_view inGroupId);
bool IsOwned(const Skin& inSkin);
bool IsWorn(const Skin& inSkin);
/// In cash.
int PriceOf(const Skin& inSkin);
} // namespace Skins
