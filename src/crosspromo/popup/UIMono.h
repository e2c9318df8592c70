#pragma once
#include "base/DateTime.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"

namespace CrossPromotion {
/// A piece of a screen whose template lists its elements by kind. The class names their places in these lists
/// with the enumerations IMG, BTN, TXT, RT and IF.
class UIMono : public Component, public ButtonListener {
public:
    /// With the button's place in its list.
    virtual void OnButtonEvent(int /*inButtonId*/) {}
    RectTransform& m_Transform() const { return sceneObject().rectTransform(); }
    void Fields(FieldList& f) override;

protected:
    static void Show(const Component& inElement, bool inIsShown)
    {
        inElement.sceneObject().SetActive(inIsShown);
    }
    /// In days, or on the last day as a clock.
    static void ShowTimeLeft(TimeSpan inLeft, Label& outDays, Label& outClock);

    std::vector<Ref<Label>> m_Txt;
    std::vector<Ref<Image>> m_Img;
    std::vector<Ref<Button>> m_Btn;
    std::vector<Ref<RectTransform>> m_Rt;
    std::vector<Ref<InputField>> m_If;

private:
    void OnButtonEvent(Ref<Button> inButton) override;
};

/// A button in a list that also clicks when the finger has pushed the list a little.
class ScrollableButton : public Button, public DropListener {
public:
    void Fields(FieldList& f) override;
    void OnPointerDown(const Pointer& inPointer) override;
    void OnPointerClick(const Pointer& inPointer) override;
    void OnDrop(const Pointer& inPointer) override;

private:
    float distance = 50;
    bool horizontal = false, vertical = false;
    Vec3 prvPos;
    /// The present touch has clicked already. True also while no finger has come down on the button: one that
    /// came down elsewhere may be lifted here.
    bool invoked = true;
};
} // namespace CrossPromotion
