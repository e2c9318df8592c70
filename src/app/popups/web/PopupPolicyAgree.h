#pragma once
#include "ui/MrvPopup.h"

/// What the player has to agree to before he plays. Only the button that agrees to all closes it, half a
/// second later, unless he touches a single tick meanwhile. It leaves "Clicked_Button", "Agree".
class PopupAgreement : public MrvPopup {
public:
    static constexpr const char *PARAM_KEY_CLICK_BUTTON = "Clicked_Button", *PARAM_KEY_CLICK_AGREE = "Agree";

    void OnAgree_All_BtnClicked();
    void OnAndroidBackbutton() override {}
    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void PrevOpen() override;
    virtual Routine Co_Agree();
    void FlipTick(size_t inIndex);
    void SetAllTicks(bool inIsOn);

private:
    std::vector<Ref<SceneObject>> _ticks;
    Ref<SceneObject> _imgAgreeAll;
};

/// The terms of service and the privacy policy.
class PopupPolicyAgree : public PopupAgreement {
public:
    void OnAgree_1_BtnClicked() { FlipTick(0); }
    void OnAgree_2_BtnClicked() { FlipTick(1); }
    void OnDetail_1_BtnClicked();
    void OnDetail_2_BtnClicked();
    void Methods(MethodList& m) override;
};

/// What the game may use of the device. It stays until the device has granted it.
class PopupPolicyAgree2 : public PopupAgreement {
public:
    void OnYesBtnClicked() { FlipTick(0); }
    void OnDetailBtnClicked();
    void Methods(MethodList& m) override;

protected:
    Routine Co_Agree() override;
};
