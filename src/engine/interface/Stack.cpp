#include "engine/interface/Stack.h"
#include "engine/interface/Label.h"

COMPONENT(Stack);

void Stack::Arrange()
{
    const auto axis = _isVertical ? &Vec2::y : &Vec2::x;
    const float direction = _isVertical ? -1 : 1;
    const float start = _isVertical ? 1 : 0;
    float length = _border;
    for (size_t i = 0; i < sceneObject().ChildCount(); ++i) {
        SceneObject& child = sceneObject().Child(i);
        RectTransform* rect = child.transform().AsRect();
        if (!child.IsActiveSelf() || !rect)
            continue;
        if (const auto label = child.GetComponent<Label>(); label && _isVertical)
            rect->SetSize({rect->Size().x, label->PreferredHeight()});

        Vec2 lower = rect->AnchorMin(), upper = rect->AnchorMax(), place = rect->AnchoredPosition();
        const float size = rect->Size().*axis * rect->LocalScale().XY().*axis;
        lower.*axis = upper.*axis = start;
        place.*axis = direction * length + size * (rect->Pivot().*axis - start);
        if (lower != rect->AnchorMin() || upper != rect->AnchorMax())
            rect->SetAnchors(lower, upper);
        if (place != rect->AnchoredPosition())
            rect->SetAnchoredPosition(place);
        length += size + _gap;
    }
    RectTransform& own = sceneObject().rectTransform();
    Vec2 size = own.Size();
    size.*axis = std::max(length - _gap + _border, 0.f);
    if (size != own.Size())
        own.SetSize(size);
}
