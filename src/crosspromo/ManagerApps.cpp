#include "base/Log.h"
#include "crosspromo/Manager.h"
#include "crosspromo/OpenUrlHelper.h"
#include "crosspromo/Util.h"
#include "engine/Device.h"
#include "foundation/native/MorvaneNativeExtension.h"

namespace CrossPromotion {
namespace {
bool Launch(const std::optional<std::string>& inPackage)
{
    try {
        return inPackage && MorvaneNativeExtension::plugin &&
               MorvaneNativeExtension::plugin->LaunchApp(*inPackage);
    } catch (const std::exception& error) {
        Log::Info("[exception]" + std::string(error.what()));
        return false;
    }
}
} // namespace

void Manager::GoToApp(int inAppId)
{
    if (Device::PLATFORM != Device::EPlatform::ANDROID)
        return OpenURL_IOS(inAppId);
    const std::string store = GetMarketUrl_AOS(inAppId).value_or("");
    if (!Util::IsNullOrEmpty(store) && !Launch(GetPackageId(inAppId, false)) &&
        !ExecAnotherMarketApp(inAppId))
        Device::OpenAddress(store);
}

bool Manager::ExecAnotherMarketApp(int inAppId)
{
    return Launch(GetPackageId(inAppId, true));
}

void Manager::OpenURL_IOS(int inAppId)
{
    if (const Static::App* app = GetXpromoApp(inAppId))
        OpenUrlHelper::OpenUrl(app->exec_url, app->apple_url + "?ct=xpromo_app_" + std::to_string(MyAppId()));
}

std::optional<std::string> Manager::GetMarketUrl_AOS(int inAppId)
{
    const Static::App* app = GetXpromoApp(inAppId);
    if (!app)
        return std::nullopt;
    if (Market() == ANDROID_MARKET::ONE_STORE)
        return app->onestore_url;
    const std::string url = app->google_url + "&referrer=xpromo_app_" + std::to_string(MyAppId());
    Log::Info("Manager::GetMarketUrl_AOS()-> market url : " + url);
    return url;
}

std::optional<std::string> Manager::GetPackageId(int inAppId, bool inIsAnotherMarket)
{
    const Static::App* app = GetXpromoApp(inAppId);
    return app ? std::optional(inIsAnotherMarket ? app->onestore_packageId : app->packageId) : std::nullopt;
}
} // namespace CrossPromotion
