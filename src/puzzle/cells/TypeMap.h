#pragma once
#include "base/Common.h"
#include <bitset>

/// The rules are made for a board of 11 by 9 cells; a stage starts on no other.
constexpr int ROW_COUNT = 9, COLUMN_COUNT = 11, CELL_COUNT = ROW_COUNT * COLUMN_COUNT;

/// The kind of block on every cell, -1 and 0 for none. First boards, hints and shuffles are tried out on such
/// maps.
using TypeMap = std::array<int, CELL_COUNT>;

using CellSet = std::bitset<CELL_COUNT>;

constexpr bool IsCell(int inIndex)
{
    return inIndex >= 0 && inIndex < CELL_COUNT;
}
