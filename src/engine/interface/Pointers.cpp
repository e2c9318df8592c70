#include "engine/interface/Pointers.h"
#include "engine/FrameLoop.h"
#include "engine/input/Input.h"
#include "engine/input/WheelPinch.h"
#include "engine/interface/Canvas.h"

namespace {
struct Finger : Pointer {
    bool isDragging = false;
};
std::vector<Finger> FINGERS;
int DRAG_THRESHOLD = 10;

template <class Listener> bool IsListening(const Component& inComponent)
{
    return inComponent.IsActiveAndEnabled() && dynamic_cast<const Listener*>(&inComponent);
}

template <class Listener> Ref<SceneObject> NearestListener(Ref<SceneObject> inObject)
{
    const auto listens = [](const auto& each) { return IsListening<Listener>(*each); };
    while (inObject && std::none_of(inObject->Components().begin(), inObject->Components().end(), listens))
        inObject = inObject->Parent();
    return inObject;
}

template <class Listener>
void Tell(Ref<SceneObject> inObject, void (Listener::*inWhat)(const Pointer&), const Pointer& inPointer)
{
    // What the listeners do may destroy the object, or the record of the finger.
    const Pointer pointer = inPointer;
    for (size_t i = 0; inObject && i < inObject->Components().size(); ++i)
        if (Component& component = *inObject->Components()[i]; IsListening<Listener>(component))
            FrameLoop::Guard([&] { (dynamic_cast<Listener&>(component).*inWhat)(pointer); });
}

void Press(Finger& outFinger)
{
    outFinger.pressedAt = outFinger.position;
    outFinger.pressed = NearestListener<PressListener>(outFinger.over);
    if (!outFinger.pressed)
        outFinger.pressed = NearestListener<ClickListener>(outFinger.over);
    outFinger.dragged = NearestListener<DragListener>(outFinger.over);
    Tell(outFinger.dragged, &DragListener::OnMayDrag, outFinger);
    Tell(outFinger.pressed, &PressListener::OnPointerDown, outFinger);
}

void Drag(Finger& outFinger)
{
    if (!outFinger.dragged)
        return;
    if (!outFinger.isDragging) {
        if ((outFinger.position - outFinger.pressedAt).Length() < DRAG_THRESHOLD)
            return;
        outFinger.isDragging = true;
        if (outFinger.pressed != outFinger.dragged)
            Tell(std::exchange(outFinger.pressed, nullptr), &PressListener::OnPointerUp, outFinger);
        Tell(outFinger.dragged, &DragListener::OnBeginDrag, outFinger);
    }
    Tell(outFinger.dragged, &DragListener::OnDrag, outFinger);
}

void Release(Finger& inFinger, bool inIsCanceled)
{
    Tell(inFinger.pressed, &PressListener::OnPointerUp, inFinger);
    if (!inIsCanceled) {
        const auto clicked = NearestListener<ClickListener>(inFinger.over);
        if (clicked && clicked == inFinger.pressed)
            Tell(clicked, &ClickListener::OnPointerClick, inFinger);
        else if (inFinger.isDragging)
            Tell(NearestListener<DropListener>(inFinger.over), &DropListener::OnDrop, inFinger);
    }
    if (inFinger.isDragging)
        Tell(inFinger.dragged, &DragListener::OnEndDrag, inFinger);
}

Finger* Find(int inFingerId)
{
    const auto found = std::find_if(FINGERS.begin(), FINGERS.end(),
                                    [&](const Finger& each) { return each.fingerId == inFingerId; });
    return found == FINGERS.end() ? nullptr : &*found;
}

void Follow(const Touch& inTouch)
{
    if (inTouch.phase == ETouchPhase::BEGAN)
        FINGERS.push_back({});
    Finger* finger = inTouch.phase == ETouchPhase::BEGAN ? &FINGERS.back() : Find(inTouch.fingerId);
    if (!finger)
        return;
    finger->fingerId = inTouch.fingerId;
    finger->position = inTouch.position;
    finger->delta = inTouch.delta;
    finger->over = Canvas::ObjectAt(inTouch.position);
    if (inTouch.phase == ETouchPhase::BEGAN)
        Press(*finger);
    else if (inTouch.delta != Vec2())
        Drag(*finger);
    if (!inTouch.IsDown())
        Release(*finger, inTouch.phase == ETouchPhase::CANCELED);
}

void FollowWheel()
{
    const float steps = Input::Wheel();
    const auto over = steps != 0 ? Canvas::ObjectAt(Input::PointerPosition()) : nullptr;
    if (const auto listener = NearestListener<WheelListener>(over))
        listener->GetComponent<WheelListener>()->OnWheel(steps);
    WheelPinch::Update(over ? 0 : steps);
}

void FollowAll()
{
    const auto touches = Input::Touches();
    std::erase_if(FINGERS, [&](const Finger& each) {
        return std::none_of(touches.begin(), touches.end(), [&](const Touch& touch) {
            return touch.fingerId == each.fingerId && touch.phase != ETouchPhase::BEGAN;
        });
    });
    for (const Touch& touch : touches)
        if (!WheelPinch::IsItsFinger(touch))
            Follow(touch);
    FollowWheel();
}

const bool IS_LISTENING = (Input::Sampled.Add(Callback<>::Free(FollowAll)), true);
} // namespace

Ref<SceneObject> Pointers::ObjectUnder(int inFingerId)
{
    const Finger* finger = Find(inFingerId);
    return finger ? finger->over : nullptr;
}

int Pointers::DragThreshold()
{
    return DRAG_THRESHOLD;
}
void Pointers::SetDragThreshold(int inPixels)
{
    DRAG_THRESHOLD = inPixels;
}
