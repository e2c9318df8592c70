#include "worldmap/camera/WorldCameraController.h"
#include "engine/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "foundation/helpers/FlyingPath.h"
#include "foundation/iso/CameraUtil.h"
#include "foundation/settings/GameConfig.h"
#include "worldmap/map/WorldMapUserFlagDataManager.h"

COMPONENT(WorldCameraController);

namespace {
constexpr float CLOSEST = GameConfig::WORLD_CAMERA_ZOOM_MIN_LIMIT,
                WIDEST = GameConfig::WORLD_CAMERA_ZOOM_MAX_LIMIT;
/// What part of the way it makes up in a second: to the fingers, to whom it follows, back into the limits.
constexpr float CAM_FOLLOW_FACTOR = 20, CAM_OBJECT_FOLLOW_FACTOR = 2, ZOOM_BACK_ELASTICITY_FACTOR = 20;
constexpr size_t MAX_DRAG_CAMERA_MOVE_VECTOR_COUNT = 5;
/// Of the glide: how hard it brakes, and how fast it is at most.
constexpr float AUTO_SCROLL_FACTOR = 800, AUTO_SCROLL_MAX_SPEED = 2000;
/// Who listens to `OnMovePosition` still sees the view before the move. The boxes around the map's things
/// leave room for a step of this length. After a longer one, as in a flick or when the edge throws the view
/// back, the event comes once more.
constexpr float UNSEEN_STEP = 45;
constexpr bool OUTER_DIAMOND = true, INNER_DIAMOND = false;

template <class T> T Approach(T inFrom, T inTo, float inPart)
{
    return Lerp(inFrom, inTo, std::clamp(inPart, 0.f, 1.f));
}

// On a very wide screen the view ends earlier: one as broad as the town could not be moved.
float WithinLimits(float inSize, float inMargin = 0)
{
    constexpr float MAX_HALF_WIDTH = 1760;
    const float widest = std::clamp(MAX_HALF_WIDTH / Screen::Aspect(), CLOSEST, WIDEST);
    return std::clamp(inSize, CLOSEST - inMargin, widest + inMargin);
}

Vec2 GetClampToBoundaries(Vec2 inPos)
{
    using namespace GameConfig;
    return {std::clamp(inPos.x, WORLD_CAMERA_LEFT_LIMIT.x, WORLD_CAMERA_RIGHT_LIMIT.x),
            std::clamp(inPos.y, WORLD_CAMERA_BOTTOM_LIMIT.y, WORLD_CAMERA_TOP_LIMIT.y)};
}

Vec2 GetIntersectionPoint(Vec2 inPixel)
{
    return CameraUtil::Camera->ScreenToWorld(inPixel).XY();
}
} // namespace

void WorldCameraController::Fields(FieldList& f)
{
    f("_followingTargets", _followingTargets)("camOverzoomMargin", camOverzoomMargin);
}

// ---- A frame

void WorldCameraController::OnLateUpdate()
{
    if (!CameraUtil::Camera)
        return;
    const float delta = Clock::Delta();
    _move.Advance(delta, CameraUtil::SetMainPosition);
    _zoom.Advance(delta, CameraUtil::SetOrthoSize);
    Brake();
    Vec2 position = UpdatePosition(UpdateZoom(CameraPosition().XY(), delta), delta);
    AdjustZoom(delta);
    if ((position - _prevCameraPos).Length() >= 1e-5f || CameraUtil::OrthoSize() != _prevCameraZoom ||
        Screen::Aspect() != _prevAspect)
        OnMovePosition(Vec3(position));

    const Vec2 stood = CameraPosition().XY();
    CameraUtil::SetMainPosition(position = CameraUtil::GetComputedPosition(position, OUTER_DIAMOND));
    if ((position - stood).Length() > UNSEEN_STEP)
        OnMovePosition(Vec3(position));
    OnLateUpdated(Vec3(position));
    _prevCameraPos = position;
    _prevCameraZoom = CameraUtil::OrthoSize();
    _prevAspect = Screen::Aspect();
}

