#include "ui/EventSystemAssist.h"
#include "base/Log.h"
#include "engine/draw/Screen.h"
#include "engine/interface/Pointers.h"

COMPONENT(EventSystemAssist);

void EventSystemAssist::OnCreate()
{
    const float pixels = Screen::DotsPerInch() * 0.5f / 2.54f;
    // Each scene has one of these, and mostly the same screen.
    if (Pointers::DragThreshold() != int(pixels))
        Log::Info("dragThreshold: " + Text::FromNumber(pixels));
    Pointers::SetDragThreshold(int(pixels));
}
