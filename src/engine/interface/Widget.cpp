#include "engine/interface/Widget.h"
#include "engine/Clock.h"
#include "engine/interface/Image.h"

namespace {
constexpr float PRESS_SECONDS = 0.08f, PRESSED_SCALE = 0.94f;
constexpr Color PRESSED_TINT{0.9f, 0.9f, 0.9f, 1}, UNUSABLE_TINT{0.8f, 0.8f, 0.8f, 0.88f};
} // namespace

bool Widget::CanBeUsed() const
{
    return _isInteractable && IsActiveAndEnabled() && CanvasGroup::AllowsUse(sceneObject());
}

void Widget::OnPointerDown(const Pointer&)
{
    if (!CanBeUsed())
        return;
    _isPressed = true;
    _changedAt = Clock::Now();
    const auto image = GetComponent<Image>();
    if (image && image->GetSprite() && image->GetSprite() != _sprite) {
        _sprite = image->GetSprite();
        _pressedSprite = Sprite::Load(_sprite->Path() + "_down");
    }
}

void Widget::OnPointerUp(const Pointer&)
{
    if (std::exchange(_isPressed, false))
        _changedAt = Clock::Now();
}

// A tap too short to be seen still goes all the way down.
float Widget::Depth() const
{
    const float part = std::min(float(Clock::Now() - _changedAt) / PRESS_SECONDS, 1.f);
    return _isPressed ? part : 1 - part;
}

void Widget::Change(Look& outLook) const
{
    if (const float depth = _givesWay ? Depth() : 0; depth > 0)
        GiveWay(outLook, depth);
    if (!_isInteractable)
        outLook.tint = outLook.tint * UNUSABLE_TINT;
}

void Widget::GiveWay(Look& outLook, float inDepth) const
{
    Matrix shift;
    if (_pressedSprite) {
        const float sinks = _sprite->Size().y - _pressedSprite->Size().y;
        shift.at = transform().World().Direction({0, -sinks, 0});
        outLook.pressedSprite = _pressedSprite.Get();
    } else {
        const float scale = Lerp(1.f, PRESSED_SCALE, inDepth);
        const Vec3 middle = transform().ToWorld(transform().AsRect()->Bounds().Center());
        shift = {{scale, 0, 0}, {0, scale, 0}, {0, 0, 1}, middle * (1 - scale)};
        outLook.tint = outLook.tint * Lerp(Color(), PRESSED_TINT, inDepth);
    }
    outLook.shift = outLook.shift ? *outLook.shift * shift : shift;
}

std::string Widget::Path() const
{
    std::string path = Name();
    for (auto above = sceneObject().Parent(); above; above = above->Parent())
        path = above->Name() + "/" + path;
    return path;
}
