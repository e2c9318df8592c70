#pragma once

/// What a click on the editor's board changes.
namespace EMTMenuType {
enum : int {
    SETTING = 0,
    BOARD = 1,
    BLOCK = 2,
    OBSTACLE = 3,
    GRAVITY = 4,
    TRIGGER = 5,
    ETC = 6,
    HIDDEN_OBJ = 7
};
}
