#include "engine/interface/Widget.h"
#include "engine/Clock.h"

namespace {
constexpr float PRESS_SECONDS = 0.08f, PRESSED_SCALE = 0.94f;
constexpr Color PRESSED_TINT{0.9f, 0.9f, 0.9f, 1}, UNUSABLE_TINT{0.78f, 0.78f, 0.78f, 0.7f};
} // namespace

bool Widget::CanBeUsed() const
{
    return _isInteractable && IsActiveAndEnabled() && CanvasGroup::AllowsUse(sceneObject());
}

void Widget::OnPointerDown(const Pointer&)
{
    if (!CanBeUsed())
        return;
    _changedFrom = Depth();
    _changedAt = Clock::Now();
    _isPressed = true;
}

void Widget::OnPointerUp(const Pointer&)
{
    if (!_isPressed)
        return;
    _changedFrom = Depth();
    _changedAt = Clock::Now();
    _isPressed = false;
}

float Widget::Depth() const
{
    const float goal = _isPressed ? 1 : 0;
    const float part = std::min(float(Clock::Now() - _changedAt) / PRESS_SECONDS, 1.f);
    return Lerp(_changedFrom, goal, part);
}

void Widget::Change(Look& outLook) const
{
    const float depth = _givesWay ? Depth() : 0;
    if (depth > 0) {
        const float scale = Lerp(1.f, PRESSED_SCALE, depth);
        const Vec3 middle = transform().ToWorld(transform().AsRect()->Bounds().Center());
        const Matrix shift = {{scale, 0, 0}, {0, scale, 0}, {0, 0, 1}, middle * (1 - scale)};
        outLook.shift = outLook.shift ? *outLook.shift * shift : shift;
        outLook.tint = outLook.tint * Lerp(Color(), PRESSED_TINT, depth);
    }
    if (!_isInteractable)
        outLook.tint = outLook.tint * UNUSABLE_TINT;
}

std::string Widget::Path() const
{
    std::string path = Name();
    for (auto above = sceneObject().Parent(); above; above = above->Parent())
        path = above->Name() + "/" + path;
    return path;
}
