#pragma once
#include "base/Event.h"
#include "engine/interface/Widget.h"

class Button;

/// Hears the clicks of the buttons on its object and below it, unless a listener nearer to them does.
class ButtonListener {
public:
    virtual void OnButtonEvent(Ref<Button> inButton) = 0;
};

/// Clicks when a finger that came down on it leaves the screen above it.
///
/// Templates need say nothing: the nearest `ButtonListener` above hears it. With calls="OnSpin" the nearest
/// component above that lists a method of that name (`Component::Methods`) is called in its place; with
/// value="3" the method gets that.
class Button : public Widget, public ClickListener {
public:
    Event<> Clicked;

    /// As if a finger had clicked, usable or not.
    void Click();

    void Fields(FieldList& f) override
    {
        Widget::Fields(f);
        f("calls", _calls)("value", _value);
    }
    void OnPointerClick(const Pointer&) override;

protected:
    void OnCreate() override;

private:
    Callback<std::string_view> Called() const;

    std::string _calls, _value;
};
