/*
 * Gives developers and testers shortcuts to wipe an account, gain stars or reload the game's
 * tables. Methods binds the public actions by name. Resetting and the forced update go through the
 * server, then through local data, and end at the title, so that the game starts over with what is
 * new. The testers' sync replaces the tables in place and stays in the scene.
 */
#include "app/popups/SimplePopup.h"
#include "app/scenes/AppManager.h"
#include "base/Log.h"
#include "engine/files/Disk.h"
#include "engine/files/Preferences.h"
#include "engine/files/Worker.h"
#include "engine/network/HttpRequest.h"
#include "foundation/GameServices.h"
#include "foundation/settings/GameConfig.h"
#include "server/client/api/Server.h"
#include "server/client/request/ApiSpec.h"
#include "server/data/statics/Statics.h"
#include "social/platform/SNS.h"
#include <filesystem>

/// The developers' corner of the settings. Only its template knows it.
class SettingTestPanel : public Component {
public:
    void ResetAll();
    void AddStars();
    /// Has the server send all tables and texts again, and starts over.
    void ForceStaticUpdate();
    /// For testers: takes the tables that developers are working on.
    void OnTouchForceSysnc();

    void Methods(MethodList& m) override
    {
        m("ResetAll", &SettingTestPanel::ResetAll)("AddStars", &SettingTestPanel::AddStars);
        m("ForceStaticUpdate", &SettingTestPanel::ForceStaticUpdate);
        m("OnTouchForceSysnc", &SettingTestPanel::OnTouchForceSysnc);
    }

private:
    static void ForgetAll(bool);
    Routine Co_DownloadLocale(std::string url);
    Routine Co_WWW();
};
COMPONENT(SettingTestPanel);

void SettingTestPanel::ResetAll()
{
    Services.ShowLoading(true);
    // The resets travel as one batch with one answer. ForgetAll is static and uses nothing of the
    // panel, so it doesn't matter whether the panel is still there by then.
    Server::batch({Server::mission_reset(), Server::stage_reset(0), Server::structure_reset(),
                   Server::character_reset(), Server::skin_reset()})
        .Send(Callback<bool>::Free(&ForgetAll));
}

// The bool is ignored: local data is wiped and the title opened even when the server's reset has
// failed.
void SettingTestPanel::ForgetAll(bool)
{
    // Comes before the folder is removed, so that background work is done with first.
    Worker::Finish();
    std::error_code ignored;
    // This overload reports file errors through its argument instead of throwing, so a file that
    // can't be deleted doesn't stop the steps after it.
    std::filesystem::remove_all(Disk::CacheFolder(), ignored);
    Preferences::DeleteAll();
    if (SNS::Instance)
        SNS::Instance->Logout();
    AppManager::GoToTitle(false);
}

void SettingTestPanel::AddStars()
{
    Server::etc_incStar(100).SendBehindSpinner();
}

void SettingTestPanel::ForceStaticUpdate()
{
    // Does nothing in a service build, or while something is loading, which also keeps a second
    // tap from starting a second update.
    if (MrvBuildSettings::IsService() || Services.IsLoading())
        return;
    Services.ShowLoading(true);
    Server::init(Json().Set("0", "0").ToText(), false)
        .Send({this, [this](bool inIsSuccess) {
                   // On success the spinner stays on, since the download goes on and ends at the
                   // title. On failure nothing follows, so it has to be taken away here.
                   if (inIsSuccess)
                       StartRoutine(Co_DownloadLocale(Statics::Instance().locale.GetUrl()));
                   else
                       Services.ShowLoading(false);
               }});
}

Routine SettingTestPanel::Co_DownloadLocale(std::string url)
{
    Log::Info("Start DownloadLocale...");
    const auto download = HttpRequest::Get(url);
    co_await download;
    if (!download.Error().empty())
        Log::Info("[ Co_DownloadLocale ]" + download.Body());
    LocaleUrl::SetLocale(url, download.Body());
    Log::Info("End DownloadLocale...");
    AppManager::GoToTitle(false);
}

void SettingTestPanel::OnTouchForceSysnc()
{
    // The same flag that quick taps on the sound effects switch turn on and off in PopupSetting.
    if (GameConfig::DEV_TESTER())
        SimplePopup::Alert("Sync Static with Dev sheet", {this, [this] { StartRoutine(Co_WWW()); }});
}

Routine SettingTestPanel::Co_WWW()
{
    Services.ShowLoading(true);
    const std::string address = ApiSpec::Instance().AddressOf("dev_statics");
    const auto download = HttpRequest::Get(address);
    co_await download;
    // Taken away before the outcome is looked at, so neither the new tables nor the error message
    // leave it standing.
    Services.ShowLoading(false);
    // An empty error means that the body arrived; only then are the tables parsed anew. Otherwise
    // the present ones stay.
    if (download.Error().empty())
        Statics::Instance().Parse(Json::Parse(download.Body(), address));
    else
        SimplePopup::Alert(download.Error());
}
