#include "storage/MRVZip.h"
#include <gtest/gtest.h>

TEST(MRVZip, GivesBackWhatWasPacked)
{
    for (const size_t size : {0, 1, 5, 1000, 2'000'000}) {
        std::string bytes(size, 'x');
        for (size_t i = 0; i < size; i += 7)
            bytes[i] = char(i * i >> 3);
        EXPECT_EQ(MRVZip::Decompress(MRVZip::Compress(bytes)), bytes) << size;
    }
}

TEST(MRVZip, DamagedStreamsThrow)
{
    const std::string packed = MRVZip::Compress("a level of the game");
    for (size_t i = 0; i < packed.size(); ++i) {
        EXPECT_THROW(MRVZip::Decompress(packed.substr(0, i)), std::runtime_error) << i;
        std::string flipped = packed;
        flipped[i] ^= 0x40;
        try {
            EXPECT_EQ(MRVZip::Decompress(flipped), "a level of the game") << i;
        } catch (const std::runtime_error&) {
        }
    }
}
