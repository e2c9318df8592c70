#pragma once
#include "base/Ref.h"
#include "puzzle/items/cleaner/CleanerRemovalInfo.h"

class Block;
class RobotCleaner;
class RobotCleanerTargeter;

/// Aims the robot cleaner that the finger drags at, shows what it would take, and sends it off. Points are
/// those of the board.
class RobotCleanerManager {
public:
    static RobotCleanerManager& It();

    void Init();
    /// The reset: nobody aims or runs any more.
    void Clear();

    // ---- Aiming

    void DisplayTargetEffect(int inSrcIndex, Vec2 inDragPos);
    void HideTargetEffect();
    /// False when the finger hasn't left the cleaner, or no cleaner is aimed; the caller ends the aim then.
    bool ShootCleaner(int inSrcIndex, Vec2 inPos);
    /// What it would take from where it is aimed.
    const std::vector<int>& RemovableIndice() const { return _removableIndice; }
    void DisplayRemovableBlocks(int inCleanerIndex, const std::vector<int>& inBlocks) const;

    // ---- Its way: straight on until the ground ends, for the red one with the cells to both sides

    CleanerRemovalInfo GetCleanerRemovalInfo(int inSrc, Vec2 inPos) const;
    /// In the order in which it gets to them.
    std::vector<int> GetRemovableBlocks(int inSrcIndex, Vec2 inPos, float inDegree,
                                        CleanerRemovalInfo* outRemovalInfo) const;
    /// Adds the cells to one side of a point that aren't among the old ones to all three lists.
    static void CheckRemovableBlockByRedCleaner(Vec2 inNext, Vec2 inSide, std::vector<int>& ioOldIndice,
                                                std::vector<int>& ioResult, std::vector<int>& ioAddedIndice);
    /// In degrees, counter-clockwise from the right.
    static float GetAngle(Vec2 inStart, Vec2 inEnd);
    static bool IsFlyableIndex(int inIndex);
    static bool CheckSameList(const std::vector<int>& inA, const std::vector<int>& inB);
    bool IsRedCleaner = false;

    // ---- Those that were sent off

    int ActiveCleanerOriginIndex() const { return _activeCleanerOriginIndex; }
    bool IsFlyingRobotCleaner(const Block& inBlock) const;
    void OnFlyingCleanerStopped(RobotCleaner& inCleaner);

private:
    static constexpr float NO_ANGLE = 9999;

    bool PickUp(int inIndex);
    void ShowBeam(Vec2 inPlace);
    void EndAim();

    int _activeCleanerOriginIndex = -1;
    Ref<RobotCleanerTargeter> _targetEffect;
    std::vector<Ref<RobotCleaner>> _activeCleaners;
    Ref<Block> _draggingBlock;
    std::vector<int> _removableIndice;
    float _lastAngle = NO_ANGLE;
};
