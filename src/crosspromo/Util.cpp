/*
 * Shortens large amounts for display and centers an icon together with its text. Elements are
 * moved in x alone; their y and z stay.
 */
#include "crosspromo/Util.h"
#include "crosspromo/Manager.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"

namespace CrossPromotion {
namespace {
void MoveTo(Ref<Component> inElement, float inX)
{
    if (!inElement)
        return;
    const Vec3 at = inElement->transform().LocalPosition();
    inElement->transform().SetLocalPosition({inX, at.y, at.z});
}
} // namespace

std::string Util::ParseLargeIntValue(const std::string& inAmount)
{
    // Division drops the rest: 123456 gives 12 plus the smaller unit's text, 250000000 gives 2
    // plus the larger one's, and 99999 comes back as it was written.
    const int amount = IntValue(inAmount);
    if (amount >= 100'000'000)
        return std::to_string(amount / 100'000'000) + Manager::GetUIText("XP_HUNDRED_MILLION");
    return amount >= 100'000 ? std::to_string(amount / 10'000) + Manager::GetUIText("XP_MILLION") : inAmount;
}

void Util::FitIconTextPositionX(Ref<Image> inIcon, Ref<Label> inText, float inCenterX, float inGap)
{
    const float iconWidth =
        inIcon ? inIcon->transform().AsRect()->Size().x * inIcon->transform().LocalScale().x : 0;
    const float textWidth = inText ? inText->PreferredWidth() : 0;
    if (iconWidth == 0)
        return MoveTo(inText, inCenterX);
    if (textWidth == 0)
        return MoveTo(inIcon, inCenterX);
    // With both pivots on the left edge, a position is where an element begins: center 0, icon 40,
    // text 60 and gap 10 put the icon at -55 and the text at -5.
    inIcon->transform().AsRect()->SetPivot({0, 0.5f});
    inText->transform().AsRect()->SetPivot({0, 0.5f});
    const float left = inCenterX - (iconWidth + textWidth + inGap) / 2;
    MoveTo(inIcon, left);
    MoveTo(inText, left + iconWidth + inGap);
}
} // namespace CrossPromotion
