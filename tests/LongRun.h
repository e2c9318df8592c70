#pragma once
#include <cstdlib>

/// How often a test repeats what it tries: a short sample, or all of it under `./test --long`.
inline int Rounds(int inSample, int inAll)
{
    return std::getenv("LONG_RUN") ? inAll : inSample;
}
