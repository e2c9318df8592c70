#pragma once
#include "base/Common.h"

/// bzip2, for level files and the like.
namespace MRVZip {
std::string Compress(std::string_view inBytes);
/// Throws std::runtime_error when the bytes are damaged, or hold too much.
std::string Decompress(std::string_view inBytes);
} // namespace MRVZip
