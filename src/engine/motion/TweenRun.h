#pragma once
#include "engine/motion/Tween.h"
#include <deque>

/// What a tween does and how far it is. Runs lie in places that are used again, so steady play allocates
/// nothing.
class TweenRun {
public:
    using Values = Tween::Values;

    static Tween Add();
    static TweenRun* Find(Tween inTween);
    static void Free(Tween inTween);
    static void FreeAll(LifeId inTarget);
    static void Complete(Tween inTween);
    static void AdvanceAll();

    enum EKind { WAY, PUNCH, SHAKE, SEQUENCE };

    /// Nobody's when the place is 0: pauses, and sequences of them.
    LifeId life;
    Tracked* target = nullptr;
    /// None for numbers, which go to setNumber.
    const Tween::Property* property = nullptr;
    EKind kind = WAY;
    EEase ease = EEase::OUT_QUAD;
    /// The goal as it was asked for; of a punch or shake how far it goes.
    Values goal{};
    Values from{}, to{};
    float height = 0;
    bool isRelative = false, takesShorterTurn = false;

    /// Of punches and shakes: the times it changes sides, and the direction of a shake's first swing in
    /// degrees.
    int swings = 0;
    float elasticity = 1, randomness = 0, direction = 0;
    bool fadesOut = true;

    float seconds = 0, delay = 0, passed = 0;
    /// -1 is without end.
    int loops = 1;
    bool isYoyo = false, hasBegun = false;
    int64_t madeIn = 0;

    Tween firstStep, step, nextStep;
    bool isStep = false;

    Callback<float> setNumber, onUpdate;
    Callback<> onComplete;

private:
    enum EState { RUNS, ENDED, ABANDONED };
    static void Advance(Tween inTween, float inTime);
    static EState Move(Tween inTween, float& ioTime);
    static EState MoveSteps(Tween inTween, float& ioTime);

    void Begin();
    void Show(float inPart);
    Values WayAt(float inPart) const;
    Values PunchAt(float inPart) const;
    Values ShakeAt(float inPart) const;
    Vec2 ShakePoint(int inSwing) const;

    uint32_t _chance = 0;

    struct Place;
    static std::deque<Place>& PLACES;
    static std::vector<uint32_t>& FREE;
    /// In the order of their start, the steps of sequences among them.
    static std::vector<Tween>& STARTED;
};
