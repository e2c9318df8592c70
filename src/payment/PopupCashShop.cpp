#include "payment/PopupCashShop.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "ui/PopupAttribute.h"

POPUP(PopupCashShop, .local_path = "Prefabs/UI/Popup/WorldMap/Shop/PopupCashShop", .sync = false);

using ProjectExtensions::Locale;

void PopupCashShop::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("title", _title)("text", _text)("ok", _ok);
}

void PopupCashShop::PrevOpen()
{
    MrvPopup::PrevOpen();
    _title->SetText(Locale("POPUP_TITLE_COMMON_NOTICE"));
    _text->SetText(Locale("E_NOT_BUILT"));
    _ok->SetText(Locale("BT_CONFIRM"));
}
