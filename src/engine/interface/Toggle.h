#pragma once
#include "base/Event.h"
#include "engine/interface/Widget.h"

class Toggle;

/// Hears the toggles on its object and below it, unless a listener nearer to them does.
class ToggleListener {
public:
    virtual void OnToggleEvent(Ref<Toggle> inToggle) = 0;
};

/// A switch. The object "check" is seen while it is on.
class Toggle : public Widget, public ClickListener {
public:
    bool IsOn() const { return _isOn; }
    /// Tells everybody when it changes.
    void SetOn(bool inIsOn) { Set(inIsOn, true); }
    void SetOnSilently(bool inIsOn) { Set(inIsOn, false); }
    Event<bool> Changed;

    void Fields(FieldList& f) override
    {
        Widget::Fields(f);
        f("on", _isOn)("check", _check);
    }
    void OnPointerClick(const Pointer&) override;

protected:
    void OnCreate() override { ShowCheck(); }

private:
    void Set(bool inIsOn, bool inTells);
    void ShowCheck() const;

    bool _isOn = false;
    Ref<SceneObject> _check;
};

/// Of the toggles below this object one at most is on, and a finger can't switch that one off.
class ToggleGroup : public Component {};
