#pragma once
#include "base/Json.h"

/// The server's own dice.
class Chance {
public:
    /// The same seed gives the same draws.
    explicit Chance(uint64_t inSeed) : _state(inSeed) {}

    /// From 0 up to, but without, inCount.
    int64_t Below(int64_t inCount);
    /// One of the rows, each as likely as its number in this column says; nullptr when none has a chance.
    const Json* Draw(std::span<const Json* const> inRows, const char* inWeight);

private:
    uint64_t _state;
};

uint64_t Unguessable();
/// For an id that nobody may guess. It stays exact in a double.
std::string FreshId();
