#include "app/popups/small/PopupExitApp.h"
#include "engine/motion/Figure.h"
#include "ui/PopupAttribute.h"

POPUP(PopupExitApp, .local_path = "Prefabs/UI/Popup/Common/PopupExitApp", .question = true);

void PopupExitApp::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("BTN_yes", BTN_yes)("m_spine", m_spine);
}

void PopupExitApp::PrevOpen()
{
    m_spine->SetAnimation("start1", false);
    m_spine->AddAnimation("idle1", true);
    MrvPopup::PrevOpen();
}

void PopupExitApp::OnButtonEvent(Ref<Button> inButton)
{
    _param = {{PARAM_KEY_CLICK_BUTTON, inButton == BTN_yes ? PARAM_KEY_CLICK_YES : PARAM_KEY_CLICK_NO}};
    Close();
}

void PopupExitApp::OnAndroidBackbutton()
{
    _param = {{PARAM_KEY_CLICK_BUTTON, PARAM_KEY_CLICK_NO}};
    MrvPopup::OnAndroidBackbutton();
}
