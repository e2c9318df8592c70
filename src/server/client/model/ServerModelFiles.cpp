#include "engine/files/Disk.h"
#include "engine/files/Worker.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/model/ServerModel.h"
#include "storage/FileMap.h"

using ExtensionMethod::IsNullOrEmpty, ServerDatas::Friend;

namespace {
constexpr const char* CACHED_TIME_KEY = "CACHED_TIME";

/// A field as it was at some moment.
struct FieldCopy {
    const char* name;
    const FieldType* type;
    std::shared_ptr<void> value;
};

std::vector<FieldCopy> CopyFields(const ServerModel& inModel)
{
    std::vector<FieldCopy> copies;
    ForEachField(const_cast<ServerModel&>(inModel),
                 [&](const char* inName, const FieldType& inType, void* inField) {
                     copies.push_back({inName, &inType, inType.make()});
                     inType.copy(copies.back().value.get(), inField);
                 });
    return copies;
}

Json Write(const std::vector<FieldCopy>& inCopies)
{
    Json result = Json::Object();
    for (const auto& [name, type, value] : inCopies)
        if (Json written = type->write(value.get()); !written.IsNothing())
            result.Set(name, std::move(written));
    return result;
}
} // namespace

std::string ServerModel::FilePath() const
{
    return MRVCommon::CachePath(user_id() + "ServerModel");
}

// What is left to do needs the model no more, so any thread may do it. To copy an old player's model takes a
// fraction of the time that writing it as JSON does.
std::function<bool()> ServerModel::PrepareSave() const
{
    if (GameConfig::INGAME_MAP_EDITOR || GameConfig::GAME_MAIN_TESTER)
        return [] { return false; };
    const bool isLoggedIn = !IsNullOrEmpty(user_id());
    return [=, fields = isLoggedIn ? CopyFields(*this) : std::vector<FieldCopy>(), file = FilePath(),
            key = user_id()]() mutable {
        using namespace FileIOExtension;
        if (isLoggedIn && SaveJson(TypeName<ServerModel>(), Write(std::exchange(fields, {})), file, key) ==
                              EReturn::SUCCESS)
            return true;
        DeleteFile(file);
        return false;
    };
}

bool ServerModel::SaveAsFile()
{
    // An older copy that is still on its way must not come last.
    Worker::Finish();
    return PrepareSave()();
}

// Enciphering the model of an old player would hold up a frame.
void ServerModel::SaveBesideTheGame() const
{
    Worker::Run([save = PrepareSave()] { save(); });
}

bool ServerModel::LoadFromFile()
{
    Worker::Finish();
    const Json saved = FileIOExtension::LoadJson(TypeName<ServerModel>(), FilePath(), user_id());
    if (saved.IsNothing())
        return false;
    FromJson(saved, *this);
    UpdateFriendSet();
    RemoveAllListeners();
    Init();
    return true;
}

void ServerModel::DeleteCacheFile() const
{
    Worker::Run([file = FilePath()] { FileIOExtension::DeleteFile(file); });
}

Friend* ServerModel::FriendByUserId(std::string_view inUserId)
{
    const std::string* platformId = _friendsByUserId.Find(inUserId);
    return platformId ? friend_set.Find(*platformId) : nullptr;
}

void ServerModel::OnUpdateFriendSet()
{
    UpdateFriendSet();
    CacheFriendSet();
}

void ServerModel::UpdateFriendSet()
{
    _dirtyFriendSet = true;
    _friendsByUserId.clear();
    for (auto& [platformId, who] : friend_set) {
        who.platform_id = platformId;
        if (!IsNullOrEmpty(who.user_id))
            _friendsByUserId[who.user_id] = platformId;
    }
}

void ServerModel::CacheFriendSet()
{
    if (!_dirtyFriendSet)
        return;
    if (std::exchange(_isCacheTimeDue, false))
        _friendCacheTime = std::floor(localServerTime().UnixMilliseconds());
    FileMap cache;
    cache.SetDictionary(friend_set);
    cache.Set(CACHED_TIME_KEY, _friendCacheTime);
    FileIOExtension::AsyncSaveAsFile(cache, GetFriendSetPath(user_id()),
                                     MrvBuildSettings::Instance().friend_set_key);
}

bool ServerModel::LoadFriendSetFromFile()
{
    const auto cache =
        FileMap::Load(GetFriendSetPath(user_id()), MrvBuildSettings::Instance().friend_set_key);
    _friendCacheTime = cache ? cache->Get<double>(CACHED_TIME_KEY) : 0;
    const double minutes =
        ExtensionMethod::DoubleValue(Services.SystemValue("friend_set_cache_period").value_or(""));
    const double age = std::floor(localServerTime().UnixMilliseconds()) - _friendCacheTime;
    if (_friendCacheTime == 0 || age > minutes * 60'000) {
        _friendCacheTime = 0;
        return false;
    }
    friend_set = cache->GetDictionary<Friend>().value_or(decltype(friend_set)());
    UpdateFriendSet();
    _dirtyFriendSet = false;
    return true;
}

std::string ServerModel::GetFriendSetPath(std::string_view inUserId)
{
    return MRVCommon::CachePath("FriendSet_" + std::string(inUserId));
}
