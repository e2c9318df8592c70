/*
 * Hands out assets from bundle files in the cache, by web address, and closes a bundle once no
 * living object uses it. Download fetches a file that isn't there yet; Get and GetAsync open it
 * into _bundles and reply through the callback. Each request that finds its asset adds an entry to
 * _uses, and the Release methods and the sweep in Co_CloseUnused go by these entries.
 * _processingUrl names the bundle that the queue is working on: Get waits for it, and the sweep
 * leaves it open.
 */
#include "storage/MrvAssetLoader.h"
#include "base/Log.h"
#include "engine/FrameLoop.h"
#include "engine/files/Disk.h"
#include "engine/files/Loading.h"
#include "engine/network/HttpRequest.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include <filesystem>

COMPONENT(AssetBundlePrefabData);

AssetbundleManager& AssetbundleManager::it()
{
    return *MrvSingletonManager::Get<AssetbundleManager>();
}

// ---- Files

std::string MrvAssetLoader::GetFilePath(std::string_view inUrl)
{
    return MRVCommon::CachePath(inUrl);
}

bool MrvAssetLoader::HasAssetBundle(std::string_view inUrl)
{
    return std::filesystem::exists(GetFilePath(inUrl));
}

// The routine takes its arguments by value, as the caller's string may be gone before the answer
// comes.
void MrvAssetLoader::Download(Callback<> inCallback, const std::string& inUrl)
{
    StartRoutine(Co_Download(std::move(inCallback), inUrl));
}

void MrvAssetLoader::SaveFile(const std::string& inUrl, std::string_view inBytes)
{
    Disk::Write(GetFilePath(inUrl), inBytes);
    Log::Info(Text::Format("[{0}] is [{1}]", inUrl, ExtensionMethod::MD5(inUrl)));
}

// Only what is a bundle is kept.
Routine MrvAssetLoader::Co_Download(Callback<> inCallback, std::string inUrl)
{
    if (!HasAssetBundle(inUrl)) {
        const auto answer = HttpRequest::Get(inUrl).UpTo(Bundle::LARGEST);
        co_await answer;
        if (answer.Error().empty() && Bundle::OfBytes(answer.Body(), inUrl))
            Disk::Write(GetFilePath(inUrl), answer.Body());
    }
    inCallback();
}

// ---- Loading

void MrvAssetLoader::Get(const Request& inRequest)
{
    if (GiveHeld(inRequest))
        return;
    // Co_LoadRequests may have this bundle half open, so the request waits instead of opening the
    // file a second time.
    if (inRequest.url == _processingUrl)
        return StartRoutine(Co_GetLater(inRequest)), void();
    if (!_bundles.contains(inRequest.url))
        Keep(inRequest.url, Bundle::Open(GetFilePath(inRequest.url)));
    Answer(inRequest);
}

Routine MrvAssetLoader::Co_GetLater(Request inRequest)
{
    co_await Until([&] { return inRequest.url != _processingUrl; });
    // From the start again: by now the bundle may be open, may have failed, or may have been
    // released.
    Get(inRequest);
}

void MrvAssetLoader::GetAsync(const Request& inRequest)
{
    if (GiveHeld(inRequest))
        return;
    // Goes behind those of equal order, so that they keep their turn: a new 2 among 1, 2, 5
    // becomes the third of 1, 2, 2, 5.
    _requests.insert(std::ranges::upper_bound(_requests, inRequest.order, {}, &Request::order), inRequest);
    // Otherwise the loop is running and will come to it.
    if (_processingUrl.empty())
        StartRoutine(Co_LoadRequests());
}

Routine MrvAssetLoader::Co_LoadRequests()
{
    while (!_requests.empty()) {
        const Request request = _requests.front();
        _requests.erase(_requests.begin());
        // The object went while its request waited, so the bundle needn't be opened for it.
        if (!request.linked)
            continue;
        _processingUrl = request.url;
        if (!_bundles.contains(request.url)) {
            auto bundle = Bundle::OpenOverFrames(GetFilePath(request.url));
            co_await bundle;
            Keep(request.url, bundle.Result());
        }
        // The asset is read in a frame of its own.
        co_await NextFrame{};
        // Asked again, because the object may have gone during the waits. Others that want the
        // same asset are still in the queue and get their own turn.
        if (request.linked)
            Answer(request);
        // Only after Answer: a callback that queues another request must find the loop busy, or it
        // would start a second one.
        _processingUrl.clear();
    }
}

// A damaged file would be in the way of a new one.
void MrvAssetLoader::Keep(const std::string& inUrl, const Asset<Bundle>& inBundle)
{
    // HasAssetBundle goes by the existence of the file alone, so a bad one left here would keep
    // Co_Download from fetching it again.
    if (inBundle)
        _bundles[inUrl] = inBundle;
    else
        std::remove(GetFilePath(inUrl).c_str());
}

AnyAsset MrvAssetLoader::GetCachedObject(const std::string& inUrl, Ref<SceneObject> inLinked,
                                         std::string_view inType, std::string_view inName) const
{
    for (const auto& [url, linked, asset] : _uses)
        if (url == inUrl && linked == inLinked && asset.type == inType && asset.name == inName)
            return asset;
    return {};
}

