#include "social/platform/PopupSocialLogin.h"
#include "social/platform/AccountConnection.h"
#include "social/platform/SNS.h"
#include "ui/PopupManager.h"

POPUP(PopupSocialLogin, .local_path = "Prefabs/UI/Popup/Common/PopupSocialLogin");

bool PopupSocialLogin::StopsGuest()
{
    if (SNS::Instance->isGuest())
        PopupManager::Instance().Show<PopupSocialLogin>();
    return SNS::Instance->isGuest();
}

void PopupSocialLogin::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("BTN_kakaoLogin", BTN_kakaoLogin);
}

void PopupSocialLogin::TryKakaoConnect()
{
    AccountConnection::TryKakaoConnect();
}
