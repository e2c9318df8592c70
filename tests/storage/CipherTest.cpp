#include "foundation/helpers/AES.h"
#include "storage/CRC32.h"
#include <gtest/gtest.h>

// Both made with the openssl command: the server enciphers with other tools.
TEST(AES, IsTheStandardCipher)
{
    const std::string key = "0123456789abcdef0123456789abcdef";
    EXPECT_EQ(AES::Encrypt("", "k"), "50eqSOymrzEDYa6ihbIiUQ==");
    EXPECT_EQ(AES::Encrypt("hello", key), "pZwJZBLuy3mDACEQT4YTBw==");
}

TEST(AES, KeysOfAnyLengthAreFitted)
{
    const std::string letters = "abcdefghijklmnopqrstuvwxyz0123456789ABCD";
    EXPECT_EQ(AES::SetSecretKey32(letters), letters.substr(0, 32));
    EXPECT_EQ(AES::SetSecretKey32("abc"), "abcabcabcabcabcabcabcabcabcabcab");
    EXPECT_THROW(AES::SetSecretKey32(""), std::invalid_argument);
    AES::Initalize("0123456789");
    EXPECT_EQ(AES::Encrypt("text"), AES::Encrypt("text", "0123456789......................"));
}

TEST(AES, TextsComeBackAndForeignOnesPassThrough)
{
    const std::string text = "\uD55C\uAE00 and more than one block of it";
    EXPECT_EQ(AES::Decrypt(AES::Encrypt(text, "key"), "key"), text);
    for (const std::string& foreign : {std::string(), std::string("never enciphered"), std::string("AAAA")})
        EXPECT_EQ(AES::Decrypt(foreign, "key"), foreign);
    EXPECT_THROW(AES::DecryptFromStream("no sixteen", "key"), std::runtime_error);
}

TEST(CRC32, IsThatOfZip)
{
    EXPECT_EQ(CRC32::Encrypt("123456789"), 0xCBF43926u);
    EXPECT_EQ(CRC32::Encrypt("\uD55C\u00e9"), CRC32::Encrypt("??"));
    EXPECT_EQ(CRC32::Encrypt(1.0f), CRC32::Encrypt(0x3F800000));
}
