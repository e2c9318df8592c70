#pragma once
#include "base/Fields.h"

/// How a value runs to its goal. Story scripts name these by word ("OutBack") or by number.
enum class EEase {
    UNSET,
    LINEAR,
    IN_SINE,
    OUT_SINE,
    IN_OUT_SINE,
    IN_QUAD,
    OUT_QUAD,
    IN_OUT_QUAD,
    IN_CUBIC,
    OUT_CUBIC,
    IN_OUT_CUBIC,
    IN_QUART,
    OUT_QUART,
    IN_OUT_QUART,
    IN_QUINT,
    OUT_QUINT,
    IN_OUT_QUINT,
    IN_EXPO,
    OUT_EXPO,
    IN_OUT_EXPO,
    IN_CIRC,
    OUT_CIRC,
    IN_OUT_CIRC,
    IN_ELASTIC,
    OUT_ELASTIC,
    IN_OUT_ELASTIC,
    IN_BACK,
    OUT_BACK,
    IN_OUT_BACK,
    IN_BOUNCE,
    OUT_BOUNCE,
    IN_OUT_BOUNCE,
    /// To the goal and back again.
    FLASH,
};

/// The part of the way that lies behind at a part of the time, 0 to 1. Unset is linear.
float Ease(EEase inEase, float inPart);

template <> struct EnumNames<EEase> {
    static const std::span<const std::pair<std::string_view, EEase>> NAMES;
};
