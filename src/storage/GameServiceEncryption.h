#pragma once
#include "storage/CRC32.h"
#include "storage/FileMap.h"

namespace MrvGameService::Encryption {
/// The cipher of `::AES` for what must not pass unread, such as the story's scripts: it has a default key of
/// its own, and a wrong key is a failure. An empty key is reported, and throws std::invalid_argument.
namespace AES {
void Initalize(std::string_view inKey);
std::string SetSecretKey32(std::string_view inKey);

std::string Encrypt(std::string_view inText, std::string_view inKey);
/// A text that is no Base64 was never enciphered, and comes back as it is. Throws std::runtime_error for
/// Base64 that doesn't decipher under the key.
std::string Decrypt(std::string_view inText, std::string_view inKey);
std::string EncryptFromStream(std::string_view inBytes, std::string_view inKey);
std::string DecryptFromStream(std::string_view inBytes, std::string_view inKey);

// Under the default key. Without one, bytes give none.
std::string Encrypt(std::string_view inText);
std::string Decrypt(std::string_view inText);
std::optional<std::string> EncryptFromStream(std::string_view inBytes);
std::optional<std::string> DecryptFromStream(std::string_view inBytes);
} // namespace AES

namespace CRC32 = ::CRC32;
using ::FileMap;
} // namespace MrvGameService::Encryption