template <class T> void WorldCameraController::Scripted<T>::Advance(float inDelta, void (*inSet)(T))
{
    if (duration <= 0)
        return;
    const float part = std::min((elapsed += inDelta) / duration, 1.f);
    inSet(Approach(from, to, Easings::Interpolate(part, ease)));
    if (part == 1)
        Stop();
}

// Gently at first: the brake takes half a second to grip.
void WorldCameraController::Brake()
{
    const float grip = std::clamp(float(Clock::Unscaled() - timeRealDragStop) * 2, 0.f, 1.f);
    const float speed = cameraScrollVelocity.Length(),
                lost = grip * AUTO_SCROLL_FACTOR * Clock::SmoothDelta();
    cameraScrollVelocity = lost >= speed ? Vec2() : cameraScrollVelocity * (1 - lost / speed);
}

// The point of the map that was between the fingers stays there.
Vec2 WorldCameraController::UpdateZoom(Vec2 inPosition, float inDelta)
{
    if (!_pinch) {
        const float size = CameraUtil::OrthoSize();
        CameraUtil::SetOrthoSize(Lerp(size, WithinLimits(size), 0.01f));
        return inPosition;
    }
    _pinch->smoothDistance = Approach(_pinch->smoothDistance, _pinch->distance, inDelta * CAM_FOLLOW_FACTOR);
    _pinch->smoothCenter = Approach(_pinch->smoothCenter, _pinch->center, inDelta * CAM_FOLLOW_FACTOR);
    const float size = _pinch->startSize * _pinch->startDistance / std::max(_pinch->smoothDistance, 0.0001f);
    CameraUtil::SetOrthoSize(WithinLimits(size, camOverzoomMargin));
    const Vec2 slipped = GetIntersectionPoint(_pinch->smoothCenter) - _pinch->startPoint;
    return targetPositionClamped = GetClampToBoundaries(inPosition - slipped);
}

Vec2 WorldCameraController::UpdatePosition(Vec2 inPosition, float inDelta)
{
    if (IsHeld()) {
        const Vec2 next = Approach(inPosition, targetPositionClamped, inDelta * CAM_FOLLOW_FACTOR);
        if (inDelta > 0)
            DragCameraMoveVector.push_back((inPosition - next) / inDelta);
        if (DragCameraMoveVector.size() > MAX_DRAG_CAMERA_MOVE_VECTOR_COUNT)
            DragCameraMoveVector.erase(DragCameraMoveVector.begin());
        return next;
    }
    std::erase(_followingTargets, nullptr);
    if (!_followingTargets.empty()) {
        const Vec2 goal = CameraUtil::GetObjectsCentroidPosition(_followingTargets).XY();
        return CameraUtil::IsOrthoCameraEqual(goal)
                   ? goal
                   : Approach(inPosition, goal, inDelta * CAM_OBJECT_FOLLOW_FACTOR);
    }
    if (cameraScrollVelocity != Vec2())
        return CameraUtil::GetComputedPosition(inPosition - cameraScrollVelocity * inDelta, INNER_DIAMOND);
    return inPosition;
}

void WorldCameraController::AdjustZoom(float inDelta)
{
    const float size = CameraUtil::OrthoSize();
    if (!IsHeld())
        CameraUtil::SetOrthoSize(Approach(size, WithinLimits(size), inDelta * ZOOM_BACK_ELASTICITY_FACTOR));
}

// ---- Where it stands

Vec3 WorldCameraController::CameraPosition() const
{
    return CameraUtil::MainPosition();
}

Rect WorldCameraController::CameraRect(float inRatio) const
{
    const Vec2 half = Vec2{Screen::Aspect(), 1} * (CameraUtil::OrthoSize() * inRatio);
    const Vec2 corner = CameraPosition().XY() - half;
    return {corner.x, corner.y, half.x * 2, half.y * 2};
}

