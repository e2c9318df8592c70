#include "engine/interface/Button.h"
#include "base/Log.h"

COMPONENT(Button);

void Button::OnCreate()
{
    if (!_calls.empty() && !Called())
        Log::Error(Text::Format("{0} calls '{1}', a method that nobody above it has", Path(), _calls));
}

void Button::OnPointerClick(const Pointer&)
{
    if (CanBeUsed())
        Click();
}

void Button::Click()
{
    Clicked();
    if (!_calls.empty())
        Called()(std::string_view(_value));
    else if (const auto listener = sceneObject().GetComponentAbove<ButtonListener>())
        listener->OnButtonEvent(this);
}

Callback<std::string_view> Button::Called() const
{
    for (Ref<SceneObject> object = &sceneObject(); object; object = object->Parent())
        for (const auto& component : object->Components())
            if (auto method = component->Method(_calls))
                return method;
    return {};
}
