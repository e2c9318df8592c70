#pragma once
#include "server/data/rows/World.h"

namespace Tiled {
class TiledMap;

/// What is said of a file that is no map.
constexpr const char* UNSUPPORTED_FILE = "지원하지 않는 파일입니다.\n";

/// Where a map and the table `world_structure` don't agree, a line for each finding; "" when they do.
std::string CheckMap(const TiledMap& inMap, std::span<const ServerStatics::WorldStructure> inRows);
} // namespace Tiled
