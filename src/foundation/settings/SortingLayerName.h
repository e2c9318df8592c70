#pragma once

/// The layers that the game's own renderers lie in, back to front.
namespace SortingLayerName {
constexpr const char *DEFAULT = "Default", *UI = "UI", *EFFECT = "Effect", *SYSTEM = "System",
                     *POPUP = "Popup", *UPPER_POPUP = "UpperPopup";
} // namespace SortingLayerName
