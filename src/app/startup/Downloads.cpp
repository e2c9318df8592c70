#include "app/bundles/PopupDownloadAssetBundle.h"
#include "app/bundles/WorldMapAssetBundleManager.h"
#include "app/popups/StorageAlert.h"
#include "app/startup/StartUp.h"
#include "app/startup/Waits.h"
#include "base/Lists.h"
#include "engine/files/Disk.h"
#include "engine/files/Preferences.h"
#include "engine/network/HttpRequest.h"
#include "events/EventController.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "storage/GameServiceEncryption.h"
#include "ui/sound/SoundManager.h"
#include "worldmap/map/MapData.h"

using namespace StartUp;
using ServerStatics::DataUrl;

namespace {
constexpr const char* SERVERMODEL_DOWNLOAD_LAST_TIME = "SERVERMODEL_DOWNLOAD_LAST_TIME";

bool HoldsScripts(const std::string& inBytes)
{
    try {
        const std::string& key = MrvBuildSettings::Instance().script_key;
        return MrvGameService::Encryption::AES::Decrypt(inBytes, key).find("ScriptSet") != std::string::npos;
    } catch (const std::runtime_error&) {
        return false;
    }
}

/// How a good data file of a group is told from a spoiled one. Files of other groups are for other versions
/// of the game: any content is good, and the start goes on without them.
constexpr struct Format {
    std::string_view group;
    bool (*opens)(const std::string& inBytes);
} FORMATS[] = {
    {DataUrlExtension::TILED, [](auto& inBytes) { return MapData::Read(inBytes, "The map").IsObject(); }},
    {DataUrlExtension::SOUND,
     [](auto& inBytes) { return Json::Parse(inBytes, "The sounds").Has("group_set"); }},
    {DataUrlExtension::LUA_SCRIPT, HoldsScripts},
};

bool IsRead(const DataUrl& inRow)
{
    return std::ranges::count(FORMATS, inRow.group, &Format::group) > 0;
}

bool Opens(const DataUrl& inRow, const std::string& inBytes)
{
    const auto format = std::ranges::find(FORMATS, inRow.group, &Format::group);
    return !inBytes.empty() && (format == std::end(FORMATS) || format->opens(inBytes));
}

/// Also those that don't open; these are deleted.
std::vector<DataUrl> MissingDataFiles()
{
    const auto& table = Statics::Instance().data_url;
    std::vector<std::string> groups;
    for (const auto& [id, row] : table)
        Lists::AddOnce(groups, row.group);
    std::vector<DataUrl> missing;
    for (const std::string& group : groups) {
        const DataUrl& row = *DataUrlExtension::Get(table, group);
        const std::string file = DataUrlExtension::GetFullPath(row);
        if (Opens(row, Disk::Read(file).value_or("")))
            continue;
        std::remove(file.c_str());
        missing.push_back(row);
    }
    return missing;
}

/// It is done without the file, too, when this version doesn't read it.
Routine Co_DownloadDataFile(DataUrl inRow, bool& outIsDone)
{
    const auto download = HttpRequest::Get(inRow.url);
    co_await download;
    const bool isThere = download.Error().empty() && Opens(inRow, download.Body());
    outIsDone = isThere || !IsRead(inRow);
    if (!isThere) {
        Log::Info(Text::Format("{0}({1})", download.Error(), inRow.url));
    } else if (!Disk::Write(DataUrlExtension::GetFullPath(inRow), download.Body())) {
        StorageAlert::Check(FileIOExtension::EReturn::WRITING_ERROR);
        co_await Co_Halt();
    }
}

ServerCall ProfileUpdate()
{
    const auto me = Services.SignedInUser().value_or(GameServices::SocialUser());
    const auto hidden = [](const std::string& inText) {
        return MrvBuildSettings::IsService() ? ProjectExtensions::Encrypt(inText) : inText;
    };
    return Server::userProfile_update(hidden(me.nickname), hidden(me.thumbnail), std::nullopt, 1, 0, "", 0);
}

std::vector<ServerCall> WholeUserModel()
{
    std::vector<ServerCall> calls = {Server::mission(),   Server::stage_info(),
                                     Server::structure(), Server::skin(),
                                     Server::character(), Server::userflag_update("updated_by_admin", "0"),
                                     Server::userflag(),  Server::wpayment_cashtree_info(),
                                     ProfileUpdate()};
    EventController::Current().RequestEssentialServerModel(calls);
    calls.push_back(Server::roulette_interval(false));
    return calls;
}
} // namespace

Routine StartUp::Co_DownloadDataFiles()
{
    for (const DataUrl& row : MissingDataFiles())
        for (bool isDone = false; !isDone;) {
            co_await Co_DownloadDataFile(row, isDone);
            if (!isDone)
                co_await Co_Alert("E_NETWORK_ERROR");
        }
}

Routine StartUp::Co_PullUserModel()
{
    ServerModel& model = ServerModel::Instance();
    model.user_flag_set.clear();
    model.mission_stat_set.clear();
    model.structure_stat_set.clear();
    model.structure_skins_set.clear();
    model.character_set.clear();
    model.stage_info = {};

    const ServerCall pull = Server::batch(WholeUserModel());
    for (bool isSuccess = false; !isSuccess;) {
        co_await pull.Co_Send(isSuccess);
        if (!isSuccess)
            co_await Co_Alert("E_NETWORK_ERROR");
    }
    Preferences::Set(SERVERMODEL_DOWNLOAD_LAST_TIME, model.localServerTime().ToText());
}

Routine StartUp::Co_DownloadBundles()
{
    // Opening a damaged bundle deletes it. Then it is fetched again now, and isn't missing when the town
    // needs it.
    WorldMapAssetBundleManager& bundles = *WorldMapAssetBundleManager::Instance();
    for (const auto* row : AssetbundleUrlExtension::GetList(Statics::Instance().assetbundle_url)) {
        bundles.LoadAssetBundle(row->path);
        bundles.RemoveAssetBundle(row->path);
    }
    bool wasShown = false;
    if (PopupDownloadAssetBundle::HasToDownloadAssetBundles())
        co_await Co_Popup(ComponentType::Of<PopupDownloadAssetBundle>(), Hashtable(), false, wasShown);
}

Routine StartUp::Co_LoadSounds()
{
    for (bool isLoaded = false; !isLoaded;) {
        Answer loaded;
        SoundManager::Instance().Reset(loaded.YesOrNo());
        isLoaded = co_await loaded;
        if (!isLoaded)
            co_await Co_Alert("E_NETWORK_ERROR");
    }
    Log::Info("SoundData All Load Complete!");
}
