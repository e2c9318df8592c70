#pragma once
#include "engine/Component.h"
#include "engine/Geometry.h"

class WorldCameraController;

/// Knows when one finger drags the town, and tells the camera.
class DragHandler {
public:
    void Init(Ref<WorldCameraController> inCamera) { _cameraController = inCamera; }
    /// Once a frame. The first two say what was in the frame before.
    void Drag(bool wasPinching, bool wasClicked, double inLastFingerDownTimeReal);
    void DragStart(Vec2 inPos);
    void DragUpdate(Vec2 inPos);
    void DragStop();
    void DragCancel();
    bool IsDragging() const { return _isDragging; }

    /// Where the finger came down, and later where the drag began.
    Vec2 DragStartPos;

private:
    static constexpr int NO_FINGER = -1;
    Ref<WorldCameraController> _cameraController;
    bool _isDragging = false;
    int _lastfingerId = NO_FINGER;
};

/// The same for two fingers that zoom it.
class PinchHandler {
public:
    void Init(Ref<WorldCameraController> inCamera) { _cameraController = inCamera; }
    /// Once a frame.
    void Pinch();
    void StartPinch();
    void UpdatePinch();
    void StopPinch();
    bool IsPinching() const { return _fingerIds.has_value(); }
    /// In parts of the screen's sides, so that every screen zooms alike.
    static float GetDistance(Vec2 inA, Vec2 inB);

private:
    Ref<WorldCameraController> _cameraController;
    std::optional<std::pair<int, int>> _fingerIds;
};

/// Lets two fingers zoom the main camera of any scene, without limits. The town doesn't use it.
class PinchZoom : public Component {
public:
    static inline float orthoZoomSpeed = 0.05f;

protected:
    void OnUpdate() override;
};

struct ZoomInOutData {
    float Duration = 0;
    int PosX = 0, PosY = 0, OrthoSize = 0;
};
