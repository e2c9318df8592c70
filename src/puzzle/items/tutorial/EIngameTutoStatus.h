#pragma once

/// What a lesson hears of the game. A scene names those that end it by these numbers.
enum class EIngameTutoStatus {
    SWAP_NOT_MATCHED = 0,
    SWAP_MATCHED = 1,
    SPECIAL_BLOCK_TOUCHED = 2,
    /// The board has come to rest.
    ONE_CYCLE_COMPLETED = 3,
    ITEM_REMOVE_AT_USED = 4,
    TOUCH_SCREEN = 5,
    /// A cleaner was sent off; a finger has come down on one.
    DRAG_END = 6,
    DRAG_START = 7,
    /// Two blocks have changed places, and what follows is held back.
    WAIT_AFTER_SWAP = 8,
    /// Never sent: in a scene that names it a tap lets that swap go on.
    KEEP_GOING_AFTER_WAIT_BY_TOUCH = 9,
    /// The cleaner was aimed over the middle of the board, and let go.
    CLEANER_DRAG_TUTO = 101,
    TOUCH_ITEM_AX = 102,
};

/// What stands beside the board, wherever a scene may name a cell.
namespace InGameTutorialUIMask {
enum : int { MISSION_ITEM = 10001, CLEANER_UI = 10002, ITEM_AX = 10003 };
}
