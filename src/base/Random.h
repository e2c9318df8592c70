#pragma once
#include "base/Common.h"

/// The one random source of the game: the same seed and the same input give the same game.
namespace Random {
void Seed(uint64_t inSeed);
/// From inMin up to, but without, inMax; inMin when there is nothing between them.
int Int(int inMin, int inMax);
/// Both ends included.
float Float(float inMin, float inMax);

/// While it lives somebody only looks ahead: the numbers that he takes come again.
class LookAhead {
public:
    LookAhead();
    ~LookAhead();
    LookAhead(const LookAhead&) = delete;

private:
    const std::array<uint64_t, 4> _before;
};
} // namespace Random
