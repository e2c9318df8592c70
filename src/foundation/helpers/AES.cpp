#include "foundation/helpers/AES.h"
#include "base/Text.h"
#include <openssl/evp.h>

namespace {
constexpr size_t KEY_LENGTH = 32;
std::string APP_KEY;

/// Both directions differ only in OpenSSL's functions. The blocks are independent and padded as PKCS#7 says.
template <class Start, class Update, class Finish>
std::string Run(std::string_view inBytes, std::string_view inKey, Start inStart, Update inUpdate,
                Finish inFinish)
{
    const std::string key = AES::SetSecretKey32(inKey);
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    std::string result(inBytes.size() + EVP_MAX_BLOCK_LENGTH, '\0');
    auto* const begin = reinterpret_cast<uint8_t*>(result.data());
    int length = 0, rest = 0;
    const bool isDone = inStart(context.get(), EVP_aes_256_ecb(), nullptr,
                                reinterpret_cast<const uint8_t*>(key.data()), nullptr) &&
                        inUpdate(context.get(), begin, &length,
                                 reinterpret_cast<const uint8_t*>(inBytes.data()), int(inBytes.size())) &&
                        inFinish(context.get(), begin + length, &rest);
    if (!isDone)
        throw std::runtime_error("The data does not decipher under this key");
    result.resize(size_t(length + rest));
    return result;
}
} // namespace

void AES::Initalize(std::string_view inKey)
{
    APP_KEY = inKey.substr(0, KEY_LENGTH);
    APP_KEY.resize(KEY_LENGTH, '.');
}

std::string AES::Encrypt(std::string_view inText)
{
    return Encrypt(inText, APP_KEY);
}
std::string AES::Decrypt(std::string_view inText)
{
    return Decrypt(inText, APP_KEY);
}

std::optional<std::string> AES::EncryptFromStream(std::string_view inBytes)
{
    return APP_KEY.empty() ? std::nullopt : std::optional(EncryptFromStream(inBytes, APP_KEY));
}
std::optional<std::string> AES::DecryptFromStream(std::string_view inBytes)
{
    return APP_KEY.empty() ? std::nullopt : std::optional(DecryptFromStream(inBytes, APP_KEY));
}

std::string AES::Encrypt(std::string_view inText, std::string_view inKey)
{
    return Text::ToBase64(EncryptFromStream(inText, inKey));
}

std::string AES::Decrypt(std::string_view inText, std::string_view inKey)
{
    const std::string key = SetSecretKey32(inKey);
    const auto bytes = Text::FromBase64(inText);
    try {
        return bytes ? DecryptFromStream(*bytes, key) : std::string(inText);
    } catch (const std::runtime_error&) {
        return std::string(inText);
    }
}

std::string AES::EncryptFromStream(std::string_view inBytes, std::string_view inKey)
{
    return Run(inBytes, inKey, EVP_EncryptInit_ex, EVP_EncryptUpdate, EVP_EncryptFinal_ex);
}

std::string AES::DecryptFromStream(std::string_view inBytes, std::string_view inKey)
{
    return Run(inBytes, inKey, EVP_DecryptInit_ex, EVP_DecryptUpdate, EVP_DecryptFinal_ex);
}

std::string AES::SetSecretKey32(std::string_view inKey)
{
    if (inKey.empty())
        throw std::invalid_argument("A cipher needs a key");
    std::string key;
    while (key.size() < KEY_LENGTH)
        key += inKey.substr(0, KEY_LENGTH - key.size());
    return key;
}
