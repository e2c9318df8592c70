#pragma once

/// The tags by which scene objects are told apart under a finger.
namespace ETag {
constexpr const char *Blocks = "Blocks", *BoardCell = "BoardCell", *WorldObject = "WorldObject",
                     *UICamera = "UICamera";
}
