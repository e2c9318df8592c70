#pragma once
#include "engine/files/Bundle.h"
#include "foundation/lifetimes/Singleton.h"

/// The bundles with the town's art and the sounds. Each is downloaded once into the cache folder, at the
/// start, and opened from there when it is needed; an open one keeps what was read from it. They go by the
/// `path` of their row in the table of bundles:
///
///     const std::string icons = Services.AssetbundleUrl("mission_icons");
///     image->SetSprite(WorldMapAssetBundleManager::Instance()->GetObject<Sprite>(icons, "mailbox"));
///
/// Templates are of the type `SceneObject`: `Copy` makes one that lives.
class WorldMapAssetBundleManager : public Singleton<WorldMapAssetBundleManager> {
public:
    // ---- The files

    /// By the name of its file alone: a newer bundle has another path.
    static bool HasAssetBundle(const std::string& inUrl);
    static std::string GetFilePath(const std::string& inUrl);
    /// inUpdateCallback hears in each frame how many bytes are there, and which part of all that is.
    void Download(Callback<bool> inCallback, Callback<uint64_t, float> inUpdateCallback,
                  const std::string& inUrl);
    /// False, and no file, when the bytes are no bundle or the disk refuses them.
    static bool SaveFile(const std::string& inUrl, const std::string& inBytes);
    static void RemoveFiles(const std::string& inUrl);

    // ---- What is in them

    /// None when there is no file. One that doesn't open is deleted, so that it is fetched again.
    Asset<Bundle> LoadAssetBundle(const std::string& inUrl);
    /// None when there is no such bundle, or no such asset in it.
    AnyAsset GetObject(std::string_view inType, const std::string& inUrl, std::string_view inName);
    template <class T> Asset<T> GetObject(const std::string& inUrl, std::string_view inObjectName)
    {
        return GetObject(TypeName<T>(), inUrl, inObjectName).template As<T>();
    }

    /// Reads in advance all assets of a type, unless the bundle is open already; or all of any type.
    template <class T> void LoadAllAssets(const std::string& inUrl) { LoadAllOfType(TypeName<T>(), inUrl); }
    void LoadAllAssets(const std::string& inUrl);
    /// The same over frames. Both call back at once for a bundle that is open, and also when there is none.
    template <class T> void LoadAllAssetsAsync(Callback<> inCallback, const std::string& inUrl)
    {
        StartRoutine(Co_LoadAllAssets(std::move(inCallback), TypeName<T>(), inUrl));
    }
    void LoadAllAssetsAsync(Callback<> inCallback, const std::string& inUrl);

    /// Closes it; its file stays.
    void RemoveAssetBundle(const std::string& inUrl) { _assetBundles.erase(inUrl); }
    /// Closes all. Downloads and loads end without their callbacks.
    void Clear();
    int openCount() const { return int(_assetBundles.size()); }

protected:
    void OnDestroy() override;

private:
    Routine Co_Download(Callback<bool> inCallback, Callback<uint64_t, float> inUpdateCallback,
                        std::string inUrl);
    Asset<Bundle> Keep(const std::string& inUrl, const Asset<Bundle>& inOpened);
    void LoadAllOfType(std::string_view inType, const std::string& inUrl);
    Routine Co_LoadAllAssets(Callback<> inCallback, std::string inType, std::string inUrl);

    std::unordered_map<std::string, Asset<Bundle>> _assetBundles;
};
