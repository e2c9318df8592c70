#pragma once
#include <cstdlib>

/// How often a test repeats what it tries: a short sample, or all of it under `./test --long`.
inline int Rounds(int inSample, int inAll)
{
    return std::getenv("LONG_RUN") ? inAll : inSample;
}

/// Where a test that plays by chance begins: `FIRST_SEED=5000 ./test --long 'Mixtures*'`.
inline int FirstSeed()
{
    const char* first = std::getenv("FIRST_SEED");
    return first ? std::atoi(first) : 0;
}
