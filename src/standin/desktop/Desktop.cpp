#include "standin/desktop/Desktop.h"
#include "base/Log.h"
#include "engine/Device.h"
#include "engine/NativeMessages.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "foundation/native/MrvFcmInit.h"
#include "foundation/settings/MrvAttributionConfiguration.h"
#include <SDL.h>

namespace {
class PushService : public MrvFcm::MorvanePluginFcm {
    void request(const std::string& inMessage) override
    {
        Json reply = Json::Parse(inMessage);
        reply.At("result").Set("status", 0);
        if (reply["action"].Text() == "GET_FCM_TOKEN")
            reply.At("result").Set("registration_id", ExtensionMethod::MD5("push" + Device::UniqueId()));
        NativeMessages::Send("MorvaneFcmHandler", "OnFcmResponseComplete", reply.ToText());
    }
};

class LoggedAttribution : public AttributionService {
    void Start(const Settings&) override {}
    void Send(const std::string& inEvent, const std::string& inData) override
    {
        Log::Info(Text::Format("[Attribution] {0} {1}", inEvent, inData));
    }
};
} // namespace

void DesktopPlugin::request(const MrvNativeCall& inCall)
{
    Json result;
    result.Set("status", 0);
    switch (inCall.action) {
    case MrvNativeAction::INITIALIZE:
        result.Set("device_name", Device::Model()).Set("os_version", Device::OperatingSystem());
        result.Set("app_params", appParams).Set("install_referer", installReferrer);
        break;
    case MrvNativeAction::CLEAR_INSTALL_REFERRER:
        installReferrer.clear();
        break;
    case MrvNativeAction::LOCAL_NOTIFICATION_ADD:
        notifications[inCall.data["alarmId"].Int()] = inCall.data;
        break;
    case MrvNativeAction::LOCAL_NOTIFICATION_CANCEL:
        notifications.erase(inCall.data["alarmId"].Int());
        break;
    case MrvNativeAction::LOCAL_NOTIFICATION_ALL_CANCEL:
        notifications.clear();
        break;
    case MrvNativeAction::SET_TEXT_TO_SYSTEM_CLIPBOARD:
        if (SDL_SetClipboardText(inCall.data["text"].Text().c_str()) != 0)
            Log::Warning(Text::Format("There is no clipboard: {0}", SDL_GetError()));
        break;
    default:
        break;
    }
    MorvaneResponseHandler::Instance().OnMorvaneResponseComplete(
        Json().Set("action", NameOf(inCall.action)).Set("result", result).ToText());
}

DesktopPlugin& Desktop::Install()
{
    MrvFcm::MorvaneFcmExtension::plugin = std::make_unique<PushService>();
    AttributionService::Current = std::make_unique<LoggedAttribution>();
    MorvaneNativeExtension::plugin = std::make_unique<DesktopPlugin>();
    return static_cast<DesktopPlugin&>(*MorvaneNativeExtension::plugin);
}
