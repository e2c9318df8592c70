#pragma once
#include "foundation/native/NativeStore.h"
#include "payment/store/PaymentCall.h"

/// The way to one store. Answers come to the `PaymentResponseHandler`.
class PaymentPluginBase {
public:
    virtual ~PaymentPluginBase() = default;
    virtual void request(const PaymentCall& inCall) = 0;
};

/// On a device that lacks the store's plug-in every request ends in an error.
class PaymentPluginAndroid : public PaymentPluginBase {
public:
    PaymentPluginAndroid() : PaymentPluginAndroid("com.morvane.plugins.iap.PaymentAndroid", false) {}
    void request(const PaymentCall& inCall) override;

protected:
    PaymentPluginAndroid(std::string_view inClass, bool inIsDebug)
        : _pluginInstance(NativeStore::createInstance(inClass, inIsDebug))
    {
    }

private:
    std::unique_ptr<NativeStore> _pluginInstance;
};

class PaymentPluginAndroidOneStore : public PaymentPluginAndroid {
public:
    PaymentPluginAndroidOneStore();
};

/// No store at all: it starts, fails every purchase at once, and leaves the rest unanswered.
class PaymentPluginForEditor : public PaymentPluginBase {
public:
    void request(const PaymentCall& inCall) override;
};
