#pragma once
#include "engine/Component.h"

/// Hears the store's answers. One callback waits for each action: a new request takes its place, and an
/// answer empties it.
class PaymentResponseHandler : public Component {
public:
    /// The status, and the result. Where an action has no slot for errors, the error comes as its result.
    using CompleteDelegate = Callback<const std::string&, const Json&>;
    /// The status and the message.
    using ErrorDelegate = Callback<const std::string&, const std::string&>;

    static PaymentResponseHandler& Instance();

    void OnPaymentResponseComplete(const std::string& inRAW);
    void OnPaymentResponseError(const std::string& inError);
    void Methods(MethodList& m) override;

    CompleteDelegate initComplete, purchaseComplete, getProductInfoComplete, restoreComplete,
        checkingComplete;
    ErrorDelegate purchaseError, restoreError;

private:
    void Complete(const std::string& inAction, const Json& inContent);
};
