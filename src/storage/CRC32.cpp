#include "storage/CRC32.h"
#include "base/Text.h"
#include <zlib.h>

uint32_t CRC32::Encrypt(std::span<const std::byte> inBytes)
{
    return uint32_t(crc32_z(0, reinterpret_cast<const uint8_t*>(inBytes.data()), inBytes.size()));
}

uint32_t CRC32::Encrypt(std::string_view inText)
{
    std::string ascii;
    for (const char16_t unit : Text::ToUtf16(inText))
        ascii += unit < 128 ? char(unit) : '?';
    return Encrypt(std::as_bytes(std::span(ascii)));
}

uint32_t CRC32::Encrypt(float inNumber)
{
    return Encrypt(std::as_bytes(std::span(&inNumber, 1)));
}
uint32_t CRC32::Encrypt(int inNumber)
{
    return Encrypt(std::as_bytes(std::span(&inNumber, 1)));
}
uint32_t CRC32::Encrypt(uint32_t inNumber)
{
    return Encrypt(std::as_bytes(std::span(&inNumber, 1)));
}
