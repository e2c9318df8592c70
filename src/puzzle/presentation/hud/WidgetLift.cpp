#include "puzzle/presentation/hud/WidgetLift.h"
#include "engine/interface/Canvas.h"

void WidgetLift::Lift(SceneObject& ioWidget, std::string_view inSortingLayer, int inOrder)
{
    WidgetLift& lift = *ioWidget.GetOrAddComponent<WidgetLift>();
    lift._holds.push_back({std::string(inSortingLayer), inOrder});
    lift.Settle();
}

void WidgetLift::Drop(SceneObject& ioWidget, std::string_view inSortingLayer)
{
    if (const auto lift = ioWidget.GetComponent<WidgetLift>()) {
        std::erase_if(lift->_holds, [&](const Hold& inHold) { return inHold.layer == inSortingLayer; });
        lift->Settle();
    }
}

// A canvas without a sorting of its own draws with the one that it lies on.
void WidgetLift::Settle()
{
    Canvas& canvas = *GetOrAddComponent<Canvas>();
    canvas.SetOverridesSorting(!_holds.empty());
    if (_holds.empty())
        return;
    const Hold& highest = *std::ranges::max_element(
        _holds, {}, [](const Hold& inHold) { return SortingLayer(inHold.layer).Place(); });
    canvas.SetSortingLayer(highest.layer);
    canvas.SetSortingOrder(highest.order);
}
