#include "base/Random.h"
#include "engine/motion/TweenRun.h"

namespace {
Vec3 ToVector(const std::array<float, 4>& inValues, Vec3*)
{
    return {inValues[0], inValues[1], inValues[2]};
}
Vec2 ToVector(const std::array<float, 4>& inValues, Vec2*)
{
    return {inValues[0], inValues[1]};
}
} // namespace

/// What of a transform can be tweened.
struct Tween::Properties {
    template <class T, class Value, Value (T::*GET)() const, void (T::*SET)(Value)>
    static constexpr Property OF = {[](Tracked& inTarget, Values& outValues) {
                                        const Vec3 value = (static_cast<T&>(inTarget).*GET)();
                                        outValues = {value.x, value.y, value.z};
                                    },
                                    [](Tracked& inTarget, const Values& inValues) {
                                        (static_cast<T&>(inTarget).*
                                         SET)(ToVector(inValues, static_cast<Value*>(nullptr)));
                                    }};

    static constexpr auto& PLACE = OF<Transform, Vec3, &Transform::Position, &Transform::SetPosition>;
    static constexpr auto& LOCAL_PLACE =
        OF<Transform, Vec3, &Transform::LocalPosition, &Transform::SetLocalPosition>;
    static constexpr auto& SCALE = OF<Transform, Vec3, &Transform::LocalScale, &Transform::SetLocalScale>;
    static constexpr auto& ANCHORED_PLACE =
        OF<RectTransform, Vec2, &RectTransform::AnchoredPosition, &RectTransform::SetAnchoredPosition>;
    static constexpr auto& SIZE =
        OF<RectTransform, Vec2, &RectTransform::SizeDelta, &RectTransform::SetSizeDelta>;
    static constexpr Property ANGLE = {[](Tracked& inTarget, Values& outValues) {
                                           outValues = {static_cast<Transform&>(inTarget).LocalAngles().z};
                                       },
                                       [](Tracked& inTarget, const Values& inValues) {
                                           static_cast<Transform&>(inTarget).SetLocalAngle(inValues[0]);
                                       }};
};

// ---- What there is to tween

Tween Tween::Move(Transform& inTarget, Vec3 inTo, float inSeconds)
{
    return Start(&inTarget, &Properties::PLACE, {inTo.x, inTo.y, inTo.z}, inSeconds);
}

Tween Tween::LocalMove(Transform& inTarget, Vec3 inTo, float inSeconds)
{
    return Start(&inTarget, &Properties::LOCAL_PLACE, {inTo.x, inTo.y, inTo.z}, inSeconds);
}

Tween Tween::AnchoredMove(RectTransform& inTarget, Vec2 inTo, float inSeconds)
{
    return Start(&inTarget, &Properties::ANCHORED_PLACE, {inTo.x, inTo.y}, inSeconds);
}

Tween Tween::Scale(Transform& inTarget, Vec3 inTo, float inSeconds)
{
    return Start(&inTarget, &Properties::SCALE, {inTo.x, inTo.y, inTo.z}, inSeconds);
}

Tween Tween::Scale(Transform& inTarget, float inTo, float inSeconds)
{
    return Scale(inTarget, {inTo, inTo, inTo}, inSeconds);
}

Tween Tween::Size(RectTransform& inTarget, Vec2 inTo, float inSeconds)
{
    return Start(&inTarget, &Properties::SIZE, {inTo.x, inTo.y}, inSeconds);
}

Tween Tween::Spin(Transform& inTarget, float inTo, float inSeconds)
{
    return Start(&inTarget, &Properties::ANGLE, {inTo}, inSeconds);
}

Tween Tween::Rotate(Transform& inTarget, float inTo, float inSeconds)
{
    const Tween tween = Spin(inTarget, inTo, inSeconds);
    tween.Run().takesShorterTurn = true;
    return tween;
}

Tween Tween::Number(const Tracked& inOwner, float inFrom, float inTo, float inSeconds, Callback<float> inSet)
{
    const Tween tween = Start(&inOwner, nullptr, {inTo}, inSeconds);
    tween.Run().from = {inFrom};
    tween.Run().setNumber = std::move(inSet);
    return tween;
}

Tween Tween::PunchScale(Transform& inTarget, Vec3 inAmount, float inSeconds, int inVibrato,
                        float inElasticity)
{
    return Punch(inTarget, Properties::SCALE, inAmount, inSeconds, inVibrato, inElasticity);
}

Tween Tween::PunchPosition(Transform& inTarget, Vec3 inAmount, float inSeconds, int inVibrato,
                           float inElasticity)
{
    return Punch(inTarget, Properties::LOCAL_PLACE, inAmount, inSeconds, inVibrato, inElasticity);
}

