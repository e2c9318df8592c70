/*
 * Reads rarer whole number types from text and makes them usable as fields through NumberForm.
 */
#pragma once
#include "base/Fields.h"
#include <charconv>

// The rarer whole numbers as fields. A character is its code.

template <class T> std::optional<T> ToWholeNumber(std::string_view inText)
{
    const std::string_view digits = Text::Trim(inText);
    T value = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    // The whole text must be used up: "12x" gives none, and so does "70000" as uint16_t, being out
    // of range.
    return error == std::errc() && end == digits.data() + digits.size() ? std::optional(value) : std::nullopt;
}

template <class T>
requires std::same_as<T, char> || std::same_as<T, int16_t> || std::same_as<T, uint16_t> ||
    std::same_as<T, uint32_t> || std::same_as<T, uint64_t>
struct TextForm<T> : NumberForm<T, ToWholeNumber<T>> {
};
