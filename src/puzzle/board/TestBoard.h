#pragma once

/// The board that stands where the game starts without a level, for trying things out. Its blocks also lie
/// under the holes; blocks fall down everywhere.
namespace TestBoard {
inline constexpr int BLOCKS[] = {
    0, 0, 5, 3, 5, 2, 5, 4, 4, 0, 0, //
    0, 1, 4, 5, 3, 1, 1, 3, 4, 4, 0, //
    3, 2, 4, 5, 3, 4, 5, 2, 3, 3, 4, //
    5, 1, 5, 1, 4, 4, 2, 4, 2, 5, 2, //
    2, 3, 2, 5, 1, 2, 2, 3, 3, 1, 4, //
    4, 4, 3, 4, 5, 2, 4, 3, 5, 2, 4, //
    3, 3, 5, 2, 2, 3, 5, 2, 2, 3, 1, //
    0, 1, 3, 1, 3, 2, 4, 2, 3, 1, 0, //
    0, 0, 1, 2, 5, 1, 5, 3, 3, 0, 0, //
};
inline constexpr int BOARD[] = {
    0, 0, 1, 1, 1, 1, 1, 1, 1, 0, 0, //
    0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0, //
    1, 1, 1, 1, 1, 1, 1, 1, 0, 1, 1, //
    1, 1, 1, 1, 0, 1, 1, 1, 1, 1, 1, //
    1, 1, 1, 1, 0, 0, 1, 1, 1, 1, 1, //
    1, 1, 0, 0, 1, 1, 1, 0, 0, 1, 1, //
    1, 1, 0, 1, 1, 1, 1, 0, 0, 1, 1, //
    0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0, //
    0, 0, 1, 1, 1, 1, 1, 1, 1, 0, 0, //
};
} // namespace TestBoard
