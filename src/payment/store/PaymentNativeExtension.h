#pragma once
#include "payment/store/PaymentPlugin.h"
#include "payment/store/PaymentResponseHandler.h"

/// The only code that talks to the device's store. It carries texts and JSON, and reads none of them.
/// `Initialize` comes first.
class PaymentNativeExtension : public Component {
public:
    using CompleteDelegate = PaymentResponseHandler::CompleteDelegate;
    using ErrorDelegate = PaymentResponseHandler::ErrorDelegate;

    static PaymentNativeExtension& Instance();

    /// The first call chooses the plug-in, by the build's market.
    void Initialize(CompleteDelegate inComplete = {});
    /// inType is "inapp" or "subs".
    void Purchase(const std::string& inItemId, const std::string& inType, const std::string& inExtraData,
                  CompleteDelegate inComplete, ErrorDelegate inError);
    /// Consumes an order: the store forgets it. Nothing for "".
    void ClearCache(const std::string& inOrderId);
    void ClearCacheAll();
    void CheckUnfinishedPayment(CompleteDelegate inComplete);
    void GetProductInfo(const ProductIds& inItemIds, const ProductIds& inSubsIds,
                        CompleteDelegate inComplete);
    void Restore_IOS(CompleteDelegate inComplete, ErrorDelegate inError);
    void RequestReview_IOS();

    static inline std::unique_ptr<PaymentPluginBase> plugin;
};
