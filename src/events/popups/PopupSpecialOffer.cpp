#include "events/popups/PopupSpecialOffer.h"
#include "base/Log.h"
#include "engine/Template.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "events/SpecialOfferManager.h"
#include "events/popups/SpecialOfferItemInfo.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "payment/PopupPaymentSuccess.h"
#include "payment/StoreCounter.h"
#include "server/data/rows/Shop.h"
#include "ui/PopupManager.h"
#include "ui/UrlImage.h"

POPUP(PopupSpecialOffer, .local_path = "Prefabs/UI/Popup/WorldMap/SpecialOffer/PopupSpecialOffer",
      .sync = false);

using namespace ServerStatics;

namespace {
constexpr const char* SPECIAL_OFFER_ITEM_PATH = "Prefabs/UI/Popup/WorldMap/SpecialOffer/SpecialOfferItem";
constexpr Vec2 WIDE{900, 527}, NARROW{686, 527};

float PlaceOfItem(int inIndex, int inCount)
{
    return inCount == 3 ? float(inIndex - 1) * 90 : inCount != 2 ? 0 : inIndex == 0 ? -70 : 60;
}
} // namespace

void PopupSpecialOffer::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("panel", _panel)("OBJ_Default", OBJ_Default)("OBJ_Type0Container", OBJ_Type0Container)("OBJ_Cdn",
                                                                                             OBJ_Cdn);
    f("OBJ_Type1Container", OBJ_Type1Container)("OBJ_ItemContainer", OBJ_ItemContainer)("TXT_title",
                                                                                        TXT_title);
    f("OBJ_DiscountPercent", OBJ_DiscountPercent)("IMG_CdnImage", IMG_CdnImage)("BTN_confirm", BTN_confirm);
    f("BTN_close", BTN_close)("BTN_withdrawal_right", BTN_withdrawal_right)("TXT_saleRatio", TXT_saleRatio);
    f("TXT_itemCountType0", TXT_itemCountType0)("TXT_itemCountType1", TXT_itemCountType1);
    f("TXT_oldPrice", TXT_oldPrice)("TXT_currencyMarkOldPrice", TXT_currencyMarkOldPrice);
    f("TXT_newPrice", TXT_newPrice)("TXT_currencyMarkNewPrice", TXT_currencyMarkNewPrice);
    f("_spineCharacter", _spineCharacter);
}

void PopupSpecialOffer::PrevOpen()
{
    _offerData = GetParam<const SpecialOfferMrv*>("specialOfferData");
    _payment = _offerData ? Payment::GetPaymentById(_offerData->payment_id) : nullptr;
    if (!_payment) {
        Log::Error("Payment id is invalid");
        return Exit();
    }
    TXT_title->SetText(ProjectExtensions::Locale(_offerData->title));
    const std::string& picture = _offerData->special_img;
    const bool hasPicture = !picture.empty() && picture != "null" && picture != "NULL";
    const bool isPackage = _payment->item_package_id > 0;
    OBJ_Cdn->SetActive(hasPicture);
    OBJ_Default->SetActive(!hasPicture);
    OBJ_DiscountPercent->SetActive(!hasPicture);
    OBJ_Type0Container->SetActive(!hasPicture && !isPackage);
    OBJ_Type1Container->SetActive(!hasPicture && isPackage);
    _panel->rectTransform().SetSizeDelta(hasPicture || isPackage ? WIDE : NARROW);
    if (!hasPicture)
        return ShowGoods();
    StoreCounter::ShowPicture(*IMG_CdnImage, MRVCommon::AppendCDNUrl(picture),
                              Callback<>::Free([] { Log::Error("Cdn image url is invalid"); }));
}

void PopupSpecialOffer::ShowGoods()
{
    const bool isPackage = _payment->item_package_id > 0;
    TXT_saleRatio->SetText(
        Text::Format("{0}<size=34>%</size>\n<size=25>OFF</size>", _payment->bonus_percent));
    _spineCharacter->SetAnimation("idle2", true);
    OBJ_DiscountPercent->rectTransform().SetAnchoredPosition({isPackage ? -355.f : -250.f, 57});
    if (isPackage)
        ShowPackage();
    (isPackage ? TXT_itemCountType1 : TXT_itemCountType0)
        ->SetText(Text::Format("{0:N0}", _payment->count + _payment->count_bonus));
    TXT_oldPrice->SetText(Text::Format("{0:N0}", _payment->original_price));
    TXT_newPrice->SetText(Text::Format("{0:N0}", _payment->won));
    TXT_currencyMarkOldPrice->SetText(StoreCounter::WON);
    TXT_currencyMarkNewPrice->SetText(StoreCounter::WON);
}

void PopupSpecialOffer::ShowPackage()
{
    const ItemPackage* package = ItemPackage::GetItemPackageById(_payment->item_package_id);
    if (!package)
        return Log::Error("item package is NULL");
    if (package->item_ids.empty())
        return Log::Error("Parsed ItemIdsData is NULL || Count == 0");
    const auto items = ItemIdsData::ParseItemIDs(package->item_ids);
    const int count = int(items.size());
    for (int i = 0; i < count; ++i) {
        const auto view = Template::Instantiate(SPECIAL_OFFER_ITEM_PATH, OBJ_ItemContainer);
        if (!view) {
            Log::Error("SpecialOfferItemInfo == NULL");
            continue;
        }
        view->transform().SetLocalPosition({PlaceOfItem(i, count), -90, 0});
        view->GetComponent<SpecialOfferItemInfo>()->Init(i, count, items[i]);
    }
}

void PopupSpecialOffer::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == BTN_close)
        Exit();
    else if (inButton == BTN_withdrawal_right)
        StoreCounter::ShowWithdrawalRight(false);
    else if (inButton == BTN_confirm && std::exchange(_buttonTouchable, false))
        Buy();
}

void PopupSpecialOffer::Buy()
{
    StoreCounter::Buy(*_payment, {this, [this](bool inIsSuccess) {
                                      _buttonTouchable = true;
                                      if (!inIsSuccess)
                                          return;
                                      SpecialOfferManager::SavePurchaseInfoLocalData(*_offerData);
                                      Publish(MessageBought{});
                                      PopupManager::Instance().Show<PopupPaymentSuccess>(
                                          {}, {this, [this](const Hashtable&) { Close(); }});
                                  }});
}
