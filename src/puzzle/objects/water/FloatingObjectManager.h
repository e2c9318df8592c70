#pragma once
#include "base/Callback.h"

class FloatingObject;
class StageData;

/// The pads of a stage. They travel with the waterways, and sink with their blocks when the water dries up.
class FloatingObjectManager : public Tracked {
public:
    static FloatingObjectManager& It();
    /// The level begins without water in this channel.
    static bool StartsDry(const StageData& inLevel, int inIndex);
    /// Those of the current level.
    void Init();
    void Clear(bool isRestart);
    Ref<FloatingObject> CreateFloatingObjectAt(int inIndex, int inType);

    /// Sunk or not.
    Ref<FloatingObject> GetFloatingObjectAt(int inIndex) const;
    bool HasFloatingObjectAt(int inIndex) const { return bool(GetFloatingObjectAt(inIndex)); }
    /// -1 without a pad.
    int GetTypeAt(int inIndex) const;
    /// No pad of the cell carries a block. False for what is no cell.
    bool IsEmptyAt(int inIndex) const;

    // ---- On a waterway. Both report to its controller, also without a pad.

    void MoveFloatingObject(int inSrcIndex, int inDstIndex, float inSeconds);
    void SinkRiseFloatingObject(int inSinkingIndex, int inRisingIndex, float inSeconds);

    // ---- The water goes, and comes back

    void SetDry(int inIndex);
    /// Calls back when the pad is up; without one, at once.
    void SetWet(int inIndex, Callback<> inCallback);

private:
    Callback<> ArriveAt(Ref<FloatingObject> inPad, int inIndex);

    std::vector<Ref<FloatingObject>> _floatingObjects;
};
