#include "payment/PopupPaymentSuccess.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/PopupAttribute.h"

POPUP(PopupPaymentSuccess, .local_path = "Prefabs/UI/Popup/WorldMap/Shop/PopupPaymentSuccess");

using ProjectExtensions::Locale;

void PopupPaymentSuccess::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("TXT_title", TXT_title)("TXT_content", TXT_content)("TXT_confirm", TXT_confirm)("m_spine", m_spine);
}

void PopupPaymentSuccess::PrevOpen()
{
    MrvPopup::PrevOpen();
    TXT_confirm->SetText(Locale("BT_CONFIRM"));
    TXT_title->SetText(Locale("POPUP_PAYMENT_SUCCESS_TITLE"));
    TXT_content->SetText(Locale("POPUP_PAYMENT_SUCCESS_DESC"));
    m_spine->SetTimeScale(0);
    m_spine->SetAnimation("idle1", true);
    if (HasParam("buy_heart"))
        Publish(MessageDepth{"Heart,Cash", sortingLayerName(), sortingOrder() + 10, false});
}

void PopupPaymentSuccess::PostOpen()
{
    m_spine->SetTimeScale(1);
}

void PopupPaymentSuccess::PostClose()
{
    if (HasParam("buy_heart"))
        Publish(MessagePop{"Heart,Cash"});
}
