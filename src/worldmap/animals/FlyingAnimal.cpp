/*
 * Moves birds and butterflies from perch to perch through the states TAKE_OFF, FLYING, LANDING and
 * IDLING. RouteTo lays a curve to the perch that TradePerch has claimed; then Fly of the kind
 * drives _bezierTime from 0 to 1 and sets the states on the way, and OnStateChanged answers with
 * animations. After the arrival HasRested counts the rest, and FlyOn begins the next flight.
 * Animals are pooled, so what Init sets up, Dispose has to undo.
 */
#include "worldmap/animals/FlyingAnimal.h"
#include "base/Random.h"
#include "engine/motion/Figure.h"
#include "foundation/helpers/FlyingPath.h"
#include "worldmap/animals/FlyingAnimalManager.h"
#include "worldmap/camera/WorldTouchController.h"
#include "worldmap/town/WorldMapManager.h"

COMPONENT(Bird);
COMPONENT(Butterfly);

using enum FlyingAnimal::State;

namespace {
LandingPointManager& Perches()
{
    return WorldMapManager::Instance->landingPointManager();
}
} // namespace

void FlyingAnimal::Fields(FieldList& f)
{
    f("ska", ska);
}

void FlyingAnimal::Init(Type inType, FlyingAnimalManager* inManager, Ref<SceneObject> inContainer)
{
    _type = inType;
    _manager = inManager;
    sceneObject().SetParent(inContainer);
    // Paired with the removal in Dispose, as the same animal may be set up again later.
    WorldTouchController::Instance()->AddFirstTouchEvent({this, &FlyingAnimal::OnTapEvent});
    ska->Reset();
    Dress();
    if (!IsSetStartingPosition() || !FlyOn())
        Dispose();
}

void FlyingAnimal::AdvanceTime(float inDeltaTime)
{
    if (_state == NONE)
        return;
    const bool hasLostItsPerch = !_landingPoint || _landingPoint->id == 0;
    // Settled before Fly, which reads the perch without asking whether there is one.
    if (hasLostItsPerch && !FlyOn())
        return Dispose();
    Fly(inDeltaTime);
}

void FlyingAnimal::Dispose()
{
    Clear();
    WorldTouchController::Instance()->RemoveFirstTouchEvent({this, &FlyingAnimal::OnTapEvent});
    // Comes last, when the perch and the tap event are already given up.
    _manager->Release(*this);
}

void FlyingAnimal::Clear()
{
    if (const auto perch = std::exchange(_landingPoint, nullptr))
        perch->Reset();
    _killCountdown = 0;
    _state = NONE;
    _isTouched = false;
}

void FlyingAnimal::SetState(State inState)
{
    // Asking for the present state does nothing, so the flight code may do it every frame without
    // starting the animation over.
    if (std::exchange(_state, inState) == inState)
        return;
    // The mark outlives TAKE_OFF, because a startled butterfly chooses its faster wing beat there.
    if (_state == FLYING || _state == LANDING)
        _isTouched = false;
    OnStateChanged();
}

// ---- From perch to perch

bool FlyingAnimal::IsSetStartingPosition()
{
    if ((_landingPoint = GetStartLandingPoint()))
        transform().SetPosition(_landingPoint->position());
    return bool(_landingPoint);
}

Ref<LandingPoint> FlyingAnimal::GetStartLandingPoint()
{
    return Perches().RandomLandingPoint(transform().Position(), _type, 0, true, false);
}

bool FlyingAnimal::TradePerch(bool inIsNearest)
{
    const auto next = Perches().RandomLandingPoint(transform().Position(), _type,
                                                   _landingPoint ? _landingPoint->id : 0, false, inIsNearest);
    if (!next)
        return false;
    // The old perch is freed only once a new one is found; after a failure the animal still holds
    // the one it had.
    if (const auto old = std::exchange(_landingPoint, next))
        old->Reset();
    return true;
}

bool FlyingAnimal::HasRested(float inDeltaTime)
{
    if (_idleTime >= _maxRandomIdleTime) {
        // Sets it exactly on the perch, since the next curve begins at the present position.
        transform().SetPosition(_to);
        return true;
    }
    SetState(IDLING);
    _idleTime += inDeltaTime;
    return false;
}

bool FlyingAnimal::FlyOn()
{
    // Cleared even when no perch is found, so a failed try costs another whole rest before the
    // next one.
    _idleTime = 0;
    if (!CanFlyToNewDestination())
        return false;
    RouteTo(_landingPoint->position());
    return true;
}

