#include "payment/CashShopNormalCell.h"
#include "base/Log.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "events/EventController.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "payment/PopupCashShop.h"
#include "payment/PopupPaymentSuccess.h"
#include "payment/StoreCounter.h"
#include "ui/PopupManager.h"

COMPONENT(CashShopNormalCell);

using ProjectExtensions::Locale;
using ServerStatics::Payment;

namespace {
constexpr float CASH_TEXT_POS_Y_BY_DEFAULT = 70, CASH_TEXT_POS_Y_ON_EVENT = 85;
}

void CashShopNormalCell::Fields(FieldList& f)
{
    f("OBJ_event", OBJ_event)("IMG_bonus", IMG_bonus)("IMG_cashIcon", IMG_cashIcon)("TXT_price", TXT_price);
    f("TXT_currencySymbol", TXT_currencySymbol)("TXT_oldPrice", TXT_oldPrice)("TXT_event", TXT_event);
    f("TXT_bonus_percent", TXT_bonus_percent)("TXT_remainCount", TXT_remainCount)("TXT_cash", TXT_cash);
    f("m_cash_icons", m_cash_icons);
}

void CashShopNormalCell::SetInfo(PopupCashShop& inParent, const Payment& inPaymentInfo)
{
    _container = inParent;
    _paymentInfo = &inPaymentInfo;
    TXT_currencySymbol->SetText(StoreCounter::WON);
    TXT_price->SetText(Text::Format("{0:N0}", inPaymentInfo.won));
    TXT_cash->SetText(Text::Format("{0:N0}", inPaymentInfo.count + inPaymentInfo.count_bonus));
    inPaymentInfo.count_bonus < 1 ? SetDefaultItem() : SetEventItem();

    const size_t picture = inPaymentInfo.order - 1;
    IMG_cashIcon->SetSprite(picture < m_cash_icons.size() ? m_cash_icons[picture] : nullptr);
    if (IMG_cashIcon->GetSprite())
        IMG_cashIcon->SetNativeSize();
}

void CashShopNormalCell::SetDefaultItem()
{
    OBJ_event->SetActive(false);
    TXT_cash->sceneObject().rectTransform().SetAnchoredPosition({0, CASH_TEXT_POS_Y_BY_DEFAULT});
}

void CashShopNormalCell::SetEventItem()
{
    const Payment& row = *_paymentInfo;
    OBJ_event->SetActive(true);
    TXT_cash->sceneObject().rectTransform().SetAnchoredPosition({0, CASH_TEXT_POS_Y_ON_EVENT});
    TXT_oldPrice->SetText(Text::Format("{0:N0}", row.count));

    const int remain = GetRemainPayableCount(row);
    const bool showsBonus = row.bonus_percent > 0 && row.bonus_type > 0;
    TXT_remainCount->sceneObject().SetActive(remain > 0);
    TXT_remainCount->SetText(Text::Format("{0}{1}{2}", remain, Locale("TIME_COUNT"), Locale("TIME_LEFT")));
    TXT_event->sceneObject().SetActive(showsBonus && remain < 1);
    TXT_event->SetText(Locale("EVENT"));
    IMG_bonus->SetActive(showsBonus);
    TXT_bonus_percent->SetText(Text::Format("{0}<size=16>%</size>", row.bonus_percent));
}

int CashShopNormalCell::GetRemainPayableCount(const Payment& inPaymentInfo)
{
    if (inPaymentInfo.max_pay_count < 1)
        return 0;
    return std::max(0,
                    inPaymentInfo.max_pay_count -
                        Payment::GetPaymentCountSince(inPaymentInfo.id, inPaymentInfo.max_pay_count_updated));
}

// The cell may show another row by the time that the store has answered.
void CashShopNormalCell::Purchase()
{
    StoreCounter::Buy(*_paymentInfo, {this, [this, bought = _paymentInfo](bool inIsSuccess) {
                                          if (!inIsSuccess)
                                              return;
                                          PopupManager::Instance().Show<PopupPaymentSuccess>();
                                          UpdatePaymentInfo(*bought);
                                      }});
}

void CashShopNormalCell::UpdatePaymentInfo(const Payment& inBought)
{
    if (inBought.event_id == int(ServerStatics::EEventCondition::INAPPITEM_ONE_PLUS_ONE))
        EventController::Current().BoughtOnePlusOneItem(inBought.market_item_id);
    const Payment* row = _paymentInfo;
    if (row->max_pay_count > 0 && GetRemainPayableCount(*row) == 0) {
        const Payment::Rows offers = PopupCashShop::Offers();
        if (offers.empty())
            return Log::Error("Payment.GetAvailablePayment(Category.cash) is null");
        if (const auto next = std::ranges::find(offers, row->order, &Payment::order); next != offers.end())
            row = *next;
    }
    SetInfo(*_container, *row);
    _container->UpdateLeftPanel();
}
