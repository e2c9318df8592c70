#include "app/popups/small/PopupGetUserAddress.h"
#include "app/popups/SimplePopup.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "ui/PopupAttribute.h"

using ExtensionMethod::IsNullOrEmpty;
using ProjectExtensions::Locale;

POPUP(PopupGetUserAddress, .local_path = "Prefabs/UI/Popup/Event/PopupGetUserAddress");

void PopupGetUserAddress::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("BTN_confirm", BTN_confirm)("BTN_confirm_final", BTN_confirm_final)("BTN_retry", BTN_retry);
    f("TXT_subTitle", TXT_subTitle)("IF_name", IF_name)("IF_phone", IF_phone)("IF_address", IF_address);
}

void PopupGetUserAddress::PrevOpen()
{
    MrvPopup::PrevOpen();
    ShowPage(false);
}

void PopupGetUserAddress::ShowPage(bool inIsCheck)
{
    TXT_subTitle->SetText(inIsCheck ? Locale("POPUP_GET_ADDRESS_SUB_TITLE_2")
                                    : Locale("POPUP_GET_ADDRESS_SUB_TITLE_1"));
    BTN_confirm->sceneObject().SetActive(!inIsCheck);
    BTN_confirm_final->sceneObject().SetActive(inIsCheck);
    BTN_retry->sceneObject().SetActive(inIsCheck);
}

void PopupGetUserAddress::OnInputFieldEnd(Ref<InputField> inField)
{
    (inField == IF_name ? _name : inField == IF_phone ? _phone : _address) = inField->GetText();
}

void PopupGetUserAddress::OnButtonEvent(Ref<Button> inButton)
{
    // A line can still be emptied while the player checks them.
    const bool goesOn = inButton == BTN_confirm || inButton == BTN_confirm_final;
    if (goesOn && (IsNullOrEmpty(_name) || IsNullOrEmpty(_phone) || IsNullOrEmpty(_address)))
        return SimplePopup::Alert("POPUP_GET_ADDRESS_WARNING_NODATA");
    if (inButton == BTN_confirm || inButton == BTN_retry)
        return ShowPage(inButton == BTN_confirm);
    if (inButton == BTN_confirm_final) {
        Json info;
        info.Set("userName", _name).Set("phoneNum", _phone).Set("address", _address);
        SetParam("user_info", info.Set("gift_code", GetParam<std::string>("gift_code")));
    }
    Close();
}
