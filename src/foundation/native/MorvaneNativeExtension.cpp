/*
 * Turns the game's calls into messages for the native plugin and brings the answers back. A
 * request is packed into a MrvNativeCall and goes out through `Request`; whoever wants the answer
 * is first entered in MorvaneResponseHandler under the same action. Replies find their callers by
 * action alone, so a caller must be entered before the message leaves. Questions skip this path:
 * they ask the plugin directly and return its answer at once. Both depend on the shared `plugin`,
 * which `Initialize` makes sure of.
 */
#include "foundation/native/MorvaneNativeExtension.h"
#include "base/Log.h"
#include "foundation/lifetimes/KeptInstance.h"

COMPONENT(MorvaneNativeExtension);

Event<const std::string&> MorvaneNativeExtension::OnChangedNetworkStatus;

MorvaneNativeExtension& MorvaneNativeExtension::Instance()
{
    return KeptInstance<MorvaneNativeExtension>("MorvaneNativeExtension");
}

void MorvaneNativeExtension::Initialize(const std::string& inMainActivityClassName,
                                        CompleteDelegate inComplete)
{
    if (!plugin)
        plugin = std::make_unique<MorvanePluginForEditor>();
    auto& handler = MorvaneResponseHandler::Instance();
    // This handler is added with `inOnce` false, so it outlives the first reply and raises the
    // event at each change. Every call of `Initialize` adds another one, and with two of them a
    // single change would raise the event twice.
    const auto tellNetwork = [](int, const Json& inResult) {
        OnChangedNetworkStatus(inResult["networkType"].Text());
    };
    handler.AddHandler(MrvNativeAction::CHANGED_NETWORK_STATUS, CompleteDelegate::Free(tellNetwork), {},
                       false);
    // Added before the request goes out: MorvanePluginForEditor replies inside `request`, and a
    // reply that finds no handler is dropped.
    handler.AddHandler(MrvNativeAction::INITIALIZE, std::move(inComplete), {});
    MrvNativeCall call(MrvNativeAction::INITIALIZE);
    call.data.Set("main_activity_name", inMainActivityClassName);
    Request(call);
}

void MorvaneNativeExtension::Request(const MrvNativeCall& inCall)
{
    // Without a plugin the message is dropped silently. Methods that add a handler therefore test
    // `plugin` themselves beforehand; otherwise the handler would stay behind and be served by a
    // later reply to the same action.
    if (plugin)
        plugin->request(inCall);
}

// ---- Requests

void MorvaneNativeExtension::AddLocalNotification(int inId, int inTime, const std::string& inTitle,
                                                  const std::string& inMessage, int inCounter, int inType,
                                                  const std::string& inBgImageName,
                                                  const std::string& inTitleColor,
                                                  const std::string& inMsgColor, int inTitleSize,
                                                  int inMsgSize)
{
    Log::Info(Text::Format("[Morvane] add LocalNotification {0}: {1}", inId, inMessage));
    // No handler is added for this action, so a reply to it reaches nobody and leaves
    // `lastestStatus` as it was.
    MrvNativeCall call(MrvNativeAction::LOCAL_NOTIFICATION_ADD);
    call.data.Set("alarmId", inId)
        .Set("time", inTime)
        .Set("title", inTitle)
        .Set("message", inMessage)
        .Set("counter", inCounter)
        .Set("type", inType)
        .Set("bgImageName", inBgImageName)
        .Set("titleColor", inTitleColor)
        .Set("msgColor", inMsgColor)
        .Set("titleSize", inTitleSize)
        .Set("msgSize", inMsgSize);
    Request(call);
}

void MorvaneNativeExtension::CancelLocalNotification(int inId, int inType)
{
    Log::Info(Text::Format("[Morvane] cancel LocalNotification {0}: {1}", inId, inType));
    MrvNativeCall call(MrvNativeAction::LOCAL_NOTIFICATION_CANCEL);
    call.data.Set("alarmId", inId).Set("type", inType);
    Request(call);
}

void MorvaneNativeExtension::CancelLocalNotificationAll()
{
    // `Request` makes the same test; this one also keeps the log from announcing a cancellation
    // that is not sent.
    if (!plugin)
        return;
    Log::Info("[Morvane] cancel LocalNotification ALL!!");
    Request(MrvNativeCall(MrvNativeAction::LOCAL_NOTIFICATION_ALL_CANCEL));
}

