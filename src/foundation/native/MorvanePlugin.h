#pragma once
#include "base/Fields.h"

/// What the game asks of the device's own services, and what it hears from them.
enum class MrvNativeAction {
    UNKNOWN,
    INITIALIZE,
    CHANGED_NETWORK_STATUS,
    LOCAL_NOTIFICATION_ADD,
    LOCAL_NOTIFICATION_CANCEL,
    LOCAL_NOTIFICATION_ALL_CANCEL,
    SHOW_ALERT,
    GET_PUSH_ID,
    SET_TEXT_TO_SYSTEM_CLIPBOARD,
    REQUEST_PERMISSION,
    ENABLE_SECURE_DISPLAY,
    CLEAR_INSTALL_REFERRER
};

template <> struct EnumNames<MrvNativeAction> {
    using enum MrvNativeAction;
    static constexpr std::pair<std::string_view, MrvNativeAction> NAMES[] = {
        {"UNKNOWN", UNKNOWN},
        {"INITIALIZE", INITIALIZE},
        {"CHANGED_NETWORK_STATUS", CHANGED_NETWORK_STATUS},
        {"LOCAL_NOTIFICATION_ADD", LOCAL_NOTIFICATION_ADD},
        {"LOCAL_NOTIFICATION_CANCEL", LOCAL_NOTIFICATION_CANCEL},
        {"LOCAL_NOTIFICATION_ALL_CANCEL", LOCAL_NOTIFICATION_ALL_CANCEL},
        {"SHOW_ALERT", SHOW_ALERT},
        {"GET_PUSH_ID", GET_PUSH_ID},
        {"SET_TEXT_TO_SYSTEM_CLIPBOARD", SET_TEXT_TO_SYSTEM_CLIPBOARD},
        {"REQUEST_PERMISSION", REQUEST_PERMISSION},
        {"ENABLE_SECURE_DISPLAY", ENABLE_SECURE_DISPLAY},
        {"CLEAR_INSTALL_REFERRER", CLEAR_INSTALL_REFERRER},
    };
};

/// One message to the plugin: {"action":"SHOW_ALERT", "title":"…", …}, every value a text.
struct MrvNativeCall {
    explicit MrvNativeCall(MrvNativeAction inAction) : action(inAction)
    {
        data.Set("action", NameOf(inAction));
    }
    std::string getParamString() const { return data.ToText(); }

    MrvNativeAction action;
    Json data;
};

enum class EPermissionGrantType { NONE = -1, ALREADY_GRANTED, NEED_EXPLANATION, NOT_NEED_EXPLANATION };
enum class EPermissionResponseType { GRANTED = 0, DENIED = -1 };

namespace ENetworkType {
constexpr const char *NOT_CONNECTED = "NOT_CONNECTED", *WIFI = "WIFI", *MOBILE = "MOBILE";
}

/// The device's own services. Requests are answered later, by a text for the object "MorvaneResponseHandler".
class MorvanePluginBase {
public:
    virtual ~MorvanePluginBase() = default;
    virtual void request(const MrvNativeCall& inCall) = 0;
    /// One of `ENetworkType`.
    virtual std::string GetNetworkStatus() = 0;
    virtual EPermissionGrantType GetPermissionGrantStatus(const std::string& inPermissionName) = 0;
    virtual std::string GetAllPermissions() = 0;
    virtual void showAppDetail() = 0;
    virtual bool IsInstalled(const std::string& inPackageName) = 0;
    /// Brings another app to the front. False when it is not installed, as none is where there is no phone.
    virtual bool LaunchApp(const std::string& /*inPackageName*/) { return false; }
};

/// Stands in for the services where there is no phone: it grants everything, and answers each request at
/// once.
class MorvanePluginForEditor : public MorvanePluginBase {
public:
    void request(const MrvNativeCall& inCall) override;
    std::string GetNetworkStatus() override;
    EPermissionGrantType GetPermissionGrantStatus(const std::string&) override
    {
        return EPermissionGrantType::ALREADY_GRANTED;
    }
    std::string GetAllPermissions() override { return ""; }
    void showAppDetail() override {}
    bool IsInstalled(const std::string&) override { return true; }
};
