#pragma once
#include "base/Common.h"

/// The plug-in that talks to the device's store. It takes messages as JSON texts, and answers later through
/// `NativeMessages`: a text for one of two methods of the object "PaymentResponseHandler".
class NativeStore {
public:
    static constexpr const char *HANDLER = "PaymentResponseHandler",
                                *ON_COMPLETE = "OnPaymentResponseComplete",
                                *ON_ERROR = "OnPaymentResponseError";

    virtual ~NativeStore() = default;
    virtual void sendPaymentMessageToNative(const std::string& inMessage) = 0;

    /// Makes the plug-in of a class name; none on a device without it. Who starts the program fills it.
    static inline std::function<std::unique_ptr<NativeStore>(std::string_view inClass, bool inIsDebug)>
        createInstance = [](auto, auto) { return nullptr; };
};
