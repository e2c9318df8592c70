#pragma once
#include "puzzle/board/StageData.h"
#include "puzzle/rules/BlockRemovalInfo.h"
#include "puzzle/rules/LiveBoard.h"

/// Plays the current level without a screen, as an ordinary player would: one who sees some of the moves at a
/// time and takes the best of these. Blocks fall by the rules of the game; what follows from a blast is
/// simplified.
class TrialGame : public LiveBoard {
public:
    struct Result {
        bool isCleared = false;
        /// Parts of the moves or the time that were left, and of the goals that were not reached.
        float spare = 0, missing = 0;
        int shuffles = 0;
        /// Cells that no block came to.
        int empty = 0;
    };
    Result Play();

private:
    struct Move {
        int from, to;
        float worth;
    };

    BlockState GetBlockAt(int inIndex) const override;

    std::optional<Move> ChooseMove();
    float GetWorth(const std::vector<BlockRemovalInfo>& inRemovals) const;
    void Shuffle();

    /// Lets blocks fall and match until nothing moves. Returns how many times something matched.
    int Settle();
    void Fall();
    /// Fills the cell, if a spawner feeds it.
    bool Spawn(int inIndex);
    void Remove(const BlockRemovalInfo& inRemoval);
    void RemoveAt(int inIndex);
    void Collect(int inType);

    TypeMap _types = {};
    /// What is still to be collected, by kind.
    OrderedMap<int, int> _left;
};
