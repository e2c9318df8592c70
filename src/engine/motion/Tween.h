#pragma once
#include "base/Callback.h"
#include "engine/Routine.h"
#include "engine/Transform.h"
#include "engine/motion/Ease.h"

class TweenRun;

/// A value that runs from where it stands to a goal, in scaled time: places, sizes, turns, colours, numbers.
/// The handle can be dropped; the tween runs on until it ends, or until its target is gone.
///
///     Tween::LocalMove(block.transform(), {x, y, Tween::KEEP}, 0.2f).OnComplete(this, &Swaps::OnSwapped);
///     co_await Tween::Fade(*_cover, 0, 0.4f).SetEase(EEase::LINEAR);
///     Tween::Sequence(
///         {Tween::Pause(3), Tween::Scale(icon, 1.1f, 0.2f), Tween::Scale(icon, 1, 0.2f)}).Loop();
///
/// Two tweens of one value run side by side, and the later one decides.
class Tween : public Wait {
public:
    /// For a coordinate that others move, or nobody.
    static constexpr float KEEP = std::numeric_limits<float>::quiet_NaN();

    static Tween Move(Transform& inTarget, Vec3 inTo, float inSeconds);
    static Tween LocalMove(Transform& inTarget, Vec3 inTo, float inSeconds);
    static Tween AnchoredMove(RectTransform& inTarget, Vec2 inTo, float inSeconds);
    static Tween Scale(Transform& inTarget, Vec3 inTo, float inSeconds);
    static Tween Scale(Transform& inTarget, float inTo, float inSeconds);
    static Tween Size(RectTransform& inTarget, Vec2 inTo, float inSeconds);
    /// The local angle about z, by the shorter way.
    static Tween Rotate(Transform& inTarget, float inTo, float inSeconds);
    /// The same without a short cut: 720 is two turns.
    static Tween Spin(Transform& inTarget, float inTo, float inSeconds);

    /// Of whatever has a colour, an alpha or a fill amount.
    template <class T> static Tween Tint(T& inTarget, Color inTo, float inSeconds);
    template <class T> static Tween Fade(T& inTarget, float inTo, float inSeconds);
    template <class T> static Tween Fill(T& inTarget, float inTo, float inSeconds);
    /// A number that inSet gets in each frame.
    static Tween Number(const Tracked& inOwner, float inFrom, float inTo, float inSeconds,
                        Callback<float> inSet);

    /// Knocks the value by inAmount and lets it swing back to where it was: inVibrato swings a second, each
    /// weaker than the one before. inElasticity is how far it swings to the other side, 0 to 1.
    static Tween PunchScale(Transform& inTarget, Vec3 inAmount, float inSeconds, int inVibrato = 10,
                            float inElasticity = 1);
    static Tween PunchPosition(Transform& inTarget, Vec3 inAmount, float inSeconds, int inVibrato = 10,
                               float inElasticity = 1);
    /// Shakes the local place, or the local angle, by up to inStrength and brings it back to where it was.
    /// inRandomness is how many degrees each swing may leave the line of the one before.
    static Tween ShakePosition(Transform& inTarget, float inSeconds, float inStrength, int inVibrato = 10,
                               float inRandomness = 90, bool inFadesOut = true);
    static Tween ShakeRotation(Transform& inTarget, float inSeconds, float inStrength, int inVibrato = 10,
                               float inRandomness = 90, bool inFadesOut = true);

    /// One after the other, as one tween that belongs to the target of its first step that has one.
    static Tween Sequence(std::initializer_list<Tween> inSteps);
    /// Nothing happens for a while; a step of sequences.
    static Tween Pause(float inSeconds);

    // ---- How it runs: to be said when it is made