Tween Tween::Punch(Transform& inTarget, const Property& inProperty, Vec3 inAmount, float inSeconds,
                   int inVibrato, float inElasticity)
{
    const Tween tween = Start(&inTarget, &inProperty, {inAmount.x, inAmount.y, inAmount.z}, inSeconds);
    TweenRun& run = tween.Run();
    run.kind = TweenRun::PUNCH;
    run.swings = std::max(2, int(inVibrato * inSeconds));
    run.elasticity = inElasticity;
    return tween;
}

Tween Tween::ShakePosition(Transform& inTarget, float inSeconds, float inStrength, int inVibrato,
                           float inRandomness, bool inFadesOut)
{
    const Tween tween =
        Shake(inTarget, Properties::LOCAL_PLACE, inSeconds, inStrength, inVibrato, inRandomness, inFadesOut);
    tween.Run().direction = Random::Float(0, 360);
    return tween;
}

Tween Tween::ShakeRotation(Transform& inTarget, float inSeconds, float inStrength, int inVibrato,
                           float inRandomness, bool inFadesOut)
{
    return Shake(inTarget, Properties::ANGLE, inSeconds, inStrength, inVibrato, inRandomness, inFadesOut);
}

Tween Tween::Shake(Transform& inTarget, const Property& inProperty, float inSeconds, float inStrength,
                   int inVibrato, float inRandomness, bool inFadesOut)
{
    const Tween tween = Start(&inTarget, &inProperty, {inStrength}, inSeconds);
    TweenRun& run = tween.Run();
    run.kind = TweenRun::SHAKE;
    run.swings = std::max(2, int(inVibrato * inSeconds)) + 1;
    run.randomness = inRandomness;
    run.fadesOut = inFadesOut;
    return tween;
}

Tween Tween::Pause(float inSeconds)
{
    return Start(nullptr, nullptr, {}, inSeconds);
}

Tween Tween::Sequence(std::initializer_list<Tween> inSteps)
{
    const Tween tween = Start(nullptr, nullptr, {}, 0);
    TweenRun& run = tween.Run();
    run.kind = TweenRun::SEQUENCE;
    Tween* link = &run.firstStep;
    for (const Tween step : inSteps) {
        TweenRun& stepRun = step.Run();
        stepRun.isStep = true;
        if (run.life.place == 0)
            run.life = stepRun.life;
        *link = step;
        link = &stepRun.nextStep;
    }
    run.step = run.firstStep;
    return tween;
}

Tween Tween::Start(const Tracked* inTarget, const Property* inProperty, Values inGoal, float inSeconds)
{
    const Tween tween = TweenRun::Add();
    TweenRun& run = tween.Run();
    if (inTarget)
        run.life = inTarget->Life();
    run.target = const_cast<Tracked*>(inTarget);
    run.property = inProperty;
    run.goal = inGoal;
    run.seconds = inSeconds;
    return tween;
}

// ---- How it runs

TweenRun& Tween::Run() const
{
    if (TweenRun* run = TweenRun::Find(*this))
        return *run;
    throw NoneError(typeid(Tween).name());
}

Tween Tween::SetEase(EEase inEase) const
{
    if (inEase != EEase::UNSET)
        Run().ease = inEase;
    return *this;
}

Tween Tween::Delay(float inSeconds) const
{
    Run().delay = inSeconds;
    return *this;
}

Tween Tween::Relative() const
{
    Run().isRelative = true;
    return *this;
}

Tween Tween::Jump(float inHeight) const
{
    Run().height = inHeight;
    return *this;
}

Tween Tween::Loop(int inTimes) const
{
    Run().loops = inTimes;
    return *this;
}

Tween Tween::Yoyo(int inTimes) const
{
    Run().isYoyo = true;
    return Loop(inTimes);
}

Tween Tween::OnUpdate(Callback<float> inCall) const
{
    Run().onUpdate = std::move(inCall);
    return *this;
}

Tween Tween::OnComplete(Callback<> inCall) const
{
    Run().onComplete = std::move(inCall);
    return *this;
}

bool Tween::IsRunning() const
{
    return TweenRun::Find(*this);
}

void Tween::Kill() const
{
    if (IsRunning())
        TweenRun::Free(*this);
}

void Tween::Complete() const
{
    if (IsRunning())
        TweenRun::Complete(*this);
}

void Tween::KillAll(const Tracked& inTarget)
{
    TweenRun::FreeAll(inTarget.Life());
}
