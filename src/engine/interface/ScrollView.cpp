#include "engine/interface/ScrollView.h"
#include "engine/Clock.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasPart.h"

COMPONENT(ScrollView);
COMPONENT(ScrollBar);

namespace {
// What is left of the speed after a second, and below which speed it stands, in units a second.
constexpr float SPEED_LEFT = 0.135f, SLOWEST = 1;
// How fast a pulled list springs back, and how hard it is to pull.
constexpr float SPRING = 12, STRETCH = 0.55f, AT_REST = 0.1f, NOTHING = 0.001f;
// How soon the list takes on the finger's speed: most of it within a tenth of a second.
constexpr float FRESHNESS = 10;

constexpr float Vec2::*AXES[] = {&Vec2::x, &Vec2::y};

float Stretched(float inPull, float inLength)
{
    return std::copysign((1 - 1 / (std::abs(inPull) * STRETCH / inLength + 1)) * inLength, inPull);
}
} // namespace

// ---- Where the content is

ScrollView::Room ScrollView::RoomLeft() const
{
    const RectTransform& content = Content();
    const Rect view = content.Parent()->AsRect()->Bounds(), own = content.Bounds();
    const Vec2 scale = content.LocalScale().XY(), at = content.LocalPosition().XY();
    const Vec2 viewSize = {view.width, view.height}, size = Vec2{own.width, own.height} * scale;
    const Vec2 lower = at + Vec2{own.x, own.y} * scale;
    // A content smaller than the view hangs in it by its pivot, as if it were as large.
    const Vec2 missing = {std::max(viewSize.x - size.x, 0.f), std::max(viewSize.y - size.y, 0.f)};
    const Vec2 wholeLower = lower - missing * content.Pivot();
    const Vec2 wholeUpper = wholeLower + size + missing;
    return {Vec2{view.x, view.y} + viewSize - wholeUpper, Vec2{view.x, view.y} - wholeLower};
}

Vec2 ScrollView::WayBack() const
{
    const Room room = RoomLeft();
    Vec2 way;
    for (const auto axis : AXES)
        if (axis == &Vec2::y ? _isVertical : _isHorizontal)
            way.*axis = std::clamp(0.f, room.lower.*axis, std::max(room.lower.*axis, room.upper.*axis));
    // Sums of floats don't come out even; a list at its end is to stand still.
    return {std::abs(way.x) < NOTHING ? 0 : way.x, std::abs(way.y) < NOTHING ? 0 : way.y};
}

