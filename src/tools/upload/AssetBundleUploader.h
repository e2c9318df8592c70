#pragma once
#include "engine/Component.h"
#include "tools/upload/AWSSettings.h"
#include "tools/upload/S3Client.h"

namespace AWSUploader {
/// Brings a storage up to date with the bundles that were built here: `InitSettings`, then `Sync` to learn
/// what differs, then `ApplyModifiedAssets` with the bundles that are to go. A bundle's key is its path below
/// the platform's folder; beside it lies "KEY.manifest" with its checksum.
///
/// A failed request or an unreadable file ends the work with an error in the log.
class AssetBundleUploader : public Component {
public:
    using Keys = std::vector<std::string>;
    /// Hears the new bundles and the changed ones.
    using Compared = Callback<const Keys&, const Keys&>;

    /// The local path counts from the folder that holds the game's data folder.
    void InitSettings(AWSSettings inDev, AWSSettings inLive, std::string inLocalPath);
    /// The deploy word is "DEV" or "LIVE". Calls back only when the comparison has succeeded.
    void Sync(const std::string& inPlatform, const std::string& inDeploy, Compared inOnCompared = {});
    bool IsLoading() const { return _loading; }
    /// To where the last comparison has looked. Calls back whether all have arrived.
    void ApplyModifiedAssets(Callback<bool> inCallback, const Keys& inKeys);

    const S3Client& Client() const { return isLive() ? _s3ClientLive : _s3ClientDev; }
    bool isLive() const { return syncDeploy == "LIVE"; }

protected:
    void OnStart() override;
    void OnHide() override { _loading = false; }

private:
    /// By bundle.
    using Checksums = OrderedMap<std::string, std::string>;

    Routine Co_SyncAssetBundle(Compared inOnCompared);
    Checksums LoadLocalManifest() const;
    Routine SyncAssetBundles(const Checksums& inLocal, Keys& outManifests) const;
    Routine LoadRemoteManifest(const Keys& inManifests, Checksums& outRemote) const;
    static std::pair<Keys, Keys> CompareCRCBetweenLocalAndRemote(const Checksums& inLocal,
                                                                 const Checksums& inRemote);
    Routine Co_ApplyModifiedAssets(Callback<bool> inCallback, Keys inKeys) const;

    AWSSettings _devSettings, _liveSettings;
    S3Client _s3ClientDev, _s3ClientLive;
    std::string _baseLocalPath;
    bool _loading = false;

    // Of the last comparison. Both paths end in "/".
    AWSSettings applySetting;
    std::string syncDeploy, syncPlatform, remotePath, localPath;
};
} // namespace AWSUploader
