#pragma once
#include "base/Common.h"

/// The game's cipher: AES-256 under a key text of any length but 0. What is enciphered as text comes out as
/// Base64. Everything may be called from any thread.
namespace AES {
/// The app-wide key, for who names none. Set once, when the game starts.
void Initalize(std::string_view inKey);
std::string Encrypt(std::string_view inText);
std::string Decrypt(std::string_view inText);
/// None while there is no app-wide key.
std::optional<std::string> EncryptFromStream(std::string_view inBytes);
std::optional<std::string> DecryptFromStream(std::string_view inBytes);

std::string Encrypt(std::string_view inText, std::string_view inKey);
/// A text that was never enciphered, or under another key, comes back as it is.
std::string Decrypt(std::string_view inText, std::string_view inKey);

std::string EncryptFromStream(std::string_view inBytes, std::string_view inKey);
/// Throws std::runtime_error when the bytes don't decipher under the key.
std::string DecryptFromStream(std::string_view inBytes, std::string_view inKey);

/// The key text as it is used: cut to 32 characters, or repeated from its start until it has as many. Throws
/// std::invalid_argument for an empty one.
std::string SetSecretKey32(std::string_view inKey);
} // namespace AES
