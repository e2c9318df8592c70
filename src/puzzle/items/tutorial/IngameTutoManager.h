#pragma once

enum class EIngameTutoStatus {
    NONE = -1,
    SWAP_NOT_MATCHED = 0,
    SWAP_MATCHED = 1,
    SPECIAL_BLOCK_TOUCHED = 2,
    ONE_CYCLE_COMPLETED = 3,
    ITEM_REMOVE_AT_USED = 4,
    DRAG_END = 6,
    DRAG_START = 7,
    WAIT_AFTER_SWAP = 8,
    CLEANER_DRAG_TUTO = 101,
    TOUCH_ITEM_AX = 102,
};

/// The lessons of the first stages. Not built yet: none plays, and everything is allowed.
class IngameTutoManager {
public:
    static constexpr int CLEANER_TUTO_TARGET_INDEX = 49;
    /// Stands for the button where a lesson names a cell.
    static constexpr int AX_BUTTON = 10003;
    static IngameTutoManager& It()
    {
        static IngameTutoManager manager;
        return manager;
    }

    void Clear() {}

    /// Tells the lesson what the player did. Nothing while none plays.
    void SetStatus(EIngameTutoStatus /*inStatus*/) {}
    bool IsPlaying() const { return false; }
    bool IsWatingFor(EIngameTutoStatus /*inStatus*/) const { return false; }
    bool IsWatingForIdle() const { return false; }
    /// The scene has been read.
    bool SceneTransionable() const { return true; }

    bool CanTouchable() const { return true; }
    bool IsTouchableIndex(int /*inIndex*/) const { return true; }
    bool CheckSwapTutoValid(int /*inSrcIndex*/, int /*inDstIndex*/) const { return true; }

    /// Whether a lesson begins when so many moves are left.
    bool HasTutorialAt(int /*inTurn*/) const { return false; }
    /// That of the stage, if it has one.
    void LoadTutorial() {}
    void ShowTutorial() {}
    void ShowPreviousScene() {}
};
