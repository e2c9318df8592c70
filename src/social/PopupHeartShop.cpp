#include "social/PopupHeartShop.h"
#include "app/popups/SimplePopup.h"
#include "engine/FrameLoop.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "payment/PackagePurchase.h"
#include "payment/PopupCashShop.h"
#include "payment/PopupPaymentSuccess.h"
#include "payment/StoreCounter.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "social/HeartSimulator.h"
#include "social/hearts/PopupHeartBox.h"
#include "social/platform/PopupSocialLogin.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/PopupManager.h"
#include "ui/sound/SoundManager.h"

POPUP(PopupHeartShop, .local_path = "Prefabs/UI/Popup/WorldMap/Shop/PopupHeartShop", .sync = false);

using ServerStatics::ItemPackage;

void PopupHeartShop::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("OBJ_heart_lack", OBJ_heart_lack)("OBJ_balloon_lack", OBJ_balloon_lack)("OBJ_heart_shop",
                                                                              OBJ_heart_shop);
    f("OBJ_balloon_shop", OBJ_balloon_shop)("BTN_invite", BTN_invite)("BTN_heart_request", BTN_heart_request);
    f("BTN_buy", BTN_buy)("TXT_title", TXT_title)("TXT_heart_count", TXT_heart_count)("TXT_price", TXT_price);
    f("lacking_face", _lackingFace)("full_face", _fullFace);
}

void PopupHeartShop::PrevOpen()
{
    MrvPopup::PrevOpen();
    StartRoutine(Co_ShowBuyButton());
    _targetItemPackage = GetHeartItemPacakge();
    if (!_targetItemPackage) {
        Log::Info("hear item package is not exist");
        return Close();
    }
    const bool isLacking = !HeartSimulator::Instance().IsFull();
    OBJ_heart_lack->SetActive(isLacking);
    OBJ_heart_shop->SetActive(!isLacking);
    for (const auto& face : {_lackingFace, _fullFace})
        face->SetTimeScale(0);
    TXT_title->SetText(ProjectExtensions::Locale(isLacking ? "POPUP_HEART_SHOP_TITLE_HEART_LACK"
                                                           : "POPUP_HEART_SHOP_TITLE"));
    TXT_heart_count->SetText(Text::Format("+{0}", _itemIdsData.item_count));
    TXT_price->SetText(Text::Format("{0:N0}", _targetItemPackage->cash));
    Publish(MessageDepth{"Heart,Cash", sortingLayerName(), sortingOrder() + 1});
}

// The finger that has opened the shop buys nothing.
Routine PopupHeartShop::Co_ShowBuyButton()
{
    BTN_buy->sceneObject().SetActive(false);
    co_await NextFrame{};
    BTN_buy->sceneObject().SetActive(true);
}

const ItemPackage* PopupHeartShop::GetHeartItemPacakge()
{
    for (const auto& [id, package] : Statics::Instance().item_package) {
        const auto items = ItemIdsData::ParseItemIDs(package.item_ids);
        if (items.size() != 1) {
            Log::Info("Parsed ItemIdsData is NULL || Count != 1");
        } else if (package.category == ItemPackage::POPUP_HEART_SHOP && package.type == ItemPackage::NORMAL &&
                   items[0].item_type == EItemType::HEART) {
            _itemIdsData = items[0];
            return &package;
        }
    }
    return nullptr;
}

void PopupHeartShop::PostOpen()
{
    for (const auto& face : {_lackingFace, _fullFace})
        face->SetTimeScale(1);
    for (const auto& balloon : {OBJ_balloon_lack, OBJ_balloon_shop})
        balloon->SetActive(true);
}

void PopupHeartShop::PostClose()
{
    if (_targetItemPackage)
        Publish(MessagePop{"Heart,Cash"});
}

void PopupHeartShop::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == BTN_buy)
        return Buy();
    if (inButton != BTN_heart_request && inButton != BTN_invite) {
        GetParam<Callback<>>(EParam::C_FROM_POPUP)();
        return Close();
    }
    if (PopupSocialLogin::StopsGuest())
        return;
    using enum PopupHeartBox::TabMenu;
    Services.ShowLoading(true);
    PopupManager::Instance().Reserve<PopupHeartBox>(
        {}, {},
        {{PopupHeartBox::EParam::C_FROM_POPUP, WayBack()},
         {"type", inButton == BTN_invite ? Invite : HeartRequest}});
    Close();
}

void PopupHeartShop::Buy()
{
    if (PackagePurchase::IsAffordable(*_targetItemPackage))
        return PackagePurchase::Send(*_targetItemPackage, {this, &PopupHeartShop::OnBought});
    AnalyticsManager::GoodsShop(AnalyticsManager::Path::HEART_SHOP);
    PopupManager::Instance().Reserve<PopupCashShop>({}, {},
                                                    {{PopupCashShop::EParam::C_FROM_POPUP, WayBack()}});
    Exit();
}

// First whoever has opened the shop is called back, then the player is told how it went.
void PopupHeartShop::OnBought(bool inIsSuccess)
{
    if (inIsSuccess)
        SoundManager::Instance().StopClip("UI_Buy_Heart", "sfx_ui");
    const bool wasRefused = ServerModel::Instance().wasRefused();
    _callback = Callback<const Hashtable&>::Free([=, opener = _callback](const Hashtable& inParam) {
        FrameLoop::Guard([&] { opener(inParam); });
        if (inIsSuccess)
            PopupManager::Instance().Show<PopupPaymentSuccess>({}, {}, {{"buy_heart", "1"}});
        else if (wasRefused)
            StoreCounter::TellFailure();
        else
            SimplePopup::Alert("POPUP_HEART_SHOP_NO_ANSWER");
    });
    Exit();
}

Callback<> PopupHeartShop::WayBack() const
{
    return Callback<>::Free(
        [param = _param] { PopupManager::Instance().Reserve<PopupHeartShop>({}, {}, param); });
}
