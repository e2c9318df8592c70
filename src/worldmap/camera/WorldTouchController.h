#pragma once
#include "base/Event.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "worldmap/camera/Gestures.h"

class Collider;

/// Turns the fingers on the town into drags, pinches and taps, and answers the back key there. Nothing counts
/// while a scene of the story plays; under a popup only the back key does.
class WorldTouchController : public MRVBehaviour {
public:
    /// None while there is no town.
    static Ref<WorldTouchController> Instance() { return _instance; }

    bool TouchEnable() const { return _touchEnable; }
    /// Switching it off also ends a scene's camera move and zoom, with their callbacks.
    void SetTouchEnable(bool inIsOn);
    /// Says yes once in half a second: the buttons around the town ask before they act.
    bool IsClickableButton();

    /// With the point of the map, and what lies there.
    using TapEvent = Callback<Vec2, Ref<Collider>>;
    /// A finger came down on something: once for each animal that it passes through, and for what stops it.
    void AddFirstTouchEvent(TapEvent inEvent) { _firstTouchEvent.Add(std::move(inEvent)); }
    void RemoveFirstTouchEvent(const TapEvent& inEvent) { _firstTouchEvent.Remove(inEvent); }
    /// In each frame in which it rests on something.
    void AddLongTapEvent(TapEvent inEvent) { _longTapEvent.Add(std::move(inEvent)); }
    void RemoveLongTapEvent(const TapEvent& inEvent) { _longTapEvent.Remove(inEvent); }
    /// The finger was lifted without having dragged, after however long. On the bare ground there is no
    /// collider.
    void AddTapEvent(TapEvent inEvent) { _tapEvent.Add(std::move(inEvent)); }
    void RemoveTapEvent(const TapEvent& inEvent) { _tapEvent.Remove(inEvent); }
    /// It is no tap any more.
    void AddTouchCancelEvent(Callback<> inEvent) { _touchCancelEvent.Add(std::move(inEvent)); }
    void RemoveTouchCancelEvent(const Callback<>& inEvent) { _touchCancelEvent.Remove(inEvent); }

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void OnBackKey();
    void DetectTouch();
    void RecogniseTap();
    void CancelTap();

    static inline Ref<WorldTouchController> _instance;

    Ref<WorldCameraController> _cameraController;
    PinchHandler _pinchHandler;
    DragHandler _dragHandler;
    bool _touchEnable = false;
    double _clickableAt = 0;

    /// What the frames before have seen; forgotten when touch goes off.
    struct Seen {
        std::optional<int> fingerId;
        double fingerDownTime = 0;
        bool anyTouch = false, isFingerDown = false;
        bool wasTouching = false, wasDragging = false, wasPinching = false;
        /// The finger came down on the town, and may still become a tap.
        bool isTap = false;
    } _seen;

    Event<Vec2, Ref<Collider>> _tapEvent, _longTapEvent, _firstTouchEvent;
    Event<> _touchCancelEvent;
};
