/*
 * Finds the shown colliders at a point and tells listeners what enters and leaves a trigger. Each
 * shape supplies corners in local units; InWorld turns them into an outline that is kept until the
 * transform's version changes, and all tests run on these outlines in the x-y plane. In the late
 * update each shown trigger is compared with the other shown colliders, and _inside remembers whom
 * it has already announced.
 */
#include "engine/colliders/Collider.h"
#include "engine/FrameLoop.h"
#include "engine/draw/Renderer.h"

COMPONENT(BoxCollider);
COMPONENT(CircleCollider);
COMPONENT(PolygonCollider);

namespace {
// The corners lie on the circle, so between two of them the outline reaches only about 0.98 of the
// radius.
constexpr int CIRCLE_CORNERS = 16;
auto& SHOWN = *new std::vector<Ref<Collider>>;

float Cross(Vec2 inA, Vec2 inB)
{
    return inA.x * inB.y - inA.y * inB.x;
}

// Whether two lines between corners cross each other.
bool Cross(Vec2 inFrom, Vec2 inTo, Vec2 inOtherFrom, Vec2 inOtherTo)
{
    // They cross when each line has the ends of the other on different sides, as (0,0)-(2,2) and
    // (0,2)-(2,0) do.
    const auto isLeft = [](Vec2 inA, Vec2 inB, Vec2 inPoint) { return Cross(inB - inA, inPoint - inA) > 0; };
    return isLeft(inFrom, inTo, inOtherFrom) != isLeft(inFrom, inTo, inOtherTo) &&
           isLeft(inOtherFrom, inOtherTo, inFrom) != isLeft(inOtherFrom, inOtherTo, inTo);
}

// The last corner is joined to the first, which closes the outline. Without corners the answer is
// false.
template <class F> bool AnySide(const std::vector<Vec2>& inCorners, F inTest)
{
    for (size_t i = 0; i < inCorners.size(); ++i)
        if (inTest(inCorners[i], inCorners[(i + 1) % inCorners.size()]))
            return true;
    return false;
}

// What is seen of an object decides what lies above it: its own renderer, or the first below it.
bool Covers(const Ref<Collider>& inA, const Ref<Collider>& inB)
{
    const auto a = inA->sceneObject().GetComponentBelow<Renderer>();
    const auto b = inB->sceneObject().GetComponentBelow<Renderer>();
    // One with a renderer goes before one without. If neither has one they are equal, and the
    // stable sort keeps the order in which they were shown.
    return a && b ? a->Covers(*b) : bool(a) > bool(b);
}
} // namespace

// Exists for its initializer, which adds NoticeAll to the frame at start-up.
const bool Collider::IS_IN_FRAME =
    (FrameLoop::Phase(FrameLoop::LATE_UPDATE).Add(Callback<>::Free(&Collider::NoticeAll)), true);

void Collider::OnShow()
{
    SHOWN.push_back(this);
}

void Collider::OnHide()
{
    std::erase(SHOWN, Ref<Collider>(this));
    // No exit is told here. When the trigger is shown again, what still overlaps it enters anew.
    _inside.clear();
}

// ---- Shapes

const Collider::Outline& Collider::InWorld() const
{
    // Asked for before the versions are compared: a version rises only where the world values are
    // current, so otherwise a later move could go unnoticed.
    const Matrix& space = transform().World();
    if (_outlineVersion == transform().Version())
        return _outline;
    if (!_outlineVersion)
        _shape = Corners();
    _outlineVersion = transform().Version();
    _outline.corners = _shape;
    _outline.lower = {INFINITY, INFINITY};
    _outline.upper = {-INFINITY, -INFINITY};
    for (Vec2& corner : _outline.corners) {
        corner = space.Point(corner + _offset).XY();
        _outline.lower = {std::min(_outline.lower.x, corner.x), std::min(_outline.lower.y, corner.y)};
        _outline.upper = {std::max(_outline.upper.x, corner.x), std::max(_outline.upper.y, corner.y)};
    }
    return _outline;
}

// Counts the sides to the right of the point; an odd number means inside. In a square from -1 to
// 1, (0, 0) has one such side and (-2, 0) has two. Level sides fail the isBeside test, so the
// division never meets a zero.
bool Collider::Contains(Vec2 inPoint) const
{
    bool isInside = false;
    AnySide(InWorld().corners, [&](Vec2 inFrom, Vec2 inTo) {
        const bool isBeside = (inFrom.y > inPoint.y) != (inTo.y > inPoint.y);
        if (isBeside &&
            inPoint.x < inFrom.x + (inTo.x - inFrom.x) * (inPoint.y - inFrom.y) / (inTo.y - inFrom.y))
            isInside = !isInside;
        // Keeps AnySide going over all sides.
        return false;
    });
    return isInside;
}

