/*
 * Gives popup pieces their element lists from the template, turns a pressed button into its place
 * in the list, and writes remaining times. ScrollableButton, besides, tells a tap from a drag by
 * how far it has moved since the touch began.
 */
#include "crosspromo/popup/UIMono.h"
#include "base/Log.h"
#include "crosspromo/Manager.h"

namespace CrossPromotion {
COMPONENT(ScrollableButton);

void UIMono::Fields(FieldList& f)
{
    f("m_Txt", m_Txt)("m_Img", m_Img)("m_Btn", m_Btn)("m_Rt", m_Rt)("m_If", m_If);
}

void UIMono::OnButtonEvent(Ref<Button> inButton)
{
    // A button that is not in the list gives the list's size, which matches no element.
    OnButtonEvent(int(std::ranges::find(m_Btn, inButton) - m_Btn.begin()));
}

void UIMono::ShowTimeLeft(TimeSpan inLeft, Label& outDays, Label& outClock)
{
    // Whole days, rounded down: 47 hours show as 1 day, 23 hours as 23:00:00. Time already past
    // shows as 00:00:00.
    const int64_t days = inLeft / 24h;
    Show(outDays, days >= 1);
    Show(outClock, days < 1);
    if (days >= 1)
        outDays.SetText(Text::Format("{0} {1}", days, Manager::GetUIText("DAYS_LEFT")));
    else
        outClock.SetText(DateTime(std::max(inLeft, TimeSpan())).ToText("HH:mm:ss"));
}

void ScrollableButton::Fields(FieldList& f)
{
    Button::Fields(f);
    f("distance", distance)("horizontal", horizontal)("vertical", vertical);
}

void ScrollableButton::OnPointerDown(const Pointer& inPointer)
{
    Button::OnPointerDown(inPointer);
    invoked = false;
    prvPos = transform().Position();
}

void ScrollableButton::OnPointerClick(const Pointer&)
{
    // Marks the touch as used, so that a drop after the click doesn't click again.
    if (std::exchange(invoked, true))
        return;
    Click();
    Log::Info("OnPointerClick");
}

// A finger that has moved the list by less than `distance` still clicks. In a list that moves both ways the
// longer way counts.
void ScrollableButton::OnDrop(const Pointer& inPointer)
{
    const Vec3 way = transform().Position() - prvPos;
    const float moved = std::max(horizontal ? std::abs(way.x) : 0, vertical ? std::abs(way.y) : 0);
    if (!std::exchange(invoked, true) && inPointer.dragged && (horizontal || vertical) && moved < distance)
        Click();
}
} // namespace CrossPromotion
