#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Button;
class InputField;

/// Ten numbers, A to J, for who tunes the puzzle during a play test.
class MTTestSettingLayer : public MRVBehaviour {
public:
    /// It is also how wide the red cleaner sweeps.
    void OnValueAChanged() { OnValueChanged("A"); }
    void OnValueBChanged() { OnValueChanged("B"); }
    void OnValueCChanged() { OnValueChanged("C"); }
    void OnValueDChanged() { OnValueChanged("D"); }
    void OnValueEChanged() { OnValueChanged("E"); }
    void OnValueFChanged() { OnValueChanged("F"); }
    void OnValueGChanged() { OnValueChanged("G"); }
    void OnValueHChanged() { OnValueChanged("H"); }
    void OnValueIChanged() { OnValueChanged("I"); }
    void OnValueJChanged() { OnValueChanged("J"); }

    void Methods(MethodList& m) override;

protected:
    void OnShow() override;

private:
    void OnValueChanged(std::string_view inLetter);
    InputField& FieldOf(std::string_view inLetter) const;
};

/// The items that the next play test begins with. The label of a chosen one is red.
class MTTestUIForMaptool : public MRVBehaviour {
public:
    static constexpr int ITEMS[] = {3001, 3002, 3003};

    void OnItemButtonTouched(int inItemId);
    void Clear();
    /// None for other items.
    Ref<Button> GetButtonByItemId(int inItemId) const;
    static void SetButtonTextColor(const Ref<Button>& inButton, Color inColor);

    void Methods(MethodList& m) override;
};
