#pragma once

/// What helps the player in a stage. The game server and the levels know the items by these numbers.
namespace GameEnums::EItemType {
enum : int {
    /// Chosen before a stage: two crabs, a skunk, and the robot cleaner in a rage.
    INGAME_CRABOO = 3001,
    INGAME_SKUNK = 3002,
    INGAME_RED_CLEANER = 3003,
    /// Takes one block off the board.
    INGAME_AX = 3011,
    /// The bombs of Vesko's game: a row, a column, a cross of five, a square of nine, and one that opens
    /// nothing.
    INGAME_MATCHING_H_4 = 4001,
    INGAME_MATCHING_V_4 = 4002,
    INGAME_MATCHING_2_2 = 4003,
    INGAME_MATCHING_5 = 4004,
    INGAME_MATCHING_6 = 4005,
    /// More moves after a failure. Each one in a run of a stage is an item of its own, up to the last.
    INGAME_PLUS_TURN = 10001,
    INGAME_PLUS_TURN_MAX = 10005,
    /// Hearts without end, for an hour and for two.
    INGAME_INFINITE_HEART_1HR = 20001,
    INGAME_INFINITE_HEART_2HR = 20002,
};
}
