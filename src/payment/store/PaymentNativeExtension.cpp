/*
 * Turns each request of the game into one PaymentCall for the plug-in. Requests with an answer
 * first put their callbacks into the PaymentResponseHandler, because a plug-in may answer before
 * its request returns. The answers then go to the handler and don't come back through this class.
 */
#include "payment/store/PaymentNativeExtension.h"
#include "base/Log.h"
#include "foundation/lifetimes/KeptInstance.h"
#include "foundation/settings/MrvBuildSettings.h"

COMPONENT(PaymentNativeExtension);

using enum PaymentAction;

namespace {
PaymentResponseHandler& Handler()
{
    return PaymentResponseHandler::Instance();
}

void Send(const PaymentCall& inCall)
{
    // Every request passes here, so one made before Initialize throws instead of getting lost.
    if (!PaymentNativeExtension::plugin)
        throw std::logic_error("The store is asked before it is initialised");
    PaymentNativeExtension::plugin->request(inCall);
}
} // namespace

PaymentNativeExtension& PaymentNativeExtension::Instance()
{
    return KeptInstance<PaymentNativeExtension>("PaymentNativeExtension");
}

void PaymentNativeExtension::Initialize(CompleteDelegate inComplete)
{
    Handler().initComplete = inComplete;
    // The plug-in is static and made once. A later Initialize keeps it, but replaces initComplete
    // and sends INITIALIZE again.
    if (!plugin)
        plugin = MrvPaymentSettings::AndroidMarket() == MrvPaymentSettings::ONE_STORE
                     ? std::make_unique<PaymentPluginAndroidOneStore>()
                     : std::make_unique<PaymentPluginAndroid>();
    Send(PaymentCall(INITIALIZE));
}

void PaymentNativeExtension::Purchase(const std::string& inItemId, const std::string& inType,
                                      const std::string& inExtraData, CompleteDelegate inComplete,
                                      ErrorDelegate inError)
{
    Log::Info(Text::Format("[PAYMENT] Purchase [{0}]", inItemId));
    Handler().purchaseComplete = inComplete;
    Handler().purchaseError = inError;
    Send(PaymentCallPurchase(inItemId, inType, inExtraData));
}

void PaymentNativeExtension::ClearCache(const std::string& inOrderId)
{
    // No callback is set, since the handler has no slot for CLEAR_HISTORY and drops an answer to
    // it.
    if (!inOrderId.empty())
        Send(PaymentCallClearHistroy(inOrderId));
}

void PaymentNativeExtension::ClearCacheAll()
{
    // Unlike the other requests this one may come before Initialize, and then does nothing.
    if (plugin)
        Send(PaymentCall(CLEAR_HISTORY_ALL));
}

void PaymentNativeExtension::CheckUnfinishedPayment(CompleteDelegate inComplete)
{
    Log::Info("[PAYMENT] Check unfinished payment...");
    Handler().checkingComplete = inComplete;
    Send(PaymentCall(CHECK_UNFINISHED_PAYMENT));
}

void PaymentNativeExtension::GetProductInfo(const ProductIds& inItemIds, const ProductIds& inSubsIds,
                                            CompleteDelegate inComplete)
{
    Log::Info("[PAYMENT] GetProductInfo...");
    Handler().getProductInfoComplete = inComplete;
    Send(PaymentCallProduntInfo(inItemIds, inSubsIds));
}

void PaymentNativeExtension::Restore_IOS(CompleteDelegate inComplete, ErrorDelegate inError)
{
    // Both slots are set, because the handler passes a restore's error to restoreError and not to
    // restoreComplete.
    Handler().restoreComplete = inComplete;
    Handler().restoreError = inError;
    Send(PaymentCall(PAYMENT_RESTORE));
}

void PaymentNativeExtension::RequestReview_IOS()
{
    Send(PaymentCall(REQUEST_REVIEW));
}
