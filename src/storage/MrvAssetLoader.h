#pragma once
#include "engine/SceneObject.h"
#include "engine/files/Bundle.h"
#include <map>

/// Assets of bundles that were downloaded by their web address. Each is asked for on behalf of an object: a
/// bundle stays open as long as a living object uses anything of it.
///
///     loader.Get<Sprite>({this, &Shop::Show}, address, sceneObject(), "banner");
class MrvAssetLoader : public Component {
public:
    using Loaded = Callback<const AnyAsset&>;

    static std::string GetFilePath(std::string_view inUrl);
    static bool HasAssetBundle(std::string_view inUrl);
    /// Calls back when the file is there or can't be had: ask `HasAssetBundle`.
    void Download(Callback<> inCallback, const std::string& inUrl);
    static void SaveFile(const std::string& inUrl, std::string_view inBytes);

    /// At once, unless that bundle is being opened just now. None when there is no such bundle or asset. T
    /// may be the `Bundle` itself.
    template <class T>
    void Get(Loaded inCallback, const std::string& inUrl, Ref<SceneObject> inLinked,
             const std::string& inName)
    {
        Get(Request{inUrl, TypeName<T>(), inName, inLinked, std::move(inCallback)});
    }
    /// One after the other, those of a lower order first. Objects that are gone by then are not called.
    template <class T>
    void GetAsync(Loaded inCallback, const std::string& inUrl, Ref<SceneObject> inLinked,
                  const std::string& inName, int inOrder)
    {
        GetAsync(Request{inUrl, TypeName<T>(), inName, inLinked, std::move(inCallback), inOrder});
    }
    bool isDone() const { return _requests.empty() && _processingUrl.empty(); }

    /// A request that waits can't be taken back; it ends with its object.
    void WithdrawReservation(const std::string&, Ref<SceneObject>, std::string_view, std::string_view) {}

    /// What the object already has of that bundle; none when it hasn't.
    AnyAsset GetCachedObject(const std::string& inUrl, Ref<SceneObject> inLinked, std::string_view inType,
                             std::string_view inName) const;
    /// Counts one use of an asset, and keeps its bundle unless one of that address is open.
    void AddAssetBundle(const std::string& inUrl, const Asset<Bundle>& inBundle, Ref<SceneObject> inLinked,
                        const AnyAsset& inAsset);

    /// All that the object uses; the bundles are closed within a second.
    void Release(Ref<SceneObject> inLinked);
    /// Closes the bundle, whoever uses it: what was loaded from it lives only as long as its users keep it.
    void Release(const std::string& inUrl);
    /// Closes the bundle when nobody else uses it: all of it, or one use of an asset.
    void Release(const std::string& inUrl, Ref<SceneObject> inLinked);
    void Release(const std::string& inUrl, Ref<SceneObject> inLinked, const AnyAsset& inAsset);
    /// Closes all bundles, and calls nobody who waits.
    void Clear();

protected:
    void OnShow() override { StartRoutine(Co_CloseUnused()); }

private:
    struct Request {
        std::string url, type, name;
        Ref<SceneObject> linked;
        Loaded callback;
        int order = 0;
    };
    /// One for each time that an object got an asset.
    struct Use {
        std::string url;
        Ref<SceneObject> linked;
        AnyAsset asset;
    };

    void Get(const Request& inRequest);
    void GetAsync(const Request& inRequest);
    bool GiveHeld(const Request& inRequest);
    void Keep(const std::string& inUrl, const Asset<Bundle>& inBundle);
    void Answer(const Request& inRequest);
    AnyAsset Read(const Request& inRequest) const;
    void CloseIfUnused(const std::string& inUrl);
    Routine Co_GetLater(Request inRequest);
    Routine Co_LoadRequests();
    Routine Co_Download(Callback<> inCallback, std::string inUrl);
    Routine Co_CloseUnused();

    /// The open ones, by their address.
    std::map<std::string, Asset<Bundle>> _bundles;
    std::vector<Use> _uses;
    /// By their order.
    std::vector<Request> _requests;
    /// Of the request that is being served.
    std::string _processingUrl;
};

/// What the maker of a bundled template notes on it: the room that it takes, and where it came from.
class AssetBundlePrefabData : public Component {
public:
    const Rect& Edge() const { return _edge; }
    const std::string& Path() const { return _path; }
    void Fields(FieldList& f) override { f("edge", _edge)("path", _path); }

private:
    Rect _edge;
    std::string _path;
};

class AssetbundleManager : public MrvAssetLoader {
public:
    static AssetbundleManager& it();
};
