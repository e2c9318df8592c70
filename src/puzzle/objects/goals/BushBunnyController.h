#pragma once
#include "base/Callback.h"

class BushBunnyData;
class BushBunnyObject;

/// The bunnies of a stage: where they are, where they may run, and who is caught.
class BushBunnyController : public Tracked {
public:
    /// In seconds: for each cell of a run, and until one fidgets while the player waits.
    static constexpr float ESCAPE_DELAY_TIME = 0.1f, IDLE_2_ANIMATION_TIME = 3;

    void Init(const BushBunnyData& inData);
    void Clear(bool isRestart);

    /// Where they were at the start.
    const std::vector<int>& BunnyIndice() const { return _initialBunnyIndice; }
    /// Those that are still to be caught.
    const std::vector<Ref<BushBunnyObject>>& Bunnies() const { return _bunnies; }
    Ref<BushBunnyObject> GetBunnyAt(int inIndex) const;
    bool HasBunnyAt(int inIndex) const { return bool(GetBunnyAt(inIndex)); }

    /// Its bush has become thin.
    void MakeBunnyAppearAt(int inIndex);
    void CatchBunny(int inIndex);
    void PushBunnyObject(BushBunnyObject& inObj);
    void OnIdle2AnimationRequired();

    // ---- Running

    /// A move takes these cells: who is seen, runs.
    void TryToEscape(const std::vector<int>& inRemovingIndice);
    /// A bush stands there, and no bunny is in it or runs to it.
    bool CanBunnyHideAt(int inIndex) const;
    /// One or two cells; none when there is no way.
    std::vector<int> FindWayToHide(int inIndex, const std::vector<int>& inExcludeIndice) const;
    /// One cell of a run. Where the way is barred the bunny stays.
    void MoveBunny(BushBunnyObject& inTarget, int inTo);
    bool HasRunningBunny() const;
    /// A waterway carries them on with their bushes.
    void Flow(const std::vector<int>& inWay, bool isCircular);

private:
    std::vector<Ref<BushBunnyObject>> GetVisibleBunnies() const;

    std::vector<Ref<BushBunnyObject>> _bunnies;
    std::vector<int> _initialBunnyIndice;
};
