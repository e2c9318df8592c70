/*
 * Carries out what the selling screens share: a purchase behind the spinner, the notice of its
 * failure, the withdrawal page and pictures from the server. Nothing is kept between calls, so
 * what must outlast a call travels in the callbacks, which hold copies.
 */
#include "payment/StoreCounter.h"
#include "app/popups/SimplePopup.h"
#include "app/popups/web/PopupWebView.h"
#include "app/services/ESystem.h"
#include "engine/interface/Image.h"
#include "foundation/GameServices.h"
#include "payment/PaymentManager.h"
#include "server/data/rows/Shop.h"
#include "storage/UrlImageLoader.h"
#include "ui/UrlImage.h"

void StoreCounter::Buy(const ServerStatics::Payment& inRow, Callback<bool> inOnDone)
{
    // The spinner goes first, then a failure is told, and the caller hears the result last, so he
    // may open something of his own by then.
    const auto done = [=](bool inIsSuccess, int) {
        Services.ShowLoading(false);
        if (!inIsSuccess)
            TellFailure();
        inOnDone(inIsSuccess);
    };
    // This comes before the request: if done ran inside Purchase, showing the spinner afterwards
    // would leave it up for good.
    Services.ShowLoading(true);
    PaymentManager::Instance().Purchase(PaymentManager::PaymentCallback::Free(done),
                                        PaymentManager::Campaign::normal, inRow.id, inRow.market_item_id,
                                        false, 0);
}

void StoreCounter::TellFailure()
{
    SimplePopup::Alert("POPUP_PAYMENT_FAIL_DESC", {},
                       {.titleText = "POPUP_PAYMENT_FAIL_TITLE",
                        .soundType = PopupSimple::ESoundType::fail,
                        .isLoadingLayer = true});
}

void StoreCounter::ShowWithdrawalRight(bool inIsTopLayer)
{
    PopupWebView::OpenPopup(Services.SystemValue(ESystem::WITHDRAWAL_RIGHT_URL).value_or(""), inIsTopLayer);
}

void StoreCounter::ShowPicture(UrlImage& ioPlace, const std::string& inUrl, Callback<> inOnMissing)
{
    const auto image = ioPlace.GetComponent<Image>();
    // Turned off before the loading starts, so that a picture that arrives at once isn't hidden
    // again.
    image->SetEnabled(false);
    ioPlace.SetImage(inUrl, {&ioPlace, [=](bool inIsThere) {
                                 // What the loader shows while it waits is the photo of an unknown friend.
                                 const auto& shown = image->GetSprite();
                                 // The sprite decides, not inIsThere: the image stays off when
                                 // there is no sprite or when its texture is the loader's default.
                                 image->SetEnabled(shown &&
                                                   shown->GetTexture() !=
                                                       MRVFramework::UrlImageLoader::Instance().defaultTex());
                                 if (!inIsThere)
                                     inOnMissing();
                             }});
}
