#pragma once
#include "ui/MrvPopup.h"

/// Offers a guest an account, when he asks for what needs friends.
class PopupSocialLogin : public MrvPopup {
public:
    /// True, and this popup opens, when the player is a guest.
    static bool StopsGuest();

    void TryKakaoConnect();
    void OnButtonEvent(Ref<Button> inButton) override
    {
        inButton == BTN_kakaoLogin ? TryKakaoConnect() : Close();
    }
    void Fields(FieldList& f) override;

private:
    Ref<Button> BTN_kakaoLogin;
};
