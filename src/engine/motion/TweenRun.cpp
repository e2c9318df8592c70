#include "engine/motion/TweenRun.h"
#include "base/Random.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include <numbers>

namespace {
constexpr float PI = std::numbers::pi_v<float>;

const bool IS_IN_FRAME = [] {
    FrameLoop::Phase(FrameLoop::TWEENS).Add(Callback<>::Free([] { TweenRun::AdvanceAll(); }));
    return true;
}();
} // namespace

struct TweenRun::Place {
    uint32_t number = 1;
    TweenRun run;
};
// Place 0 stays empty: it is what an empty handle names.
std::deque<TweenRun::Place>& TweenRun::PLACES = *new std::deque<Place>(1);
std::vector<uint32_t>& TweenRun::FREE = *new std::vector<uint32_t>;
std::vector<Tween>& TweenRun::STARTED = *new std::vector<Tween>;

Tween TweenRun::Add()
{
    if (FREE.empty()) {
        FREE.push_back(uint32_t(PLACES.size()));
        PLACES.emplace_back();
    }
    Tween tween;
    tween._place = FREE.back();
    tween._number = PLACES[tween._place].number;
    FREE.pop_back();
    STARTED.push_back(tween);
    PLACES[tween._place].run.madeIn = Clock::Frame();
    return tween;
}

TweenRun* TweenRun::Find(Tween inTween)
{
    Place& place = PLACES[inTween._place];
    return place.number == inTween._number ? &place.run : nullptr;
}

void TweenRun::Free(Tween inTween)
{
    for (Tween step = Find(inTween)->firstStep; TweenRun* run = Find(step);) {
        const Tween next = run->nextStep;
        Free(step);
        step = next;
    }
    Place& place = PLACES[inTween._place];
    place.run = {};
    ++place.number;
    FREE.push_back(inTween._place);
}

void TweenRun::FreeAll(LifeId inTarget)
{
    for (const Tween tween : STARTED)
        if (const TweenRun* run = Find(tween); run && !run->isStep && run->life.place == inTarget.place)
            Free(tween);
}

void TweenRun::Complete(Tween inTween)
{
    // A tween that loops for ever ends as after its first round.
    TweenRun& run = *Find(inTween);
    run.loops = std::max(run.loops, 1);
    for (Tween each = run.firstStep; TweenRun* step = Find(each); each = step->nextStep)
        step->loops = std::max(step->loops, 1);
    Advance(inTween, std::numeric_limits<float>::infinity());
}

// ---- The frame

void TweenRun::AdvanceAll()
{
    // What the callbacks start has its turn in the next frame.
    for (size_t i = 0, count = STARTED.size(); i < count; ++i) {
        const Tween tween = STARTED[i];
        if (const TweenRun* run = Find(tween); run && !run->isStep)
            FrameLoop::Guard([&] { Advance(tween, run->madeIn == Clock::Frame() ? 0 : Clock::Delta()); });
    }
    std::erase_if(STARTED, [](Tween each) { return !each.IsRunning(); });
}

void TweenRun::Advance(Tween inTween, float inTime)
{
    const EState state = Move(inTween, inTime);
    const TweenRun* run = Find(inTween);
    if (!run || state == RUNS)
        return;
    const Callback<> onComplete = state == ENDED ? run->onComplete : nullptr;
    Free(inTween);
    onComplete();
}

// Moves it on and leaves in ioTime what is over when it has ended.
TweenRun::EState TweenRun::Move(Tween inTween, float& ioTime)
{
    TweenRun& run = *Find(inTween);
    if (run.life.place != 0 && !Tracked::IsAlive(run.life))
        return ABANDONED;
    run.passed += ioTime;
    const float time = run.passed - run.delay;
    if (time < 0)
        return RUNS;
    if (run.kind == SEQUENCE) {
        ioTime = std::min(ioTime, time);
        return MoveSteps(inTween, ioTime);
    }
    if (!std::exchange(run.hasBegun, true))
        run.Begin();
    const float whole = run.seconds * run.loops;
    const bool isOver = run.loops > 0 && time >= whole;
    const float passes = run.seconds > 0 ? time / run.seconds : 0;
    const float pass = isOver ? run.loops - 1 : std::floor(passes);
    const float part = isOver ? 1 : passes - pass;
    run.Show(run.isYoyo && std::fmod(pass, 2.0f) == 1 ? 1 - part : part);
    if (Find(inTween))
        run.onUpdate(part);
    ioTime = time - whole;
    return isOver ? ENDED : RUNS;
}

