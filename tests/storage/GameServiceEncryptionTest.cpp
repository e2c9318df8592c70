#include "storage/GameServiceEncryption.h"
#include "engine/TestFrames.h"

namespace Cipher = MrvGameService::Encryption::AES;

TEST(GameServiceCipher, PassesPlainTextsAndFailsUnderAWrongKey)
{
    const std::string secret = Cipher::Encrypt("say('안녕')", "x");
    EXPECT_EQ(Cipher::Decrypt(secret, std::string(40, 'x')), "say('안녕')");
    EXPECT_EQ(Cipher::Decrypt("say('안녕')", "x"), "say('안녕')");
    EXPECT_THROW(Cipher::Decrypt(secret, "y"), std::runtime_error);
    EXPECT_EQ(Cipher::Encrypt("", "x").size(), 24u);

    Cipher::Initalize("x");
    EXPECT_EQ(Cipher::Decrypt(secret), "say('안녕')");
    EXPECT_EQ(Cipher::DecryptFromStream(*Cipher::EncryptFromStream("bytes")), "bytes");
    Cipher::Initalize("");
    EXPECT_FALSE(Cipher::EncryptFromStream("bytes"));
    HeardLog log;
    EXPECT_THROW(Cipher::Encrypt("text"), std::invalid_argument);
    EXPECT_EQ(log.Lines().size(), 1u);
}
