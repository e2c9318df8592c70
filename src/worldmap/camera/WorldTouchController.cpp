#include "worldmap/camera/WorldTouchController.h"
#include "app/scenes/AppManager.h"
#include "engine/Clock.h"
#include "engine/colliders/Collider.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Pointers.h"
#include "foundation/GameServices.h"
#include "foundation/iso/CameraUtil.h"
#include "ui/MrvTouchManager.h"
#include "ui/PopupManager.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/town/WorldMapMessages.h"

COMPONENT(WorldTouchController);

namespace {
/// Fingers go through these.
bool IsFlying(const Ref<Collider>& inCollider)
{
    return inCollider->sceneObject().Tag() == "FlyingObject";
}

bool IsOnInterface()
{
    const auto touches = Input::Touches();
    return !touches.empty() && touches[0].phase <= ETouchPhase::MOVED &&
           Pointers::ObjectUnder(touches[0].fingerId);
}
} // namespace

void WorldTouchController::OnCreate()
{
    _cameraController = GetComponent<WorldCameraController>();
    _pinchHandler.Init(_cameraController);
    _dragHandler.Init(_cameraController);
    SetTouchEnable(true);
    _instance = this;
}

void WorldTouchController::OnUpdate()
{
    if (Services.IsStoryPlaying() || Services.IsLoading())
        return;
    if (Input::IsPressed(EKey::BACK))
        OnBackKey();
    if (!PopupManager::Instance().hasNoPopup() || IsOnInterface() || !_touchEnable || !CameraUtil::Draggable)
        return;
    DetectTouch();
    RecogniseTap();
}

void WorldTouchController::OnBackKey()
{
    PopupManager& popups = PopupManager::Instance();
    if (!popups.hasNoPopup())
        return popups.OnAndroidBackButton();
    Publish(MessageWorldMapUI::MessageCancelSkinSelection{Callback<bool>::Free([](bool inWasOpen) {
        if (!inWasOpen)
            AppManager::ShowExitAppPopup(true);
    })});
}

void WorldTouchController::DetectTouch()
{
    const auto touch = TouchUtil::GetTouch0();
    const auto before = std::exchange(_seen.fingerId, touch ? std::optional(touch->fingerId) : std::nullopt);
    if (touch &&
        ((before && before != touch->fingerId) || !CameraUtil::IsPositionOnViewport(touch->position)))
        return;

    _pinchHandler.Pinch();
    if (!_pinchHandler.IsPinching() && _seen.anyTouch)
        _dragHandler.Drag(_seen.wasPinching, _seen.wasTouching, _seen.fingerDownTime);
    const bool isBusy =
        _pinchHandler.IsPinching() || _dragHandler.IsDragging() || _seen.wasPinching || _seen.wasDragging;
    if (touch && !isBusy && !_seen.wasTouching) {
        _seen.fingerDownTime = Clock::Unscaled();
        _seen.isFingerDown = true;
        _dragHandler.DragStartPos = touch->position;
        _cameraController->InputControllerOnFingerDown();
    }
    _seen.wasTouching = touch.has_value();
    _seen.anyTouch |= touch.has_value();
    _seen.wasDragging = _dragHandler.IsDragging();
    _seen.wasPinching = _pinchHandler.IsPinching();
    if (!touch && std::exchange(_seen.isFingerDown, false))
        CameraUtil::Draggable = true;
}

void WorldTouchController::RecogniseTap()
{
    if (Input::Touches().size() != 1)
        return CancelTap();
    const Touch touch = Input::Touches()[0];
    if (touch.phase == ETouchPhase::CANCELED || !CameraUtil::IsPositionOnViewport(touch.position))
        return;
    if (touch.phase == ETouchPhase::MOVED && _dragHandler.IsDragging())
        return CancelTap();

    const Vec2 point = CameraUtil::Camera->ScreenToWorld(touch.position).XY();
    const auto hits = Collider::AllAt(point);
    const auto standing = std::ranges::find_if_not(hits, IsFlying);
    const Ref<Collider> touched = standing == hits.end() ? nullptr : *standing;
    if (touch.phase == ETouchPhase::BEGAN) {
        _seen.isTap = true;
        for (auto animal = hits.begin(); animal != standing; ++animal)
            _firstTouchEvent(point, *animal);
        if (touched)
            _firstTouchEvent(point, touched);
    } else if (touch.IsDown()) {
        if (_seen.isTap && touched)
            _longTapEvent(point, touched);
    } else if (!std::exchange(_seen.isTap, false) || _tapEvent.IsEmpty() || _dragHandler.IsDragging()) {
        _touchCancelEvent();
    } else if (touched || hits.empty()) {
        _tapEvent(point, touched);
    }
}

void WorldTouchController::CancelTap()
{
    if (std::exchange(_seen.isTap, false))
        _touchCancelEvent();
}

// The camera lets go of a drag only while it is draggable, so that stays on.
void WorldTouchController::SetTouchEnable(bool inIsOn)
{
    _touchEnable = inIsOn;
    CameraUtil::Draggable = true;
    if (inIsOn)
        return;
    _seen = {};
    _dragHandler.DragCancel();
    _pinchHandler.StopPinch();
    _cameraController->StopTweens();
}

bool WorldTouchController::IsClickableButton()
{
    constexpr float CLICK_DELAY = 0.5f;
    if (Clock::Now() < _clickableAt)
        return false;
    _clickableAt = Clock::Now() + CLICK_DELAY;
    return true;
}
