#pragma once
#include "engine/Geometry.h"

class Camera;
class RectTransform;

namespace MRVExtension {
/// Without signs that fonts can't show: control, private and unassigned characters, enclosing marks, and
/// everything beyond U+FFFF. For nicknames and what players write.
std::string RemoveEmoji(std::string_view inText);
/// Like `ProjectExtensions::ConvertPost`, for the first kind of mark that the text holds.
std::string ConvertPostPosition(std::string_view inText);

/// "1.5,2". A part that is no number counts as 0, and another count of parts gives zeros.
Vec2 ConvertToVector2(std::string_view inText);
Vec3 ConvertToVector3(std::string_view inText);

/// On a screen narrower than the design, the whole width is shown, and more than the height.
void SetResolution(Camera& ioCamera, float inWidth = 1136, float inHeight = 640);
void SetResolution(RectTransform& ioRect, float inWidth, float inHeight);
} // namespace MRVExtension