void MrvAssetLoader::AddAssetBundle(const std::string& inUrl, const Asset<Bundle>& inBundle,
                                    Ref<SceneObject> inLinked, const AnyAsset& inAsset)
{
    // A bundle that is open already stays. Without an asset no use is counted, so the next sweep
    // may close the bundle again.
    _bundles.try_emplace(inUrl, inBundle);
    if (inAsset)
        _uses.push_back({inUrl, inLinked, inAsset});
}

bool MrvAssetLoader::GiveHeld(const Request& inRequest)
{
    const AnyAsset asset = GetCachedObject(inRequest.url, inRequest.linked, inRequest.type, inRequest.name);
    if (!asset)
        return false;
    // One more use each time: an object that got the same asset twice has to release that asset
    // twice before the bundle can close. It is counted before the call, so that the callback can
    // already release it.
    _uses.push_back({inRequest.url, inRequest.linked, asset});
    inRequest.callback(asset);
    return true;
}

// Whoever waits for the same asset is served with it.
void MrvAssetLoader::Answer(const Request& inRequest)
{
    // The request itself has left the queue or never was in it, so it isn't served twice.
    std::vector<Request> served{inRequest};
    // Takes equal requests along ahead of their order: when banner, icon, banner wait, serving the
    // first banner also serves the last. Those whose object is gone stay behind, and
    // Co_LoadRequests drops them.
    std::erase_if(_requests, [&](const Request& each) {
        const bool isSame = each.url == inRequest.url && each.type == inRequest.type &&
                            each.name == inRequest.name && each.linked;
        if (isSame)
            served.push_back(each);
        return isSame;
    });
    const AnyAsset asset = Read(inRequest);
    // All uses are counted before the first callback runs. One that releases its asset at once
    // would otherwise close the bundle under the others.
    for (const Request& each : served)
        if (asset)
            _uses.push_back({each.url, each.linked, asset});
    for (const Request& each : served)
        FrameLoop::Guard([&] { each.callback(asset); });
}

AnyAsset MrvAssetLoader::Read(const Request& inRequest) const
{
    // Bound by position: these names must follow the order of the fields in Request.
    const auto& [url, type, name, linked, callback, order] = inRequest;
    const auto bundle = _bundles.find(url);
    if (bundle == _bundles.end())
        return {};
    if (name.empty()) {
        Log::Error(Text::Format("[Asset bundle load error]{0}'s object name is null.", url));
        return {};
    }
    AnyAsset asset =
        type == TypeName<Bundle>() ? AnyAsset(name, bundle->second) : bundle->second->Get(type, name);
    // The name as it was asked for, because `GetCachedObject` will be asked for the same; the bundle may
    // write it otherwise.
    asset.name = name;
    return asset;
}

// ---- Letting go

void MrvAssetLoader::Release(Ref<SceneObject> inLinked)
{
    std::erase_if(_uses, [&](const Use& each) { return each.linked == inLinked; });
}

void MrvAssetLoader::Release(const std::string& inUrl)
{
    std::erase_if(_uses, [&](const Use& each) { return each.url == inUrl; });
    _bundles.erase(inUrl);
}

void MrvAssetLoader::Release(const std::string& inUrl, Ref<SceneObject> inLinked)
{
    std::erase_if(_uses, [&](const Use& each) { return each.url == inUrl && each.linked == inLinked; });
    CloseIfUnused(inUrl);
}

void MrvAssetLoader::Release(const std::string& inUrl, Ref<SceneObject> inLinked, const AnyAsset& inAsset)
{
    // Only the first match goes. Further uses of the same asset by the same object still keep the
    // bundle open.
    const auto use = std::ranges::find_if(_uses, [&](const Use& each) {
        return each.url == inUrl && each.linked == inLinked && each.asset.object == inAsset.object;
    });
    if (use != _uses.end())
        _uses.erase(use);
    CloseIfUnused(inUrl);
}

// Uses whose object is gone don't count, even if the sweep hasn't removed them yet; Release by
// address then takes them away with the bundle.
void MrvAssetLoader::CloseIfUnused(const std::string& inUrl)
{
    // A load that is under way is a use, too.
    if (inUrl != _processingUrl &&
        std::ranges::none_of(_uses, [&](const Use& each) { return each.url == inUrl && each.linked; }))
        Release(inUrl);
}

Routine MrvAssetLoader::Co_CloseUnused()
{
    while (true) {
        co_await Seconds{1};
        // Has to come first: the next step looks at addresses alone, so uses of objects that are
        // gone would keep their bundles open.
        std::erase_if(_uses, [](const Use& each) { return !each.linked; });
        // Between Keep and Answer a queued bundle is open for a frame without any use, and only
        // _processingUrl holds it.
        std::erase_if(_bundles, [this](const auto& each) {
            return each.first != _processingUrl &&
                   std::ranges::find(_uses, each.first, &Use::url) == _uses.end();
        });
    }
}

void MrvAssetLoader::Clear()
{
    // This ends the sweep too, hence the new start below. It also ends the load loop, which would
    // have cleared _processingUrl; left set, it would keep GetAsync from starting another.
    StopAllRoutines();
    _requests.clear();
    _processingUrl.clear();
    _uses.clear();
    _bundles.clear();
    StartRoutine(Co_CloseUnused());
}
