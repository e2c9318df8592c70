#include "engine/interface/Toggle.h"

COMPONENT(Toggle);
COMPONENT(ToggleGroup);

void Toggle::OnPointerClick(const Pointer&)
{
    const bool staysOn = _isOn && sceneObject().GetComponentAbove<ToggleGroup>();
    if (CanBeUsed() && !staysOn)
        SetOn(!_isOn);
}

void Toggle::Set(bool inIsOn, bool inTells)
{
    if (inIsOn == _isOn)
        return;
    _isOn = inIsOn;
    ShowCheck();
    if (const auto group = sceneObject().GetComponentAbove<ToggleGroup>(); group && inIsOn)
        for (const auto& other : group->sceneObject().GetComponentsBelow<Toggle>())
            if (other.Get() != this)
                other->Set(false, inTells);
    if (!inTells)
        return;
    Changed(inIsOn);
    if (const auto listener = sceneObject().GetComponentAbove<ToggleListener>())
        listener->OnToggleEvent(this);
}

void Toggle::ShowCheck() const
{
    if (_check)
        _check->SetActive(_isOn);
}