void MorvaneNativeExtension::ShowAlert(const std::string& inTitle, const std::string& inMessage,
                                       const std::string& inOkayLabel, const std::string& inCancelLabel,
                                       Callback<> inOnOkay, Callback<> inOnCancel)
{
    if (!plugin)
        return;
    Log::Info("[Morvane] Show alert...");
    // The callbacks are captured by value because the reply may come long after this method has
    // returned. Button "0" is okay and "1" is cancel; any other text calls neither. The reply of
    // MorvanePluginForEditor holds a status but no button.
    const auto tellButton = [=](int, const Json& inResult) {
        const std::string& button = inResult["button"].Text();
        if (button == "0")
            inOnOkay();
        if (button == "1")
            inOnCancel();
    };
    MorvaneResponseHandler::Instance().AddHandler(MrvNativeAction::SHOW_ALERT,
                                                  CompleteDelegate::Free(tellButton), {});
    MrvNativeCall call(MrvNativeAction::SHOW_ALERT);
    call.data.Set("title", inTitle)
        .Set("message", inMessage)
        .Set("okay", inOkayLabel.empty() ? "확인" : inOkayLabel);
    // For an empty label the "cancel" key is left out altogether, not sent as an empty text.
    if (!inCancelLabel.empty())
        call.data.Set("cancel", inCancelLabel);
    Request(call);
}

void MorvaneNativeExtension::GetPushId(CompleteDelegate inComplete, ErrorDelegate inError)
{
    // Leaves before the handler is added, so without a plugin neither callback is called, now or
    // later.
    if (!plugin)
        return;
    MorvaneResponseHandler::Instance().AddHandler(MrvNativeAction::GET_PUSH_ID, std::move(inComplete),
                                                  std::move(inError));
    Request(MrvNativeCall(MrvNativeAction::GET_PUSH_ID));
}

void MorvaneNativeExtension::SetTextToSystemClipboard(const std::string& inText)
{
    Log::Info("[Morvane] set Text to System clipboard " + inText);
    MrvNativeCall call(MrvNativeAction::SET_TEXT_TO_SYSTEM_CLIPBOARD);
    call.data.Set("text", inText);
    Request(call);
}

void MorvaneNativeExtension::clearInstallReferrer()
{
    Request(MrvNativeCall(MrvNativeAction::CLEAR_INSTALL_REFERRER));
}

void MorvaneNativeExtension::EnableSecure(bool inIsEnable, const std::string& inImageFileName)
{
    MrvNativeCall call(MrvNativeAction::ENABLE_SECURE_DISPLAY);
    call.data.Set("is_enable", inIsEnable).Set("image_file_name", inImageFileName);
    Request(call);
}

void MorvaneNativeExtension::RequestPermission(const std::string& inPermission, CompleteDelegate inComplete,
                                               ErrorDelegate inError)
{
    // Without a plugin neither callback is kept or called.
    if (!plugin)
        return;
    Log::Info("MorvaneNativeExtension::RequestPermission()->permission " + inPermission);
    // Handlers are kept by action, not by permission. When two permissions are asked for before
    // the first reply, that reply serves both callers, so a caller learns about his own permission
    // only from `CheckPermission`.
    MorvaneResponseHandler::Instance().AddHandler(MrvNativeAction::REQUEST_PERMISSION, std::move(inComplete),
                                                  std::move(inError));
    MrvNativeCall call(MrvNativeAction::REQUEST_PERMISSION);
    call.data.Set("permission", inPermission);
    Request(call);
}

// ---- Questions

EPermissionGrantType MorvaneNativeExtension::CheckPermission(const std::string& inPermission)
{
    // NONE (-1) tells that there was no plugin to ask; it is distinct from ALREADY_GRANTED, which
    // is 0.
    if (!plugin)
        return EPermissionGrantType::NONE;
    Log::Info("[Morvane] Check Permission " + inPermission);
    return plugin->GetPermissionGrantStatus(inPermission);
}

std::string MorvaneNativeExtension::CheckAllPermission()
{
    Log::Info("[Morvane] CheckAllPermission");
    // An empty text does not tell whether the plugin is absent: MorvanePluginForEditor returns one
    // too.
    return plugin ? plugin->GetAllPermissions() : "";
}

std::string MorvaneNativeExtension::GetNetworkStatus()
{
    // Without a plugin the device counts as offline, so `NetworkHelper::IsOnline` is false until a
    // plugin is set.
    return plugin ? plugin->GetNetworkStatus() : ENetworkType::NOT_CONNECTED;
}

bool MorvaneNativeExtension::IsInstalled(const std::string& inPackageName)
{
    // False for every package without a plugin, but true for every package with
    // MorvanePluginForEditor.
    return plugin && plugin->IsInstalled(inPackageName);
}

void MorvaneNativeExtension::showAppDetail()
{
    if (plugin)
        plugin->showAppDetail();
}