void WorldCameraController::SetInitializePosition()
{
    const Vec2 cell = WorldMapUserFlagDataManager::Instance().CameraIndex();
    SetCameraPosition(IsoConfig::Instance().ToWorld(ExtensionMethod::ConvertToIsoPosition(cell)).XY());
}

void WorldCameraController::SetCameraPosition(Vec2 inPos)
{
    CameraUtil::SetMainPosition({GetClampToBoundaries(inPos), CameraPosition().z});
    cameraScrollVelocity = {};
}

// ---- Scenes

void WorldCameraController::DoMove(float inDuration, float inPosX, float inPosY, EEase inMovingEase,
                                   Callback<> inCallback)
{
    StopMoving();
    const Vec3 from = CameraPosition();
    _move = {from, {inPosX, inPosY, from.z}, inDuration, 0, inMovingEase, std::move(inCallback)};
    if (inDuration > 0)
        return;
    CameraUtil::SetMainPosition({CameraUtil::GetComputedPosition({inPosX, inPosY}, IsHeld()), from.z});
    StopMoving();
}

void WorldCameraController::DoZoom(float inDuration, float inZoomRatio, EEase inZoomEase,
                                   Callback<> inCallback)
{
    StopZooming();
    const float size = WithinLimits(Approach(CLOSEST, WIDEST, inZoomRatio));
    _zoom = {CameraUtil::OrthoSize(), size, inDuration, 0, inZoomEase, std::move(inCallback)};
    if (inDuration > 0)
        return;
    CameraUtil::SetOrthoSize(size);
    StopZooming();
}

void WorldCameraController::StopTweens()
{
    StopMoving();
    StopZooming();
}

void WorldCameraController::Clear()
{
    StopZooming();
    StopMoving();
    StopDrag();
    StopPinch();
}

// ---- Fingers

void WorldCameraController::StartDrag()
{
    RestDrag(true);
}

void WorldCameraController::CancelDrag()
{
    RestDrag(false);
}

void WorldCameraController::RestDrag(bool inIsDragging)
{
    if (!CameraUtil::Draggable)
        return;
    _isDragging = inIsDragging;
    cameraScrollVelocity = {};
    targetPositionClamped = dragStartCamPos = CameraPosition().XY();
    DragCameraMoveVector.clear();
    timeRealDragStop = Clock::Unscaled();
}

void WorldCameraController::UpdateDrag(Vec2 dragPosStart, Vec2 dragPosCurrent, Vec2 correctionOffset)
{
    if (!CameraUtil::Draggable)
        return;
    const Vec2 way = GetIntersectionPoint(dragPosCurrent) - GetIntersectionPoint(dragPosStart);
    targetPositionClamped = GetClampToBoundaries(dragStartCamPos - way + correctionOffset);
}

void WorldCameraController::StopDrag()
{
    if (!CameraUtil::Draggable)
        return;
    Vec2 mean;
    for (const Vec2 sample : DragCameraMoveVector)
        mean = mean + sample / float(DragCameraMoveVector.size());
    cameraScrollVelocity = mean * (AUTO_SCROLL_MAX_SPEED / std::max(mean.Length(), AUTO_SCROLL_MAX_SPEED));
    _isDragging = false;
    timeRealDragStop = Clock::Unscaled();
    DragCameraMoveVector.clear();
}

void WorldCameraController::StartPinch(Vec2 inCenter, float inDistance)
{
    _pinch = {CameraUtil::OrthoSize(),
              inDistance,
              GetIntersectionPoint(inCenter),
              inCenter,
              inCenter,
              inDistance,
              inDistance};
    targetPositionClamped = CameraPosition().XY();
}

void WorldCameraController::UpdatePinch(Vec2 inCenter, float inDistance)
{
    if (!_pinch)
        return;
    _pinch->center = inCenter;
    _pinch->distance = inDistance;
}

void WorldCameraController::StopPinch()
{
    _pinch.reset();
    DragCameraMoveVector.clear();
}
