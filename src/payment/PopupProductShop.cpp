/*
 * Opens a popup with fixed texts. Fields ties the members to the prefab's parts by name, and
 * PrevOpen relies on them unchecked when it connects the button and writes the texts, so the names
 * must match the prefab.
 */
#include "payment/PopupProductShop.h"
#include "engine/interface/Label.h"
#include "ui/PopupAttribute.h"

POPUP(PopupProductShop, .local_path = "Prefabs/UI/Popup/WorldMap/PopupProductShop");

void PopupProductShop::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("_txtShopName", _txtShopName)("_txtTitle", _txtTitle)("_txtSubtitle", _txtSubtitle);
    f("_txtButtonName", _txtButtonName)("_btnOK", _btnOK);
}

void PopupProductShop::PrevOpen()
{
    _btnOK->Clicked.Add(this, &PopupProductShop::OnBtnClicked);
    SetText();
}

void PopupProductShop::SetText()
{
    _txtShopName->SetText("꽃집");
    _txtTitle->SetText("장미 한 송이");
    _txtSubtitle->SetText("30s / 100코인");
    _txtButtonName->SetText("5");
}
