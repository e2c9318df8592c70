#pragma once
#include "base/Event.h"
#include "engine/interface/Pointers.h"

/// A window onto a larger rectangle that fingers push about: "Viewport/Content" behind "Viewport".
class ScrollView : public Component, public DragListener, public WheelListener {
public:
    RectTransform& Content() const { return sceneObject().Find("Viewport/Content")->rectTransform(); }

    void SetVertical(bool inIsOn) { _isVertical = inIsOn; }
    void SetHorizontal(bool inIsOn) { _isHorizontal = inIsOn; }
    /// Whether it glides on when the finger leaves it.
    void SetInertia(bool inIsOn) { _hasInertia = inIsOn; }
    /// Whether it can be pulled beyond its ends and springs back.
    void SetElastic(bool inIsOn) { _isElastic = inIsOn; }

    /// How far the content has been pushed, 0 to 1: x from the left, y from the lower end, so y 1 is the top.
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(Vec2 inPosition);
    /// Raised with the normalised position in each frame in which the content has moved.
    Event<Vec2> Moved;
    /// The part of the content that is seen, 0 to 1.
    Vec2 VisiblePart() const;

    void Fields(FieldList& f) override
    {
        f("vertical", _isVertical)("horizontal", _isHorizontal)("inertia", _hasInertia)("elastic",
                                                                                        _isElastic);
    }

    void OnMayDrag(const Pointer&) override;
    void OnBeginDrag(const Pointer& inPointer) override;
    void OnDrag(const Pointer& inPointer) override;
    void OnEndDrag(const Pointer&) override;
    void OnWheel(float inSteps) override;

protected:
    void OnLateUpdate() override;
    void OnHide() override;

private:
    /// How far the content may move from where it is: not at all when it is smaller than the view.
    struct Room {
        Vec2 lower, upper;
    };
    Room RoomLeft() const;
    /// The way back to the nearest place where the content fills the view.
    Vec2 WayBack() const;
    Vec2 PointUnder(const Pointer& inPointer) const;
    void Push(Vec2 inWay);
    void Glide(float inSeconds);

    bool _isVertical = true, _isHorizontal = false, _hasInertia = true, _isElastic = true;
    bool _isDragged = false;
    /// Where the finger and the content were when the drag began.
    Vec2 _dragFrom, _contentFrom;
    Vec2 _velocity, _lastPosition;
};

/// Shows how far the scroll view above it has been pushed: its child "handle" is as long as the part that is
/// seen. A finger can pull the handle.
class ScrollBar : public Component, public DragListener {
public:
    bool IsVertical() const { return _isVertical; }
    void Fields(FieldList& f) override { f("vertical", _isVertical)("handle", _handle); }
    void OnDrag(const Pointer& inPointer) override;

protected:
    void OnLateUpdate() override;

private:
    bool _isVertical = true;
    Ref<RectTransform> _handle;
};
