#pragma once
#include "base/Common.h"
#include "puzzle/cells/EBlockRemovalType.h"

/// One removal: why blocks go, where it starts, which cells it takes in which order, and when each of them
/// goes.
struct BlockRemovalInfo {
    /// Of `EBlockRemovalType`.
    int Type = EBlockRemovalType::NOT_DEFINED;
    /// Where a match makes its special block, or where the special block stands that fires.
    int SrcIndex = -1;
    /// A match that makes a special block does not take its source.
    std::vector<int> Indice;
    /// Seconds by cell; empty when all go at once. They stay with their cells when `Indice` is sorted or
    /// trimmed.
    std::vector<float> DelayTimes;
    /// The two cells of the swap that set it off; (0, 0) without one.
    std::pair<int, int> SwapInfo;
    void SetSwapInfo(int inFrom, int inTo) { SwapInfo = {inFrom, inTo}; }
    /// Cells whose sliding blocks were stopped for it.
    std::vector<int> StoppedIndice;
    void AddStoppedIndex(int inIndex) { StoppedIndice.push_back(inIndex); }

    float GetDelayTimeAt(int inIndex) const;

    bool IsNormalMatch() const;
    bool IsCreatingSpecialBlock() const;
    bool IsSpecialMatch() const;
    bool IsRainbowBlock() const { return Type == EBlockRemovalType::SPECIAL_RAINBOW; }
    bool IsSpecialMatchExceptRandom() const { return IsSpecialMatch() && !IsRainbowBlock(); }
    bool IsFairyAttack() const { return Type == EBlockRemovalType::FAIRY_ATTACK; }
    /// Four in a row, not in a column.
    bool IsHorizontal4Match() const;
};

namespace EBlockRemovalTypeUtil {
/// The special block that a match leaves behind; -1 when there is none.
int GetSpecialBlockType(const BlockRemovalInfo& inInfo);
/// The kind of block that a rainbow takes; -1 when it takes only itself.
int GetTargetBlockTypeByRainbowBlock(const BlockRemovalInfo& inInfo);
} // namespace EBlockRemovalTypeUtil
