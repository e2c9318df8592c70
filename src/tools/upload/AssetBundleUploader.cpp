/*
 * Compares the checksums of the bundles built here with those in an S3 storage, and uploads the
 * chosen ones. `Sync` picks the storage and the paths; its routine reads the local manifests,
 * lists the storage, downloads the manifests of bundles that are also here, and hands over the new
 * and the changed keys. `ApplyModifiedAssets` works with the settings and paths that `Sync` has
 * left in the members, so it has to come later. The helpers report failure by throwing, and the
 * two outer routines catch and log it.
 */
#include "tools/upload/AssetBundleUploader.h"
#include "base/Log.h"
#include "engine/files/Disk.h"
#include <filesystem>

namespace AWSUploader {
COMPONENT(AssetBundleUploader);

namespace {
constexpr const char* MANIFEST = ".manifest";

std::string ReadFile(const std::string& inFile)
{
    auto bytes = Disk::Read(inFile);
    if (!bytes)
        throw std::runtime_error(inFile + " can't be read");
    return std::move(*bytes);
}

// Throws when the request has failed, so some call it for that check alone. The reference belongs
// to the request, which has to outlive its use.
const std::string& AnswerOf(const HttpRequest& inRequest, std::string_view inKey)
{
    if (!inRequest.Error().empty())
        throw std::runtime_error(
            Text::Format("The storage has failed at {0}: {1}", inKey, inRequest.Error()));
    return inRequest.Body();
}

// The first line that holds "CRC" counts: "CRC: 1234" gives "1234". None without such a line, and
// the callers then leave the bundle out of their checksums.
std::optional<std::string> ChecksumIn(std::string_view inManifest)
{
    for (const std::string& line : Text::Split(inManifest, '\n'))
        if (const size_t place = line.find("CRC"); place != line.npos)
            return std::string(Text::Trim(Text::Replace(line.substr(place), "CRC:", "")));
    return std::nullopt;
}

// "out/ios/ui/shop.manifest" in the folder "out/ios/" gives "ui/shop". The path has to begin with
// the folder, as its length is cut off unchecked.
std::string BundleOf(std::string_view inManifest, std::string_view inFolder)
{
    inManifest.remove_prefix(inFolder.size());
    return std::string(inManifest.substr(0, inManifest.rfind(MANIFEST)));
}
} // namespace

void AssetBundleUploader::OnStart()
{
    Log::Info("<color=#FCDC79FF>S3 Uploader 로드완료!</color>");
}

void AssetBundleUploader::InitSettings(AWSSettings inDev, AWSSettings inLive, std::string inLocalPath)
{
    // The clients come first, because the moves below empty the settings they read.
    _s3ClientDev = {inDev.accessKeyId, inDev.secretAccessKey, inDev.regionEndPoint()};
    _s3ClientLive = {inLive.accessKeyId, inLive.secretAccessKey, inLive.regionEndPoint()};
    _devSettings = std::move(inDev);
    _liveSettings = std::move(inLive);
    _baseLocalPath = std::move(inLocalPath);
}

// ---- What differs

void AssetBundleUploader::Sync(const std::string& inPlatform, const std::string& inDeploy,
                               Compared inOnCompared)
{
    if (_loading)
        return Log::Info("<color=#FCDC79FF>S3 Uploader가 이미 로드중입니다!</color>");
    if (inDeploy != "DEV" && inDeploy != "LIVE")
        return Log::Error(Text::Format("\"{0}\" is neither DEV nor LIVE", inDeploy));
    // Has to be set before `isLive()` and `Client()` are asked, as both go by it.
    syncDeploy = inDeploy;
    syncPlatform = inPlatform;
    applySetting = isLive() ? _liveSettings : _devSettings;
    remotePath = Text::Format("{0}/{1}/", applySetting.remotePath, syncPlatform);
    const std::string& data = Disk::DataFolder();
    // Cuts the data folder's own name off: "/game/Data" leaves "/game/", and the bundles' path
    // follows.
    localPath = data.substr(0, data.rfind('/') + 1) + Text::Format("{0}/{1}/", _baseLocalPath, syncPlatform);
    StartRoutine(Co_SyncAssetBundle(std::move(inOnCompared)));
}

Routine AssetBundleUploader::Co_SyncAssetBundle(Compared inOnCompared)
{
    // Bars a second `Sync`, which would change the paths under this one; each way out of the
    // routine clears it.
    _loading = true;
    Checksums local, remote;
    try {
        local = LoadLocalManifest();
        // Filled by one step and read by the next. It lives in this routine's frame, so the
        // references stay good across the waits.
        Keys manifests;
        co_await SyncAssetBundles(local, manifests);
        co_await LoadRemoteManifest(manifests, remote);
    } catch (const std::runtime_error& error) {
        _loading = false;
        Log::Error(error.what());
        co_return;
    }
    const std::pair<Keys, Keys> differing = CompareCRCBetweenLocalAndRemote(local, remote);
    // Cleared before the call, so that the listener may start `ApplyModifiedAssets` at once
    // instead of being turned away.
    _loading = false;
    Log::Info("Choice assets");
    inOnCompared(differing.first, differing.second);
}

AssetBundleUploader::Checksums AssetBundleUploader::LoadLocalManifest() const
{
    // A missing folder isn't an error: with no local bundles the comparison ends with two empty
    // lists.
    if (!std::filesystem::is_directory(localPath)) {
        Log::Info("<color=#FF0000>에셋 번들 로컬 경로가 없습니다!</color>");
        return {};
    }
    Log::Info("Load Local Resources");
    Keys files;
    // `generic_string` writes "/" on each platform, so that the keys match those in the storage.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(localPath))
        if (!entry.is_directory() && entry.path().extension() == MANIFEST)
            files.push_back(entry.path().generic_string());
    // The iterator promises no order; sorting makes each run read the files alike.
    std::ranges::sort(files);
    Checksums local;
    for (const std::string& file : files)
        if (const auto checksum = ChecksumIn(ReadFile(file)))
            local[BundleOf(file, localPath)] = *checksum;
    return local;
}

Routine AssetBundleUploader::SyncAssetBundles(const Checksums& inLocal, Keys& outManifests) const
{
    Log::Info(Text::Format("[{0}] Sync AssetBUndles.", syncDeploy));
    const HttpRequest listing = Client().ListObjects(applySetting.bucketName, remotePath);
    co_await listing;
    const auto keys = S3Client::KeysOf(AnswerOf(listing, remotePath));
    if (!keys)
        throw std::runtime_error("The storage has sent no list of " + remotePath);
    for (const std::string& key : *keys) {
        Log::Info(Text::Format("[{0}] Response [{1}].", syncDeploy, key));
        // Bundles that exist only in the storage are passed over here, so they are neither
        // compared nor reported.
        if (key.starts_with(remotePath) && key.ends_with(MANIFEST) && inLocal.Has(BundleOf(key, remotePath)))
            outManifests.push_back(key);
    }
}

Routine AssetBundleUploader::LoadRemoteManifest(const Keys& inManifests, Checksums& outRemote) const
{
    Log::Info(Text::Format("[{0}] Load Remote Manifest.", syncDeploy));
    // Counts for the log only; the downloads run one after the other.
    size_t left = inManifests.size();
    for (const std::string& key : inManifests) {
        Log::Info(Text::Format("[{0}] DownLoading : {1} Remain", syncDeploy, left--));
        const HttpRequest download = Client().GetObject(applySetting.bucketName, key);
        co_await download;
        if (const auto checksum = ChecksumIn(AnswerOf(download, key)))
            outRemote[BundleOf(key, remotePath)] = *checksum;
    }
}

auto AssetBundleUploader::CompareCRCBetweenLocalAndRemote(const Checksums& inLocal, const Checksums& inRemote)
    -> std::pair<Keys, Keys>
{
    Log::Info("Compare CRC");
    Keys added, changed;
    // A key the storage lacks is new, one with another checksum is changed, and an equal one goes
    // in neither list. A stored manifest without a checksum makes its bundle count as new.
    for (const auto& [key, checksum] : inLocal)
        if (const std::string* stored = inRemote.Find(key); !stored || *stored != checksum)
            (stored ? changed : added).push_back(key);
    return {added, changed};
}

// ---- The upload

void AssetBundleUploader::ApplyModifiedAssets(Callback<bool> inCallback, const Keys& inKeys)
{
    // While a comparison runs, the paths already belong to it but its result isn't known yet.
    if (_loading)
        return inCallback(false);
    Log::Info("<color=#FCDC79FF>서버 동기화 성공</color>");
    Log::Info("Apply choose assets");
    StartRoutine(Co_ApplyModifiedAssets(std::move(inCallback), inKeys));
}

// A manifest follows its bundle, so that a bundle that hasn't arrived still differs the next time.
Routine AssetBundleUploader::Co_ApplyModifiedAssets(Callback<bool> inCallback, Keys inKeys) const
{
    // A comparison with the other storage may begin meanwhile.
    const S3Client client = Client();
    const std::string bucket = applySetting.bucketName;
    try {
        // Reads everything before the first wait: an unreadable file ends the work with nothing
        // sent, and the members' paths aren't needed afterwards. All the files are held in memory
        // at once for this.
        std::vector<std::pair<std::string, std::string>> files;
        for (const std::string& key : inKeys)
            for (const std::string& file : {key, key + MANIFEST})
                files.emplace_back(remotePath + file, ReadFile(localPath + file));
        size_t left = files.size();
        for (auto& file : files) {
            const HttpRequest upload = client.PutObject(bucket, file.first, std::move(file.second));
            co_await upload;
            // The body doesn't matter; this throws if the upload has failed.
            AnswerOf(upload, file.first);
            Log::Info(Text::Format("Apply : {0} Remain", --left));
        }
    } catch (const std::runtime_error& error) {
        Log::Error(error.what());
        // What was sent before the failure stays in the storage.
        inCallback(false);
        co_return;
    }
    Log::Info("Apply Complete!");
    inCallback(true);
}
} // namespace AWSUploader
