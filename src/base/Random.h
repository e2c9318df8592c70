#pragma once
#include "base/Common.h"

/// The one random source of the game: the same seed and the same input give the same game.
namespace Random {
void Seed(uint64_t inSeed);
/// Put back by whoever only looks ahead: the same numbers come again.
using State = std::array<uint64_t, 4>;
State& Current();
/// From inMin up to, but without, inMax; inMin when there is nothing between them.
int Int(int inMin, int inMax);
/// Both ends included.
float Float(float inMin, float inMax);
} // namespace Random
