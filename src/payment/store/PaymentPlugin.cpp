/*
 * Passes requests to the device's store, or answers them itself where there is none. Both ways end
 * in the callbacks of the PaymentResponseHandler.
 */
#include "payment/store/PaymentPlugin.h"
#include "engine/NativeMessages.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "payment/store/PaymentResponseHandler.h"

using namespace PaymentStringKeys;

void PaymentPluginAndroid::request(const PaymentCall& inCall)
{
    if (_pluginInstance)
        return _pluginInstance->sendPaymentMessageToNative(inCall.getParamString());
    // The answer has the form of a store's error and takes the same way as one. A purchase thus
    // ends in purchaseError with "NO_STORE" and the message.
    Json answer = inCall.makeDefaultParam();
    answer.At(Params::error).Set(Params::statusCode, "NO_STORE").Set("msg", "This device has no store");
    NativeMessages::Send(NativeStore::HANDLER, NativeStore::ON_ERROR, answer.ToText());
}

PaymentPluginAndroidOneStore::PaymentPluginAndroidOneStore()
    : PaymentPluginAndroid("IapManager", MrvPaymentSettings::IS_DEBUG())
{
}

void PaymentPluginForEditor::request(const PaymentCall& inCall)
{
    const PaymentResponseHandler& handler = PaymentResponseHandler::Instance();
    if (inCall.getAction() == PaymentAction::PURCHASE)
        handler.purchaseComplete("", Json::Object());
    else if (inCall.getAction() == PaymentAction::INITIALIZE)
        handler.initComplete("", Json::Object());
}
