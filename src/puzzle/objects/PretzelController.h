#pragma once
#include "base/Callback.h"

class PretzelObject;
class SceneObject;

/// The pretzels of a stage. One holds the block under it fast and takes the hits for it.
class PretzelController : public Tracked {
public:
    /// With whether the pretzel broke away.
    using OnAttacked = Callback<bool>;

    void CreatePretzelObject(SceneObject& inContainer, int inIndex, int inType);
    Ref<PretzelObject> GetPretzelObjectAt(int inIndex) const;
    bool HasPretzelAt(int inIndex) const { return bool(GetPretzelObjectAt(inIndex)); }

    /// One that breaks away is gone at once, and calls back a little later; else the call comes at once.
    void Attack(int inIndex, OnAttacked inCallback);
    /// One has broken away, and its block isn't free yet.
    bool IsBreaking() const { return _breakingCount > 0; }

    /// It goes with what it lies on.
    void Sink(int inIndex);

    // ---- On a waterway. Both report to its controller, also without a pretzel.

    void Flow(int inSrcIndex, int inDstIndex, float inSeconds);
    void SinkRise(int inSinkingIndex, int inRisingIndex, float inSeconds);

private:
    Callback<> ArriveAt(Ref<PretzelObject> inPretzel, int inIndex);

    std::vector<Ref<PretzelObject>> _pretzels;
    int _breakingCount = 0;
};
