/*
 * Works out world matrices on demand and forgets them when something they rest on changes. Setters
 * store local values and call Invalidate; World later multiplies the parent's matrix with the
 * local one. A rectangle stores its position relative to its anchor point, so its place also
 * follows the size and pivot of the parent.
 */
#include "engine/SceneObject.h"

RectTransform* Transform::AsRect()
{
    return _isRect ? static_cast<RectTransform*>(this) : nullptr;
}

Vec3 Transform::LocalPosition() const
{
    return _isRect ? _position + Vec3(AsRect()->AnchorPoint()) : _position;
}

void Transform::SetLocalPosition(Vec3 inPosition)
{
    _position = _isRect ? inPosition - Vec3(AsRect()->AnchorPoint()) : inPosition;
    Invalidate();
}

void Transform::SetLocalAngles(Vec3 inAngles)
{
    _angles = inAngles;
    Invalidate();
}

void Transform::SetLocalScale(Vec3 inScale)
{
    _scale = inScale;
    Invalidate();
}

void Transform::SetPosition(Vec3 inPosition)
{
    const Transform* parent = Parent();
    SetLocalPosition(parent ? parent->ToLocal(inPosition) : inPosition);
}

// Takes the parent's turn out: under a parent turned by 30 about z, a world angle of 90 is stored
// as 60.
void Transform::SetAngles(Vec3 inAngles)
{
    const Transform* parent = Parent();
    SetLocalAngles(parent ? (parent->World().Inverse() * Matrix::Of({}, inAngles, {1, 1, 1})).Angles()
                          : inAngles);
}

// Marks the parent as followed, which is how Invalidate knows that it has to go further down.
void Transform::WorkOutWorld() const
{
    const Matrix local = Matrix::Of(LocalPosition(), _angles, _scale);
    _world = _parent ? _parent->World() * local : local;
    if (_parent)
        _parent->_isFollowed = true;
    _isCurrent = true;
}

// A current transform has a current parent, so the walk can stop at the first stale one, or at one
// that nobody followed. Several changes between two readings raise the version only once.
void Transform::Invalidate()
{
    // Where the world values are out of date, those of all below are so already.
    if (!_isCurrent)
        return;
    _isCurrent = false;
    ++_version;
    if (!std::exchange(_isFollowed, false))
        return;
    for (size_t i = 0; i < _object.ChildCount(); ++i)
        _object.Child(i).transform().Invalidate();
}

Vec2 RectTransform::ParentSize() const
{
    const Transform* parent = Parent();
    return parent && parent->AsRect() ? parent->AsRect()->Size() : Vec2();
}

// In a parent of 200 by 100 with its pivot in the middle, anchors at (1, 1) give (100, 50).
Vec2 RectTransform::AnchorPoint() const
{
    const Transform* parent = Parent();
    const RectTransform* around = parent ? parent->AsRect() : nullptr;
    if (!around)
        return {};
    const Vec2 anchor = _anchorMin + (_anchorMax - _anchorMin) * _pivot;
    return (anchor - around->_pivot) * around->Size();
}

// Anchors from 0 to 1 in a parent 200 wide and a delta of -20 give 180.
Vec2 RectTransform::Size() const
{
    return (_anchorMax - _anchorMin) * ParentSize() + _sizeDelta;
}

Rect RectTransform::Bounds() const
{
    const Vec2 size = Size();
    return {-size.x * _pivot.x, -size.y * _pivot.y, size.x, size.y};
}

void RectTransform::SetAnchors(Vec2 inMin, Vec2 inMax)
{
    _anchorMin = inMin;
    _anchorMax = inMax;
    Invalidate();
}

void RectTransform::SetPivot(Vec2 inPivot)
{
    _pivot = inPivot;
    Invalidate();
}

void RectTransform::SetAnchoredPosition(Vec2 inPosition)
{
    _position = Vec3(inPosition, _position.z);
    Invalidate();
}

void RectTransform::SetSizeDelta(Vec2 inSize)
{
    _sizeDelta = inSize;
    Invalidate();
}

void RectTransform::SetSize(Vec2 inSize)
{
    SetSizeDelta(inSize - (_anchorMax - _anchorMin) * ParentSize());
}

Vec2 RectTransform::OffsetMin() const
{
    return _position.XY() - _pivot * _sizeDelta;
}
Vec2 RectTransform::OffsetMax() const
{
    return _position.XY() + (Vec2{1, 1} - _pivot) * _sizeDelta;
}

// The size goes first, since the position is worked out from it. Offsets of 10 and -10 with pivot
// 0.5 give a delta of -20 and a position of 0.
void RectTransform::SetOffsets(Vec2 inMin, Vec2 inMax)
{
    _sizeDelta = inMax - inMin;
    SetAnchoredPosition(inMin + _pivot * _sizeDelta);
}

// Copies the stored values without calling Invalidate; world values already worked out stay as
// they are.
void Transform::TakeValues(const Transform& inOther)
{
    _position = inOther._position;
    _angles = inOther._angles;
    _scale = inOther._scale;
    if (!_isRect || !inOther._isRect)
        return;
    RectTransform& rect = *AsRect();
    const RectTransform& other = *inOther.AsRect();
    rect._anchorMin = other._anchorMin;
    rect._anchorMax = other._anchorMax;
    rect._pivot = other._pivot;
    rect._sizeDelta = other._sizeDelta;
}
