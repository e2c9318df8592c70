#include "storage/MrvAssetLoader.h"
#include "base/Log.h"
#include "engine/FrameLoop.h"
#include "engine/files/Disk.h"
#include "engine/files/Loading.h"
#include "engine/network/HttpRequest.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include <filesystem>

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

void MrvAssetLoader::Download(Callback<> inCallback, const std::string& inUrl)
{
    StartRoutine(Co_Download(std::move(inCallback), inUrl));
}

// Only what is a bundle is kept.
Routine MrvAssetLoader::Co_Download(Callback<> inCallback, std::string inUrl)
{
    if (!HasAssetBundle(inUrl)) {
        const auto answer = HttpRequest::Get(inUrl);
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
    if (inRequest.url == _processingUrl)
        return StartRoutine(Co_GetLater(inRequest)), void();
    if (!_bundles.contains(inRequest.url))
        Keep(inRequest.url, Bundle::Open(GetFilePath(inRequest.url)));
    Answer(inRequest);
}

Routine MrvAssetLoader::Co_GetLater(Request inRequest)
{
    co_await Until([&] { return inRequest.url != _processingUrl; });
    Get(inRequest);
}

void MrvAssetLoader::GetAsync(const Request& inRequest)
{
    if (GiveHeld(inRequest))
        return;
    _requests.insert(std::ranges::upper_bound(_requests, inRequest.order, {}, &Request::order), inRequest);
    if (_processingUrl.empty())
        StartRoutine(Co_LoadRequests());
}

Routine MrvAssetLoader::Co_LoadRequests()
{
    while (!_requests.empty()) {
        const Request request = _requests.front();
        _requests.erase(_requests.begin());
        if (!request.linked)
            continue;
        _processingUrl = request.url;
        co_await NextFrame{};
        if (!_bundles.contains(request.url)) {
            auto bundle = Bundle::OpenOverFrames(GetFilePath(request.url));
            co_await bundle;
            Keep(request.url, bundle.Result());
        }
        if (request.linked)
            Answer(request);
        _processingUrl.clear();
    }
}

// A damaged file would be in the way of a new one.
void MrvAssetLoader::Keep(const std::string& inUrl, const Asset<Bundle>& inBundle)
{
    if (inBundle)
        _bundles[inUrl] = inBundle;
    else
        std::remove(GetFilePath(inUrl).c_str());
}

bool MrvAssetLoader::GiveHeld(const Request& inRequest)
{
    for (const Use& use : _uses)
        if (use.url == inRequest.url && use.linked == inRequest.linked && use.asset.type == inRequest.type &&
            use.asset.name == inRequest.name) {
            const AnyAsset asset = use.asset;
            _uses.push_back({inRequest.url, inRequest.linked, asset});
            inRequest.callback(asset);
            return true;
        }
    return false;
}

// Whoever waits for the same asset is served with it.
void MrvAssetLoader::Answer(const Request& inRequest)
{
    std::vector<Request> served{inRequest};
    std::erase_if(_requests, [&](const Request& each) {
        const bool isSame = each.url == inRequest.url && each.type == inRequest.type &&
                            each.name == inRequest.name && each.linked;
        if (isSame)
            served.push_back(each);
        return isSame;
    });
    const AnyAsset asset = Read(inRequest);
    for (const Request& each : served)
        if (asset)
            _uses.push_back({each.url, each.linked, asset});
    for (const Request& each : served)
        FrameLoop::Guard([&] { each.callback(asset); });
}

AnyAsset MrvAssetLoader::Read(const Request& inRequest) const
{
    const auto& [url, type, name, linked, callback, order] = inRequest;
    const auto bundle = _bundles.find(url);
    if (bundle == _bundles.end())
        return {};
    if (name.empty())
        Log::Error(Text::Format("[Asset bundle load error]{0}'s object name is null.", url));
    return type == TypeName<Bundle>() ? AnyAsset(name, bundle->second) : bundle->second->Get(type, name);
}

// ---- Letting go

void MrvAssetLoader::Release(Ref<SceneObject> inLinked)
{
    std::erase_if(_uses, [&](const Use& each) { return each.linked == inLinked; });
}

void MrvAssetLoader::Release(const std::string& inUrl)
{
    std::erase_if(_uses, [&](const Use& each) { return each.url == inUrl; });
    CloseUnused();
}

void MrvAssetLoader::Release(const std::string& inUrl, Ref<SceneObject> inLinked)
{
    std::erase_if(_uses, [&](const Use& each) { return each.url == inUrl && each.linked == inLinked; });
    CloseUnused();
}

void MrvAssetLoader::Release(const std::string& inUrl, Ref<SceneObject> inLinked, const AnyAsset& inAsset)
{
    const auto use = std::ranges::find_if(_uses, [&](const Use& each) {
        return each.url == inUrl && each.linked == inLinked && each.asset.object == inAsset.object;
    });
    if (use != _uses.end())
        _uses.erase(use);
    CloseUnused();
}

void MrvAssetLoader::CloseUnused()
{
    std::erase_if(_uses, [](const Use& each) { return !each.linked; });
    std::erase_if(_bundles, [this](const auto& each) {
        return std::ranges::find(_uses, each.first, &Use::url) == _uses.end();
    });
}

Routine MrvAssetLoader::Co_CloseUnused()
{
    while (true) {
        co_await Seconds{1};
        CloseUnused();
    }
}

void MrvAssetLoader::Clear()
{
    StopAllRoutines();
    _requests.clear();
    _processingUrl.clear();
    _uses.clear();
    _bundles.clear();
    StartRoutine(Co_CloseUnused());
}
