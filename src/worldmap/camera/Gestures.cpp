#include "worldmap/camera/Gestures.h"
#include "engine/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "ui/MrvTouchManager.h"
#include "worldmap/camera/WorldCameraController.h"

COMPONENT(PinchZoom);

// ---- One finger

void DragHandler::Drag(bool wasPinching, bool wasClicked, double inLastFingerDownTimeReal)
{
    // Parts of the screen, and seconds.
    constexpr float LEAST_DISTANCE = 0.01f, LEAST_DURATION = 0.01f;
    const auto touch = TouchUtil::GetTouch0();
    const bool hasLifted = std::ranges::any_of(Input::Touches(), [this](const Touch& inTouch) {
        return inTouch.phase == ETouchPhase::ENDED && inTouch.fingerId == _lastfingerId;
    });
    const bool isAnother = touch && _lastfingerId != NO_FINGER && touch->fingerId != _lastfingerId;
    if ((touch && hasLifted) || TouchUtil::TouchCount() > 1 || isAnother)
        return DragCancel();

    if (!wasPinching && wasClicked && touch && !_isDragging &&
        PinchHandler::GetDistance(touch->position, DragStartPos) >= LEAST_DISTANCE &&
        Clock::Unscaled() - inLastFingerDownTimeReal >= LEAST_DURATION)
        DragStart(touch->position);
    if (_isDragging)
        touch ? DragUpdate(touch->position) : DragStop();
    _lastfingerId = touch ? touch->fingerId : NO_FINGER;
}

void DragHandler::DragStart(Vec2 inPos)
{
    _isDragging = true;
    DragStartPos = inPos;
    _cameraController->StartDrag();
}

void DragHandler::DragUpdate(Vec2 inPos)
{
    _cameraController->UpdateDrag(DragStartPos, inPos, {});
}

void DragHandler::DragStop()
{
    _isDragging = false;
    _lastfingerId = NO_FINGER;
    _cameraController->StopDrag();
}

void DragHandler::DragCancel()
{
    _isDragging = false;
    _lastfingerId = NO_FINGER;
    _cameraController->CancelDrag();
}

// ---- Two

void PinchHandler::Pinch()
{
    const int count = TouchUtil::TouchCount();
    if (!IsPinching())
        return count == 2 ? StartPinch() : void();
    if (count < 2)
        return StopPinch();
    if (_fingerIds == std::pair(Input::Touches()[0].fingerId, Input::Touches()[1].fingerId))
        return UpdatePinch();
    StopPinch();
    StartPinch();
}

void PinchHandler::StartPinch()
{
    const Touch &first = Input::Touches()[0], &second = Input::Touches()[1];
    _fingerIds = {first.fingerId, second.fingerId};
    _cameraController->StartPinch((first.position + second.position) / 2,
                                  GetDistance(first.position, second.position));
}

void PinchHandler::UpdatePinch()
{
    const Vec2 first = Input::Touches()[0].position, second = Input::Touches()[1].position;
    _cameraController->UpdatePinch((first + second) / 2, GetDistance(first, second));
}

void PinchHandler::StopPinch()
{
    _fingerIds.reset();
    _cameraController->StopPinch();
}

float PinchHandler::GetDistance(Vec2 inA, Vec2 inB)
{
    return std::hypot((inA.x - inB.x) / Screen::Width(), (inA.y - inB.y) / Screen::Height());
}

void PinchZoom::OnUpdate()
{
    const auto touches = Input::Touches();
    if (touches.size() != 2)
        return;
    const Vec2 apart = touches[0].position - touches[1].position;
    const Vec2 before = apart - (touches[0].delta - touches[1].delta);
    const auto camera = Camera::Main();
    camera->SetOrthographicSize(camera->OrthographicSize() +
                                (before.Length() - apart.Length()) * orthoZoomSpeed);
}
