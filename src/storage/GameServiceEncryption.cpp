#include "storage/GameServiceEncryption.h"
#include "base/Log.h"
#include "foundation/helpers/AES.h"

namespace MrvGameService::Encryption::AES {
namespace {
std::string DEFAULT_KEY;
}

void Initalize(std::string_view inKey)
{
    DEFAULT_KEY = inKey;
}

std::string SetSecretKey32(std::string_view inKey)
{
    if (inKey.empty())
        Log::Error("AES::SetSecretKey32()->키 값의 길이가 0 이 되면 zero divide 익셉션이 발생합니다. 키 값을 "
                   "확인해주세요. ");
    return ::AES::SetSecretKey32(inKey);
}

std::string Encrypt(std::string_view inText, std::string_view inKey)
{
    return Text::ToBase64(EncryptFromStream(inText, inKey));
}

std::string Decrypt(std::string_view inText, std::string_view inKey)
{
    const std::string key = SetSecretKey32(inKey);
    const auto bytes = Text::FromBase64(inText);
    return bytes && !bytes->empty() ? DecryptFromStream(*bytes, key) : std::string(inText);
}

std::string EncryptFromStream(std::string_view inBytes, std::string_view inKey)
{
    return ::AES::EncryptFromStream(inBytes, SetSecretKey32(inKey));
}

std::string DecryptFromStream(std::string_view inBytes, std::string_view inKey)
{
    return ::AES::DecryptFromStream(inBytes, SetSecretKey32(inKey));
}

std::string Encrypt(std::string_view inText)
{
    return Encrypt(inText, DEFAULT_KEY);
}

std::string Decrypt(std::string_view inText)
{
    return Decrypt(inText, DEFAULT_KEY);
}

std::optional<std::string> EncryptFromStream(std::string_view inBytes)
{
    return DEFAULT_KEY.empty() ? std::nullopt : std::optional(EncryptFromStream(inBytes, DEFAULT_KEY));
}

std::optional<std::string> DecryptFromStream(std::string_view inBytes)
{
    return DEFAULT_KEY.empty() ? std::nullopt : std::optional(DecryptFromStream(inBytes, DEFAULT_KEY));
}
} // namespace MrvGameService::Encryption::AES
