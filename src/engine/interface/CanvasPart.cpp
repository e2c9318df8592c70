#include "engine/interface/CanvasPart.h"

COMPONENT(CanvasGroup);
COMPONENT(Mask);
COMPONENT(Holes);

bool CanvasGroup::AllowsUse(const SceneObject& inObject)
{
    const auto parent = inObject.Parent();
    const auto group = inObject.GetComponent<CanvasGroup>();
    return (!group || group->IsInteractable()) && (!parent || AllowsUse(*parent));
}
