#include "events/popups/PopupWinEvent.h"
#include "app/popups/small/PopupGetUserAddress.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/data/rows/Events.h"
#include "storage/UrlImageLoader.h"
#include "ui/PopupManager.h"

POPUP(PopupWinEvent, .local_path = "Prefabs/UI/Popup/Event/PopupWinEvent");

void PopupWinEvent::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("OBJ_confirm_disable", OBJ_confirm_disable)("IMG_check", IMG_check)("IMG_reward", IMG_reward);
    f("BTN_close", BTN_close)("BTN_check_agree", BTN_check_agree)("BTN_confirm", BTN_confirm);
    f("TXT_rewardName", TXT_rewardName);
}

void PopupWinEvent::PrevOpen()
{
    MrvPopup::PrevOpen();
    SetAgree(false);
    const auto* gift = ServerStatics::EventGifts::GetByCode(GetParam<std::string>("gift_code"));
    if (!gift)
        return;
    TXT_rewardName->SetText(ProjectExtensions::Locale(gift->name));
    const auto arrived = [this](const std::string&, const Asset<Texture>& inTexture) {
        if (inTexture)
            IMG_reward->SetSprite(Sprite::Of(inTexture, Vec2{0, 0}));
    };
    MRVFramework::UrlImageLoader::Instance().GetImage(gift->extra_info, {this, arrived});
}

void PopupWinEvent::SetAgree(bool inIsAgree)
{
    isAgree = inIsAgree;
    BTN_confirm->sceneObject().SetActive(isAgree);
    OBJ_confirm_disable->SetActive(!isAgree);
    IMG_check->SetActive(isAgree);
}

void PopupWinEvent::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == BTN_close)
        Close();
    else if (inButton == BTN_check_agree)
        SetAgree(!isAgree);
    else if (inButton == BTN_confirm)
        PopupManager::Instance().Show<PopupGetUserAddress>(
            {}, {this, &PopupWinEvent::OnAddressClosed}, {{"gift_code", GetParam<std::string>("gift_code")}});
}

void PopupWinEvent::OnAddressClosed(const Hashtable& inForm)
{
    if (!inForm.Has("user_info"))
        return;
    SetParam("user_info", inForm.Get<Json>("user_info").ToText());
    CloseWithoutClosingAnimation();
}
