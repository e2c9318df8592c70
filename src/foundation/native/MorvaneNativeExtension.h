#pragma once
#include "base/Event.h"
#include "foundation/native/MorvaneResponseHandler.h"

/// The game's way to the device's own services: alerts, notifications, the clipboard, permissions. Before
/// `Initialize` there are none: requests do nothing then, and questions have a fixed answer.
class MorvaneNativeExtension : public Component {
public:
    using CompleteDelegate = MorvaneResponseHandler::CompleteDelegate;
    using ErrorDelegate = MorvaneResponseHandler::ErrorDelegate;

    static MorvaneNativeExtension& Instance();

    /// inComplete gets the device's facts: "device_name", "carrier", "os_version", "country", "app_params"
    /// and "install_referer".
    void Initialize(const std::string& inMainActivityClassName, CompleteDelegate inComplete);

    /// In inTime seconds.
    void AddLocalNotification(int inId, int inTime, const std::string& inTitle, const std::string& inMessage,
                              int inCounter, int inType, const std::string& inBgImageName,
                              const std::string& inTitleColor, const std::string& inMsgColor, int inTitleSize,
                              int inMsgSize);
    void CancelLocalNotification(int inId, int inType);
    void CancelLocalNotificationAll();

    /// Without a label of its own the okay button says "확인"; without a cancel label there is no such
    /// button.
    void ShowAlert(const std::string& inTitle, const std::string& inMessage, const std::string& inOkayLabel,
                   const std::string& inCancelLabel, Callback<> inOnOkay, Callback<> inOnCancel);
    void GetPushId(CompleteDelegate inComplete, ErrorDelegate inError);
    void SetTextToSystemClipboard(const std::string& inText);
    void clearInstallReferrer();
    void EnableSecure(bool inIsEnable, const std::string& inImageFileName);

    /// One of the two is called once; then ask `CheckPermission` again.
    void RequestPermission(const std::string& inPermission, CompleteDelegate inComplete,
                           ErrorDelegate inError);
    EPermissionGrantType CheckPermission(const std::string& inPermission);
    std::string CheckAllPermission();

    /// One of `ENetworkType`.
    std::string GetNetworkStatus();
    bool IsInstalled(const std::string& inPackageName);
    void showAppDetail();

    /// With the new `ENetworkType`.
    static Event<const std::string&> OnChangedNetworkStatus;
    /// `Initialize` makes one when there is none yet.
    static inline std::unique_ptr<MorvanePluginBase> plugin;

private:
    static void Request(const MrvNativeCall& inCall);
};

/// What happens to a local notification of the same id that waits already.
namespace ELocalNotificationType {
constexpr int CANCEL_CURRENT = 1, NO_CREATE = 2, ONE_SHOT = 3, UPDATE_CURRENT = 4;
}
