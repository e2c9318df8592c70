#include "foundation/helpers/MRVExtension.h"
#include "engine/Transform.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "foundation/helpers/ExtensionMethod.h"
#include <hb.h>

namespace {
bool IsShown(char16_t inUnit)
{
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), inUnit)) {
    case HB_UNICODE_GENERAL_CATEGORY_CONTROL:
    case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
    case HB_UNICODE_GENERAL_CATEGORY_SURROGATE:
    case HB_UNICODE_GENERAL_CATEGORY_PRIVATE_USE:
    case HB_UNICODE_GENERAL_CATEGORY_UNASSIGNED:
    case HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK:
        return false;
    default:
        return true;
    }
}

template <size_t COUNT> std::array<float, COUNT> NumbersOf(std::string_view inText)
{
    std::array<float, COUNT> numbers{};
    const std::vector<std::string> parts = Text::Split(inText, ',');
    if (parts.size() == COUNT)
        std::ranges::transform(parts, numbers.begin(), ExtensionMethod::FloatValue);
    return numbers;
}

bool IsNarrowerThan(float inWidth, float inHeight)
{
    return Screen::Aspect() < inWidth / inHeight;
}
} // namespace

std::string MRVExtension::RemoveEmoji(std::string_view inText)
{
    std::u16string text = Text::ToUtf16(inText);
    std::erase_if(text, [](char16_t inUnit) { return !IsShown(inUnit); });
    return Text::FromUtf16(text);
}

Vec2 MRVExtension::ConvertToVector2(std::string_view inText)
{
    const auto [x, y] = NumbersOf<2>(inText);
    return {x, y};
}

Vec3 MRVExtension::ConvertToVector3(std::string_view inText)
{
    const auto [x, y, z] = NumbersOf<3>(inText);
    return {x, y, z};
}

void MRVExtension::SetResolution(Camera& ioCamera, float inWidth, float inHeight)
{
    if (IsNarrowerThan(inWidth, inHeight))
        ioCamera.SetOrthographicSize(inWidth / 2 / Screen::Aspect());
}

void MRVExtension::SetResolution(RectTransform& ioRect, float inWidth, float inHeight)
{
    if (IsNarrowerThan(inWidth, inHeight))
        ioRect.SetSize({inWidth / 2, inWidth / Screen::Aspect()});
}