Vec2 ScrollView::NormalizedPosition() const
{
    const Room room = RoomLeft();
    const Vec2 length = room.upper - room.lower;
    return {length.x > 0 ? room.upper.x / length.x : 0, length.y > 0 ? room.upper.y / length.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 inPosition)
{
    const Room room = RoomLeft();
    _velocity = {};
    Push(room.upper - inPosition * (room.upper - room.lower));
}

Vec2 ScrollView::VisiblePart() const
{
    const Room room = RoomLeft();
    const Vec2 view = Content().Parent()->AsRect()->Size(), hidden = room.upper - room.lower;
    return {view.x / std::max(view.x + hidden.x, 1.f), view.y / std::max(view.y + hidden.y, 1.f)};
}

void ScrollView::Push(Vec2 inWay)
{
    if (inWay != Vec2())
        Content().SetAnchoredPosition(Content().AnchoredPosition() + inWay);
}

// ---- Fingers

Vec2 ScrollView::PointUnder(const Pointer& inPointer) const
{
    const auto canvas = sceneObject().GetComponentAbove<Canvas>();
    return canvas->PointOn(*Content().Parent(), inPointer.position);
}

void ScrollView::OnMayDrag(const Pointer&)
{
    _velocity = {};
}

void ScrollView::OnBeginDrag(const Pointer& inPointer)
{
    _isDragged = CanvasGroup::AllowsUse(sceneObject());
    _dragFrom = PointUnder(inPointer);
    _contentFrom = Content().AnchoredPosition();
}

void ScrollView::OnDrag(const Pointer& inPointer)
{
    if (!_isDragged)
        return;
    const Vec2 way = PointUnder(inPointer) - _dragFrom;
    const Vec2 wanted = _contentFrom + Vec2{_isHorizontal ? way.x : 0, _isVertical ? way.y : 0};
    Push(wanted - Content().AnchoredPosition());
    const Vec2 back = WayBack(), view = Content().Parent()->AsRect()->Size();
    Push(_isElastic ? back - Vec2{Stretched(back.x, view.x), Stretched(back.y, view.y)} : back);
}

void ScrollView::OnEndDrag(const Pointer&)
{
    _isDragged = false;
}

void ScrollView::OnWheel(float inSteps)
{
    constexpr float UNITS_PER_STEP = 60;
    if (_isDragged || !CanvasGroup::AllowsUse(sceneObject()))
        return;
    _velocity = {};
    Push((_isVertical ? Vec2{0, -inSteps} : Vec2{_isHorizontal ? inSteps : 0, 0}) * UNITS_PER_STEP);
    Push(WayBack());
}

void ScrollView::OnHide()
{
    _isDragged = false;
    _velocity = {};
}

// ---- Each frame

void ScrollView::OnLateUpdate()
{
    const float seconds = Clock::Delta();
    if (!_isDragged)
        Glide(seconds);
    const Vec2 position = Content().AnchoredPosition();
    // Also while the finger rests: then the list stays where it is let go.
    if (_isDragged && seconds > 0)
        _velocity = Lerp(_velocity, (position - _lastPosition) / seconds, std::min(seconds * FRESHNESS, 1.f));
    if (position == _lastPosition)
        return;
    _lastPosition = position;
    Moved(NormalizedPosition());
}

void ScrollView::Glide(float inSeconds)
{
    const Vec2 back = WayBack();
    Vec2 way;
    for (const auto axis : AXES) {
        float& speed = _velocity.*axis;
        if (back.*axis != 0 && _isElastic) {
            speed = 0;
            way.*axis = std::abs(back.*axis) < AT_REST ? back.*axis
                                                       : back.*axis * (1 - std::exp(-SPRING * inSeconds));
        } else {
            speed = _hasInertia ? speed * std::pow(SPEED_LEFT, inSeconds) : 0;
            speed = std::abs(speed) < SLOWEST ? 0 : speed;
            way.*axis = speed * inSeconds;
        }
    }
    Push(way);
    if (!_isElastic)
        Push(WayBack());
}

// ---- The bar

// However long the list is, there is something to take hold of.
static float HandleLength(float inVisiblePart)
{
    return std::max(inVisiblePart, 0.12f);
}

void ScrollBar::OnLateUpdate()
{
    const auto view = sceneObject().GetComponentAbove<ScrollView>();
    const auto axis = AXES[_isVertical];
    const float length = HandleLength(view->VisiblePart().*axis);
    const float from = std::clamp(view->NormalizedPosition().*axis, 0.f, 1.f) * (1 - length);
    Vec2 lower, upper{1, 1};
    lower.*axis = from;
    upper.*axis = from + length;
    if (_handle->AnchorMin() != lower || _handle->AnchorMax() != upper)
        _handle->SetAnchors(lower, upper);
}

void ScrollBar::OnDrag(const Pointer& inPointer)
{
    const auto view = sceneObject().GetComponentAbove<ScrollView>();
    const auto canvas = sceneObject().GetComponentAbove<Canvas>();
    const auto axis = AXES[_isVertical];
    const Vec2 way = canvas->PointOn(transform(), inPointer.position) -
                     canvas->PointOn(transform(), inPointer.position - inPointer.delta);
    const float track = transform().AsRect()->Size().*axis * (1 - HandleLength(view->VisiblePart().*axis));
    Vec2 position = view->NormalizedPosition();
    if (track > 0)
        position.*axis = std::clamp(position.*axis + way.*axis / track, 0.f, 1.f);
    view->SetNormalizedPosition(position);
}
