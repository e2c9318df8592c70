#pragma once
#include "engine/interface/Image.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Label;
class MRVBitmapFont;

enum class EScrollDirection { VERTICAL, HORIZONTAL };
template <> struct EnumNames<EScrollDirection> {
    static constexpr std::pair<std::string_view, EScrollDirection> NAMES[] = {
        {"vertical", EScrollDirection::VERTICAL}, {"horizontal", EScrollDirection::HORIZONTAL}};
};

/// Shows a part of something as a bar that fills, with a label. "inner", stretched over the bar, is what
/// grows; it is never shorter than its own picture, and gone when there is nothing to show. It starts full.
class GaugeBar : public MRVBehaviour {
public:
    /// At once, or coming closer with each frame. The callback gets the part that is shown when it is there.
    void SetGauge(float inRatio, bool inIsAnimated = false, std::string_view inText = "",
                  Callback<float> inCallback = {});
    void Reset() { SetGauge(1); }
    /// Called with the part that is shown after each change.
    Callback<float> frameCallback;

    bool TextEnabled() const;
    void SetTextEnabled(bool inIsEnabled);

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;
    void OnUpdate() override;
    virtual void UpdateGauge(float inRatio);

private:
    Ref<Image> _gaugeInner;
    Ref<Label> _gaugeBarText;
    Ref<MRVBitmapFont> _gaugeBarBitmapText;
    EScrollDirection _scrollDir = EScrollDirection::HORIZONTAL;
    /// The part of the way to go that is gone in a second.
    float _gaugeSpeed = 2;

    /// Where the inner bar ends when it is full, from the end of the gauge.
    std::optional<Vec2> _innerGaugeMax;
    bool _animating = false;
    float _currentRatio = 1, _resultRatio = 1;
    Callback<float> _callback;
};
