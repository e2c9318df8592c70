#include "engine/motion/Ease.h"
#include <numbers>

namespace {
constexpr float PI = std::numbers::pi_v<float>;

float BounceOut(float p)
{
    if (p < 4 / 11.f)
        return 121 * p * p / 16;
    if (p < 8 / 11.f)
        return 363 / 40.f * p * p - 99 / 10.f * p + 17 / 5.f;
    if (p < 9 / 10.f)
        return 4356 / 361.f * p * p - 35442 / 1805.f * p + 16061 / 1805.f;
    return 54 / 5.f * p * p - 513 / 25.f * p + 268 / 25.f;
}

// The way in of each family; the way out is the same curve turned around.
constexpr float (*FAMILIES[])(float) = {
    [](float p) { return 1 - std::cos(p * PI / 2); },
    [](float p) { return p * p; },
    [](float p) { return p * p * p; },
    [](float p) { return p * p * p * p; },
    [](float p) { return p * p * p * p * p; },
    [](float p) { return p == 0 ? 0 : std::exp2(10 * (p - 1)); },
    [](float p) { return 1 - std::sqrt(1 - p * p); },
    [](float p) { return std::sin(13 * PI / 2 * p) * std::exp2(10 * (p - 1)); },
    // Draws back a tenth of the way first, and so swings a tenth past its goal on the way out.
    [](float p) { return p * p * (2.70158f * p - 1.70158f); },
    [](float p) { return 1 - BounceOut(1 - p); },
};

constexpr std::pair<std::string_view, EEase> EASE_NAMES[] = {
    {"Unset", EEase::UNSET},
    {"Linear", EEase::LINEAR},
    {"InSine", EEase::IN_SINE},
    {"OutSine", EEase::OUT_SINE},
    {"InOutSine", EEase::IN_OUT_SINE},
    {"InQuad", EEase::IN_QUAD},
    {"OutQuad", EEase::OUT_QUAD},
    {"InOutQuad", EEase::IN_OUT_QUAD},
    {"InCubic", EEase::IN_CUBIC},
    {"OutCubic", EEase::OUT_CUBIC},
    {"InOutCubic", EEase::IN_OUT_CUBIC},
    {"InQuart", EEase::IN_QUART},
    {"OutQuart", EEase::OUT_QUART},
    {"InOutQuart", EEase::IN_OUT_QUART},
    {"InQuint", EEase::IN_QUINT},
    {"OutQuint", EEase::OUT_QUINT},
    {"InOutQuint", EEase::IN_OUT_QUINT},
    {"InExpo", EEase::IN_EXPO},
    {"OutExpo", EEase::OUT_EXPO},
    {"InOutExpo", EEase::IN_OUT_EXPO},
    {"InCirc", EEase::IN_CIRC},
    {"OutCirc", EEase::OUT_CIRC},
    {"InOutCirc", EEase::IN_OUT_CIRC},
    {"InElastic", EEase::IN_ELASTIC},
    {"OutElastic", EEase::OUT_ELASTIC},
    {"InOutElastic", EEase::IN_OUT_ELASTIC},
    {"InBack", EEase::IN_BACK},
    {"OutBack", EEase::OUT_BACK},
    {"InOutBack", EEase::IN_OUT_BACK},
    {"InBounce", EEase::IN_BOUNCE},
    {"OutBounce", EEase::OUT_BOUNCE},
    {"InOutBounce", EEase::IN_OUT_BOUNCE},
    {"Flash", EEase::FLASH},
};
} // namespace

constinit const std::span<const std::pair<std::string_view, EEase>> EnumNames<EEase>::NAMES = EASE_NAMES;

float Ease(EEase inEase, float inPart)
{
    const float p = std::clamp(inPart, 0.0f, 1.0f);
    if (inEase == EEase::FLASH)
        return 1 - std::abs(2 * p - 1);
    if (inEase <= EEase::LINEAR || p == 0 || p == 1)
        return p;
    const int kind = int(inEase) - int(EEase::IN_SINE);
    const auto in = FAMILIES[kind / 3];
    switch (kind % 3) {
    case 0:
        return in(p);
    case 1:
        return 1 - in(1 - p);
    default:
        return p < 0.5f ? in(2 * p) / 2 : 1 - in(2 - 2 * p) / 2;
    }
}
