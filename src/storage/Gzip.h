#pragma once
#include "base/Common.h"

/// gzip, for what the game server sends.
namespace Gzip {
std::string Compress(std::string_view inBytes);
/// None when the bytes are damaged, or hold too much.
std::optional<std::string> Decompress(std::string_view inBytes);
} // namespace Gzip
