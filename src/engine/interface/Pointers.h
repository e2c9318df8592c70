#pragma once
#include "engine/SceneObject.h"

/// A finger on the interface, as the listeners below see it. Places are pixels of the screen.
struct Pointer {
    int fingerId = 0;
    Vec2 position, delta, pressedAt;
    /// The topmost object under it now; none beside the interface.
    Ref<SceneObject> over;
    /// Who heard it come down, and who is dragged by it.
    Ref<SceneObject> pressed, dragged;
};

// What a finger does is told to the object it touches, or else to the nearest object above that listens. All
// listeners on that object hear it. A press that becomes a drag for somebody else ends without a click.

class PressListener {
public:
    virtual void OnPointerDown(const Pointer&) = 0;
    virtual void OnPointerUp(const Pointer&) = 0;
};

class ClickListener {
public:
    virtual void OnPointerClick(const Pointer&) = 0;
};

class DragListener {
public:
    /// The finger came down; it may stay a press.
    virtual void OnMayDrag(const Pointer&) {}
    virtual void OnBeginDrag(const Pointer&) {}
    virtual void OnDrag(const Pointer&) = 0;
    virtual void OnEndDrag(const Pointer&) {}
};

/// A drag ended here.
class DropListener {
public:
    virtual void OnDrop(const Pointer&) = 0;
};

/// The wheel of the mouse turns above it, by steps away from the player. Beside the interface it stands for
/// two fingers that pinch.
class WheelListener {
public:
    virtual void OnWheel(float inSteps) = 0;
};

namespace Pointers {
/// The topmost interface object under a finger on the screen; none when the finger touches the world.
Ref<SceneObject> ObjectUnder(int inFingerId);

/// How many pixels a finger moves before its press becomes a drag.
int DragThreshold();
void SetDragThreshold(int inPixels);
} // namespace Pointers
