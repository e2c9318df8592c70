#pragma once
#include "base/Common.h"

/// The checksum of zip and PNG.
namespace CRC32 {
uint32_t Encrypt(std::span<const std::byte> inBytes);
/// Of its ASCII characters; every other one counts as "?".
uint32_t Encrypt(std::string_view inText);
/// Of its four bytes, the lowest first.
uint32_t Encrypt(float inNumber);
uint32_t Encrypt(int inNumber);
uint32_t Encrypt(uint32_t inNumber);
} // namespace CRC32
