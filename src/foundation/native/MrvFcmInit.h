#pragma once
#include "engine/Component.h"

/// The push messages' own way to the device, apart from `MorvaneNativeExtension`.
namespace MrvFcm {
/// The reply's status and "result"; "" and nothing when it has none.
using CompleteDelegate = Callback<const std::string&, const Json&>;

/// The device's push service. It answers a request later, by a text for the object "MorvaneFcmHandler".
class MorvanePluginFcm {
public:
    virtual ~MorvanePluginFcm() = default;
    /// {"action":"INITIALIZE"} or {"action":"GET_FCM_TOKEN"}
    virtual void request(const std::string& inMessage) = 0;
};

/// Hears the push service. For each kind of answer there is one waiting caller at most; after a failure he
/// goes on waiting.
class MorvaneFcmHandler : public Component {
public:
    static MorvaneFcmHandler& Instance();

    void OnFcmResponseComplete(const std::string& inRAW);
    void OnFcmResponseError(const std::string& inError);
    void Methods(MethodList& m) override
    {
        m("OnFcmResponseComplete", &MorvaneFcmHandler::OnFcmResponseComplete)(
            "OnFcmResponseError", &MorvaneFcmHandler::OnFcmResponseError);
    }

    CompleteDelegate initComplete, getFcmTokenComplete;
};

class MorvaneFcmExtension {
public:
    static void Initialize(CompleteDelegate inComplete);
    /// Nothing without a push service.
    static void GetFcmToken(CompleteDelegate inComplete);

    /// None on a device without one.
    static inline std::unique_ptr<MorvanePluginFcm> plugin;
};
} // namespace MrvFcm

/// The push token, by which the server reaches this device.
namespace MrvFcmInit {
void Prepare();
/// The token that is known. When there is none yet it is asked for, and a later call has it; this one gives
/// none.
std::optional<std::string> Regist();
} // namespace MrvFcmInit
