#pragma once
#include "engine/network/HttpRequest.h"

/// gzip, for what the game server sends.
namespace Gzip {
std::string Compress(std::string_view inBytes);
/// None when the bytes are damaged, or hold more than inMost: as many as an answer that isn't packed may
/// have.
std::optional<std::string> Decompress(std::string_view inBytes, size_t inMost = HttpRequest::LONGEST);
} // namespace Gzip
