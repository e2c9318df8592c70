#include "storage/MRVZip.h"
#include "base/HeardLog.h"
#include "storage/Gzip.h"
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

// A few hundred bytes would fill the memory.
TEST(MRVZip, WhatUnpacksToTooMuchIsRefused)
{
    const std::string zeros(20'000'000, '\0');
    EXPECT_THROW(MRVZip::Decompress(MRVZip::Compress(zeros)), std::runtime_error);
    HeardLog log;
    const std::string packed = Gzip::Compress({zeros.data(), 100'000});
    EXPECT_EQ(Gzip::Decompress(packed, 99'999), std::nullopt);
    EXPECT_EQ(log.Troubles().size(), 1u);
    EXPECT_EQ(Gzip::Decompress(packed, 100'000)->size(), 100'000u);
}
