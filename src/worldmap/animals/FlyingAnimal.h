#pragma once
#include "engine/colliders/Collider.h"
#include "worldmap/animals/LandingPoint.h"

class Figure;
class FlyingAnimalManager;

/// An animal that sits on a perch for a while, and flies on to another in a wide curve. It holds one perch at
/// a time: the one that it sits on or flies to. A tap, or a friend who passes, startles it.
class FlyingAnimal : public MRVBehaviour, public TriggerListener {
public:
    using Type = EFlyingAnimalType;
    enum class State { NONE, TAKE_OFF, FLYING, LANDING, IDLING };

    /// Starts its first flight; without two perches for that it goes back to the pool.
    void Init(Type inType, FlyingAnimalManager* inManager, Ref<SceneObject> inContainer);
    void AdvanceTime(float inDeltaTime);
    /// It leaves for good.
    void Dispose();
    /// Frees its perch.
    void Clear();

    Type GetAnimalType() const { return _type; }
    State GetState() const { return _state; }
    void SetState(State inState);

    /// Takes a free perch anywhere, and sits there. False when there is none.
    bool IsSetStartingPosition();
    Ref<LandingPoint> GetStartLandingPoint();
    /// Trades its perch for a free one in its range: any, or the nearest. False when there is none.
    bool CanFlyToNewDestination() { return TradePerch(false); }
    bool CanFlyToNearbyDestination() { return TradePerch(true); }
    void RouteTo(Vec3 inDestination);
    /// Flies off at once, if there is somewhere to go.
    void Escape();

    void OnTriggerEnter(Ref<Collider> inOther) override;
    void OnTriggerExit(Ref<Collider> inOther) override { OnTriggerEnter(inOther); }
    void Fields(FieldList& f) override;

protected:
    /// From a distance on, how much of its curve it flies in a second. The longest come first.
    struct Pace {
        float above, speed;
    };
    float GetSpeedByDistance(std::span<const Pace> inPaces) const;

    /// Chooses its skin and its first motion.
    virtual void Dress() = 0;
    virtual void OnStateChanged() = 0;
    virtual void Fly(float inDeltaTime) = 0;
    /// While it sits, and isn't startled yet.
    virtual void OnTapped() { Escape(); }

    /// Its way to the perch begins where it is now.
    void Reset();
    void FlyStraigt(float inStride);
    void LookAt(Vec2 inWay);
    void FlipHorizontal(float inX);
    /// Lets it sit on. True when it has sat long enough.
    bool HasRested(float inDeltaTime);
    /// False, and it sits another while, when there is nowhere to go.
    bool FlyOn();

    Ref<Figure> ska;
    State _state = State::NONE;
    Ref<LandingPoint> _landingPoint;
    Vec3 _from, _controlPoint, _to;
    float _bezierTime = 0;
    bool _isTouched = false;
    /// How often in a row it has found nowhere to go.
    int _killCountdown = 0;

private:
    bool TradePerch(bool inIsNearest);
    void OnTapEvent(Vec2, Ref<Collider> inTappedObject);

    Type _type = Type::BIRD;
    Ref<FlyingAnimalManager> _manager;
    float _idleTime = 0;
    int _maxRandomIdleTime = 0;
};

/// Hops straight over short ways, and glides through the middle of long ones. In the state FLYING it is seen
/// from above, with its beak up.
class Bird : public FlyingAnimal {
public:
    static constexpr float FLYING_SPEED_STRAIGHT = 200;

protected:
    void Dress() override;
    void OnStateChanged() override;
    void Fly(float inDeltaTime) override;
    void OnTapped() override;

private:
    void FlyCurve(float inDeltaTime);
    void HandleEvent(const std::string& inEvent);
    void AddAnimationRandomTime(std::string_view inName01, std::string_view inName02, int inMin, int inMax);

    bool _isGlidingStill = false;
};

/// Leaves the town when it has twice found no flower to go to.
class Butterfly : public FlyingAnimal {
public:
    static constexpr float FLYING_SPEED_CURVE = 0.2f;

protected:
    void Dress() override;
    void OnStateChanged() override;
    void Fly(float inDeltaTime) override;
};
