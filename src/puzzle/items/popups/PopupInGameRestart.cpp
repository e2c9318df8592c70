#include "puzzle/items/popups/PopupInGameRestart.h"
#include "payment/PopupPassiveItemShop.h"
#include "puzzle/items/popups/StageEntryPanel.h"
#include "puzzle/rules/MissionManager.h"
#include "ui/PopupAttribute.h"

POPUP(PopupInGameRestart, .local_path = "Prefabs/UI/Popup/InGame/PopupInGameRestart");

void PopupInGameRestart::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("panel", _panel);
}

void PopupInGameRestart::PrevOpen()
{
    _panel->Show(MissionManager::It().StageIdConverted(), "POPUP_TEXT_RESTART",
                 {this, &PopupInGameRestart::OpenItemShop});
}

void PopupInGameRestart::PostOpen()
{
    MrvPopup::PostOpen();
    _panel->PlayEntrance();
}

void PopupInGameRestart::OnButtonEvent(Ref<Button> inButton)
{
    _param = {{PARAM_KEY_CLICK_BUTTON, inButton == _panel->StartButton()}};
    Exit();
}

void PopupInGameRestart::OnAndroidBackbutton()
{
    _param = {{PARAM_KEY_CLICK_BUTTON, false}};
    MrvPopup::OnAndroidBackbutton();
}

void PopupInGameRestart::OpenItemShop(int inItemId)
{
    PopupPassiveItemShop::ReserveBefore<PopupInGameRestart>(inItemId, _callback, {});
    _param = {{CLOSED_BY, CLOSED_BY_PASSIVE_ITEM_SHOP}};
    Exit();
}
