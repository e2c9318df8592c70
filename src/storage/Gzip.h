#pragma once
#include "base/Common.h"

/// gzip, for what the game server sends.
namespace Gzip {
/// Bytes that an answer may have, packed or not. With all tables and levels it has two hundred thousand.
constexpr size_t LONGEST = 2'000'000;
std::string Compress(std::string_view inBytes);
/// None when the bytes are damaged, or hold too much.
std::optional<std::string> Decompress(std::string_view inBytes);
} // namespace Gzip
