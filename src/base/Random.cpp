/*
 * Keeps one global generator state that Int and Float advance by a step for each number. Seed
 * fills it, and a LookAhead copies it and puts it back at its end. Nothing here locks.
 */
#include "base/Random.h"

// xoshiro256**: fast, small, and the same numbers on every machine.
static std::array<uint64_t, 4> STATE = {0x9E3779B97F4A7C15, 0xBF58476D1CE4E5B9, 0x94D049BB133111EB,
                                        0x2545F4914F6CDD1D};

static uint64_t Next()
{
    const auto rotated = [](uint64_t inValue, int inBits) {
        return (inValue << inBits) | (inValue >> (64 - inBits));
    };
    const uint64_t result = rotated(STATE[1] * 5, 7) * 9;
    const uint64_t shifted = STATE[1] << 17;
    STATE[2] ^= STATE[0];
    STATE[3] ^= STATE[1];
    STATE[1] ^= STATE[2];
    STATE[0] ^= STATE[3];
    STATE[2] ^= shifted;
    STATE[3] = rotated(STATE[3], 45);
    return result;
}

void Random::Seed(uint64_t inSeed)
{
    for (uint64_t& word : STATE) {
        inSeed += 0x9E3779B97F4A7C15;
        uint64_t mixed = inSeed;
        mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
        word = mixed ^ (mixed >> 31);
    }
}

int Random::Int(int inMin, int inMax)
{
    if (inMax <= inMin)
        return inMin;
    // Widened first, since the distance between two ints may overflow an int. The upper 32 bits
    // then act as a fraction: 0x80000000 with a range of 10 gives 5.
    const uint64_t range = uint64_t(int64_t(inMax) - inMin);
    return int(inMin + int64_t(((Next() >> 32) * range) >> 32));
}

float Random::Float(float inMin, float inMax)
{
    // Dividing by the largest 53-bit number lets the fraction reach 1.
    return inMin + (inMax - inMin) * float(double(Next() >> 11) / double((1ull << 53) - 1));
}

Random::LookAhead::LookAhead() : _before(STATE) {}

Random::LookAhead::~LookAhead()
{
    STATE = _before;
}