void FlyingAnimal::RouteTo(Vec3 inDestination)
{
    _maxRandomIdleTime = Random::Int(6, 15);
    // Has to come before the control point, which is reckoned from _from.
    Reset();
    _controlPoint = FlyingPath::GetRandomControlPointWithAngle(_from, inDestination, 10, 130);
    _to = inDestination;
    SetState(TAKE_OFF);
}

void FlyingAnimal::Reset()
{
    _from = transform().Position();
    _bezierTime = _idleTime = 0;
}

float FlyingAnimal::GetSpeedByDistance(std::span<const Pace> inPaces) const
{
    // The first match wins, so the paces must fall in distance and end with one that is below any
    // distance. For a bird 1800 away, 1500 is the first to match: 0.16 of the curve in a second.
    return std::ranges::find_if(inPaces, [this](Pace each) { return _landingPoint->distance > each.above; })
        ->speed;
}

void FlyingAnimal::FlyStraigt(float inStride)
{
    const Vec3 from = transform().Position(), way = _to - from;
    // The last step is cut short at the goal, which also avoids dividing by a length of zero. With
    // 10 to go and a stride of 4, it moves 0.4 of the way.
    transform().SetPosition(way.Length() <= inStride ? _to : from + way * (inStride / way.Length()));
    FlipHorizontal(way.x);
}

void FlyingAnimal::LookAt(Vec2 inWay)
{
    const bool standsUp = inWay == Vec2{} || (_state != FLYING && transform().LocalAngles().z != 0);
    // The figure points up at angle 0, hence the 90 taken off: a way straight up gives 0, one to
    // the right -90.
    transform().SetLocalAngle(standsUp ? 0
                                       : std::atan2(inWay.y, inWay.x) * 180 / std::numbers::pi_v<float> - 90);
}

void FlyingAnimal::FlipHorizontal(float inX)
{
    // An animal still tilted from its flight is set upright first, and mirrored only by a later
    // call.
    if (inX == 0 || (_state != FLYING && transform().LocalAngles().z != 0))
        transform().SetLocalAngle(0);
    else
        transform().SetLocalScale({inX > 0 ? -1.f : 1.f, 1, 1});
}

// ---- What startles it

void FlyingAnimal::Escape()
{
    if (!CanFlyToNewDestination())
        return;
    // Set before RouteTo, whose change of state already reads it.
    _isTouched = true;
    RouteTo(_landingPoint->position());
}

void FlyingAnimal::OnTriggerEnter(Ref<Collider> inOther)
{
    const auto isNamed = [&](const char* inMark) {
        return inOther->Name().find(inMark) != std::string::npos;
    };
    if ((_state == LANDING || _state == IDLING) && (isNamed("NPC_") || isNamed("HERO_")))
        Escape();
}

void FlyingAnimal::OnTapEvent(Vec2, Ref<Collider> inTappedObject)
{
    // The mark keeps a second tap from starting the bird's fright again before it has flown off.
    if (inTappedObject && &inTappedObject->sceneObject() == &sceneObject() && _state == IDLING && !_isTouched)
        OnTapped();
}

// ---- Birds

void Bird::Dress()
{
    ska->SetSkin(std::to_string(Random::Int(1, 3)));
    ska->SetAnimation("fly2", true);
    ska->Marked.Add(this, &Bird::HandleEvent);
}

void Bird::OnStateChanged()
{
    if (_state == TAKE_OFF || _state == LANDING) {
        // FlyCurve compares with this, so each flight must begin as not gliding.
        _isGlidingStill = false;
        ska->SetAnimation("landing1", true);
    } else if (_state == FLYING) {
        ska->SetAnimation("fly1", false);
    } else if (_state == IDLING) {
        ska->SetAnimation("idle1", true);
        AddAnimationRandomTime("idle2", "idle1", 2, 5);
    }
}

void Bird::AddAnimationRandomTime(std::string_view inName01, std::string_view inName02, int inMin, int inMax)
{
    for (int times = Random::Int(inMin, inMax + 1); times > 0; --times) {
        ska->AddAnimation(inName01, true, Random::Float(1, 3));
        ska->AddAnimation(inName02, true, Random::Float(1, 2));
    }
}

