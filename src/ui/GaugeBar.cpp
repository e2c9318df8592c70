/*
 * Keeps the shown ratio and turns it into the far offset of the inner image. SetGauge either draws
 * the new ratio at once or sets a goal that OnUpdate approaches; both draw through UpdateGauge,
 * which reports to frameCallback.
 */
#include "ui/GaugeBar.h"
#include "engine/Clock.h"
#include "engine/interface/Label.h"
#include "ui/MRVBitmapFont.h"

COMPONENT(GaugeBar);

void GaugeBar::Fields(FieldList& f)
{
    f("inner", _gaugeInner)("label", _gaugeBarText)("number", _gaugeBarBitmapText);
    f("direction", _scrollDir)("speed", _gaugeSpeed);
}

void GaugeBar::OnCreate()
{
    // A gauge that was already drawn keeps its ratio instead of jumping to full.
    if (!_innerGaugeMax)
        Reset();
}

void GaugeBar::SetGauge(float inRatio, bool inIsAnimated, std::string_view inText, Callback<float> inCallback)
{
    _animating = inIsAnimated;
    _callback = std::move(inCallback);
    if (_gaugeBarText)
        _gaugeBarText->SetText(inText);
    if (_gaugeBarBitmapText)
        _gaugeBarBitmapText->SetText(inText);
    if (inIsAnimated) {
        _resultRatio = inRatio;
        frameCallback(_currentRatio);
    } else {
        UpdateGauge(inRatio);
        _callback(_currentRatio);
    }
}

void GaugeBar::OnUpdate()
{
    if (!_animating)
        return;
    // Each frame goes a share of the rest, so the bar slows down near its goal: at speed 2 and 60
    // frames a second that is a thirtieth.
    UpdateGauge(Lerp(_currentRatio, _resultRatio, Clock::SmoothDelta() * _gaugeSpeed));
    if (std::abs(_currentRatio - _resultRatio) < 0.001f) {
        // Cleared before the call, so that an animation started by the callback is not switched
        // off.
        _animating = false;
        _callback(_currentRatio);
    }
}

void GaugeBar::UpdateGauge(float inRatio)
{
    _currentRatio = std::clamp(inRatio, 0.0f, 1.0f);
    RectTransform& inner = _gaugeInner->sceneObject().rectTransform();
    // Has to be read before the offsets are first changed, or a shortened bar would count as full.
    if (!_innerGaugeMax)
        _innerGaugeMax = inner.OffsetMax();
    inner.sceneObject().SetActive(_currentRatio > 0);
    // The offset at which the inner image is as long as its sprite. With a bar of 200, a sprite of
    // 20 and offsets of 4 and -4 it is -176; a ratio of 0.5 then gives -90, a length of 106.
    const Vec2 shortest =
        _gaugeInner->GetSprite()->Size() - sceneObject().rectTransform().Size() + inner.OffsetMin();
    const Vec2 end = Lerp(shortest, *_innerGaugeMax, _currentRatio);
    inner.SetOffsets(inner.OffsetMin(), _scrollDir == EScrollDirection::HORIZONTAL
                                            ? Vec2{end.x, inner.OffsetMax().y}
                                            : Vec2{inner.OffsetMax().x, end.y});
    frameCallback(_currentRatio);
}

bool GaugeBar::TextEnabled() const
{
    if (_gaugeBarText)
        return _gaugeBarText->sceneObject().IsActiveSelf();
    return _gaugeBarBitmapText && _gaugeBarBitmapText->sceneObject().IsActiveSelf();
}

void GaugeBar::SetTextEnabled(bool inIsEnabled)
{
    if (_gaugeBarText)
        _gaugeBarText->sceneObject().SetActive(inIsEnabled);
    if (_gaugeBarBitmapText)
        _gaugeBarBitmapText->sceneObject().SetActive(inIsEnabled);
}
