#pragma once
#include "engine/input/Input.h"

/// The touches of the frame by their phase, for those who ask each frame and for those who want to be called.
class MrvTouchManager : public Tracked {
public:
    static MrvTouchManager& it();

    /// Whether all fingers count, or just the primary one, as number 0.
    bool isMultiTouch = false;

    /// In the order in which the fingers came down; empty when there is none in that phase.
    std::span<const Touch> GetTouches(ETouchPhase inPhase) const { return _touches[size_t(inPhase)]; }
    int GetTouchCount(ETouchPhase inPhase) const { return int(GetTouches(inPhase).size()); }
    bool Contains(ETouchPhase inPhase) const { return !GetTouches(inPhase).empty(); }

    /// Called before all components, once for each phase that there is, from those that began to those that
    /// end.
    using TouchDelegate = Callback<ETouchPhase, std::span<const Touch>>;
    void AddCallback(TouchDelegate inCallback) { _callbacks.Add(std::move(inCallback)); }
    void RemoveCallback(const TouchDelegate& inCallback) { _callbacks.Remove(inCallback); }
    void Clear() { _callbacks.Clear(); }

private:
    MrvTouchManager();
    void Update();

    std::array<std::vector<Touch>, 5> _touches;
    Event<ETouchPhase, std::span<const Touch>> _callbacks;
};

/// The fingers on the screen; the mouse is one while its button is held.
namespace TouchUtil {
int TouchCount();
inline bool IsTouching()
{
    return TouchCount() > 0;
}
/// The first finger that is down.
std::optional<Touch> GetTouch0();
/// Also of those that just left. (0, 0) without any.
Vec2 AverageTouchPos();
} // namespace TouchUtil
