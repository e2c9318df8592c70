#pragma once
#include "base/Fields.h"

/// A name in the order of drawing. Back to front these are "Default", "UI", "Effect", "System", "Popup",
/// "UpperPopup" and "LoadingLayer". Any other name is a layer that only cameras made for it show.
class SortingLayer {
public:
    SortingLayer() = default;
    SortingLayer(std::string_view inName);

    const std::string& Name() const;
    int Place() const { return _place; }
    bool IsOnScreen() const;

    friend bool operator==(const SortingLayer&, const SortingLayer&) = default;

private:
    uint8_t _place = 0;
};

template <> struct TextForm<SortingLayer> {
    static bool Read(std::string_view inText, SortingLayer& outValue) { return outValue = inText, true; }
    static std::string Write(const SortingLayer& inValue) { return inValue.Name(); }
};
