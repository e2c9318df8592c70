#pragma once
#include "base/OrderedMap.h"

/// Looks after the three bears: where they want to go, how many there are, and when the next one comes. When
/// one has reached its sign and the goal needs more, another comes out of a spawner, at most one a move. For
/// the goals all three count as the first.
class BlockTriggerManager {
public:
    static BlockTriggerManager& It();

    /// Takes the signs and the bears of the current level.
    void Init();
    void Clear() { *this = {}; }

    /// Cell to `ETriggerType`.
    const OrderedMap<int, int>& TriggerDatas() const { return _triggerDatas; }
    /// Whether a block of that kind is home on that cell.
    bool HasTriggerAt(int inIndex, int inBlockType) const;

    /// The bear to put on the board next: one that is not there yet, if there is any.
    int GetMrvTriggerBlockType();
    /// A bear has reached the goal panel.
    void RemoveMrvTriggerType(int inBlockType);

    /// A bear has reached its sign.
    void ArriveTriggerBlock();
    bool HasNewTriggerBlock() const;
    /// The bear that is due, for this spawner; 0 when it must not enter there. Bears come from outside the
    /// board where they can.
    int GetNewTriggerBlockType(int inPlantIndex);
    /// Takes the bear that is due; 0 when there is none.
    int GetNextTriggerBlockType();

private:
    bool IsOneDue() const;
    bool CheckNewTriggerBlockRequired() const;
    int GetTriggerBlockCreationTurn() const;

    OrderedMap<int, int> _triggerDatas;
    /// On the board, or none when the level has no bears to count.
    std::optional<int> _bearCount;
    /// The moves from which on the next ones may come.
    std::vector<int> _creatingTurns;
    /// How many of each bear are out.
    std::array<int, 3> _handedOut = {};
    /// The first one is left to chance.
    bool _hasHandedOut = false;
};
