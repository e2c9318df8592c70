/*
 * Takes the store's messages, given as JSON texts, and passes each to the callback that waits for
 * its action. A result goes to Complete. An error goes to the error slot of a purchase or a
 * restore, and for other actions to Complete as well. The callbacks get references into an answer
 * that is gone after the call, so they must copy what they keep.
 */
#include "payment/store/PaymentResponseHandler.h"
#include "foundation/lifetimes/KeptInstance.h"
#include "foundation/native/NativeStore.h"
#include "payment/store/PaymentCall.h"

COMPONENT(PaymentResponseHandler);

using namespace PaymentStringKeys;
using enum PaymentAction;

namespace {
template <class Slot, class Value> void Answer(Slot& ioSlot, const Json& inContent, const Value& inValue)
{
    // Empty before the call, because the next request may be made in it.
    std::exchange(ioSlot, nullptr)(inContent[Params::statusCode].Text(), inValue);
}
} // namespace

PaymentResponseHandler& PaymentResponseHandler::Instance()
{
    // The object bears the name to which the messages are addressed, so the name must stay
    // NativeStore::HANDLER.
    return KeptInstance<PaymentResponseHandler>(NativeStore::HANDLER);
}

void PaymentResponseHandler::Methods(MethodList& m)
{
    m(NativeStore::ON_COMPLETE, &PaymentResponseHandler::OnPaymentResponseComplete);
    m(NativeStore::ON_ERROR, &PaymentResponseHandler::OnPaymentResponseError);
}

void PaymentResponseHandler::OnPaymentResponseComplete(const std::string& inRAW)
{
    const Json answer = Json::Parse(inRAW, "the store's answer");
    Complete(answer[Params::action].Text(), answer[Params::result]);
}

void PaymentResponseHandler::OnPaymentResponseError(const std::string& inError)
{
    const Json answer = Json::Parse(inError, "the store's error");
    const std::string& action = answer[Params::action].Text();
    const Json& error = answer[Params::error];
    // A purchase has its message in the member "msg", while for a restore the error itself is the
    // text. Only the called slot is emptied: after an error purchaseComplete stays set until the
    // next purchase replaces it.
    if (action == NameOf(PURCHASE))
        Answer(purchaseError, error, error["msg"].Text());
    else if (action == NameOf(PAYMENT_RESTORE))
        Answer(restoreError, error, error.Text());
    else
        Complete(action, error);
}

void PaymentResponseHandler::Complete(const std::string& inAction, const Json& inContent)
{
    const std::pair<PaymentAction, CompleteDelegate*> slots[] = {
        {INITIALIZE, &initComplete},
        {PURCHASE, &purchaseComplete},
        {CHECK_UNFINISHED_PAYMENT, &checkingComplete},
        {GET_PRODUCT_INFO, &getProductInfoComplete},
        {PAYMENT_RESTORE, &restoreComplete},
    };
    // Actions without a slot, such as CLEAR_HISTORY or REQUEST_REVIEW, match nothing and their
    // answers are dropped.
    for (const auto& [action, slot] : slots)
        if (inAction == NameOf(action))
            Answer(*slot, inContent, inContent);
}
