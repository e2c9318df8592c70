#include "ui/EventSystemAssist.h"
#include "base/Log.h"
#include "engine/draw/Screen.h"
#include "engine/interface/Pointers.h"

COMPONENT(EventSystemAssist);

void EventSystemAssist::OnCreate()
{
    const float pixels = Screen::DotsPerInch() * 0.5f / 2.54f;
    Log::Info("dragThreshold: " + Text::FromNumber(pixels));
    Pointers::SetDragThreshold(int(pixels));
}
