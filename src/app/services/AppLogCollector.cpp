#include "app/services/AppLogCollector.h"
#include "base/StackTrace.h"
#include "engine/Clock.h"
#include "engine/Device.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/DeveloperChat.h"
#include "foundation/lifetimes/KeptInstance.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/api/Server.h"

namespace {
constexpr std::string_view IGNORED_CONTENT[] = {"KakaoGameSDK object disabled"};
/// By `ELogType`; none for what is not reported.
constexpr const char* TYPE_NAMES[] = {"Error", "Assert", nullptr, nullptr, "Exception"};

std::string RunningTime()
{
    const int seconds = int(Clock::Real()), days = seconds / 86'400;
    return (days > 0 ? std::to_string(days) + "." : "") +
           Text::Format("{0:00}:{1:00}:{2:00}", seconds / 3600 % 24, seconds / 60 % 60, seconds % 60);
}

std::string DeviceSummary()
{
    const std::string unknown = "UNKNOWN", userId = Services.UserId();
    const auto me = Services.SignedInUser();
    const bool isKnown = me && !me->id.empty();
    MorvaneNativeExtension& device = MorvaneNativeExtension::Instance();
    return Text::Format(
        "userId: {0}\nplatformId: {1}(kakaoTalk: {11})\nname: {2}\ndevice: {3}\nnetwork: {4}\n"
        "os: {5}\nmemory: (sys: {6}MB, gpu: {7} {8}MB)\nrunningTime: {9}\nlanguage: (sys: {10})",
        userId.empty() ? unknown : userId, isKnown ? me->id : unknown, isKnown ? me->nickname : unknown,
        Device::Model(), device.GetNetworkStatus(), Device::OperatingSystem(), Device::MemoryMegabytes(),
        Device::Graphics.name, Device::Graphics.memoryMegabytes, RunningTime(), Device::Language(),
        device.IsInstalled("com.kakao.talk") ? "Installed" : "Not installed");
}
} // namespace

AppLogCollector& AppLogCollector::Instance()
{
    return KeptInstance<AppLogCollector>("(Singleton)AppLogCollector");
}

void AppLogCollector::Initialize(bool inEnableError, bool inEnableException, bool inEnableAssert,
                                 bool inEnableWarning, bool inEnableDebug)
{
    _logLevel = {inEnableError, inEnableAssert, inEnableWarning, inEnableDebug, inEnableException};
}

void AppLogCollector::EnableRemoteReport(bool inEnable)
{
    Log::Stream().Remove(this, &AppLogCollector::OnLog);
    if (inEnable)
        Log::Stream().Add(this, &AppLogCollector::OnLog);
}

bool AppLogCollector::IsIgnored(std::string_view inContent)
{
    return std::ranges::any_of(IGNORED_CONTENT,
                               [=](auto each) { return inContent.find(each) != inContent.npos; });
}

void AppLogCollector::OnLog(ELogType inType, std::string_view inContent, const StackTrace& inTrace)
{
    const char* type = TYPE_NAMES[size_t(inType)];
    const bool isService = MrvBuildSettings::IsService();
    // What can't be sent yet isn't recorded: it may happen again.
    if (!type || (isService ? Services.UserId().empty() : IsIgnored(inContent)))
        return;
    const std::string trace = inTrace.Text();
    if (!RecordReport(uint32_t(std::hash<std::string>()(trace))))
        return;
    if (isService)
        Server::monitor_report(MrvBuildSettings::CLIENT_VERSION(), Device::Model(), std::string(inContent),
                               Text::Format("[{0}] {1}", type, trace))
            .Send();
    else
        SendToSlack(type, inContent, trace);
}

void AppLogCollector::SendToSlack(std::string_view inLogType, std::string_view inContent,
                                  std::string_view inStackTrace)
{
    if (!DeveloperChat::IsThere())
        return;
    DeveloperChat::Post(Text::Format("`{0}` `{1}` `{2}` `{3}`", "Android", Services.SocialPlatform(),
                                     MrvBuildSettings::DEPLOY_LEVEL(), MrvBuildSettings::CLIENT_VERSION()),
                        {{"ff5040", inLogType, inContent},
                         {"50ff40", "Callstack", inStackTrace},
                         {"5040ff", "Additional Info", DeviceSummary()}});
}