void Bird::Fly(float inDeltaTime)
{
    // For such a perch the curve is skipped, and the bird goes all the way in a straight line.
    if (_bezierTime < 1 && _landingPoint->isDoNotGlide()) {
        _bezierTime = 1;
        SetState(LANDING);
    }
    if (_bezierTime < 1)
        FlyCurve(inDeltaTime);
    // Asked again because FlyCurve may just have finished; the rest of the way is then begun in
    // the same frame.
    if (_bezierTime < 1)
        return;
    if ((transform().Position() - _to).Length() > 0.01f)
        FlyStraigt(FLYING_SPEED_STRAIGHT * inDeltaTime);
    else if (HasRested(inDeltaTime))
        FlyOn();
}

void Bird::FlyCurve(float inDeltaTime)
{
    constexpr Pace PACES[] = {{2500, 0.09f}, {2000, 0.11f}, {1500, 0.16f},
                              {1000, 0.22f}, {500, 0.29f},  {-1, 0.33f}};
    const bool isLong = _landingPoint->distance > 2000;
    // Long flights spend less of their curve on start and landing: they rise until 0.03 and sink
    // from 0.95, others until 0.08 and from 0.9.
    const float t = _bezierTime, haste = isLong ? 0.05f : 0;
    const bool isRising = t<0.08f - haste, isSinking = t> 0.9f + haste;
    if (!isRising)
        SetState(isSinking ? LANDING : FLYING);
    // The exchange lets the animation change only on entering or leaving the middle of the curve,
    // not in every frame.
    if (const bool glides = isLong && t > 0.3f && t < 0.6f; glides != std::exchange(_isGlidingStill, glides))
        ska->SetAnimation(glides ? "fly2" : "fly1", glides);

    _bezierTime += inDeltaTime * GetSpeedByDistance(PACES) * (isRising || isSinking ? 0.5f : 1);
    // The end of the curve isn't placed here, as Fly covers what remains in a straight line.
    if (_bezierTime >= 1)
        return;
    const Vec3 next = FlyingPath::Bezier2(_from, _controlPoint, _to, _bezierTime),
               way = next - transform().Position();
    transform().SetPosition(next);
    // Seen from above it turns towards its way; seen from the side it is only mirrored.
    _state == FLYING ? LookAt(way.XY()) : FlipHorizontal(way.x);
}

// It starts up first, and flies off when that motion ends.
void Bird::OnTapped()
{
    _isTouched = true;
    ska->SetAnimation("idle3", false);
}

void Bird::HandleEvent(const std::string& inEvent)
{
    if (inEvent == "end")
        Escape();
}

// ---- Butterflies

void Butterfly::Dress()
{
    ska->SetSkin(std::to_string(Random::Int(1, 4)));
    ska->SetAnimation("fly1", true);
}

void Butterfly::OnStateChanged()
{
    if (_state == TAKE_OFF) {
        ska->SetAnimation("fly1", true);
        ska->SetAnimationSpeed(_isTouched ? Random::Float(1.7f, 2.2f) : Random::Float(0.9f, 1.4f));
    } else if (_state == LANDING) {
        ska->SetAnimation("landing1", true);
    } else if (_state == IDLING) {
        ska->SetAnimation(Random::Int(0, 2) ? "idle1" : "idle2", true);
    }
}

void Butterfly::Fly(float inDeltaTime)
{
    constexpr Pace PACES[] = {{800, 0.05f}, {600, 0.1f}, {400, 0.15f}, {-1, FLYING_SPEED_CURVE}};
    const bool isRising = _bezierTime<0.1f, isSinking = _bezierTime> 0.9f;
    // Past the end no state is set here, since HasRested makes it IDLING.
    if (!isRising && _bezierTime < 1)
        SetState(isSinking ? LANDING : FLYING);
    // A flower 700 away gives 0.1 in a second, slowed to 0.07 while rising and 0.05 while sinking.
    _bezierTime += inDeltaTime * GetSpeedByDistance(PACES) * (isRising ? 0.7f : isSinking ? 0.5f : 1);

    if (_bezierTime < 1) {
        const Vec3 next =
            FlyingPath::Bezier2SineWave(_from, _controlPoint, _to, _bezierTime, transform(), 3, 6);
        FlipHorizontal(next.x - transform().Position().x);
        transform().SetPosition(next);
    } else if (HasRested(inDeltaTime)) {
        // Counts failures in a row: one successful start sets it back to 0, and the second failure
        // comes a whole rest after the first.
        _killCountdown = FlyOn() ? 0 : _killCountdown + 1;
        if (_killCountdown >= 2)
            Dispose();
    }
}
