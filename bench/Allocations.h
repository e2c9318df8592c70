#pragma once
#include <cstdint>

/// How often memory was asked for since the start.
extern int64_t ALLOCATIONS;
