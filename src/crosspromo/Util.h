#pragma once
#include "foundation/helpers/ExtensionMethod.h"

class Image;
class Label;

namespace CrossPromotion::Util {
using ExtensionMethod::DecodeTo, ExtensionMethod::DoubleValue, ExtensionMethod::FloatValue,
    ExtensionMethod::IntValue, ExtensionMethod::MD5;

/// Unlike elsewhere in the game, "none" is a text like any other.
inline bool IsNullOrEmpty(std::string_view inText)
{
    return inText.empty() || inText == "null";
}

/// From 100,000 on in the units that Koreans count in: ten thousands, and hundred millions.
std::string ParseLargeIntValue(const std::string& inAmount);

/// Without the texts that are empty.
template <class Record> Json EncodeToJSONClass(const Record& inRecord)
{
    const Json all = ExtensionMethod::EncodeToJsonClass(inRecord);
    Json result = Json::Object();
    for (const auto& [name, value] : all.Members())
        if (!IsNullOrEmpty(value.Text()))
            result.Set(name, value);
    return result;
}

/// Side by side, with their middle at inCenterX. Either may be missing.
void FitIconTextPositionX(Ref<Image> inIcon, Ref<Label> inText, float inCenterX, float inGap);
} // namespace CrossPromotion::Util
