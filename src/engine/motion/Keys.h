#pragma once
#include "engine/motion/Ease.h"

/// One key of a clip or figure as it is written: "0.5:30" or "0.5:30:OutBack".
struct KeyText {
    float time;
    std::string_view value;
    /// How the key is reached; unset for the smooth curve.
    EEase ease;
};
/// Keys with blanks between them, in the order of their times. None when the text holds anything else.
std::optional<std::vector<KeyText>> ReadKeys(std::string_view inText);

/// A number that runs through its keys on a smooth curve, which is at rest at the turning points.
class Curve {
public:
    void Add(float inTime, float inValue, EEase inEase);
    /// To be called after the last key. The end of a cycle runs on into its start.
    void Smooth(bool inIsCycle);

    /// Before the first and after the last key the number stands still.
    float At(float inTime) const;

private:
    struct Key {
        float time, value;
        EEase ease;
        /// Of the curve at the key, in value per second.
        float slope;
    };
    std::vector<Key> _keys;
};
