#pragma once

/// The size of the board, shared by all levels: that of the level that was read last.
struct BoardSize {
    static constexpr int MOST_PER_SIDE = 32;

    inline static int ROW_COUNT = 9;
    inline static int COL_COUNT = 11;
    inline static int BLOCK_TOTAL = 99;

    static void Set(int inRows, int inColumns)
    {
        ROW_COUNT = inRows;
        COL_COUNT = inColumns;
        BLOCK_TOTAL = inRows * inColumns;
    }
};
