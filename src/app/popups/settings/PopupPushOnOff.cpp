#include "app/popups/settings/PopupPushOnOff.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/helpers/TimeUtil.h"
#include "ui/PopupAttribute.h"

using ProjectExtensions::Locale;

POPUP(PopupPushOnOff, .local_path = "Prefabs/UI/Popup/WorldMap/Setting_Notice/PopupPushOnOff");

void PopupPushOnOff::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("TXT_title", TXT_title)("TXT_date", TXT_date)("TXT_desc", TXT_desc);
}

void PopupPushOnOff::PrevOpen()
{
    MrvPopup::PrevOpen();
    const bool isDisabled = GetParam<bool>("isDisabled");
    const DateTime today = TimeUtil::GetDateTimeNowTimeZone();
    TXT_title->SetText(isDisabled ? Locale("POPUP_PUSH_TITLE_DISAGREE") : Locale("POPUP_PUSH_TITLE_AGREE"));
    TXT_date->SetText(Locale("YEAR_MONTH_DATE_FORM", today.Year(), today.Month(), today.Day()));
    TXT_desc->SetText(isDisabled ? Locale("DESC_PUSH_UNSUBSCRIBE") : Locale("DESC_PUSH_SUBSCRIBE"));
}
