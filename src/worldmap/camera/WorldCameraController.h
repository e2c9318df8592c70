#pragma once
#include "base/Event.h"
#include "engine/Geometry.h"
#include "engine/motion/Ease.h"
#include "foundation/lifetimes/MRVBehaviour.h"

/// Moves the town's camera, once a frame and after everybody else: as a scene says, as the fingers say, after
/// whom it follows, or gliding on. Its view never leaves the map. Others may move the camera too; it goes on
/// from where it finds it.
class WorldCameraController : public MRVBehaviour {
public:
    /// None while there is no town.
    static Ref<WorldCameraController> Instance() { return _instance; }

    Vec3 CameraPosition() const;
    /// What it sees, made larger or smaller about its middle.
    Rect CameraRect(float inRatio) const;
    /// To the cell that the story has chosen for the player's arrival.
    void SetInitializePosition();
    void SetCameraPosition(Vec2 inPos);

    // ---- For scenes. Each calls back once: at its end, when it is stopped, or when the next takes its place

    void DoMove(float inDuration, float inPosX, float inPosY, EEase inMovingEase, Callback<> inCallback);
    /// 0 is the closest view, 1 the widest.
    void DoZoom(float inDuration, float inZoomRatio, EEase inZoomEase, Callback<> inCallback);
    void StopMoving() { _move.Stop(); }
    void StopZooming() { _zoom.Stop(); }
    void StopTweens();
    /// Ends those, and what the fingers were doing.
    void Clear();
    void AddFollowingTarget(Ref<SceneObject> inObject) { _followingTargets.push_back(inObject); }
    void RemoveFollowingTargets() { _followingTargets.clear(); }

    // ---- For fingers, in pixels of the screen; distances in parts of it

    void StartDrag();
    void UpdateDrag(Vec2 dragPosStart, Vec2 dragPosCurrent, Vec2 correctionOffset);
    /// The first lets it glide on.
    void StopDrag();
    void CancelDrag();
    void StartPinch(Vec2 inCenter, float inDistance);
    void UpdatePinch(Vec2 inCenter, float inDistance);
    void StopPinch();
    void InputControllerOnFingerDown() { cameraScrollVelocity = {}; }

    /// Its view is about to change; the camera still stands where it stood.
    Event<Vec3> OnMovePosition;
    /// In each frame, when it stands where it is drawn from.
    Event<Vec3> OnLateUpdated;

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override { _instance = this; }
    void OnLateUpdate() override;

private:
    /// A scene's move, or its zoom.
    template <class T> struct Scripted {
        T from{}, to{};
        float duration = 0, elapsed = 0;
        EEase ease = EEase::LINEAR;
        Callback<> callback;

        void Advance(float inDelta, void (*inSet)(T));
        void Stop()
        {
            duration = 0;
            std::exchange(callback, {})();
        }
    };
    struct Pinch {
        /// The size of the view, and the point of the map between the fingers, when they came down.
        float startSize, startDistance;
        Vec2 startPoint;
        Vec2 center, smoothCenter;
        float distance, smoothDistance;
    };

    void Brake();
    Vec2 UpdateZoom(Vec2 inPosition, float inDelta);
    Vec2 UpdatePosition(Vec2 inPosition, float inDelta);
    void AdjustZoom(float inDelta);
    void RestDrag(bool inIsDragging);
    bool IsHeld() const { return _isDragging || _pinch; }

    static inline Ref<WorldCameraController> _instance;

    std::vector<Ref<SceneObject>> _followingTargets;
    /// How far a pinch may go beyond the limits of the zoom.
    float camOverzoomMargin = 1;
    Scripted<Vec3> _move;
    Scripted<float> _zoom;

    bool _isDragging = false;
    std::optional<Pinch> _pinch;
    /// Where the fingers want it, and where it stood when the drag began.
    Vec2 targetPositionClamped, dragStartCamPos;
    /// Against its way, in units a second: in the last frames of the drag, and in the glide.
    std::vector<Vec2> DragCameraMoveVector;
    Vec2 cameraScrollVelocity;
    double timeRealDragStop = 0;

    /// The view at the end of the last frame.
    Vec2 _prevCameraPos;
    float _prevCameraZoom = 0, _prevAspect = 0;
};