    /// OUT_QUAD when nothing is said.
    Tween SetEase(EEase inEase) const;
    Tween Delay(float inSeconds) const;
    /// The goal counts from where the value stands at the start.
    Tween Relative() const;
    /// On its way a move also rises by inHeight and comes down again.
    Tween Jump(float inHeight) const;
    /// How often it runs from start to goal; without a number until it is killed.
    Tween Loop(int inTimes = -1) const;
    /// The same with every second run going back. Sequences only run forward.
    Tween Yoyo(int inTimes = -1) const;
    /// Called in each frame with the part of the time that is over, 0 to 1, whatever the ease.
    Tween OnUpdate(Callback<float> inCall) const;
    template <class T, class F> Tween OnUpdate(T* inOwner, F inCall) const
    {
        return OnUpdate(Callback<float>(inOwner, inCall));
    }
    /// Called once, in the frame in which the value has reached its end.
    Tween OnComplete(Callback<> inCall) const;
    template <class T, class F> Tween OnComplete(T* inOwner, F inCall) const
    {
        return OnComplete(Callback<>(inOwner, inCall));
    }

    // ---- Later

    bool IsRunning() const;
    /// Stops where it is, without the callback.
    void Kill() const;
    /// Jumps to the end and runs the callback, inside the call.
    void Complete() const;
    /// Kills all tweens that were made on this very object; those on its transform or its other components
    /// run on.
    static void KillAll(const Tracked& inTarget);

    bool await_ready() const { return !IsRunning(); }
    void await_suspend(Routine::Handle inCaller)
    {
        Begin(
            inCaller, [](void* inWait) { return !static_cast<Tween*>(inWait)->IsRunning(); }, this);
    }
    void await_resume() const {}

private:
    using Values = std::array<float, 4>;
    /// How to read and write what is tweened.
    struct Property {
        void (*get)(Tracked& inTarget, Values& outValues);
        void (*set)(Tracked& inTarget, const Values& inValues);
    };
    struct Properties;
    friend class TweenRun;

    static Tween Start(const Tracked* inTarget, const Property* inProperty, Values inGoal, float inSeconds);
    static Tween Punch(Transform& inTarget, const Property& inProperty, Vec3 inAmount, float inSeconds,
                       int inVibrato, float inElasticity);
    static Tween Shake(Transform& inTarget, const Property& inProperty, float inSeconds, float inStrength,
                       int inVibrato, float inRandomness, bool inFadesOut);
    TweenRun& Run() const;

    uint32_t _place = 0, _number = 0;
};

template <class T> Tween Tween::Tint(T& inTarget, Color inTo, float inSeconds)
{
    static constexpr Property COLOR = {
        [](Tracked& inObject, Values& outValues) {
            const Color color = static_cast<T&>(inObject).GetColor();
            outValues = {color.r, color.g, color.b, color.a};
        },
        [](Tracked& inObject, const Values& inValues) {
            static_cast<T&>(inObject).SetColor({inValues[0], inValues[1], inValues[2], inValues[3]});
        }};
    return Start(&inTarget, &COLOR, {inTo.r, inTo.g, inTo.b, inTo.a}, inSeconds);
}

template <class T> Tween Tween::Fade(T& inTarget, float inTo, float inSeconds)
{
    constexpr bool HAS_ALPHA = requires
    {
        inTarget.SetAlpha(inTo);
    };
    static constexpr Property ALPHA = {[](Tracked& inObject, Values& outValues) {
                                           if constexpr (HAS_ALPHA)
                                               outValues = {static_cast<T&>(inObject).Alpha()};
                                           else
                                               outValues = {static_cast<T&>(inObject).GetColor().a};
                                       },
                                       [](Tracked& inObject, const Values& inValues) {
                                           T& target = static_cast<T&>(inObject);
                                           if constexpr (HAS_ALPHA) {
                                               target.SetAlpha(inValues[0]);
                                           } else {
                                               Color color = target.GetColor();
                                               color.a = inValues[0];
                                               target.SetColor(color);
                                           }
                                       }};
    return Start(&inTarget, &ALPHA, {inTo}, inSeconds);
}

template <class T> Tween Tween::Fill(T& inTarget, float inTo, float inSeconds)
{
    static constexpr Property FILL_AMOUNT = {
        [](Tracked& inObject, Values& outValues) { outValues = {static_cast<T&>(inObject).FillAmount()}; },
        [](Tracked& inObject, const Values& inValues) {
            static_cast<T&>(inObject).SetFillAmount(inValues[0]);
        }};
    return Start(&inTarget, &FILL_AMOUNT, {inTo}, inSeconds);
}
