#include "standin/server/Chance.h"
#include <openssl/rand.h>

// SplitMix64.
int64_t Chance::Below(int64_t inCount)
{
    uint64_t mixed = _state += 0x9E3779B97F4A7C15;
    mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
    return inCount > 0 ? int64_t((mixed ^ (mixed >> 31)) % uint64_t(inCount)) : 0;
}

const Json* Chance::Draw(std::span<const Json* const> inRows, const char* inWeight)
{
    const Json* drawn = nullptr;
    int64_t total = 0;
    for (const Json* row : inRows)
        if (const int weight = (*row)[inWeight].Int(); weight > 0 && Below(total += weight) < weight)
            drawn = row;
    return drawn;
}

uint64_t Unguessable()
{
    uint64_t number = 0;
    RAND_bytes(reinterpret_cast<uint8_t*>(&number), sizeof number);
    return number;
}

std::string FreshId()
{
    return std::to_string(Unguessable() >> 11 | 1);
}
