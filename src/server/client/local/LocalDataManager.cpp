/*
 * Opens, creates and saves the file of one player at a time. Init replaces the open map with that
 * player's file or, failing that, a new one that is saved at once. Later saves find the path
 * through the user id inside the map.
 */
#include "server/client/local/LocalDataManager.h"
#include "engine/files/Disk.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/settings/MrvBuildSettings.h"
#include <filesystem>

namespace {
const std::string& FileKey()
{
    return MrvBuildSettings::Instance().local_data_key;
}
} // namespace

LocalDataManager& LocalDataManager::Instance()
{
    static LocalDataManager instance;
    return instance;
}

void LocalDataManager::Init(const std::string& inUserId)
{
    const std::string file = USER_DATA_SET_PATH(inUserId);
    // Who starts for the first time has no file yet, which is worth no message.
    _userDataMap = std::filesystem::exists(file) ? FileMap::Load(file, FileKey()) : std::nullopt;
    if (_userDataMap)
        return;
    // The id must be set before the save, which takes the file's path from it.
    _userDataMap.emplace().Set(KEY_USER_ID, inUserId);
    SaveLocalDataSet();
}

void LocalDataManager::SaveLocalDataSet() const
{
    if (IsOpen())
        FileMap::Save(*_userDataMap, USER_DATA_SET_PATH(GetUserId()), FileKey());
}

std::string LocalDataManager::USER_DATA_SET_PATH(const std::string& inUserId)
{
    // The key is part of the hashed name, so with another key the old file is not found.
    return Disk::CacheFolder() + "/" + ExtensionMethod::MD5(FileKey() + inUserId);
}

std::string LocalDataManager::GetLanguage() const
{
    // Asks the map directly, since GetUserData would log an error before Init.
    const std::string language = _userDataMap ? _userDataMap->Get<std::string>(KEY_LANGUAGE) : "";
    return language.empty() ? "ko" : language;
}