bool Collider::Overlaps(const Collider& inOther) const
{
    const Outline &a = InWorld(), &b = inOther.InWorld();
    // Outlines whose bounds lie apart are sorted out cheaply, and the test for empty ones keeps
    // front() valid below.
    if (a.corners.empty() || b.corners.empty() || a.lower.x > b.upper.x || b.lower.x > a.upper.x ||
        a.lower.y > b.upper.y || b.lower.y > a.upper.y)
        return false;
    // The corner tests catch a shape that lies wholly inside the other, where no sides cross.
    return Contains(b.corners.front()) || inOther.Contains(a.corners.front()) ||
           AnySide(a.corners, [&](Vec2 inFrom, Vec2 inTo) {
               return AnySide(b.corners, [&](Vec2 inOtherFrom, Vec2 inOtherTo) {
                   return Cross(inFrom, inTo, inOtherFrom, inOtherTo);
               });
           });
}

std::vector<Vec2> BoxCollider::Corners() const
{
    const Vec2 half = _size / 2;
    return {{-half.x, -half.y}, {half.x, -half.y}, {half.x, half.y}, {-half.x, half.y}};
}

std::vector<Vec2> CircleCollider::Corners() const
{
    std::vector<Vec2> corners;
    for (int i = 0; i < CIRCLE_CORNERS; ++i) {
        const float angle = float(i) / CIRCLE_CORNERS * 2 * float(M_PI);
        corners.push_back(Vec2{std::cos(angle), std::sin(angle)} * _radius);
    }
    return corners;
}

void PolygonCollider::SetPoints(std::vector<Vec2> inPoints)
{
    _points = std::move(inPoints);
    Reshape();
}

// ---- Who is where

std::vector<Ref<Collider>> Collider::AllAt(Vec2 inPoint)
{
    std::vector<Ref<Collider>> found;
    for (const auto& collider : SHOWN)
        if (collider->IsEnabled() && collider->Contains(inPoint))
            found.push_back(collider);
    std::stable_sort(found.begin(), found.end(), Covers);
    return found;
}

Ref<Collider> Collider::At(Vec2 inPoint)
{
    const auto all = AllAt(inPoint);
    return all.empty() ? nullptr : all.front();
}

void Collider::NoticeAll()
{
    // The listeners may show and hide colliders.
    for (size_t i = 0; i < SHOWN.size(); ++i)
        if (const auto collider = SHOWN[i]; collider->_isTrigger)
            collider->Notice();
}

void Collider::Notice()
{
    const auto hasLeft = [this](const Ref<Collider>& inOther) {
        return !inOther || !inOther->IsActiveAndEnabled() || !Overlaps(*inOther);
    };
    // The search starts over after each call, because a listener may change _inside, for instance
    // by hiding this collider.
    for (auto gone = _inside.begin();
         (gone = std::find_if(_inside.begin(), _inside.end(), hasLeft)) != _inside.end();) {
        const auto other = *gone;
        _inside.erase(gone);
        // A collider that no longer exists is dropped without a call.
        if (other)
            Tell(&TriggerListener::OnTriggerExit, other);
    }
    for (size_t i = 0; i < SHOWN.size(); ++i) {
        const auto other = SHOWN[i];
        const bool isOwn = &other->sceneObject() == &sceneObject();
        if (other->_isTrigger || isOwn || !other->IsEnabled() || !Overlaps(*other) ||
            std::find(_inside.begin(), _inside.end(), other) != _inside.end())
            continue;
        // Noted before the call: if the listener hides this trigger, OnHide empties the list and
        // nothing is put back afterwards.
        _inside.push_back(other);
        Tell(&TriggerListener::OnTriggerEnter, other);
    }
}

void Collider::Tell(void (TriggerListener::*inWhat)(Ref<Collider>), Ref<Collider> inOther)
{
    // A listener may destroy the object or change its components, so both are checked again before
    // each step.
    const Ref<SceneObject> object = &sceneObject();
    for (size_t i = 0; object && i < object->Components().size(); ++i)
        if (auto* listener = dynamic_cast<TriggerListener*>(object->Components()[i].get()))
            FrameLoop::Guard([&] { (listener->*inWhat)(inOther); });
}