TweenRun::EState TweenRun::MoveSteps(Tween inTween, float& ioTime)
{
    TweenRun& run = *Find(inTween);
    for (float timeBefore = ioTime;;) {
        while (const TweenRun* step = Find(run.step)) {
            const EState state = Move(run.step, ioTime);
            if (state == ENDED)
                step->onComplete();
            // The callbacks may have ended the whole sequence.
            if (!Find(inTween))
                return ABANDONED;
            if (state == RUNS)
                return RUNS;
            run.step = step->nextStep;
        }
        if (run.loops > 0 && --run.loops == 0)
            return ENDED;
        for (Tween each = run.step = run.firstStep; TweenRun* step = Find(each); each = step->nextStep)
            step->passed = 0, step->hasBegun = false;
        // Steps that take no time would go round for ever.
        if (std::exchange(timeBefore, ioTime) == ioTime)
            return RUNS;
    }
}

// ---- The value

void TweenRun::Begin()
{
    if (property)
        property->get(*target, from);
    to = goal;
    for (size_t i = 0; i < to.size(); ++i) {
        if (isRelative)
            to[i] += from[i];
        if (takesShorterTurn)
            to[i] = from[i] + std::remainder(to[i] - from[i], 360.0f);
    }
    // A jump without a goal of its own for y comes down where it rose.
    if (height != 0 && std::isnan(to[1]))
        to[1] = from[1];
    if (kind == SHAKE)
        _chance = uint32_t(Random::Int(0, INT32_MAX));
}

void TweenRun::Show(float inPart)
{
    const Values values = kind == WAY ? WayAt(inPart) : kind == PUNCH ? PunchAt(inPart) : ShakeAt(inPart);
    if (property)
        property->set(*target, values);
    else
        setNumber(values[0]);
}

TweenRun::Values TweenRun::WayAt(float inPart) const
{
    Values values = from;
    if (property)
        property->get(*target, values);
    const float part = Ease(ease, inPart);
    for (size_t i = 0; i < values.size(); ++i)
        if (!std::isnan(to[i]))
            values[i] = part == 1 ? to[i] : Lerp(from[i], to[i], part);
    if (height != 0)
        values[1] += 4 * height * part * (1 - part);
    return values;
}

TweenRun::Values TweenRun::PunchAt(float inPart) const
{
    const float swing = std::sin(PI * swings * inPart);
    // The first swing goes the whole way.
    const float strength = (1 - inPart) / (1 - 0.5f / swings) * (swing < 0 ? elasticity : 1);
    Values values = from;
    for (size_t i = 0; i < values.size(); ++i)
        values[i] += goal[i] * swing * strength;
    return values;
}

TweenRun::Values TweenRun::ShakeAt(float inPart) const
{
    const int swing = std::min(int(inPart * swings), swings - 1);
    const float part = Ease(EEase::IN_OUT_SINE, inPart * swings - swing);
    const Vec2 offset = Lerp(ShakePoint(swing), ShakePoint(swing + 1), part);
    Values values = from;
    values[0] += offset.x;
    values[1] += offset.y;
    return values;
}

// Where it turns around: on the other side each time, but not quite on the same line.
Vec2 TweenRun::ShakePoint(int inSwing) const
{
    if (inSwing == 0 || inSwing == swings)
        return {};
    uint32_t bits = _chance + uint32_t(inSwing) * 0x9e3779b9;
    bits = (bits ^ bits >> 16) * 0x7feb352d;
    const float chance = float(bits >> 8) / float(1 << 23) - 1;
    const float angle = (direction + 180 * inSwing + randomness * chance) * PI / 180;
    const float strength = goal[0] * (fadesOut ? 1 - float(inSwing - 1) / swings : 1);
    return Vec2{std::cos(angle), std::sin(angle)} * strength;
}
